import { AppError } from '../../errors';
import { isErrorPage } from '../answers';
import type { IliasClient } from '../client';
import { isMailList } from '../mail/mailTable';
import { discoverRoute, fetchRoutePage, knownRouteQuery } from '../routePages';
import { dashboardPath } from '../urls';
import { parseAccountIdHint, parseTableUserId } from './accountPages';

/** No page says it directly; the mailbox and the dashboard show it in some of their addresses. */
export async function readAccountId(client: IliasClient): Promise<string> {
  const mailbox = await readMailbox(client);
  if (mailbox?.userId !== undefined) return mailbox.userId;
  const dashboard = await client.fetchIliasPage(client.baseUrl + dashboardPath);
  const id = parseAccountIdHint(dashboard);
  if (id !== undefined) return id;
  const message = mailbox
    ? 'zUdirav did not show which account is signed in.'
    : 'zUdirav did not open the mailbox, which shows who is signed in.';
  const trouble = new AppError('ecampus-unavailable', message);
  if (isErrorPage(dashboard)) throw trouble;
  // A mailbox may also be closed to somebody for good.
  throw new Error(message, mailbox ? undefined : { cause: trouble });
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
