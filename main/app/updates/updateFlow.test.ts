/*
 * Drives UpdateFlow under fake timers, with plain functions in place of its surroundings. scene
 * builds one flow whose check answers, downloads, installation outcomes and moment the test
 * controls, and collects published states and retries in one list of short texts. A test changes
 * something, then news lets pending promises run and empties the list, so an expectation covers
 * only what came since the last look.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { UpdateState } from '../../../bridge/updates';
import type { ApplyOutcome } from '../leaving/exitApp';
import { UpdateFlow, type UpdateCheck, type UpdateMoment } from './updateFlow';

const minute = 60_000;

// The flow compares Date.now() with times it has kept, so the clock and the timers must be faked
// together.
beforeEach(() => vi.useFakeTimers({ now: Date.UTC(2026, 2, 10) }));
afterEach(() => vi.useRealTimers());

/** The download's and the installation's ends are the test's to say. */
function scene({ version = '2.8.0', started = true, ...moment }: Partial<UpdateMoment> & SceneOptions = {}) {
  const downloads: { readonly resolve: () => void; readonly reject: (failure: Error) => void }[] = [];
  const outcomes: ApplyOutcome[] = [];
  const told: string[] = [];
  // Read afresh at each call, so a test can change it under a running flow.
  const now: { answer: UpdateCheck; offline: boolean; checks: number; moment: UpdateMoment } = {
    answer: { status: 'available', version },
    offline: false,
    checks: 0,
    moment: { session: 'signed-in', windowVisible: true, idleSeconds: 0, busy: undefined, ...moment },
  };
  const flow = new UpdateFlow({
    check: () => {
      // Counted before the answer, so a check that fails offline counts too.
      now.checks++;
      return now.offline ? Promise.reject(new Error('offline')) : Promise.resolve(now.answer);
    },
    download: () => new Promise<void>((resolve, reject) => downloads.push({ resolve, reject })),
    moment: () => now.moment,
    apply: (_version, allowed) => {
      // With no outcome queued the restart comes. 'kept' stands for a student who did not agree,
      // so allowed is not called and no 'applying' is published; 'failed' comes after the
      // agreement and publishes it first.
      const outcome = outcomes.shift() ?? { result: 'restarting' };
      if (outcome.result !== 'kept') allowed();
      return Promise.resolve(outcome);
    },
    retried: () => told.push('retried'),
    publish: (state) => told.push(short(state)),
    log: () => undefined,
  });
  if (started) flow.start();
  // Advancing by nothing runs pending promise callbacks without bringing the minute timer any
  // closer.
  const settle = () => vi.advanceTimersByTimeAsync(0);
  return {
    flow,
    now,
    downloads,
    outcomes,
    settle,
    /** What the window was told since the last look. */
    news: async () => {
      await settle();
      return told.splice(0);
    },
    become: (changes: Partial<UpdateMoment>) => {
      // Changes add up: what an earlier call set stays until it is overwritten.
      now.moment = { ...now.moment, ...changes };
      flow.consider();
    },
  };
}

interface SceneOptions {
  readonly version?: string;
  readonly started?: boolean;
}

/**
 * Only null is left out, so a percent of 0 still shows, as in 'applying 2.8.0 download 0 2048'.
 */
const short = ({ phase, version, step, percent, total }: UpdateState): string =>
  [phase, version, step, percent, total].filter((part) => part !== null).join(' ');

const signedOut = { session: 'signed-out' } as const;

test('at the sign-in screen the download covers it, and the installation follows at once', async () => {
  const { downloads, flow, news } = scene(signedOut);
  // The flow considers the moment right after it publishes 'downloading', so at the sign-in screen
  // both states come before the download has moved.
  expect(await news()).toEqual(['downloading 2.8.0', 'applying 2.8.0 download']);
  // Four calls give two states: 100.7 becomes 100 and a total of 0 is left out; -3 becomes 0; 0.4
  // also becomes 0 with the same total, so nothing new is published; NaN is dropped.
  flow.progress(100.7, 0);
  flow.progress(-3, 2048);
  flow.progress(0.4, 2048);
  flow.progress(NaN, 2048);
  expect(await news()).toEqual(['applying 2.8.0 download 100', 'applying 2.8.0 download 0 2048']);
  downloads[0]?.resolve();
  // 'ready' is set but not published here, so the window never flickers between download and
  // installation.
  expect(await news()).toEqual(['applying 2.8.0 install']);
});

