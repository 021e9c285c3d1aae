import type {
  OutlookAttachment,
  OutlookDraft,
  OutlookMessage,
  OutlookReplyKind,
  SavedOutlookDraft,
} from '../../../bridge/outlook';
import { safeMailHtml } from '../../html/mailHtml';
import { fieldsOf, listOf, type Fields } from '../values';
import { isUnconfirmed } from '../../errors';
import { bad, isOutlookFailure, OutlookError } from './failures';
import type { DraftSaves } from './graphMemory';
import { messageOf } from './graphRecords';
import { graphId } from './guards';
import { attachmentPath, messagePath, readMessage, type Mailbox } from './mailbox';
import { listAttachments, mayHaveFiles } from './reading';
import { markIn, markOf, saysTheSame, serverText, versionOf } from './serverText';

const recipients = (list: readonly string[]) => list.map((address) => ({ emailAddress: { address } }));

/** Whom a draft had when the window last got it; among them may be names of an Exchange server, which are no addresses. */
export function recipientsOf({ memory }: Mailbox, id: string): ReadonlySet<string> {
  const message = memory.find(id);
  return new Set(message ? [...message.to, ...message.cc, ...message.bcc] : []);
}

/** Whether a draft is one still, with the text that is known of it. */
async function draftState(
  { client, memory }: Mailbox,
  id: string,
  { lost, text }: Pick<DraftSaves, 'lost' | 'text'>,
): Promise<'as-known' | 'changed' | 'no-draft'> {
  if (memory.deleted.has(id)) throw new OutlookError('not-found', 'gone');
  const there = await client.request(messagePath(id, '?$select=id,isDraft'));
  if (there['isDraft'] !== true) return 'no-draft';
  // A file that was added changes the version as well, but not the text.
  if (!text || versionOf(there) === text.version) return 'as-known';
  const record = await client.request(messagePath(id, '?$select=id,subject,body'));
  return saysTheSame(record, text, lost) ? 'as-known' : 'changed';
}

/** Whether a draft is still what its composer discards, and not what somebody went on with or has sent elsewhere. */
export async function mayDiscard(mailbox: Mailbox, id: string, key = ''): Promise<boolean> {
  const { drafts, texts } = mailbox.memory;
  const { lost, text = texts.get(id) } = drafts.get(key) ?? { lost: [] };
  return (await draftState(mailbox, id, { lost, text })) === 'as-known';
}

/** The draft of a first save whose answer never came, if it was made. */
async function findLost({ client, memory }: Mailbox, lost: readonly string[]): Promise<string | undefined> {
  const taken = new Set([...memory.drafts.values()].map(({ id }) => id));
  const list = await client.request(
    '/mailFolders/drafts/messages?$top=20&$orderby=receivedDateTime%20desc&$select=id,hasAttachments',
  );
  for (const entry of listOf(list['value']) ?? []) {
    const { id, hasAttachments } = fieldsOf(entry) ?? {};
    if (typeof id !== 'string' || hasAttachments === true || taken.has(id)) continue;
    const draft = await client.request(messagePath(id));
    if (!lost.includes(markIn(draft))) continue;
    memory.remember(messageOf(draft));
    memory.texts.set(id, serverText(draft));
    return id;
  }
  return undefined;
}

/** The draft of a composer that knows of none. */
export async function savedDraft(mailbox: Mailbox, key: string): Promise<string | undefined> {
  const { id, lost = [] } = mailbox.memory.drafts.get(key) ?? {};
  return id ?? (lost.length > 0 ? findLost(mailbox, lost) : undefined);
}

/** The saves of a composer. What it began with is noted with the first, before somebody reads the draft anew. */
function savesOf({ memory }: Mailbox, { key, id }: OutlookDraft): DraftSaves {
  const text = id === undefined ? undefined : memory.texts.get(id);
  const saves = memory.drafts.get(key) ?? { id, revision: 0, lost: [], text };
  memory.drafts.set(key, saves);
  return saves;
}

/** The draft that a save goes to; none when it makes a new one. */
async function targetOf(mailbox: Mailbox, key: string, saves: DraftSaves): Promise<string | undefined> {
  const { memory } = mailbox;
  const { lost } = saves;
  const id = await savedDraft(mailbox, key);
  if (id === undefined) return undefined;
  const known = memory.known(id);
  if (!known.draft) throw new OutlookError('refused', 'noDraft');
  if (memory.sends.has(id)) throw new OutlookError('refused', 'sendStartedSave');
  try {
    const state = await draftState(mailbox, id, { lost, text: saves.text ?? memory.texts.get(id) });
    if (state === 'no-draft') throw new OutlookError('refused', 'noDraftThere');
    if (state === 'changed') throw new OutlookError('refused', 'changedElsewhere');
    return id;
  } catch (failure) {
    // Somebody deleted it elsewhere: what is written here still has its place. Files would be missing without a word.
    if (!isOutlookFailure(failure, 'gone')) throw failure;
    if (known.attachments?.length) throw new OutlookError('not-found', 'filesGone');
    return undefined;
  }
}

