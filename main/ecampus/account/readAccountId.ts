import type { IliasClient } from '../client';
import { isMailList } from '../mail/mailTable';
import { discoverRoute, fetchRoutePage, knownRouteQuery } from '../routePages';
import { dashboardPath } from '../urls';
import { parseAccountIdHint, parseTableUserId } from './accountPages';

/** No page says it directly; the mailbox and the dashboard show it in some of their addresses. */
export async function readAccountId(client: IliasClient): Promise<string> {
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
