/*
 * Runs the launch hook and its dialog together against a faked launch3DSpace. The test decides
 * when and how each start is answered, and reads the result from the toast store. One test follows
 * a slow start through hiding and a second press, the other goes through the possible outcomes in
 * one window.
 */
import { act, screen, waitFor } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { IpcResult } from '../../bridge';
import type { LearnSpaceStart } from '../../bridge/learnSpace';
import { renderInWindow } from '../kit/testing/renderInWindow';
import { LearnSpaceLaunchDialog } from './LearnSpaceLaunchDialog';
import { useLearnSpaceLaunch } from './useLearnSpaceLaunch';

afterEach(() => vi.useRealTimers());

function Classroom() {
  const { launch, status, dismiss } = useLearnSpaceLaunch();
  return (
    <>
      <button onClick={() => void launch('77', 'Unterrichtsgebäude')}>Betreten</button>
      <LearnSpaceLaunchDialog status={status} onDismiss={dismiss} />
    </>
  );
}

function open() {
  // Each call of launch3DSpace puts its own resolve function here, so an answer settles the latest
  // start.
  let answer: (result: IpcResult<LearnSpaceStart>) => void = () => undefined;
  const launch3DSpace = vi.fn(() => new Promise<IpcResult<LearnSpaceStart>>((resolve) => (answer = resolve)));
  const { toasts } = renderInWindow(<Classroom />, { api: { launch3DSpace } });
  const told = () => toasts.getToasts().map(({ tone, text, detail }) => [tone, text, detail]);
  return { launch3DSpace, told, answer: (result: IpcResult<LearnSpaceStart>) => act(() => answer(result)) };
}

test('a start that takes long can be hidden, starts nothing twice and still says how it went', async () => {
  // Has to come before the press, as the hook sets its timer for the delay then.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const { launch3DSpace, told, answer } = open();
  const enter = screen.getByRole('button', { name: 'Betreten' });
  act(() => enter.click());
  expect(screen.getByRole('dialog', { name: 'LearnSpace wird geöffnet …' })).toHaveTextContent('Unterrichtsgebäude');
  expect(screen.queryByRole('button', { name: 'Ausblenden' })).toBeNull();
  // Just the hook's delay of 4,000 ms, after which the notice and the button to hide the dialog
  // appear.
  act(() => void vi.advanceTimersByTime(4000));
  expect(screen.getByRole('status')).toHaveTextContent('Der Start dauert länger als erwartet.');
  act(() => screen.getByRole('button', { name: 'Ausblenden' }).click());
  expect(screen.queryByRole('dialog')).toBeNull();
  // Hiding has not ended the start, so this press must not reach the bridge a second time.
  act(() => enter.click());
  expect(launch3DSpace).toHaveBeenCalledOnce();
  // waitFor needs time that really passes to look again.
  vi.useRealTimers();
  answer({ ok: true, data: { requiresClientSideSso: false, windowSeen: true } });
  await waitFor(() => expect(told()).toEqual([['success', 'DazadUrere 3R geöffnet: Unterrichtsgebäude', undefined]]));
});

test('each outcome is told, with what the person has to do', async () => {
  const { told, answer } = open();
  // A windowSeen of null means handed over, false means not seen yet; both are told as info. The
  // longer explanation comes from requiresClientSideSso or from the failure's reason.
  const outcomes: readonly (readonly [IpcResult<LearnSpaceStart>, readonly unknown[]])[] = [
    [
      { ok: true, data: { requiresClientSideSso: true, windowSeen: null } },
      [
        'info',
        'LearnSpace-Start übergeben: Unterrichtsgebäude',
        expect.stringContaining('fragt im Browser nach einer eigenen Anmeldung'),
      ],
    ],
    [
      { ok: true, data: { requiresClientSideSso: false, windowSeen: false } },
      ['info', 'LearnSpace-Start übergeben, Fenster noch nicht erkannt.', undefined],
    ],
    [
      { ok: false, code: 'unknown', error: '', reason: 'learnspace-missing' },
      [
        'error',
        'DazadUrere 3R konnte nicht gestartet werden.',
        expect.stringContaining('Ist der LearnSpace-3D-Client'),
      ],
    ],
  ];
  // Each round can start anew because the hook is free again after an answer. Toasts of earlier
  // rounds may still be there, so the last one counts.
  for (const [result, toast] of outcomes) {
    await userEvent.click(screen.getByRole('button', { name: 'Betreten' }));
    answer(result);
    await waitFor(() => expect(told().at(-1)).toEqual(toast));
  }
});
