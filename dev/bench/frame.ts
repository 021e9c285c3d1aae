/*
 * Measures the app as a whole: switching between areas, starting with a sign-in that is still
 * known, and memory after long use. Area rows share an app in which all areas were shown once, so
 * first-time loading is not in their values. The launch row instead prepares a home folder and
 * servers that outlive single starts, and starts a new app for each value. An empty app gives the
 * comparison for the launch, and the memory before the rounds gives it for the day.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { areas } from '../../bridge/navigation';
import { signIn, startApp, type RunningApp } from '../runningApp';
import { startServers } from '../servers';
import { emptyApp, memory } from './launch';
import { timed, type Rows } from './rows';

/** Goes round through all areas and answers how long it took on average from a click to the next picture. */
const goRound = ({ page }: RunningApp, rounds = 1): Promise<number> =>
  page.evaluate(
    async ([names, times]) => {
      const start = performance.now();
      for (let round = 0; round < times; round++) {
        for (const name of names) {
          document.querySelector<HTMLElement>(`[data-nav="${name}"]`)?.click();
          // The message is posted within the frame callback and handled as a task of its own after
          // it, so the next click waits for the frame without the minimum delay that timers can
          // have.
          await new Promise<void>((painted) => {
            requestAnimationFrame(() => {
              const { port1, port2 } = new MessageChannel();
              port1.onmessage = () => painted();
              port2.postMessage(null);
            });
          });
        }
      }
      // An average for one click: 2 rounds through 5 areas in 200 ms would give 20 ms.
      return (performance.now() - start) / (names.length * times);
    },
    [areas, rounds] as const,
  );

/** The signed-in app after every area was shown once. */
async function allShown(): Promise<RunningApp> {
  const running = await startApp();
  await signIn(running);
  for (const area of areas) {
    await running.page.locator(`[data-nav="${area}"]`).click();
    await running.page.locator('.view:not([hidden]) h1').waitFor({ state: 'attached' });
  }
  return running;
}

/** Signs in once, on a platform that still knows the browser after a restart. */
async function signedInHome() {
  const [home, servers] = await Promise.all([mkdtemp(path.join(tmpdir(), 'tovilo-home-')), startServers()]);
  const first = await startApp({ home, servers });
  await signIn(first);
  // Cookies without an expiry date are gone after a restart. Setting them again with one far in
  // the future, 4e9 seconds after 1970 and so in 2096, keeps the sign-in in the home folder. This
  // must happen before the first app closes.
  await first.app.evaluate(async ({ session }) => {
    const { cookies } = session.fromPartition('persist:ecampus-login');
    for (const { name, value } of await cookies.get({}))
      await cookies.set({ url: 'https://zudirav.test/', name, value, secure: true, expirationDate: 4e9 });
  });
  await first.close();
  const close = async (): Promise<void> => {
    await servers.close();
    await rm(home, { recursive: true, force: true });
  };
  return { home, servers, close };
}

export const rows: Rows = {
  'area.switch': {
    unit: 'ms',
    runs: 9,
    prepare: async () => {
      const running = await allShown();
      return { value: () => goRound(running), close: running.close };
    },
  },
  'launch.signedIn': {
    unit: 'ms',
    runs: 5,
    prepare: async () => {
      const { home, servers, close } = await signedInHome();
      const launch = async (): Promise<number> => {
        let running: RunningApp | undefined;
        // The clock covers the start, the click and the wait for the first heading. Closing comes
        // after it, and before the next launch uses the same home folder.
        const duration = await timed(async () => {
          running = await startApp({ home, servers });
          await running.page.locator('#sign-in').click();
          // With each frame; a locator looks again after ever longer pauses.
          await running.page.waitForFunction(() => document.querySelector('.view:not([hidden]) h1') !== null);
        });
        await running?.close();
        return duration;
      };
      const empty = async (): Promise<number> => {
        let running: RunningApp | undefined;
        const duration = await timed(async () => (running = await startApp({ servers, folder: emptyApp })));
        await running?.close();
        return duration;
      };
      return { value: launch, beside: empty, close };
    },
  },
  'memory.day': {
    unit: 'MB',
    runs: 1,
    prepare: async () => {
      const running = await allShown();
      const settled = async (): Promise<number> => {
        // Garbage is collected first, so that the reading shows what is still held and not what
        // merely waits to be freed.
        await running.page.requestGC();
        return memory(running);
      };
      // Taken once, before any round, and returned unchanged by `beside`. Repeated calls of
      // `value` add further rounds in the same app.
      const atFirst = await settled();
      const value = async (): Promise<number> => {
        // With the round that warms up, a day of 300 changes.
        await goRound(running, 15);
        return settled();
      };
      return { value, beside: () => atFirst, close: running.close };
    },
  },
};
