import { setTimeout as wait } from 'node:timers/promises';
import { isUnconfirmed } from '../../errors';
import { bad, isOutlookFailure, OutlookError } from './failures';
import { messageOf } from './graphRecords';
import { messagePath, type Mailbox } from './mailbox';
import { markIn, versionOf } from './serverText';

/** A message whose sending was begun is never sent again, here or in a later run, unless it is sure that nothing left. */
export function send(mailbox: Mailbox, id: string): Promise<void> {
  const { memory, pages } = mailbox;
  const message = memory.known(id);
  if (!message.draft || memory.sends.has(id))
    return Promise.reject(new OutlookError('refused', 'sendStarted', { reason: 'unconfirmed' }));
  memory.sends.set(id, 'sending');
  return memory.serial(async () => {
    try {
      await sendOnce(mailbox, id);
      memory.sends.set(id, 'accepted');
    } catch (failure) {
      if (isUnconfirmed(failure)) memory.sends.set(id, 'uncertain');
      else memory.sends.delete(id);
      throw failure;
    }
    memory.forget(id);
    for (const kind of ['drafts', 'sentitems'] as const) pages.delete(memory.folderOf(kind)?.id ?? '');
  });
}

async function sendOnce(mailbox: Mailbox, id: string): Promise<void> {
  const { claims, client, memory } = mailbox;
  const record = await client.request(messagePath(id));
  const there = messageOf(record);
  if (!there.draft) throw new OutlookError('refused', 'sentAlready', { reason: 'unconfirmed' });
  // Nobody sends what they do not see.
  const text = memory.texts.get(id);
  if (text && versionOf(record) !== text.version && !text.marks.has(markIn(record)))
    throw new OutlookError('refused', 'changedElsewhere');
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
    if (await hasLeft(mailbox, id)) return;
    throw new OutlookError('refused', 'unconfirmed', { reason: 'unconfirmed', cause: failure });
  }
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
