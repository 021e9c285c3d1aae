/*
 * Measures what a check for news costs: the requests of one that finds nothing, and how much a
 * running one slows the opening of a folder. Both rows sign in once and reuse the app for all
 * runs. The second starts a check without awaiting it, times the folder in the meantime, and
 * compares with the same folder while no check runs.
 */
import type { Source } from '../../bridge/workspace';
import { checkNews } from '../checkNews';
import { signIn, startApp, type RunningApp } from '../runningApp';
import type { Rows } from './rows';

const signedIn = async (): Promise<RunningApp> => {
  const running = await startApp();
  await signIn(running);
  return running;
};

/** How long the window waits for what is in a folder. */
const opened = ({ page }: RunningApp, refId: string): Promise<number> =>
  page.evaluate(async (id) => {
    const start = performance.now();
    const answer = await window.api.getContents(id);
    // A quick refusal would otherwise pass for a quick answer.
    if (!answer.ok) throw new Error(answer.error);
    return performance.now() - start;
  }, refId);

export const rows: Rows = {
  // A check that finds nothing.
  'checks.inbox.requests': {
    unit: 'requests',
    runs: 5,
    prepare: async () => {
      const running = await signedIn();
      const { arrivals } = running.servers;
      const value = async (): Promise<number> => {
        const before = arrivals.length;
        await checkNews(running, 'inbox');
        return arrivals.length - before;
      };
      return { value, close: running.close };
    },
  },
  // Opening a folder while all courses are looked through, beside the same without that.
  'checks.click': {
    unit: 'ms',
    runs: 15,
    prepare: async () => {
      const running = await signedIn();
      const { repository } = running.servers.world;
      const { refId } = repository.titled('Netzwerke planen und einrichten');
      const source: Source = 'materials';
      const value = async (): Promise<number> => {
        const before = running.servers.arrivals.length;
        const check = checkNews(running, source);
        // Three new arrivals show that the check is under way; without this wait the folder might
        // be asked for before it began.
        while (running.servers.arrivals.length < before + 3) await running.page.waitForTimeout(5);
        const time = await opened(running, refId);
        // Waits for the check to end, so that its requests don't run into the next measurement.
        await check;
        return time;
      };
      return { value, beside: () => opened(running, refId), close: running.close };
    },
  },
};
