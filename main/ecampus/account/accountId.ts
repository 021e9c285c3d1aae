import type { IliasClient } from '../client';
import { perClient } from '../memory';
import { discoverRoute, fetchRoutePage, knownRouteQuery } from '../routePages';
import { SharedRead } from '../sharedRead';
import { dashboardPath } from '../urls';
import { isMailList, parseAccountIdHint, parseTableUserId } from './accountPages';

interface Memory {
  id?: string | undefined;
  reading?: SharedRead<string> | undefined;
  /** Who waits for the id, whoever reads it. */
  readonly waiting: Set<() => void>;
}

const memoryOf = perClient((): Memory => ({ waiting: new Set() }));

/** The account's id, where it has been read already. */
export const knownAccountId = (client: IliasClient): string | undefined => memoryOf(client).id;

/** Runs as soon as the id is known, whoever reads it; never when nobody can. */
export function onceAccountIdKnown(client: IliasClient, listener: () => void): void {
  const { id, waiting } = memoryOf(client);
  if (id === undefined) waiting.add(listener);
  else listener();
}

/** Keeps the id that a page showed by the way. */
export function learnAccountId(client: IliasClient, id: string | undefined): void {
  const memory = memoryOf(client);
  if (id === undefined || memory.id !== undefined) return;
  memory.id = id;
  for (const listener of memory.waiting) listener();
  memory.waiting.clear();
}

/** Who is signed in: the platform's number for the account. Read once for each sign-in. */
export async function getAccountId(client: IliasClient): Promise<string> {
  client.assertAuthenticated();
  const memory = memoryOf(client);
  if (memory.id !== undefined) return memory.id;
  const reading = (memory.reading ??= new SharedRead(() => readAccountId(client)));
  try {
    const id = await reading.join();
    learnAccountId(client, id);
    return id;
  } finally {
    if (memory.reading === reading) memory.reading = undefined;
  }
}

/** No page says it directly; the mailbox and the dashboard show it in some of their addresses. */
async function readAccountId(client: IliasClient): Promise<string> {
  const mailbox = await readMailbox(client);
  const id = mailbox?.userId ?? parseAccountIdHint(await client.fetchIliasPage(client.baseUrl + dashboardPath));
  if (id !== undefined) return id;
  throw new Error(
    mailbox
      ? 'zUdirav did not show which account is signed in.'
      : 'zUdirav did not open the mailbox, which shows who is signed in.',
  );
}

async function readMailbox(client: IliasClient): Promise<{ readonly userId: string | undefined } | undefined> {
  if (knownRouteQuery(client, 'mailFolder') === undefined) {
    // The page that teaches the way to the mailbox usually is the mailbox.
    const start = await discoverRoute(client, 'mailFolder');
    const userId = start && isMailList(start) ? parseTableUserId(start) : undefined;
    if (userId !== undefined) return { userId };
  }
  return fetchRoutePage(client, 'mailFolder', {
    address: (query) => `${client.baseUrl}/ilias.php?${query}`,
    read: (page) => (isMailList(page) ? { userId: parseTableUserId(page) } : undefined),
  });
}