test('"later" gives the sign-in screen back; the installation waits until nobody is disturbed', async () => {
  const { become, downloads, flow, news } = scene(signedOut);
  await news();
  flow.defer();
  // Nothing changes, but the flow considers again: still at the sign-in screen, only the deferral
  // keeps the download from covering it.
  become({});
  downloads[0]?.resolve();
  expect(await news()).toEqual(['downloading 2.8.0', 'ready 2.8.0']);
  // One second short of the 600 that count as away.
  become({ session: 'signed-in', idleSeconds: 599 });
  expect(await news()).toEqual([]);
  become({ windowVisible: false });
  expect(await news()).toEqual(['applying 2.8.0 install']);
});

// Exactly 600 seconds already count as away. busy is looked at before everything else, so the open
// exam outweighs the same 600 seconds.
test.each<[string, Partial<UpdateMoment>, boolean]>([
  ['somebody works', {}, false],
  ['the window is hidden', { windowVisible: false }, true],
  ['the sign-in has expired', { session: 'expired' }, true],
  ['nobody has touched the computer for ten minutes', { idleSeconds: 600 }, true],
  ['nobody is there, but an exam is open', { idleSeconds: 600, busy: 'an exam attempt is open' }, false],
  ['the student comes to the sign-in screen', signedOut, true],
])('what is ready installs itself only at a good moment: %s', async (_name, moment, installs) => {
  const { become, downloads, news } = scene();
  await news();
  downloads[0]?.resolve();
  expect(await news()).toEqual(['ready 2.8.0']);
  become(moment);
  expect(await news()).toEqual(installs ? ['applying 2.8.0 install'] : []);
});

test('who wakes the computer is not taken for somebody who is away', async () => {
  const { become, downloads, news } = scene();
  await news();
  downloads[0]?.resolve();
  expect(await news()).toEqual(['ready 2.8.0']);
  const hours = 8 * 60 * minute;
  // Moves the clock without running timers, as sleep does. Eight hours since the last look are
  // more than the three minutes the flow accepts, so it takes this moment as the waking, and
  // 28,800 idle seconds count as 0.
  vi.setSystemTime(Date.now() + hours);
  become({ idleSeconds: hours / 1000 });
  // The idle time stays at 28,800 seconds, so the time awake decides: 540 seconds after nine
  // minutes, 600 after the tenth.
  await vi.advanceTimersByTimeAsync(9 * minute);
  expect(await news()).toEqual([]);
  await vi.advanceTimersByTimeAsync(minute);
  expect(await news()).toEqual(['applying 2.8.0 install']);
});

test('a check without a network is made up for soon', async () => {
  const { flow, news, now } = scene({ started: false });
  // Set before the start, whose first check therefore fails. Being online again triggers nothing
  // by itself; the ten-minute timer asks once more, long before the four-hour one.
  now.offline = true;
  flow.start();
  await vi.advanceTimersByTimeAsync(9 * minute);
  now.offline = false;
  expect(await news()).toEqual([]);
  await vi.advanceTimersByTimeAsync(minute);
  expect(await news()).toEqual(['downloading 2.8.0']);
  expect(now.checks).toBe(2);
});

test('who cancels is left alone for ten minutes, but may restart at any time', async () => {
  const { become, downloads, flow, news, outcomes } = scene();
  await news();
  downloads[0]?.resolve();
  await news();
  // The first is for applyNow, the second for the flow's own attempt once the ten minutes are
  // over. The last applyNow finds none left and restarts, though a new wait has just begun: the
  // wait binds only the flow itself.
  outcomes.push({ result: 'kept' }, { result: 'kept' });
  expect(await flow.applyNow()).toBe(false);
  expect(await news()).toEqual(['ready 2.8.0']);
  become({ windowVisible: false });
  await vi.advanceTimersByTimeAsync(9 * minute);
  expect(await news()).toEqual([]);
  // The window is looked at once a minute.
  await vi.advanceTimersByTimeAsync(minute);
  expect(await news()).toEqual(['ready 2.8.0']);
  expect(await flow.applyNow()).toBe(true);
});

test('a version that could not be installed comes back only when the student looks for it', async () => {
  const { downloads, flow, news, outcomes } = scene();
  await news();
  downloads[0]?.resolve();
  await news();
  outcomes.push({ result: 'failed', error: 'The installer is gone.' });
  await flow.applyNow();
  expect(await news()).toEqual(['applying 2.8.0 install', 'failed 2.8.0']);
  // Asking lifts the refusal of 2.8.0, but the failure is still on screen, so no download begins.
  // Once it is dismissed, even a check that nobody asked for may fetch the version again.
  await flow.check(true);
  expect(await news()).toEqual(['retried']);
  flow.dismissFailure();
  await flow.check(false);
  expect(await news()).toEqual(['idle', 'downloading 2.8.0']);
});

