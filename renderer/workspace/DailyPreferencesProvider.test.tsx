/*
 * Shows the provider's state as plain text and drives it through two buttons, with the window's
 * API stubbed. The first test follows reading from an unknown account through an expired sign-in
 * and back; the second lets a save overtake a read that is still open.
 */
import { screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { Api } from '../../bridge';
import type { NamedDailyPreferences } from '../../bridge/today';
import type { WorkspaceSnapshots } from '../../bridge/workspace';
import { renderInWindow } from '../kit/testing/renderInWindow';
import { DailyPreferencesProvider } from './DailyPreferencesProvider';
import { useDailyPreferences } from './useDailyPreferences';
import { SnapshotsContext } from './useSnapshots';

const kiel: NamedDailyPreferences = { weather: true, city: 'Kiel', digest: true, motion: 'system' };

function Shown() {
  const { preferences, failed, reload, save } = useDailyPreferences();
  return (
    <>
      <p>{`${preferences?.city ?? 'nothing'}${failed ? ', failed' : ''}`}</p>
      <button onClick={reload}>reload</button>
      <button onClick={() => void save({ ...kiel, city: 'Bonn' })}>save</button>
    </>
  );
}

/**
 * The provider only asks whether there is an account, so an empty object is enough to start the
 * reading.
 */
const inWorkspace = (account: object | null) => (
  <SnapshotsContext value={{ account } as unknown as WorkspaceSnapshots}>
    <DailyPreferencesProvider>
      <Shown />
    </DailyPreferencesProvider>
  </SnapshotsContext>
);

test('the preferences are read once the account is known, and outlast an expired sign-in', async () => {
  const getDailyPreferences = vi.fn<Api['getDailyPreferences']>(() => Promise.resolve({ ok: true, data: kiel }));
  const { show } = renderInWindow(inWorkspace(null), { api: { getDailyPreferences } });
  expect(screen.getByText('nothing')).toBeVisible();
  expect(getDailyPreferences).not.toHaveBeenCalled();
  show(inWorkspace({}));
  await screen.findByText('Kiel');
  // Refuses only the next read. The city must stay on screen beside the failure.
  getDailyPreferences.mockResolvedValueOnce({ ok: false, code: 'session-expired', error: '' });
  await userEvent.click(screen.getByRole('button', { name: 'reload' }));
  await screen.findByText('Kiel, failed');
  // The single refusal is used up, so the read that follows answers Kiel again and clears the
  // failure without a click on reload.
  show(inWorkspace({}), 1);
  await screen.findByText('Kiel');
});

test('what is saved counts more than what was being read', async () => {
  let answer: ((kept: NamedDailyPreferences) => void) | undefined;
  renderInWindow(inWorkspace({}), {
    api: {
      getDailyPreferences: () => new Promise((done) => (answer = (data) => done({ ok: true, data }))),
      setDailyPreferences: (data) => Promise.resolve({ ok: true, data }),
    },
  });
  // The read must have begun before the save, or nothing would be overtaken.
  await waitFor(() => expect(answer).toBeDefined());
  await userEvent.click(screen.getByRole('button', { name: 'save' }));
  await screen.findByText('Bonn');
  // Answers the first read only now. The save has raised the count of changes since it began, so
  // Kiel is dropped.
  answer?.(kiel);
  // This second read is never answered, so Bonn can only come from the save.
  await userEvent.click(screen.getByRole('button', { name: 'reload' }));
  expect(screen.getByText('Bonn')).toBeVisible();
});
