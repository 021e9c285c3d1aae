/*
 * Measures how long the app takes to read a folder's page, and how long that reading keeps the
 * event loop from other work. While a row is prepared, local servers write the page once and are
 * closed again; every round then reads the same HTML. The folder rows are held against a bare
 * parse5 run over that HTML, so their ratio shows what the app's own reading adds. The block row
 * has no yardstick and hands its work to longestStretch, which the review rows use too.
 */
import { parse } from 'parse5';
import { adapter } from 'parse5-htmlparser2-tree-adapter';
import { parseRepositoryContents } from '../../main/ecampus/courses/folderPage';
import { parseMembersRoute } from '../../main/ecampus/courses/membersRoute';
import { readPage } from '../../main/ecampus/page';
import { parseControlIds } from '../../main/ecampus/routes';
import { startServers } from '../servers';
import { signedInClient } from '../servers/client';
import { reachServers } from '../servers/reach.cjs';
import { timed, type Row, type Rows } from './rows';

const origin = 'https://zudirav.test';

/** A folder's page as the platform writes it, with so many files. */
async function folderPage(files: number): Promise<{ readonly html: string; readonly refId: string }> {
  const servers = await startServers();
  const leave = reachServers(servers);
  try {
    const { repository, people } = servers.world;
    const inside = Array.from({ length: files }, (_, at) => ({
      kind: 'file' as const,
      title: `Arbeitsblatt ${at + 1} – Übungen zum Unterrichtstag`,
      description: 'Bitte bis zum nächsten Unterrichtstag bearbeiten und mitbringen',
      file: { name: `Arbeitsblatt ${at + 1}.pdf`, mediaType: 'application/pdf', data: new Uint8Array(50_000) },
    }));
    const members = [people.named('azeidler')];
    const { refId } = repository.add({ kind: 'crs', title: 'Alles in einem Ordner', members, inside });
    const client = await signedInClient(servers);
    const { html } = await client.fetchIliasPage(`${origin}/ilias.php?baseClass=ilRepositoryGUI&ref_id=${refId}`);
    // The client has to be quiet before the servers it talks to are closed in the finally block.
    client.stopKeepAlive();
    return { html, refId };
  } finally {
    leave();
    await servers.close();
  }
}

/** Everything that opening a folder does with its page. */
async function readFolder(html: string, refId: string): Promise<void> {
  const page = await readPage(html, `${origin}/ilias.php?baseClass=ilRepositoryGUI&ref_id=${refId}`);
  parseControlIds(page);
  const items = parseRepositoryContents(page, origin, refId);
  const members = parseMembersRoute(page, origin, refId);
  // A reading that finds nothing would be quick and pass for a good figure, so it fails the row
  // instead.
  if (items.length === 0 || members === undefined) throw new Error('The page was not read.');
}

const reading = (files: number): Row => ({
  unit: 'ms',
  runs: 51,
  prepare: async () => {
    const { html, refId } = await folderPage(files);
    const value = (): Promise<number> => timed(() => readFolder(html, refId));
    const beside = (): Promise<number> => timed(() => parse(html, { treeAdapter: adapter, scriptingEnabled: false }));
    // One round is too short for the engine to settle.
    for (let round = 0; round < 20; round++) await Promise.all([value(), beside()]);
    return { value, beside };
  },
});

/** The longest time for which nothing else gets its turn while the work runs. */
export async function longestStretch(work: () => Promise<void>): Promise<number> {
  let longest = 0;
  let last = performance.now();
  let running = true;
  // Each look notes the time since the one before and queues the next. Looks at 0, 1 and 41 ms
  // give a longest stretch of 40.
  const look = (): void => {
    const now = performance.now();
    longest = Math.max(longest, now - last);
    last = now;
    if (running) setImmediate(look);
  };
  // Queued before the work begins, while the clock already runs, so the work's first synchronous
  // part counts too.
  setImmediate(look);
  await work();
  running = false;
  // One look is still queued when the work ends. Immediates run in order, so it notes the last
  // stretch before this promise resolves, and then queues no other.
  await new Promise(setImmediate);
  return longest;
}

export const rows: Rows = {
  'reader.folder60': reading(60),
  'reader.folder400': reading(400),
  'reader.block60': {
    unit: 'ms',
    runs: 25,
    prepare: async () => {
      const { html, refId } = await folderPage(60);
      return { value: () => longestStretch(() => readFolder(html, refId)) };
    },
  },
};
