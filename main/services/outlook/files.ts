/*
 * Adds, removes and downloads the files of messages that the mailbox memory already knows. Changes
 * need a draft whose sending has not begun, and each one that succeeds is written back to memory,
 * where the next call looks for the files. An upload whose answer was lost is searched for in the
 * mailbox before it is sent again.
 */
import type { OutlookAttachment, OutlookMessage, OutlookUpload } from '../../../bridge/outlook';
import { sanitizeFileName } from '../../ecampus/files/fileNames';
import { isUnconfirmed } from '../../errors';
import { bad, isOutlookFailure } from './failures';
import { attachmentOf } from './graphRecords';
import { graphId } from './guards';
import { attachmentPath, messagePath, type Mailbox } from './mailbox';
import { listAttachments } from './reading';

const largestDownload = 25 * 1024 * 1024;
/**
 * Counts base64 characters, four for every three bytes: 25 MiB become 34,952,536, which still
 * fits.
 */
const longestContent = 36_000_000;
const longestName = 180;

/**
 * An unknown id throws here. An entry in sends rules the draft out whatever its state, even when
 * the outcome is uncertain.
 */
const unsentDraft = ({ memory }: Mailbox, id: string): OutlookMessage | undefined => {
  const message = memory.known(id);
  return message.draft && !memory.sends.has(id) ? message : undefined;
};

/** Adds a file to a draft, however often it is asked to. */
export async function addAttachment(mailbox: Mailbox, id: string, { key, name, bytes }: OutlookUpload): Promise<void> {
  const { client, memory } = mailbox;
  const draft = unsentDraft(mailbox, id);
  if (!draft) throw bad('unsentDraft');
  const upload = `${id}:${key}`;
  const before = memory.uploads.get(upload);
  // An empty string counts as done too: keep stores it when the answer held no file that could be
  // read.
  if (typeof before === 'string') return;
  const known = draft.attachments ?? [];
  const keep = (file: OutlookAttachment | undefined): void => {
    memory.uploads.set(upload, file?.id ?? '');
    memory.remember({
      ...draft,
      attachments: file ? [...known.filter(({ id: one }) => one !== file.id), file] : known,
    });
  };
  if (before) {
    // Files that other uploads became are left out, so that two uploads of the same name are not
    // taken for one.
    const others = new Set([...before, ...memory.uploads.values()]);
    const arrived = (await listAttachments(mailbox, id)).find((file) => file.name === name && !others.has(file.id));
    if (arrived) {
      keep(arrived);
      return;
    }
  }
  try {
    // The view may cover only part of its buffer, so offset and length go along; otherwise foreign
    // bytes would be sent.
    const contentBytes = Buffer.from(bytes.buffer, bytes.byteOffset, bytes.byteLength).toString('base64');
    const body = { '@odata.type': '#microsoft.graph.fileAttachment', name, contentBytes };
    keep(attachmentOf(await client.request(messagePath(id, '/attachments'), { method: 'POST', body })));
  } catch (failure) {
    // The first list of files is kept through later tries. A newer one could already hold the file
    // that an earlier try added, which would then not be recognised and be sent twice.
    if (isUnconfirmed(failure)) memory.uploads.set(upload, before ?? new Set(known.map((file) => file.id)));
    throw failure;
  }
}

export async function removeAttachment(mailbox: Mailbox, id: string, attachmentId: string): Promise<void> {
  const draft = unsentDraft(mailbox, id);
  const files = draft?.attachments ?? [];
  if (!draft || !files.some((file) => file.id === graphId(attachmentId))) throw bad('draftAttachment');
  try {
    await mailbox.client.request(attachmentPath(id, attachmentId), { method: 'DELETE' });
  } catch (failure) {
    // An earlier try has removed it, or somebody elsewhere.
    if (!isOutlookFailure(failure, 'gone')) throw failure;
  }
  mailbox.memory.remember({ ...draft, attachments: files.filter((file) => file.id !== attachmentId) });
}

/** A file of a message, under a name that can be saved. */
export async function attachment(
  { client, memory }: Mailbox,
  id: string,
  attachmentId: string,
): Promise<{ readonly name: string; readonly data: Uint8Array }> {
  const file = memory.known(id).attachments?.find((one) => one.id === graphId(attachmentId));
  if (!file || file.size > largestDownload) throw bad('attachment');
  const answer = await client.request(attachmentPath(id, attachmentId));
  const { '@odata.type': type, contentBytes } = answer;
  if (
    type !== '#microsoft.graph.fileAttachment' ||
    typeof contentBytes !== 'string' ||
    contentBytes.length > longestContent
  )
    throw bad('attachmentKind');
  return { name: savedName(file.name), data: Buffer.from(contentBytes, 'base64') };
}

/** A long name loses its middle rather than its ending. */
export function savedName(name: string): string {
  if (name.trim() === '') return 'Anhang';
  const allowed = sanitizeFileName(name);
  // A name of 200 characters ending in .pdf keeps its first 176 and those four, 180 in all. An
  // ending of more than ten characters is cut like the rest.
  const ending = /\.\w{1,10}$/.exec(allowed)?.[0] ?? '';
  return allowed.length <= longestName ? allowed : allowed.slice(0, longestName - ending.length) + ending;
}
