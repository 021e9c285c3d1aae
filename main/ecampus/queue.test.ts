/*
 * Drives a RequestQueue under fake timers whose clock starts at 0. The helper asks for turns
 * without awaiting them and notes each name with the time once its turn comes, so a test queues
 * requests, moves the clock and compares the notes. The clock has to be moved with the async
 * functions, because the notes are written in promise callbacks.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { RequestLane, withPriority, type RequestPriority } from './lanes';
import { RequestQueue } from './queue';

beforeEach(() => void vi.useFakeTimers({ now: 0 }));
afterEach(() => void vi.useRealTimers());

/** Notes which request started when. */
function pacedQueue(activeIntervalMs = 350) {
  const queue = new RequestQueue({ intervalMs: 1000, activeIntervalMs });
  const started: string[] = [];
  const ask = (name: string, lane: RequestPriority | RequestLane): void => {
    // A plain priority passes undefined, so that take falls back to currentLane() inside
    // withPriority; a lane is handed over directly.
    const take = (): Promise<void> => queue.take(typeof lane === 'string' ? undefined : lane);
    const turn = typeof lane === 'string' ? withPriority(lane, take) : take();
    void turn.then(() => started.push(`${name} ${Date.now()}`));
  };
  return { queue, started, ask };
}

test('starts the first at once, background work every second, anything else after 350 ms', async () => {
  const { started, ask } = pacedQueue();
  ask('mail check', 'background');
  ask('exam check', 'background');
  await vi.advanceTimersByTimeAsync(100);
  ask('folder', 'interactive');
  await vi.advanceTimersByTimeAsync(5000);
  // The folder request cancels the timer set for 1000 and starts at 0 + 350. Then only background
  // work is left, so the next start is 350 + 1000 = 1350.
  expect(started).toEqual(['mail check 0', 'folder 350', 'exam check 1350']);
});

test('never waits longer for urgent work than for background work', async () => {
  const { started, ask } = pacedQueue(4000);
  ask('one', 'interactive');
  ask('two', 'interactive');
  await vi.advanceTimersByTimeAsync(5000);
  // The constructor caps the active pause of 4000 at 1000.
  expect(started).toEqual(['one 0', 'two 1000']);
});

test('goes on at its pace when the clock of the computer is set back', async () => {
  const { started, ask } = pacedQueue();
  vi.setSystemTime(3_600_000);
  ask('before', 'interactive');
  // The note for "before" is written after this line has run, hence its time 0. Without the cap on
  // the last start, "after" would wait for more than an hour.
  vi.setSystemTime(0);
  ask('after', 'interactive');
  await vi.advanceTimersByTimeAsync(350);
  expect(started).toEqual(['before 0', 'after 350']);
});

test('lets nobody wait for ever, and an exam go before everybody', async () => {
  const { started, ask } = pacedQueue();
  ask('first', 'normal');
  ask('check', 'background');
  for (const name of ['a', 'b', 'c', 'd', 'e']) ask(name, 'interactive');
  await vi.advanceTimersByTimeAsync(4 * 350);
  ask('exam', 'exam');
  await vi.advanceTimersByTimeAsync(5000);
  // The check is passed over by a, b, c and d and so reaches the limit of four. The exam still
  // goes first, then the check goes before the more urgent e.
  expect(started.map((line) => line.split(' ')[0])).toEqual(['first', 'a', 'b', 'c', 'd', 'exam', 'check', 'e']);
});

test('holds background work back until every hold is released, but not what keeps the sign-in alive', async () => {
  const { queue, started, ask } = pacedQueue();
  const releases = [queue.holdBackground(), queue.holdBackground()];
  ask('check', 'background');
  ask('keep-alive', new RequestLane('background', true));
  await vi.advanceTimersByTimeAsync(3000);
  releases[0]?.();
  // A second call of the same release must not count, or the other hold would end with it.
  releases[0]?.();
  await vi.advanceTimersByTimeAsync(3000);
  expect(started).toEqual(['keep-alive 0']);
  releases[1]?.();
  await vi.advanceTimersByTimeAsync(0);
  expect(started).toEqual(['keep-alive 0', 'check 6000']);
});

test('lifts shared work to whoever waits for it', async () => {
  const { started, ask } = pacedQueue();
  const shared = new RequestLane();
  const poller = new RequestLane('background');
  shared.share(poller);
  poller.share(shared);
  ask('first', 'normal');
  ask('dashboard', shared);
  ask('picture', 'normal');
  // The dashboard request is already waiting here. Priorities are read at each pick, so a lane
  // shared late still counts.
  shared.share(new RequestLane('interactive'));
  await vi.advanceTimersByTimeAsync(2000);
  expect(started).toEqual(['first 0', 'dashboard 350', 'picture 700']);
});
