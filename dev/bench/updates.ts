/*
 * Measures how long the main process is held up while it checks a large installer. Every round
 * starts the app anew with the same servers and the same cache folder. The signature's answer is
 * held back until a probe runs in the main process, so that the probe covers the check from its
 * beginning.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { startApp, untilTrue } from '../runningApp';
import { startServers } from '../servers';
import type { Rows } from './rows';

export const rows: Rows = {
  // The longest time in which the main process answers nothing while it checks an installer of 150 MB.
  'updates.verify': {
    unit: 'ms',
    runs: 5,
    prepare: async () => {
      const servers = await startServers();
      servers.world.updates.newest = '2.8.0';
      servers.world.updates.size = 150 * 1024 * 1024;
      const cache = await mkdtemp(path.join(tmpdir(), 'tovilo-cache-'));
      const value = async (): Promise<number> => {
        // Held before the app starts, since the app may ask for the signature at any time
        // afterwards.
        const signature = servers.faults.hold('.exe.sig');
        const running = await startApp({ servers, env: { TOVILO_PACKAGED: '1', XDG_CACHE_HOME: cache } });
        const { app, page } = running;
        await signature.arrived;
        // Else it would install itself.
        await untilTrue(page, async () => {
          const update = await window.api.getUpdateState();
          return update.ok && update.data.phase === 'applying';
        });
        await page.evaluate(() => window.api.deferUpdate());
        await app.evaluate(() => {
          // Kept on globalThis, because separate calls of evaluate share no variables.
          const seen = { last: performance.now(), longest: 0 };
          Object.assign(globalThis, { seen });
          // A timer due each millisecond runs late when the process is busy: a gap of 30 ms means
          // that about 30 ms went by without a turn.
          setInterval(() => {
            const now = performance.now();
            seen.longest = Math.max(seen.longest, now - seen.last);
            seen.last = now;
          }, 1);
        });
        signature.release();
        await untilTrue(page, async () => {
          const update = await window.api.getUpdateState();
          return update.ok && update.data.phase === 'ready';
        });
        // Read before closing, as the probe ends with the process.
        const longest = await app.evaluate(() => (globalThis as unknown as { seen: { longest: number } }).seen.longest);
        await running.close();
        return longest;
      };
      const close = async (): Promise<void> => {
        await servers.close();
        await rm(cache, { recursive: true });
      };
      return { value, close };
    },
  },
};
