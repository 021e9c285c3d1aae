import type { Session } from 'electron';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Marker } from '../marker';
import { SignInWipe } from './signInWipe';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

/** A browser session whose steps can be held up or fail, and whose cookies stay when they are told to. */
function browser() {
  const scene = {
    cookies: 2,
    sticky: false,
    steps: 0,
    slow: undefined as Promise<void> | undefined,
    marked: false,
    closing: undefined as Promise<void> | undefined,
    logged: [] as string[],
  };
  const step = async (): Promise<void> => {
    scene.steps++;
    const { slow } = scene;
    scene.slow = undefined;
    await slow;
  };
  const session = {
    closeAllConnections: step,
    clearData: async () => {
      await step();
      if (!scene.sticky) scene.cookies = 0;
    },
    clearStorageData: async () => {
      await step();
      if (!scene.sticky) scene.cookies = 0;
    },
    clearCache: () => Promise.reject(new Error('locked')),
    clearAuthCache: step,
    cookies: { flushStore: step, get: () => Promise.resolve(Array.from({ length: scene.cookies })) },
  } as unknown as Session;
  const marker: Marker = {
    set: () => void (scene.marked = true),
    clear: () => void (scene.marked = false),
    exists: () => scene.marked,
  };
  const wipe = new SignInWipe({
    session: () => session,
    pagesGone: async () => scene.closing,
    marker,
    label: 'zUdirav',
    log: (text) => scene.logged.push(text),
  });
  return { scene, wipe };
}

test('a sign-in is gone when no cookie is left, whatever else failed', async () => {
  const { scene, wipe } = browser();
  expect(await wipe.start()).toEqual({ clean: true, failures: ['cache: locked'] });
  expect([scene.marked, scene.cookies]).toEqual([false, 0]);
});

test('what a page writes while it is closed goes too', async () => {
  const { scene, wipe } = browser();
  scene.closing = new Promise((gone) => {
    setTimeout(() => {
      scene.cookies++;
      gone();
    }, 100);
  });
  const wiped = wipe.start();
  await vi.advanceTimersByTimeAsync(100);
  expect([(await wiped).clean, scene.cookies]).toEqual([true, 0]);
});

test('cookies that stay are told, and the next sign-in wipes again first', async () => {
  const { scene, wipe } = browser();
  scene.sticky = true;
  expect(await wipe.start()).toEqual({ clean: false, failures: ['cache: locked', '2 zUdirav cookie(s) left'] });
  expect(scene.marked).toBe(true);
  expect(await wipe.ready()).toBe(false);
  scene.sticky = false;
  expect(await wipe.ready()).toBe(true);
  expect(scene.marked).toBe(false);
});

test('the next start finishes a wipe that was interrupted, and only such a one', async () => {
  const { scene, wipe } = browser();
  wipe.resume();
  expect(scene.steps).toBe(0);
  scene.marked = true;
  wipe.resume();
  expect([await wipe.ready(), scene.marked, scene.cookies]).toEqual([true, false, 0]);
});

test('a wipe that outlasts its time never touches the sign-in that came after a newer one', async () => {
  const { scene, wipe } = browser();
  let wake = (): void => undefined;
  scene.slow = new Promise((resolve) => (wake = resolve));
  const overdue = wipe.start();
  await vi.advanceTimersByTimeAsync(15_000);
  expect(await overdue).toEqual({ clean: false, failures: ['not done after 15000 ms'] });
  expect(await wipe.ready()).toBe(true);
  scene.cookies = 3;
  wake();
  await vi.advanceTimersByTimeAsync(0);
  expect([scene.cookies, scene.marked]).toEqual([3, false]);
});

test('two wipes at once have one result', async () => {
  const { wipe } = browser();
  const results = await Promise.all([wipe.start(), wipe.start()]);
  expect(results.map(({ clean }) => clean)).toEqual([true, true]);
});
