import { parse } from 'parse5';
import { adapter } from 'parse5-htmlparser2-tree-adapter';
import { addDays } from '../../main/ecampus/berlin';
import {
  getBerichtsheft,
  getBerichtsheftReport,
  lastBerichtsheftListing,
  saveBerichtsheftReport,
  submitBerichtsheftReport,
} from '../../main/ecampus/berichtsheft/berichtsheft';
import {
  parseBerichtsheftArchiveUrl,
  parseBerichtsheftEntries,
  parseBerichtsheftTablePage,
} from '../../main/ecampus/berichtsheft/listPage';
import type { IliasClient } from '../../main/ecampus/client';
import { readPage } from '../../main/ecampus/page';
import { parseControlIds } from '../../main/ecampus/routes';
import { startServers, type Servers } from '../servers';
import { signedInClient } from '../servers/client';
import { reachServers } from '../servers/reach.cjs';
import { requests } from './exams';
import { timed, type Rows } from './rows';

const origin = 'https://zudirav.test';
const today = '2026-03-02';

/** Lengthens the trainee's report book to so many weeks. */
function addWeeks({ world: { reports, people } }: Servers, weeks: number): void {
  const own = reports.of(people.named('azeidler'));
  for (let at = own.length; at < weeks; at++) {
    const like = own[3 + (at % 20)];
    if (!like) continue;
    const monday = addDays(like.monday, -7 * at) ?? like.monday;
    reports.weeks.push({ ...like, id: String(90_000 + at), monday, days: structuredClone(like.days) });
  }
}

/** The list's page as the platform writes it, with so many weeks. */
async function listPage(weeks: number): Promise<string> {
  const servers = await startServers();
  const leave = reachServers(servers);
  try {
    const { reports, controls } = servers.world;
    addWeeks(servers, weeks);
    reports.pageLength = weeks;
    const client = await signedInClient(servers);
    client.stopKeepAlive();
    const address = controls.address(['ilUIPluginRouterGUI', 'ilDigitalReportsGUI'], { cmd: 'reportsstudent.list' });
    return (await client.fetchIliasPage(`${origin}/${address}`)).html;
  } finally {
    leave();
    await servers.close();
  }
}

/** Everything that listing the weeks does with their page. */
async function readList(html: string, weeks: number): Promise<void> {
  const page = await readPage(html, `${origin}/ilias.php`);
  parseControlIds(page);
  parseBerichtsheftTablePage(page);
  parseBerichtsheftArchiveUrl(page, { baseUrl: origin });
  const rows = parseBerichtsheftEntries(page, { baseUrl: origin, today });
  if (rows.filter(({ requestId }) => requestId).length !== weeks) throw new Error('Weeks are missing.');
}

/** The oldest week that can be edited: its days have their hours, without which none is saved. */
const openWeek = (client: IliasClient): string =>
  lastBerichtsheftListing(client)?.entries.find(({ actions }) => actions.edit)?.requestId ?? '';

const save = (client: IliasClient) => saveBerichtsheftReport(client, openWeek(client), { number: '42' });

export const rows: Rows = {
  // A listed week is one page.
  'berichtsheft.open.requests': requests(getBerichtsheft, (client) => getBerichtsheftReport(client, openWeek(client))),
  // The list's page with the week, the form, the post, and the form again.
  'berichtsheft.save.requests': requests(getBerichtsheft, save),
  // The same in a report book of three years.
  'berichtsheft.save150.requests': requests(getBerichtsheft, save, (servers) => addWeeks(servers, 150)),
  // A week with a change is saved first, then handed in and looked up.
  'berichtsheft.submit150.requests': requests(
    getBerichtsheft,
    async (client) => {
      const week = openWeek(client);
      await saveBerichtsheftReport(client, week, { number: '42' });
      await submitBerichtsheftReport(client, week);
    },
    (servers) => addWeeks(servers, 150),
  ),
  'reader.weeks100': {
    unit: 'ms',
    runs: 51,
    prepare: async () => {
      const html = await listPage(100);
      const value = (): Promise<number> => timed(() => readList(html, 100));
      const beside = (): Promise<number> => timed(() => parse(html, { treeAdapter: adapter, scriptingEnabled: false }));
      // One round is too short for the engine to settle.
      for (let round = 0; round < 20; round++) await Promise.all([value(), beside()]);
      return { value, beside };
    },
  },
};
