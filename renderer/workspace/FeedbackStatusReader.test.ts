/*
 * Tests the reader alone, with a stubbed read and a faked clock: a noted rating wins over a late
 * answer, and a failed day is left in peace for a while.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { IpcResult } from '../../bridge';
import type { FeedbackStatus } from '../../bridge/profile';
import { FeedbackStatusReader } from './FeedbackStatusReader';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

const refused: IpcResult<FeedbackStatus> = { ok: false, code: 'forbidden', error: 'The classroom feedback is off.' };

test('what was noted here counts more than an answer that comes later', async () => {
  const onChange = vi.fn();
  const answers: ((status: IpcResult<FeedbackStatus>) => void)[] = [];
  const reader = new FeedbackStatusReader({ read: () => new Promise((resolve) => answers.push(resolve)), onChange });
  const checking = reader.check('2026-03-02');
  reader.note({ date: '2026-03-02', rated: true });
  // The answer is for a day that is already known by now, so its rated: false is dropped and
  // onChange keeps its single call.
  answers[0]?.({ ok: true, data: { date: '2026-03-02', rated: false } });
  await checking;
  expect(onChange.mock.calls).toEqual([[{ date: '2026-03-02', rated: true }]]);
});

test('a day that could not be read is asked for again after five minutes', async () => {
  const read = vi.fn(() => Promise.resolve(refused));
  const reader = new FeedbackStatusReader({ read, onChange: vi.fn() });
  await reader.check('2026-03-02');
  vi.advanceTimersByTime(299_999);
  await reader.check('2026-03-02');
  expect(read).toHaveBeenCalledTimes(1);
  // Completes 300,000 milliseconds since the failure. At 299,999 the check was still turned away;
  // at exactly the limit it reads again.
  vi.advanceTimersByTime(1);
  await reader.check('2026-03-02');
  expect(read).toHaveBeenCalledTimes(2);
});
