import type { MailDetail } from '../../../bridge/mail';
import { AppError } from '../../errors';
import { isErrorPage } from '../answers';
import type { IliasClient } from '../client';
import { perClient } from '../memory';
import type { Page } from '../page';
import { fetchRoutePage } from '../routePages';
import { queryParam } from '../urls';
import { assertMailboxId, getInbox } from './listFolder';
import { mailboxOf, mailFolderUrl } from './mailbox';
import { parseMailPage, parsePrintMail } from './mailPages';
import { typedRecipients } from './mailTable';

/** The mails whose own pages are being read. */
const ownPages = perClient(() => new Map<string, Promise<unknown>>());

/** Waits until a mail's own page has been read, if it is being read. */
export async function ownPageRead(client: IliasClient, mailId: string): Promise<void> {
  await Promise.allSettled([ownPages(client).get(mailId)]);
}

/** Reads one mail. Without a folder it is looked for where it was last listed. */
export async function getMailDetail(client: IliasClient, mailId: string, folderId?: string): Promise<MailDetail> {
  client.assertAuthenticated();
  assertMailboxId('mailId', mailId);
  if (folderId !== undefined) assertMailboxId('folderId', folderId);
  const { mails, inboxId, paging } = mailboxOf(client);
  const folder = folderId ?? mails.get(mailId)?.folderId ?? inboxId;
  const detail = paging ? await readPrintLink(client, mailId, folder) : await readFromFolder(client, mailId, folder);
  if (detail) return withKnownSender(client, detail);
  throw new Error('zUdirav did not show the message. It may have been moved or deleted meanwhile.');
}

/** The page names who hides the name by the login alone; the folder's list tells that it is one. */
function withKnownSender(client: IliasClient, detail: MailDetail): MailDetail {
  const { mails, inbox } = mailboxOf(client);
  const row = mails.get(detail.id);
  const type = inbox?.folders.find(({ id }) => id === detail.folderId)?.type;
  // In folders of what one has written oneself the list names the recipients.
  if (type === 'sent' || type === 'drafts') return detail;
  if (detail.senderLogin !== undefined || row?.senderLogin === undefined || row.folderId !== detail.folderId) {
    return detail;
  }
  return { ...detail, senderLogin: row.senderLogin, sender: row.sender || detail.sender };
}

type Reader = (page: Page, asked: Pick<MailDetail, 'id' | 'folderId'>) => MailDetail | undefined;

/**
 * Reads the mail as the platform prints it. Where the folder doesn't tell which mails have files, the mail's own page
 * is read instead: it shows the same, and the files. It also shows mails without a text, which are never printed.
 */
async function readFromFolder(
  client: IliasClient,
  mailId: string,
  folder: string | undefined,
): Promise<MailDetail | undefined> {
  const read = (command: string, reader: Reader): Promise<MailDetail | undefined> =>
    readPage(client, { mailId, folder, command, reader });
  const { mails, inbox } = mailboxOf(client);
  const listed = mails.get(mailId);
  const isUntold = listed !== undefined && listed.hasAttachments === undefined;
  const isDraft = inbox?.folders.some(({ id, type }) => id === folder && type === 'drafts') === true;
  const readOwn = async (): Promise<MailDetail | undefined> => {
    const reading = read('showMail', parseMailPage);
    const running = ownPages(client);
    running.set(mailId, reading);
    try {
      const detail = await reading;
      if (detail?.hasAttachments !== undefined) mailboxOf(client).attachments.set(mailId, detail.hasAttachments);
      return detail && isDraft ? withTypedRecipients(detail) : detail;
    } finally {
      if (running.get(mailId) === reading) running.delete(mailId);
    }
  };
  const print = (): Promise<MailDetail | undefined> => read('printMail', parsePrintMail);
  // Both pages show a mail that has a text. Where only one of them does, the other met the platform in trouble.
  if (!isDraft || !isUntold) {
    const [wanted, other] = isUntold ? [readOwn, print] : [print, readOwn];
    const shown = await wanted();
    if (shown) return shown;
    const instead = await other();
    return instead?.body ? ((await wanted()) ?? instead) : instead;
  }
  // Only the print view has a draft's recipients as they were typed, and only its own page the files.
  let [printed, own] = await Promise.all([print(), readOwn()]);
  if (own?.body) printed ??= await print();
  if (printed) own ??= await readOwn();
  return printed && own ? { ...printed, hasAttachments: own.hasAttachments === true } : (printed ?? own);
}

/** A mail's own page names people; whoever goes on with a draft needs their logins. */
const withTypedRecipients = ({ to, cc, bcc, ...draft }: MailDetail): MailDetail => ({
  ...draft,
  to: typedRecipients(to),
  ...(cc === undefined ? {} : { cc: typedRecipients(cc) }),
  ...(bcc === undefined ? {} : { bcc: typedRecipients(bcc) }),
});

interface Asked {
  readonly mailId: string;
  readonly folder: string | undefined;
  readonly command: string;
  readonly reader: Reader;
}

async function readPage(
  client: IliasClient,
  { mailId, folder, command, reader }: Asked,
): Promise<MailDetail | undefined> {
  const asked = new URLSearchParams({
    mail_id: mailId,
    ...(folder === undefined ? {} : { mobj_id: folder }),
    cmd: command,
  });
  const found = await fetchRoutePage(client, 'mailFolder', {
    address: (query) => `${client.baseUrl}/ilias.php?${asked.toString()}&${query}`,
    referer: (query) => mailFolderUrl(client, query, { folderId: folder }),
    // The platform's page for errors has been asked for in the right way: there is no use in asking again.
    read: (page) => reader(page, { id: mailId, folderId: folder ?? '' }) ?? (isErrorPage(page) ? 'none' : undefined),
  });
  return found === 'none' ? undefined : found;
}

/** The newer form of the mailbox names the page of each mail itself. */
async function readPrintLink(
  client: IliasClient,
  mailId: string,
  folder: string | undefined,
): Promise<MailDetail | undefined> {
  const { printLinks } = mailboxOf(client);
  if (!printLinks.has(mailId)) await getInbox(client, folder);
  const url = printLinks.get(mailId);
  if (url === undefined)
    throw new Error('zUdirav did not list the message. It may have been moved or deleted meanwhile.');
  const isPrintView =
    client.isEcampusUrl(url) &&
    queryParam(url, 'cmd') === 'executeTableAction' &&
    queryParam(url, 'ilMailFolderGUI_action') === 'print';
  if (!isPrintView) throw new AppError('forbidden', 'Refusing a message link that is not its print view.');
  return parsePrintMail(await client.fetchIliasPage(url), { id: mailId, folderId: folder ?? '' });
}
