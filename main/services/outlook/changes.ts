import type { OutlookAction } from '../../../bridge/outlook';
import { bad, isOutlookFailure, OutlookError } from './failures';
import { messageOf } from './graphRecords';
import { mayDiscard, savedDraft } from './drafts';
import { messagePath, type Mailbox } from './mailbox';

/** Marks, moves or deletes a message. Answers its id from then on. */
export async function change(
  mailbox: Mailbox,
  id: string,
  action: OutlookAction,
): Promise<{ readonly id: string | null }> {
  const { client, memory, pages } = mailbox;
  const message = memory.known(id);
  switch (action.kind) {
    case 'read':
      await client.request(messagePath(id), { method: 'PATCH', body: { isRead: action.read } });
      memory.remember({ ...message, read: action.read });
      return { id };
    case 'move': {
      if (!memory.folders.has(action.folderId)) throw bad('destination');
      const answer = await client.request(messagePath(id, '/move'), {
        method: 'POST',
        body: { destinationId: action.folderId },
      });
      const moved = messageOf(answer);
      // It mostly keeps its id.
      memory.forget(id);
      memory.remember({ ...moved, ...(message.attachments ? { attachments: message.attachments } : {}) });
      pages.delete(message.folderId);
      pages.delete(action.folderId);
      return { id: moved.id };
    }
    case 'delete':
      await remove(mailbox, id);
      return { id: null };
  }
}

/** Deletes what a composer has saved. It may know an older text than the mailbox has, or not that there is a draft. */
export async function discard(mailbox: Mailbox, key: string, given?: string): Promise<void> {
  const { client, memory } = mailbox;
  const id = given ?? memory.drafts.get(key)?.id;
  if (id !== undefined) {
    await remove(mailbox, id, key);
    return;
  }
  const found = await savedDraft(mailbox, key);
  // It was told by its words alone, so it only goes to the trash.
  if (found !== undefined) await client.request(messagePath(found), { method: 'DELETE' });
}

async function remove(mailbox: Mailbox, id: string, key?: string): Promise<void> {
  const { memory, pages } = mailbox;
  const { folderId } = memory.known(id);
  if (await deleteForGood(mailbox, id, key)) memory.deleted.add(id);
  else memory.forget(id);
  pages.delete(folderId);
}

/** Answers whether the message is gone. */
async function deleteForGood(mailbox: Mailbox, id: string, key?: string): Promise<boolean> {
  const { client, memory } = mailbox;
  if (memory.deleted.has(id)) return true;
  const message = memory.known(id);
  const inTrash = memory.folders.get(message.folderId)?.kind === 'deleteditems';
  if (!inTrash && !message.draft) throw bad('onlyFromTrash');
  if (client.ownUserId === undefined) throw new OutlookError('forbidden', 'identity');
  const { origin, ownUserId } = client;
  const user = `${origin}/v1.0/users/${encodeURIComponent(ownUserId)}`;
  try {
    // What somebody went on with elsewhere, or has sent from there, is not what is discarded here.
    if (!inTrash && !(await mayDiscard(mailbox, id, key))) return false;
    await client.request(`${user}${messagePath(id, '/permanentDelete')}`, { method: 'POST' });
  } catch (failure) {
    // It was deleted elsewhere.
    if (!isOutlookFailure(failure, 'gone')) throw failure;
  }
  return true;
}
