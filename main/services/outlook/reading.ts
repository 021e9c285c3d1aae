/*
 * Reads the account, folders, message pages and single messages from Microsoft Graph and notes the
 * results in the mailbox's shared memory. The order matters: list refuses a folder that
 * listFolders has not put there. Between calls, the link to a folder's next page is kept in the
 * page map, and asking for more goes on from it. A single message is read with its body, and its
 * attachments are fetched beside it when there may be some.
 */
import type { OutlookAccount, OutlookFolder, OutlookMessage, OutlookPage } from '../../../bridge/outlook';
import { fieldsOf, listOf, taken, type Fields } from '../values';
import { bad, OutlookError } from './failures';
import type { GraphClient } from './graphClient';
import { attachmentOf, bodyOf, folderOf, messageOf } from './graphRecords';
import { graphId } from './guards';
import { messagePath, readMessage, type Mailbox } from './mailbox';

const listFields =
  'id,parentFolderId,subject,from,receivedDateTime,isRead,isDraft,hasAttachments,bodyPreview,toRecipients,ccRecipients';
const folderFields = 'id,displayName,unreadItemCount,totalItemCount';
const mostFolderPages = 20;
const mostEmptyPages = 5;

const nextPage = (record: Fields): string | undefined => {
  const link = record['@odata.nextLink'];
  return typeof link === 'string' ? link : undefined;
};

/** Confirms whose mailbox it is, and that there is one. */
export async function identity(client: GraphClient): Promise<OutlookAccount> {
  const { id, mail, displayName } = await client.request('/?$select=id,mail,displayName');
  if (typeof mail !== 'string' || !mail.includes('@')) throw new OutlookError('not-found', 'noAddress');
  await client.request('/mailFolders/inbox?$select=id');
  // Set after both requests have succeeded, so a failed check leaves the client without a new
  // owner.
  client.ownUserId = graphId(id);
  return {
    id: client.ownUserId,
    address: mail,
    name: typeof displayName === 'string' && displayName ? displayName : mail,
  };
}

export async function listFolders({ client, memory }: Mailbox): Promise<readonly OutlookFolder[]> {
  const folders = new Map<string, OutlookFolder>();
  // These four come first to get their kind. The general listing below names them again as
  // 'other', and the check for a known id keeps that from replacing them.
  for (const kind of ['inbox', 'drafts', 'sentitems', 'deleteditems'] as const) {
    const folder = folderOf(await client.request(`/mailFolders/${kind}?$select=${folderFields}`), kind);
    folders.set(folder.id, folder);
  }
  let page: string | undefined = `/mailFolders?$top=100&$select=${folderFields},childFolderCount`;
  // The bound ends the loop even if the links never do: 20 pages of 100 make at most 2,000
  // entries.
  for (let count = 0; page !== undefined && count < mostFolderPages; count++) {
    const answer: Fields = await client.request(page);
    for (const entry of listOf(answer['value']) ?? []) {
      const folder = folderOf(fieldsOf(entry) ?? {}, 'other');
      if (!folders.has(folder.id)) folders.set(folder.id, folder);
    }
    page = nextPage(answer);
  }
  // Replaced in one go at the end, so a request that fails midway leaves the earlier folders in
  // place.
  memory.folders = folders;
  return [...folders.values()];
}

/** The newest messages of a folder, or those that follow on the last ones. */
export async function list({ client, memory, pages }: Mailbox, folderId: string, more = false): Promise<OutlookPage> {
  if (!memory.folders.has(graphId(folderId))) throw bad('folderFirst');
  const first = `/mailFolders/${encodeURIComponent(folderId)}/messages?$top=50&$orderby=receivedDateTime%20desc&$select=${listFields}`;
  // Asking for more without a kept link leaves the page undefined. No request is made then, and
  // the answer is an empty page with nothing to follow.
  let page = more ? pages.get(folderId) : first;
  let messages: readonly OutlookMessage[] = [];
  // A page may be empty and still lead on, and the last one may lead to itself.
  for (let count = 0; page !== undefined && messages.length === 0 && count < mostEmptyPages; count++) {
    const answer: Fields = await client.request(page);
    messages = taken(listOf(answer['value']) ?? [], fieldsOf).map(messageOf);
    const next = nextPage(answer);
    page = next === page ? undefined : next;
  }
  for (const message of messages) memory.remember(message);
  // After five empty pages in a row the link is still kept, so the answer can hold no messages and
  // yet say that there are more. The next call goes on from there.
  if (page === undefined) pages.delete(folderId);
  else pages.set(folderId, page);
  // What was sent still lies among the drafts for a moment.
  const shown = messages.filter(({ id, draft }) => !draft || memory.sends.get(id) !== 'accepted');
  return { folderId, messages: shown, more: page !== undefined };
}

const detailFields = `${listFields},bccRecipients,body`;

export async function listAttachments({ client }: Mailbox, id: string): Promise<OutlookMessage['attachments'] & {}> {
  const answer = await client.request(messagePath(id, '/attachments?$select=id,name,size,contentType,isInline'));
  return taken(listOf(answer['value']) ?? [], attachmentOf);
}

/** A photo in the text counts as no attachment there, and here it can be seen no other way. */
export const mayHaveFiles = (record: Fields): boolean =>
  record['hasAttachments'] === true || /\bcid:/i.test(bodyOf(record)?.content ?? '');

export async function detail(mailbox: Mailbox, id: string): Promise<OutlookMessage> {
  mailbox.memory.known(id);
  mailbox.bodies.prepare();
  const record = await mailbox.client.request(messagePath(id, `?$select=${detailFields}`));
  // The body is made ready while the attachments load. Without a sign of files the second request
  // is saved, and the message gets an empty list.
  const [message, attachments] = await Promise.all([
    readMessage(mailbox, record),
    mayHaveFiles(record) ? listAttachments(mailbox, id) : undefined,
  ]);
  const whole = { ...message, attachments: attachments ?? [] };
  mailbox.memory.remember(whole);
  return whole;
}
