import { setTimeout as wait } from 'node:timers/promises';
import type { OutlookAttachment, OutlookFile } from '../../../bridge/outlook';
import { isUnconfirmed } from '../../errors';
import { bad, isOutlookFailure, OutlookError } from './failures';
import { messageOf } from './graphRecords';
import { messagePath, type Mailbox } from './mailbox';
import { listAttachments } from './reading';
import { recipientsIn, saysTheSame, versionOf } from './serverText';

/**
 * A message whose sending was begun is never sent again, here or in a later run, unless it is sure that nothing left.
 * `shown` are the files that its composer shows. When others lie there, it stays, and they are the answer.
 */
export function send(
  mailbox: Mailbox,
  id: string,
  shown: readonly OutlookFile[],
): Promise<readonly OutlookAttachment[] | null> {
  const { memory, pages } = mailbox;
  const message = memory.known(id);
  if (!message.draft || memory.sends.has(id))
    return Promise.reject(new OutlookError('refused', 'sendStarted', { reason: 'unconfirmed' }));
  memory.sends.set(id, 'sending');
  return memory.serial(async () => {
    try {
      const others = await sendOnce(mailbox, id, shown);
      if (others) {
        memory.sends.delete(id);
        return others;
      }
      memory.sends.set(id, 'accepted');
    } catch (failure) {
      if (isUnconfirmed(failure)) memory.sends.set(id, 'uncertain');
      else memory.sends.delete(id);
      throw failure;
    }
    memory.forget(id);
    for (const kind of ['drafts', 'sentitems'] as const) pages.delete(memory.folderOf(kind)?.id ?? '');
    return null;
  });
}

/** A file may have another id after each save. */
const namesOf = (files: readonly OutlookFile[]): string =>
  files
    .map(({ name, size }) => `${name}/${size}`)
    .toSorted()
    .join('//');

async function sendOnce(
  mailbox: Mailbox,
  id: string,
  shown: readonly OutlookFile[],
): Promise<readonly OutlookAttachment[] | undefined> {
  const { claims, client, memory } = mailbox;
  const record = await client.request(messagePath(id));
  const there = messageOf(record);
  if (!there.draft) throw new OutlookError('refused', 'sentAlready', { reason: 'unconfirmed' });
  // Nobody sends what they do not see.
  const text = memory.writtenText(id);
  const isAsWritten =
    !text ||
    versionOf(record) === text.version ||
    (saysTheSame(record, text) && recipientsIn(record) === text.recipients);
  if (!isAsWritten) throw new OutlookError('refused', 'changedElsewhere');
  const files = there.hasAttachments || shown.length > 0 ? await listAttachments(mailbox, id) : [];
  if (namesOf(files) !== namesOf(shown)) {
    memory.remember({ ...there, attachments: files });
    return files;
  }
  if (there.to.length === 0 || there.subject.trim() === '') throw bad('incomplete');
  await claims.claim(id);
  try {
    await client.request(messagePath(id, '/send'), { method: 'POST' });
  } catch (failure) {
    if (!isUnconfirmed(failure)) {
      // Whatever becomes of the note, this is what went wrong.
      await claims.release(id).catch(() => undefined);
      throw failure;
    }
    if (await hasLeft(mailbox, id)) return undefined;
    throw new OutlookError('refused', 'unconfirmed', { reason: 'unconfirmed', cause: failure });
  }
  return undefined;
}

const longestLookMs = 15_000;

/** Whether a message is no draft any more. It stays one for a moment after it was taken. */
async function hasLeft({ client, looksAfterMs }: Mailbox, id: string): Promise<boolean> {
  const start = performance.now();
  for (const ms of looksAfterMs) {
    try {
      await wait(ms, null, { signal: client.signal });
      const { isDraft } = await client.request(messagePath(id, '?$select=id,isDraft'));
      if (isDraft === false) return true;
    } catch (failure) {
      if (isOutlookFailure(failure, 'gone')) return true;
      // The network may be back with the next look, unless it only hangs.
      if (performance.now() - start > longestLookMs) return false;
    }
  }
  return false;
}
