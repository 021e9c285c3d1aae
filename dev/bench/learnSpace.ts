/*
 * Counts the requests that reach the servers when a room is entered from the list of buildings.
 * One signed-in app serves all runs, and each run waits until its message is gone before it hands
 * back the count.
 */
import { places } from '../pictures/learnSpace';
import { signIn, startApp } from '../runningApp';
import type { Rows } from './rows';

export const rows: Rows = {
  // Entering a room over a chain of three hops, the gateway's included.
  'building.enter.requests': {
    unit: 'requests',
    runs: 3,
    prepare: async () => {
      const running = await startApp();
      // Replaced in the main process before the first click, so that entering a room opens no
      // browser.
      await running.app.evaluate(({ shell }) => {
        shell.openExternal = () => Promise.resolve();
      });
      await signIn(running);
      await places['learnspace-buildings']?.(running);
      const value = async (): Promise<number> => {
        const before = running.servers.arrivals.length;
        const toast = running.page.getByText(/^LearnSpace-Start übergeben: Unterrichtsgebäude/);
        await running.page.getByRole('button', { name: 'Unterrichtsgebäude' }).first().click();
        await toast.waitFor();
        const asked = running.servers.arrivals.length - before;
        // A message left standing would satisfy the next run's wait at once, before its requests
        // had arrived.
        await toast.waitFor({ state: 'detached' });
        return asked;
      };
      return { value, close: running.close };
    },
  },
};
