import type { MailListing, MailSummary } from '../../../bridge/mail';
import { learnAccountId } from '../account/knownAccount';
import { parseTableUserId } from '../account/accountPages';
import type { IliasClient } from '../client';
import { perClient } from '../memory';
import type { Page } from '../page';
import { parseInboxList } from './listingPage';
import { isFiltered, isNewestFirst, parseMailFormTokens, type MailFormTokens } from './mailboxForms';
import {
  mailTablePagingQuery,
  parseMailRowActions,
  parseMailTableActions,
  parseMailTablePaging,
  type MailTablePaging,
} from './tableActions';

/** One reading of a folder, with the ways to change it that this very page offered. */
export interface FolderPage {
  readonly listing: MailListing;
  /** Only the older form of the mailbox has them. */
  readonly tokens: MailFormTokens | undefined;
  /** By action; only in the newer form. */
  readonly actions: ReadonlyMap<string, string>;
  /** Some mails are left out of it. */
  readonly filtered: boolean;
  /** Where mails are missing from a long folder, they are the oldest. */
  readonly newestFirst: boolean;
}

/** What one sign-in has seen of its mailbox. */
interface Mailbox {
  /** Each mail as it was last listed. */
  readonly mails: Map<string, MailSummary>;
  /** Where the newer form shows a mail's text. */
  readonly printLinks: Map<string, string>;
  /** Whether a mail has files, where its folder doesn't tell and its own page did. */
  readonly attachments: Map<string, boolean>;
  last?: FolderPage;
  inbox?: MailListing;
  inboxId?: string | undefined;
  /** Set while the platform shows the newer form. */
  paging?: MailTablePaging | undefined;
  /** Ends with the last change that was asked for. */
  writes: Promise<unknown>;
}

export const mailboxOf = perClient((): Mailbox => ({
  mails: new Map(),
  printLinks: new Map(),
  attachments: new Map(),
  writes: Promise.resolve(),
}));

/** The inbox as it was last listed, with the folders beside it. */
export const lastInboxListing = (client: IliasClient): MailListing | undefined => mailboxOf(client).inbox;

/** Reads a page as a folder's listing and learns from it; any other page changes nothing. */
export function rememberMailListing(client: IliasClient, page: Page): FolderPage | undefined {
  const origin = client.baseUrl;
  const read = parseInboxList(page, origin);
  if (!read) return undefined;
  learnAccountId(client, parseTableUserId(page));
  const mailbox = mailboxOf(client);
  const actions = parseMailTableActions(page, origin);
  const commands = read.commands.length > 0 ? read.commands : commandsOf(actions);
  const listing = { ...read, commands };
  const last = {
    listing,
    tokens: parseMailFormTokens(page, origin),
    actions,
    filtered: isFiltered(page),
    newestFirst: isNewestFirst(page),
  };
  mailbox.last = last;
  mailbox.paging = parseMailTablePaging(page);
  for (const [id, { print }] of parseMailRowActions(page, origin)) if (print) mailbox.printLinks.set(id, print);
  const inbox = listing.folders.find(({ type }) => type === 'inbox');
  if (inbox) {
    mailbox.inboxId = inbox.id;
    // What a filter leaves of it never takes the place of the whole one.
    if (listing.folderId === inbox.id && !(last.filtered && mailbox.inbox)) mailbox.inbox = listing;
  }
  for (const mail of listing.messages) mailbox.mails.set(mail.id, mail);
  return last;
}

/** Whether the folder holds more mails than were listed: one that is missing may be among the others. */
export const isCut = ({ messages, total }: MailListing): boolean => messages.length < total;

/** What the newer form offers, in the words of the older one. */
function commandsOf(actions: ReadonlyMap<string, string>): readonly string[] {
  const names = [...actions.keys()];
  return [
    ...(actions.has('markRead') ? ['markMailsRead'] : []),
    ...(actions.has('marUnread') || actions.has('markUnread') ? ['markMailsUnread'] : []),
    ...names.flatMap((name) => (name.startsWith('moveTo') ? [name.replace('moveTo', 'moveMails_')] : [])),
  ];
}

interface Wanted {
  readonly folderId?: string | undefined;
  /** How many mails to list. */
  readonly rows?: number;
  /** The newest first, in whatever order somebody has left the folder. */
  readonly byDate?: boolean;
}

/** A folder's address. The platform keeps the number of rows and the order for later. */
export function mailFolderUrl(client: IliasClient, routeQuery: string, { folderId, rows, byDate }: Wanted): string {
  const { inboxId, paging } = mailboxOf(client);
  const folder = folderId ?? (paging ? inboxId : undefined);
  const query = new URLSearchParams(folder === undefined ? {} : { mobj_id: folder });
  if (rows !== undefined) {
    const more = paging
      ? mailTablePagingQuery(paging, rows)
      : ([
          ['mtable_trows', String(rows)],
          ...(byDate ? [['mtable_table_nav', 'send_time:desc:0'] as const] : []),
          ['cmd', 'showFolder'],
        ] as const);
    for (const [name, value] of more) query.set(name, value);
  }
  return `${client.baseUrl}/ilias.php?${query.size > 0 ? `${query.toString()}&` : ''}${routeQuery}`;
}