test.each([false, true])(
  'a version whose installer came to nothing in an earlier run is left alone, known or not: %s',
  async (told) => {
    const { flow, news, now } = scene({ ...signedOut, started: false });
    // Told before the start, so that the first check already finds the version declined. An untold
    // failure is also published; a told one stays silent.
    flow.cameToNothing({ version: '2.8.0', told });
    flow.start();
    expect(await news()).toEqual(told ? [] : ['failed 2.8.0']);
    flow.dismissFailure();
    await flow.check(false);
    expect(await news()).toEqual(told ? [] : ['idle']);
    await flow.check(true);
    expect(await news()).toEqual(['retried', 'downloading 2.8.0', 'applying 2.8.0 download']);

    // Only the noted version is declined, so a newer one is downloaded as usual.
    const later = scene({ ...signedOut, started: false, version: '2.9.0' });
    later.flow.cameToNothing({ version: '2.8.0', told: true });
    later.flow.start();
    expect(await later.news()).toEqual(['downloading 2.9.0', 'applying 2.9.0 download']);
    // Counts the first scene only: the start, the unasked check and the asked one. Each had to
    // ask, as the state was still 'idle' or 'failed'.
    expect(now.checks).toBe(3);
  },
);

test.each(['the student', 'a window that stayed open'])(
  'who looks for updates at the sign-in screen gets the one that %s has put off',
  async (cause) => {
    const { downloads, flow, news, outcomes } = scene(signedOut);
    await news();
    // Two different holds: defer marks the sign-in as wanted first, while 'kept' starts the
    // ten-minute wait.
    if (cause === 'the student') flow.defer();
    else outcomes.push({ result: 'kept' });
    downloads[0]?.resolve();
    expect((await news()).at(-1)).toBe('ready 2.8.0');
    // The version is already ready, so the answer comes from the state without a new request, and
    // asking lifts both holds.
    expect(await flow.check(true)).toEqual({ status: 'available', version: '2.8.0' });
    expect(await news()).toEqual(['applying 2.8.0 install']);
  },
);

test('a failed download is tried again with the next check, and is told only where it was on screen', async () => {
  const hidden = scene();
  await hidden.news();
  hidden.downloads[0]?.reject(new Error('The signature is forged.'));
  expect(await hidden.news()).toEqual(['idle']);
  // The check itself had succeeded, so the ten-minute repeat stays off and the download waits for
  // the four-hour check.
  await vi.advanceTimersByTimeAsync(4 * 60 * minute);
  expect(await hidden.news()).toEqual(['downloading 2.8.0']);

  const shown = scene(signedOut);
  await shown.news();
  shown.downloads[0]?.reject(new Error('offline'));
  expect(await shown.news()).toEqual(['failed 2.8.0']);
});

test('a check names the version under way without asking again; two at once end in the newer version', async () => {
  const { downloads, flow, news, now } = scene({ started: false });
  // The first check has not been answered when the second begins, so the state is still 'idle' and
  // both ask: one gets 2.8.0, the other 2.9.0.
  const first = flow.check(false);
  now.answer = { status: 'available', version: '2.9.0' };
  await Promise.all([first, flow.check(true)]);
  expect(await flow.check(true)).toEqual({ status: 'available', version: '2.9.0' });
  expect(now.checks).toBe(2);
  // This download is number 1 while the count stands at 2, so its end is ignored and 2.8.0 never
  // becomes ready.
  downloads[0]?.resolve();
  expect(await news()).toEqual(['downloading 2.8.0', 'downloading 2.9.0']);
  downloads[1]?.resolve();
  expect(await news()).toEqual(['ready 2.9.0']);
});

test('before the start nothing shows or installs itself, and after the end nothing is asked any more', async () => {
  const { downloads, flow, news, now } = scene({ ...signedOut, started: false });
  // A flow that has not started still downloads what a check finds, but it considers no moment, so
  // even the sign-in screen brings no 'applying'.
  await flow.check(false);
  expect(await news()).toEqual(['downloading 2.8.0']);
  downloads[0]?.resolve();
  expect(await news()).toEqual(['ready 2.8.0']);
  flow.stop();
  expect(vi.getTimerCount()).toBe(0);
  expect(now.checks).toBe(1);
});

test('what changed is looked at once the window has followed it', async () => {
  const { downloads, flow, news, now } = scene();
  await news();
  downloads[0]?.resolve();
  await news();
  // Set directly, because become would make the flow consider at once.
  now.moment = { ...now.moment, session: 'expired' };
  flow.considerSoon();
  // One millisecond short of the delay of 1000; the minute timer is still far off, so it cannot be
  // what installs.
  await vi.advanceTimersByTimeAsync(999);
  expect(await news()).toEqual([]);
  await vi.advanceTimersByTimeAsync(1);
  expect(await news()).toEqual(['applying 2.8.0 install']);
});
