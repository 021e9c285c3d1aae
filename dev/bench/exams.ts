import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { getAccountId } from '../../main/ecampus/account/accountId';
import type { IliasClient } from '../../main/ecampus/client';
import { getExams } from '../../main/ecampus/exams/exams';
import type { ExamsKeeper, KeptExams } from '../../main/ecampus/exams/knownExams';
import { places } from '../pictures/exams';
import { signIn, startApp, untilTrue } from '../runningApp';
import { startServers, type Servers } from '../servers';
import { signedInClient } from '../servers/client';
import { reachServers } from '../servers/reach.cjs';
import type { Row, Rows } from './rows';

function keepInMemory(): ExamsKeeper {
  const listings = new Map<string, KeptExams>();
  return {
    get: (account) => Promise.resolve(listings.get(account)),
    set: (account, kept) => Promise.resolve(Boolean(listings.set(account, kept))),
  };
}

/**
 * How often the platform is asked during a piece of work, for someone whose account is known already. What the platform
 * holds can be changed before.
 */
export const requests = (
  prepare: (client: IliasClient, keeper: ExamsKeeper) => Promise<unknown>,
  work: (client: IliasClient, keeper: ExamsKeeper) => Promise<unknown>,
  arrange: (servers: Servers) => void = () => undefined,
): Row => ({
  unit: 'requests',
  runs: 3,
  prepare: async () => {
    const servers = await startServers();
    const leave = reachServers(servers);
    arrange(servers);
    const value = async (): Promise<number> => {
      const [client, keeper] = [await signedInClient(servers), keepInMemory()];
      await getAccountId(client);
      await prepare(client, keeper);
      const before = servers.arrivals.length;
      await work(client, keeper);
      client.stopKeepAlive();
      return servers.arrivals.length - before;
    };
    const close = async (): Promise<void> => {
      leave();
      await servers.close();
    };
    return { value, close };
  },
});

const read = (client: IliasClient, keeper: ExamsKeeper): Promise<unknown> => getExams(client, { keeper });

/** An app that was closed after it had read the exams, and started again. */
async function startAgain(servers: Servers, home: string) {
  const first = await startApp({ servers, home });
  await signIn(first);
  await places['exams-upcoming']?.(first);
  await first.close();
  const second = await startApp({ servers, home });
  await signIn(second);
  return second;
}

export const rows: Rows = {
  // The very first listing: the dashboard, the folder, and one or two pages for each exam that is open.
  'exams.first.requests': requests(() => Promise.resolve(), read),
  // The next one: nothing for exams that can no longer change.
  'exams.again.requests': requests(read, read),
  // From the click until the remembered exams are on screen.
  'exams.kept': {
    unit: 'ms',
    runs: 10,
    prepare: async () => {
      const [servers, home] = [await startServers(), await mkdtemp(path.join(tmpdir(), 'tovilo-home-'))];
      const running = await startAgain(servers, home);
      const { page } = running;
      const value = async (): Promise<number> => {
        // The window knows nothing any more; the app behind it does.
        await page.reload();
        await page.locator('[data-nav="exams"]').waitFor();
        await untilTrue(page, async () => {
          const known = await window.api.getSnapshots();
          return known.ok && known.data.exams.data !== null;
        });
        return page.evaluate(async () => {
          const start = performance.now();
          document.querySelector<HTMLElement>('[data-nav="exams"]')?.click();
          do await new Promise((painted) => requestAnimationFrame(() => setTimeout(painted)));
          while (!document.querySelector('.atr-exam-card'));
          return performance.now() - start;
        });
      };
      const close = async (): Promise<void> => {
        await running.close();
        await servers.close();
        await rm(home, { recursive: true, force: true });
      };
      return { value, close };
    },
  },
};
