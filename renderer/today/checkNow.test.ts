/*
 * Checks how the answers to a check started by hand are summed up, and when such a check counts as
 * over. No window is needed, since both functions work on plain values.
 */
import { expect, test } from 'vitest';
import type { IpcResult } from '../../bridge';
import type { CheckNowResult, WorkspaceSnapshots } from '../../bridge/workspace';
import { checkNowOutcome, checksDone } from './checkNow';

type Refusal = Extract<CheckNowResult, { readonly started: false }>['reason'];
const answer = (reason: Refusal | 'started' | 'failed'): IpcResult<CheckNowResult> => {
  if (reason === 'failed') return { ok: false, code: 'unknown', error: '' };
  return { ok: true, data: reason === 'started' ? { started: true } : { started: false, reason } };
};
/**
 * The position of a reason names its source: inbox, exams, materials. The null stands for missing
 * snapshots, so the attempt before is null for each started source.
 */
const outcome = (...reasons: readonly Parameters<typeof answer>[0][]) => checkNowOutcome(reasons.map(answer), null);

test('of several refusals the one that helps most is told', () => {
  expect(outcome('recent', 'checking', 'too-large')).toEqual({ refused: 'checking', tooLarge: true });
  // A failed call gives no reason at all, and "recent" ranks before "off", so "recent" is told.
  expect(outcome('failed', 'recent', 'off')).toEqual({ refused: 'recent', tooLarge: false });
  expect(outcome('failed', 'failed', 'failed')).toEqual({ refused: null, tooLarge: false });
});

test('a check is over when every source that started names a new attempt', () => {
  const started = outcome('started', 'recent', 'started');
  expect(started).toEqual({
    started: [
      { source: 'inbox', attemptedAtBefore: null },
      { source: 'materials', attemptedAtBefore: null },
    ],
  });
  const known = (inbox: object, materials: object) => ({ inbox, exams: {}, materials }) as WorkspaceSnapshots;
  const done = { checking: false, attemptedAt: 5 };
  const isDone = (snapshots: WorkspaceSnapshots) => 'started' in started && checksDone(started.started, snapshots);
  expect(isDone(known(done, { checking: true, attemptedAt: 5 }))).toBe(false);
  // Nothing is being checked any more, but the attempt is still null as before the start, so the
  // materials count as not done.
  expect(isDone(known(done, { checking: false, attemptedAt: null }))).toBe(false);
  // Materials that are too large are done without a new attempt; otherwise the wait would go on
  // for one that may not come.
  expect(isDone(known(done, { checking: false, attemptedAt: null, capability: 'too-large' }))).toBe(true);
  expect(isDone(known(done, done))).toBe(true);
});
