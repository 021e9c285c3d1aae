import { act, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import type { IpcResult } from '../../bridge';
import type { CoursePlan } from '../../bridge/plan';
import type { DisplayNames } from '../../bridge/profile';
import type { WorkspaceSnapshots } from '../../bridge/workspace';
import { renderInWindow } from '../kit/testing/renderInWindow';
import { ProfileProvider } from './ProfileProvider';
import { useProfile } from './useProfile';
import { SnapshotsContext } from './useSnapshots';

const expired: IpcResult<never> = { ok: false, code: 'session-expired', error: '' };
const names: DisplayNames = { avatarId: '12', eCampusName: 'Amira Z.', displayName: null, name: 'Amira Z.' };
const plan: CoursePlan = {
  plan: { schedule: { title: 'FISI 25-A', entries: [] }, fileName: 'Plan.pdf', importedAt: '2025-03-01T10:00:00Z' },
  earlierPlanHidden: false,
};

function Shown() {
  const { names: known, schedule } = useProfile();
  const title = schedule === undefined ? 'wird gelesen' : (schedule?.title ?? 'kein Plan');
  return <p>{`${known?.name ?? '–'}, ${title}`}</p>;
}

const signedIn = (
  <ProfileProvider>
    <Shown />
  </ProfileProvider>
);

test('names and plan come after a new sign-in when the last one had expired, and stay through a failure', async () => {
  const getDisplayName = vi.fn<() => Promise<IpcResult<DisplayNames>>>().mockResolvedValue(expired);
  const getSchedule = vi.fn<() => Promise<IpcResult<CoursePlan>>>().mockResolvedValue(expired);
  const { show } = renderInWindow(signedIn, { api: { getDisplayName, getSchedule } });
  expect(await screen.findByText('–, kein Plan')).toBeVisible();

  getDisplayName.mockResolvedValue({ ok: true, data: names });
  getSchedule.mockResolvedValue({ ok: true, data: plan });
  show(signedIn, 1);
  expect(await screen.findByText('Amira Z., FISI 25-A')).toBeVisible();

  getSchedule.mockResolvedValue({ ok: false, code: 'unknown', error: '' });
  const asked = getSchedule.mock.calls.length;
  act(() => void window.dispatchEvent(new Event('tovilo:curriculum-changed')));
  await waitFor(() => expect(getSchedule).toHaveBeenCalledTimes(asked + 1));
  expect(screen.getByText('Amira Z., FISI 25-A')).toBeVisible();
});

test('a first name that could not be read is read once more when the names are there', async () => {
  let answer: (names: IpcResult<DisplayNames>) => void = () => undefined;
  const getDisplayName = () => new Promise<IpcResult<DisplayNames>>((resolve) => (answer = resolve));
  const getOwnFirstName = vi
    .fn<() => Promise<IpcResult<string>>>()
    .mockResolvedValue({ ok: false, code: 'ecampus-unavailable', error: '' });
  const Greeting = () => <p>{`Hallo ${useProfile().ownFirstName ?? ''}!`}</p>;
  renderInWindow(
    <ProfileProvider>
      <Greeting />
    </ProfileProvider>,
    { api: { getDisplayName, getOwnFirstName } },
  );
  await act(() => vi.waitFor(() => expect(getOwnFirstName).toHaveBeenCalledTimes(1)));
  expect(screen.getByText('Hallo !')).toBeVisible();
  getOwnFirstName.mockResolvedValue({ ok: true, data: 'Amira' });
  act(() => answer({ ok: true, data: names }));
  expect(await screen.findByText('Hallo Amira!')).toBeVisible();
  expect(getOwnFirstName).toHaveBeenCalledTimes(2);
});

test('what could not be read is read again once it is known whose sign-in it is', async () => {
  const failed: IpcResult<never> = { ok: false, code: 'unknown', error: '' };
  const getDisplayName = vi.fn<() => Promise<IpcResult<DisplayNames>>>().mockResolvedValue(failed);
  const getSchedule = vi.fn<() => Promise<IpcResult<CoursePlan>>>().mockResolvedValue(failed);
  const around = (snapshots: WorkspaceSnapshots | null) => (
    <SnapshotsContext value={snapshots}>{signedIn}</SnapshotsContext>
  );
  const { show } = renderInWindow(around(null), { api: { getDisplayName, getSchedule } });
  expect(await screen.findByText('–, kein Plan')).toBeVisible();

  getDisplayName.mockResolvedValue({ ok: true, data: names });
  getSchedule.mockResolvedValue({ ok: true, data: plan });
  show(around({ account: {} } as WorkspaceSnapshots));
  expect(await screen.findByText('Amira Z., FISI 25-A')).toBeVisible();
});
