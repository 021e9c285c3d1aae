/*
 * Fetches what a mail carries in a single request and hands it back as a name and its bytes. The
 * mail must already stand in the client's mailbox: from there `addressOf` learns whether there is
 * anything to fetch and which address serves it, a table action where `paging` is set and the
 * mailbox route otherwise. An answer counts as a file only by its Content-Disposition header, and
 * the name in that header passes `safeName` before it is returned.
 */
import { AppError, errorDetail } from '../../errors';
import { classifyAnswer } from '../answers';
import type { IliasClient } from '../client';
import { extractFilenameFromHeader, sanitizeFileName } from '../files/fileNames';
import { knownRouteQuery } from '../routePages';
import { assertMailboxId } from './listFolder';
import { mailboxOf } from './mailbox';
import { getMailDetail } from './readMail';
import { tableActionUrl } from './tableActionUrl';

export interface MailAttachmentFile {
  readonly name: string;
  readonly data: Uint8Array;
}

const maxBytes = 25 * 1024 * 1024;
const longestName = 180;

/** The files of a mail: one as it is, several packed into an archive. */
export async function getMailAttachments(
  client: IliasClient,
  mailId: string,
  signal?: AbortSignal,
): Promise<MailAttachmentFile> {
  client.assertAuthenticated();
  assertMailboxId('mailId', mailId);
  const url = await addressOf(client, mailId);
  // Only a failure over the limit gets its own words and reason; every other one is thrown on as
  // it came.
  const answer = await client.requestBytes({ url, maxBytes, maxRedirects: 0, signal }).catch((failure: unknown) => {
    if (!isOverLimit(failure)) throw failure;
    const reason = 'mail-attachments-too-large';
    throw new AppError('ecampus-unavailable', 'The attachments are larger than Tovilo takes.', { reason });
  });
  const disposition = answer.headers['content-disposition'];
  // A file that is a web page itself comes as one too, but as an attachment.
  if (!/attachment/i.test(disposition ?? '')) {
    // Latin-1 turns each byte into one character, so a body of any kind can be read as text here.
    // Only a sign-in page ends the session.
    const verdict = classifyAnswer({ ...answer, text: Buffer.from(answer.body).toString('latin1') }, client.baseUrl);
    if (verdict.kind === 'sign-in') throw client.endSession(verdict.detail);
    throw new Error('zUdirav did not return an attachment download.');
  }
  return { name: safeName(extractFilenameFromHeader(disposition)), data: answer.body };
}

/** The HTTP client says it in words alone. */
const isOverLimit = (failure: unknown): boolean => errorDetail(failure).startsWith('maxContentLength');

async function addressOf(client: IliasClient, mailId: string): Promise<string> {
  const { mails, attachments, inbox, paging } = mailboxOf(client);
  const mail = mails.get(mailId);
  // Where the folder doesn't tell, the mail's own page does. An earlier sign-in may have read it.
  if (mail && mail.hasAttachments === undefined && !attachments.has(mailId)) await getMailDetail(client, mailId);
  // What the folder says wins, even when it says false; only undefined falls through to
  // `attachments`. An unlisted mail is refused without a request.
  if (!mail || !(mail.hasAttachments ?? attachments.get(mailId))) {
    throw new Error('This message has no advertised attachments.');
  }
  const { folderId: folder } = mail;
  if (paging) {
    return tableActionUrl(client, { names: ['download'], ids: [mailId], folder, label: 'Anhänge herunterladen' });
  }
  const query = knownRouteQuery(client, 'mailFolder');
  if (query === undefined) throw new Error('Mailbox route unknown.');
  const isDraft = inbox?.folders.some(({ id, type }) => id === folder && type === 'drafts');
  const asked = new URLSearchParams({ mail_id: mailId, mobj_id: folder, cmd: 'deliverAttachments' });
  if (isDraft) asked.set('type', 'draft');
  return `${client.baseUrl}/ilias.php?${asked.toString()}&${query}`;
}

function safeName(given = ''): string {
  // Both `C:\tmp\plan.pdf` and `tmp/plan.pdf` leave `plan.pdf`. A name that ends in a slash leaves
  // nothing and is refused, as is a header without a name.
  const name = given.split(/[\\/]/).at(-1)?.trim() ?? '';
  if (['', '.', '..'].includes(name) || name.length > longestName) {
    throw new Error('The attachment download has no safe filename.');
  }
  return sanitizeFileName(name);
}
