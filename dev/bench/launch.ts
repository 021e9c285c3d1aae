/*
 * Measures start-up, request time and idle memory of the app, each beside the bare app in the
 * `empty` folder, so that the share of the platform can be told apart. A row's `prepare` does the
 * untimed work and hands back `value` and `beside`, which take the same measurement on the two
 * apps. For the start-up each call launches and closes an app of its own, while the other rows
 * keep both apps open until `close`.
 */
import { readdirSync, readFileSync } from 'node:fs';
import path from 'node:path';
import { startApp, type RunningApp } from '../runningApp';
import { startServers } from '../servers';
import type { Rows } from './rows';

export const emptyApp = path.join(import.meta.dirname, 'empty');

/** What a process and all that it started take of the memory, in MB; what several share is counted once. */
function memoryOf(pid: number): number {
  // One snapshot of pairs of process id and parent id, which `family` then searches without
  // reading again.
  const parents = readdirSync('/proc')
    .filter((name) => /^\d+$/.test(name))
    .flatMap((name) => {
      try {
        // The name in brackets may hold anything; the parent's id is the second field after it.
        const parent = /\) \S (\d+)/.exec(readFileSync(`/proc/${name}/stat`, 'utf8'))?.[1];
        // Without a match the parent becomes NaN, which equals no id, so the process joins no
        // family.
        return [[Number(name), Number(parent)] as const];
      } catch {
        // A process may end between the listing and the reading; it is then left out.
        return [];
      }
    });
  // The process itself and, by recursion, its descendants: if 10 started 11 and 12, and 12 started
  // 13, the result is 10, 11, 12, 13.
  const family = (one: number): readonly number[] => [
    one,
    ...parents.filter(([, parent]) => parent === one).flatMap(([child]) => family(child)),
  ];
  const kilobytes = family(pid).map((one) => {
    try {
      // Pss divides a shared page among the processes that map it, so the sum doesn't count it
      // twice.
      return Number(/^Pss:\s+(\d+)/m.exec(readFileSync(`/proc/${one}/smaps_rollup`, 'utf8'))?.[1] ?? 0);
    } catch {
      return 0;
    }
  });
  return kilobytes.reduce((total, one) => total + one, 0) / 1024;
}

export const memory = ({ app }: RunningApp): number | Promise<number> =>
  process.platform === 'linux'
    ? memoryOf(app.process().pid ?? 0)
    : app.evaluate(
        ({ app: inside }) =>
          inside.getAppMetrics().reduce((total, { memory: { workingSetSize } }) => total + workingSetSize, 0) / 1024,
      );

/** Both apps, running side by side. */
async function both(): Promise<{ tovilo: RunningApp; empty: RunningApp; close: () => Promise<void> }> {
  const [tovilo, empty] = await Promise.all([startApp(), startApp({ folder: emptyApp })]);
  const close = async (): Promise<void> => {
    await Promise.all([tovilo.close(), empty.close()]);
  };
  return { tovilo, empty, close };
}

export const rows: Rows = {
  'launch.text': {
    unit: 'ms',
    runs: 5,
    prepare: async () => {
      const servers = await startServers();
      const launch = async (folder?: string): Promise<number> => {
        // Wall-clock time, because `timeOrigin` in the page counts from the same epoch;
        // `performance.now()` here would have another zero.
        const start = Date.now();
        const running = await startApp({ servers, ...(folder && { folder }) });
        // The page's own record: a question to the page would wait behind its scripts.
        const painted = await running.page.evaluate(
          () =>
            new Promise<number>((resolve) => {
              // `buffered` also delivers a paint from before the observer existed; without it the
              // promise could stay open for good.
              new PerformanceObserver((list) => {
                const [first] = list.getEntriesByName('first-contentful-paint');
                if (first) resolve(performance.timeOrigin + first.startTime);
              }).observe({ type: 'paint', buffered: true });
            }),
        );
        await running.close();
        return painted - start;
      };
      return { value: () => launch(), beside: () => launch(emptyApp), close: servers.close };
    },
  },
  'request.roundTrip': {
    unit: 'ms',
    runs: 9,
    prepare: async () => {
      const { tovilo, empty, close } = await both();
      // A hundred in a row, since one is too short for the page's clock.
      const value = (): Promise<number> =>
        tovilo.page.evaluate(async () => {
          const start = performance.now();
          // One after the other, so that 50 ms for the hundred means 0.5 ms for each.
          for (let i = 0; i < 100; i++) await window.api.getSession();
          return (performance.now() - start) / 100;
        });
      const beside = (): Promise<number> =>
        empty.page.evaluate(async () => {
          const { echo } = window as unknown as { echo: (value: unknown) => Promise<unknown> };
          const start = performance.now();
          for (let i = 0; i < 100; i++) await echo(i);
          return (performance.now() - start) / 100;
        });
      return { value, beside, close };
    },
  },
  'memory.idle': {
    unit: 'MB',
    runs: 5,
    prepare: async () => {
      const { tovilo, empty, close } = await both();
      return { value: () => memory(tovilo), beside: () => memory(empty), close };
    },
  },
};
