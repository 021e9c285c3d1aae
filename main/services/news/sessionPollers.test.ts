import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { currentLane } from '../../ecampus/lanes';
import type { SessionLease } from '../../session';
import { emptyAccountRecord } from '../workspace/accountRecord';
import type { KeptStock } from '../workspace/backgroundChecks';
import { storedId, withStock } from '../workspace/recordChanges';
import { IncompleteReadError } from '../workspace/sourceReadings';
import type { Found } from './newsEvents';
import { SessionPollers } from './sessionPollers';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

const minute = 60_000;

/** One that ends with "!" is nothing new to the trainee, and one that ends with "?" cannot be read. */
const thing = (text: string): Found => {
  const id = text.replace(/[!?]$/, '');
  const target = { kind: 'exam', id: id.split(':')[1] ?? '' } as const;
  return { id, kind: 'exams', exam: id, target, isKnown: text.endsWith('!'), isUnread: text.endsWith('?') };
};

/** The checks of one run of the app, over an inbox that holds these ids. */
function startChecks(kept: KeptStock = 'first-run') {
  const state = { shown: ['mail:1'], kept, failure: undefined as Error | undefined, wait: Promise.resolve() };
  const told: string[] = [];
  const stored: string[][] = [];
  const log = vi.fn();
  let lanes: unknown;
  const pollers = new SessionPollers({
    checks: [
      {
        source: 'inbox',
        times: { everyMs: 5 * minute, firstAfterMs: 0 },
        log,
        poll: () => async () => {
          lanes = currentLane()?.priority;
          const { shown, failure } = state;
          await state.wait;
          if (failure) throw failure;
          return shown.map(thing);
        },
      },
    ],
    keeper: () => ({ kept: () => Promise.resolve(state.kept), keep: (ids) => stored.push([...ids]) }),
    onNews: (_lease, news, catchUp) => told.push(`${news.map(({ id }) => id).join(' ')}${catchUp ? ' (late)' : ''}`),
  });
  let current: SessionLease;
  const follow = (status: SessionLease['status'], workspace = 1): void => {
    const lease = { status, workspace, isCurrent: () => lease === current } as SessionLease;
    current = lease;
    pollers.follow(lease);
  };
  return { follow, lane: () => lanes, log, pollers, state, stored, told };
}

const settle = (ms = 0): Promise<unknown> => vi.advanceTimersByTimeAsync(ms);

test('the first check on a computer learns in silence, later ones tell what is new, once', async () => {
  const { follow, lane, state, stored, told } = startChecks();
  follow('signed-in');
  await settle();
  expect([told, stored, lane()]).toEqual([[], [['mail:1']], 'background']);
  for (const shown of [['mail:3!', 'mail:2', 'mail:1'], ['mail:2'], ['mail:3', 'mail:1', 'mail:2']]) {
    state.shown = shown;
    await settle(5 * minute);
  }
  expect(told).toEqual(['mail:2']);
});

test('what came since the last run is told together; a grade that changed meanwhile is not', async () => {
  const { follow, state, stored, told } = startChecks(new Set(['exam:7:1', 'exam:8:1']));
  state.shown = ['exam:7:1:passed:2', 'exam:7:2:passed:1', 'exam:9:1:failed:'];
  follow('signed-in');
  await settle();
  expect(told).toEqual(['exam:7:2:passed:1 exam:9:1:failed: (late)']);
  state.shown = ['exam:7:1:passed:1'];
  await settle(5 * minute);
  expect(told[1]).toBe('exam:7:1:passed:1');
  // What is still shown is the last to be forgotten, also with an outcome that has changed.
  const { stocks } = withStock(emptyAccountRecord, 'exams', stored.at(-1) ?? []);
  expect(stocks.exams).toEqual(['exam:8:1', 'exam:7:2', 'exam:9:1', 'exam:7:1']);
});