/** Deleted on a phone, a draft lies in the trash: whoever goes on writing it will look for it among the drafts. */
async function outOfTrash({ client, memory }: Mailbox, draft: Fields): Promise<Fields> {
  const [trash, home] = [memory.folderOf('deleteditems'), memory.folderOf('drafts')];
  const { id, folderId } = messageOf(draft);
  if (!home || folderId !== trash?.id) return draft;
  const moved = client.request(messagePath(id, '/move'), { method: 'POST', body: { destinationId: home.id } });
  // It is saved where it lies, and the next save tries again.
  return moved.catch(() => draft);
}

/** Saves what stands in a composer. A save that comes late or twice changes nothing. */
export async function saveDraft(mailbox: Mailbox, draft: OutlookDraft): Promise<SavedOutlookDraft> {
  const { bodies, client, memory, pages } = mailbox;
  const { key, revision, subject } = draft;
  const saves = savesOf(mailbox, draft);
  const isThere = saves.id !== undefined && !memory.deleted.has(saves.id);
  if (isThere && saves.revision >= revision) return { id: saves.id, revision: saves.revision };
  // What somebody has written themselves is not given up because the computer is busy.
  const html = (await bodies.clean({ isHtml: true, content: draft.html })) ?? safeMailHtml(draft.html);
  if (html === undefined) throw bad('draftFields');
  const id = await targetOf(mailbox, key, saves);
  const body = {
    subject,
    body: { contentType: 'HTML', content: html },
    toRecipients: recipients(draft.to),
    ccRecipients: recipients(draft.cc),
    bccRecipients: recipients(draft.bcc),
  };
  const mark = markOf(subject, html);
  let answer: Fields;
  try {
    answer = await (id === undefined
      ? client.request('/messages', { method: 'POST', body })
      : client.request(messagePath(id), { method: 'PATCH', body }));
  } catch (failure) {
    if (isUnconfirmed(failure)) memory.drafts.set(key, { ...saves, id, lost: [...saves.lost, mark] });
    throw failure;
  }
  const there = await outOfTrash(mailbox, answer);
  const saved = messageOf(there);
  memory.remember(saved);
  const text = serverText(there, [mark]);
  memory.texts.set(saved.id, text);
  memory.drafts.set(key, { id: saved.id, revision, lost: [], text });
  pages.delete(saved.folderId);
  return { id: saved.id, revision };
}

/** The pictures of the text that is answered come along, and would arrive as files that nobody here sees. */
async function dropPictures({ client }: Mailbox, id: string, seen: readonly OutlookAttachment[]): Promise<void> {
  const answer = await client.request(messagePath(id, '/attachments?$select=id,isInline'));
  for (const entry of listOf(answer['value']) ?? []) {
    const { id: picture, isInline } = fieldsOf(entry) ?? {};
    if (isInline === true && !seen.some((file) => file.id === picture))
      await client.request(attachmentPath(id, graphId(picture)), { method: 'DELETE' });
  }
}

/** Whoever answers writes above what they answer. The line for it is missing where that comes as plain text. */
const withFirstLine = (html: string): string =>
  /^\s*(?:<(?:div|p)>\s*)+<br>/.test(html) ? html : `<p><br></p>${html}`;

const calls = { reply: 'createReply', replyAll: 'createReplyAll', forward: 'createForward' } as const;

/** The draft of an answer, as the mailbox makes it, to whom it should go. */
export async function reply(
  mailbox: Mailbox,
  id: string,
  kind: OutlookReplyKind,
  ownAddress: string,
): Promise<OutlookMessage> {
  const original = mailbox.memory.known(id);
  const record = await mailbox.client.request(messagePath(id, `/${calls[kind]}`), { method: 'POST', body: {} });
  const made = await readMessage(mailbox, record);
  mailbox.memory.remember(made);
  mailbox.pages.delete(made.folderId);
  const hasFiles = made.hasAttachments || (kind === 'forward' && mayHaveFiles(record));
  const attachments = hasFiles ? await listAttachments(mailbox, made.id) : [];
  // Whatever changes the draft next waits for this.
  void mailbox.memory.serial(() => dropPictures(mailbox, made.id, attachments)).catch(() => undefined);
  const html = withFirstLine(made.html ?? '');
  const draft = { ...made, html, ...recipientsOfReply(made, original, kind, ownAddress), bcc: [], attachments };
  mailbox.memory.remember(draft);
  return draft;
}

export function recipientsOfReply(
  draft: Pick<OutlookMessage, 'to' | 'cc'>,
  original: OutlookMessage,
  kind: OutlookReplyKind,
  ownAddress: string,
): Pick<OutlookMessage, 'to' | 'cc'> {
  const isOwn = (address: string): boolean => address.toLowerCase() === ownAddress.toLowerCase();
  // An answer to one's own message goes on to those who got it.
  const own = kind !== 'forward' && isOwn(original.fromAddress);
  const to = own ? original.to : draft.to;
  const cc = own ? (kind === 'replyAll' ? original.cc : []) : draft.cc;
  if (kind !== 'replyAll') return { to, cc };
  const others = { to: to.filter((address) => !isOwn(address)), cc: cc.filter((address) => !isOwn(address)) };
  // Who writes to nobody but themselves may go on with that.
  return others.to.length + others.cc.length > 0 ? others : { to, cc: [] };
}
