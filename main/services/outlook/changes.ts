import type { OutlookAction } from '../../../bridge/outlook';
import { bad, isOutlookFailure, OutlookError } from './failures';
import { messageOf } from './graphRecords';
import { mayDiscard } from './drafts';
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
      if (await deleteForGood(mailbox, id, action.key)) memory.deleted.add(id);
      else memory.forget(id);
      pages.delete(message.folderId);
      return { id: null };
  }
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
