/*
 * Checks how failed loads, page headers and session states behave when things change around them.
 * The failure tests draw the same component again with the same or a new failure and count the
 * retries. The others compare a header with and without a top bar around it, and call the plain
 * rules for pending openings and sessions directly.
 */
import { screen, waitFor } from '@testing-library/react';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { ErrorCode } from '../../bridge';
import { FailedState } from './FailedState';
import { PageHeader } from './PageHeader';
import { pendingOpen } from './page/pendingOpen';
import { isNewerSession, isResumption } from './session/sessionRules';
import { renderInWindow } from './testing/renderInWindow';
import { TopBarSlotsContext } from './page/topBarSlots';

test.each([
  ['session-changed', 1, 0],
  ['session-expired', 0, 0],
  ['offline', 0, 1],
] as const)(
  'a load that failed with "%s" tries again %i times by itself and offers %i buttons',
  (code, tries, buttons) => {
    const retry = vi.fn();
    const failed = (failure: { ok: false; code: ErrorCode; error: string }) => (
      <FailedState failure={failure} what="Nichts geladen." onRetry={retry} />
    );
    const first = { ok: false, code, error: '' } as const;
    const { show } = renderInWindow(failed(first));
    // Drawing the same failure object again must not start another try.
    show(failed(first));
    expect(retry).toHaveBeenCalledTimes(tries);
    expect(screen.queryAllByRole('button')).toHaveLength(buttons);
    // A copy with equal fields stands for a new failure, since identity decides: the expired
    // sign-in and the offline case stay at 0 tries, while the changed session goes from 1 to 2.
    show(failed({ ...first }));
    expect(retry).toHaveBeenCalledTimes(tries * 2);
  },
);

function Reloading() {
  const [loading, setLoading] = useState(false);
  const failure = { ok: false, code: 'offline', error: '' } as const;
  return (
    <div className="view">
      <main>
        <PageHeader title="Kurse" />
        {!loading && <FailedState failure={failure} what="Nichts geladen." onRetry={() => setLoading(true)} />}
      </main>
    </div>
  );
}

test('whoever asks again by keyboard goes on at the heading, since the button is gone', async () => {
  renderInWindow(<Reloading />);
  screen.getByRole('button').focus();
  await userEvent.keyboard('{Enter}');
  // The focused button vanishes with the failure once loading is set, so without help the focus
  // would be lost. It may move a little later, hence the waiting.
  await waitFor(() => expect(screen.getByRole('heading', { name: 'Kurse' })).toHaveFocus());
});

test('a page that the top bar names keeps its heading for assistive technology', () => {
  const header = <PageHeader title="Kurse" summary="3 Kurse" inBar />;
  const { show } = renderInWindow(header);
  expect(screen.getByText('3 Kurse')).toBeVisible();
  // The slots are still null, but the context value itself is not, and that alone puts the header
  // in the top bar.
  show(<TopBarSlotsContext value={{ location: null, actions: null }}>{header}</TopBarSlotsContext>);
  expect(screen.queryByText('3 Kurse')).toBeNull();
  expect(screen.getByRole('heading', { level: 1, name: 'Kurse' })).toBeInTheDocument();
});

test('a wish to open something waits for one load and no longer', () => {
  // Before the load is done, a count of 0 waits and a count of 1 gives up; what is ready opens.
  expect([pendingOpen(false, 0), pendingOpen(false, 1), pendingOpen(true, 0)]).toEqual(['wait', 'drop', 'open']);
});

test('a session state counts when it is not older, and resumes only its own workspace', () => {
  const known = { status: 'expired', generation: 4, workspace: 2 } as const;
  const next = { status: 'signed-in', generation: 5, workspace: 2 } as const;
  // Against the known generation 4, a state of generation 3 is refused and one of the same
  // generation 4 is taken.
  expect([3, 4].map((generation) => isNewerSession(known, { ...next, generation }))).toEqual([false, true]);
  expect(isResumption(known, next)).toBe(true);
  expect(isResumption(known, { ...next, workspace: 3 })).toBe(false);
  // Without a current state there is no workspace to go on with, so a first sign-in is no
  // resumption.
  expect(isResumption(null, next)).toBe(false);
});