test('what an earlier run has seen is no news, whichever check finds it again; a grade that changes then is', async () => {
  const { follow, state, told } = startChecks(new Set(['mail:1', 'material:5', 'exam:7:1', 'exam:8:1']));
  state.shown = ['mail:2', 'exam:7:1:passed:2', 'exam:8:0?'];
  follow('signed-in');
  await settle();
  for (const shown of [
    ['mail:1', 'mail:2', 'material:5', 'exam:7:1:passed:2', 'exam:8:1:passed:2'],
    ['mail:1', 'exam:7:1:passed:2', 'exam:8:1:passed:1'],
  ]) {
    state.shown = shown;
    await settle(5 * minute);
  }
  expect(told).toEqual(['mail:2 (late)', 'exam:8:1:passed:1']);
});

test('an exam that could not be read in the first check on a computer brings no old result later, and each new one', async () => {
  const first = startChecks();
  first.state.shown = ['exam:7:0?', 'exam:8:1:passed:'];
  first.follow('signed-in');
  await settle();
  // The app is closed and opened again, and has another exam that cannot be read.
  const { follow, state, told } = startChecks(new Set(first.stored[0]?.map(storedId)));
  state.shown = ['exam:7:0?', 'exam:8:1:passed:', 'exam:9:0?'];
  follow('signed-in');
  await settle();
  for (const shown of [
    ['exam:7:1:failed:', 'exam:8:2:passed:', 'exam:9:1:passed:'],
    ['exam:7:2:passed:', 'exam:8:2:passed:', 'exam:9:1:passed:'],
  ]) {
    state.shown = shown;
    await settle(5 * minute);
  }
  expect(told).toEqual(['exam:8:2:passed: exam:9:1:passed:', 'exam:7:2:passed:']);
});

test('while nobody knows what was seen before, nothing is learned, and the next check catches up', async () => {
  const { follow, state, stored, told } = startChecks('unavailable');
  state.shown = ['mail:1', 'mail:2'];
  follow('signed-in');
  await settle();
  expect([told, stored]).toEqual([[], []]);
  state.kept = new Set(['mail:1']);
  await settle(5 * minute);
  expect(told).toEqual(['mail:2 (late)']);
});

test('a renewed sign-in goes on where the last one ended; another workspace begins anew', async () => {
  const { follow, pollers, state, told } = startChecks();
  follow('signed-in');
  await settle();
  follow('expired');
  expect(pollers.checkNow('inbox')).toBe('off');
  state.shown = ['mail:1', 'mail:2'];
  follow('signed-in');
  await settle();
  expect(told).toEqual(['mail:2']);
  follow('signed-out', 2);
  state.shown = ['mail:3'];
  follow('signed-in', 3);
  await settle();
  expect(told).toEqual(['mail:2']);
});

test('a check that ends after its sign-in comes to nothing', async () => {
  const { follow, log, state, stored, told } = startChecks(new Set());
  let end = (): void => undefined;
  state.wait = new Promise((resolve) => (end = resolve));
  follow('signed-in');
  follow('signed-out', 2);
  end();
  await settle();
  expect([told, stored, log.mock.calls]).toEqual([[], [], []]);
});

test('a check by hand is not doubled, and moves the next one', async () => {
  const { follow, pollers, state, told } = startChecks();
  follow('signed-in');
  expect(pollers.checkNow('inbox')).toBe('checking');
  await settle(4 * minute);
  expect(pollers.checkNow('inbox')).toBe('started');
  await settle();
  state.shown = ['mail:2'];
  await settle(4 * minute);
  expect(told).toEqual([]);
  await settle(minute);
  expect(told).toEqual(['mail:2']);
  pollers.stop();
  state.shown = ['mail:3'];
  await settle(10 * minute);
  expect(told).toEqual(['mail:2']);
});

test('a failure is said once, and what it hid is told afterwards', async () => {
  const { follow, log, state, told } = startChecks();
  follow('signed-in');
  await settle();
  state.failure = new Error('offline');
  state.shown = ['mail:1', 'mail:2'];
  await settle(10 * minute);
  state.failure = undefined;
  await settle(5 * minute);
  expect(told).toEqual(['mail:2']);
  state.failure = new IncompleteReadError('200 folders', 'too-large');
  await settle(5 * minute);
  expect(log.mock.calls.flat()).toEqual([
    'Poll failed (offline); trying again next time.',
    'Polls get through again.',
    'Poll failed (200 folders); no automatic retry.',
  ]);
});
