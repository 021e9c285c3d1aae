import type { MailListing } from '../../../bridge/mail';
import type { IliasClient } from '../client';
import { statusOf } from '../httpStatus';
import type { Page } from '../page';
import { fetchRoutePage, forgetRoute } from '../routePages';
import { isPostable, postForm } from '../forms/postForm';
import { isCut, mailboxOf, mailFolderUrl, rememberMailListing, type FolderPage } from './mailbox';

/** As many mails as the platform lists at once. */
export const mailRows = 800;

export function assertMailboxId(name: string, id: string): void {
  if (!/^\d+$/.test(id)) throw new Error(`${name} must be a numeric ILIAS id.`);
}

/** Lists a mail folder; without an id the inbox. */
export async function getInbox(client: IliasClient, folderId?: string): Promise<MailListing> {
  client.assertAuthenticated();
  if (folderId !== undefined) assertMailboxId('folderId', folderId);
  return (await listFolder(client, folderId)).listing;
}

/** The same with what the page offers for changing the folder. */
export async function listFolder(client: IliasClient, folderId?: string): Promise<FolderPage> {
  const ask = (byDate = false): Promise<FolderPage | undefined> =>
    fetchRoutePage(client, 'mailFolder', {
      address: (query) => mailFolderUrl(client, query, { folderId, rows: mailRows, byDate }),
      read: (page) => rememberMailListing(client, page),
    });
  let found: FolderPage | undefined;
  try {
    found = await ask();
  } catch (failure) {
    // The newer form of the mailbox fails when it is asked as the older one; its start page then tells how to ask.
    if (statusOf(failure) !== 500 || mailboxOf(client).paging) throw failure;
    forgetRoute(client, 'mailFolder');
    found = await ask();
  }
  const listed = found && (await withoutFilter(client, found));
  // Of a long folder that somebody has sorted otherwise, new mails may be missing. The platform keeps the order for them
  // too, so that all other folders stay as they are.
  const isWhole = !listed || listed.newestFirst || !isCut(listed.listing);
  const whole = isWhole ? listed : await ask(true);
  if (whole) return whole;
  throw new Error('zUdirav did not open the mailbox. It may not be available for this account.');
}

/** The listing that a change answers with, if it is one. */
export async function readListing(client: IliasClient, page: Page): Promise<FolderPage | undefined> {
  const found = rememberMailListing(client, page);
  return found && withoutFilter(client, found);
}

/**
 * A filter that somebody has set in a window of the platform would hide mails here too. Nothing while it cannot be lifted:
 * the mails that it hides are not gone.
 */
async function withoutFilter(client: IliasClient, found: FolderPage): Promise<FolderPage | undefined> {
  const { filtered, tokens } = found;
  if (!filtered || !tokens || !isPostable(client, tokens)) return found;
  // A period stays unless it is emptied itself. With the table's other fields, the platform would switch columns off.
  const lift = async (): Promise<FolderPage | undefined> => {
    const page = await postForm(client, tokens.actionUrl, [
      ['period[start]', ''],
      ['period[end]', ''],
      ['cmd[resetFilter]', 'Filter zurücksetzen'],
    ]);
    return rememberMailListing(client, page);
  };
  return (await lift()) ?? lift();
}
