import { outlookReplyKinds } from '../../bridge/outlook';
import type { OutlookRequests } from '../../bridge/requests/outlook';
import type { Text } from '../../texts/form';
import { outlookFailures } from '../../texts/outlookFailures';
import { AppError } from '../errors';
import { saveThroughDialog } from '../services/downloads/saveThroughDialog';
import { bad, OutlookError } from '../services/outlook/failures';
import { draftKey, graphId } from '../services/outlook/guards';
import type { OutlookAuth } from '../services/outlook/outlookAuth';
import type { OutlookGraph } from '../services/outlook/outlookGraph';
import { oneOf } from '../services/values';
import { clientOf, type SessionLease } from '../session';
import type { IliasClient } from '../ecampus/client';
import type { SavingFiles } from './savingFiles';
import type { Answering, AnswersOf, RequestWrappers } from './wrappers';

interface Options extends SavingFiles {
  readonly auth: OutlookAuth;
  /** Says a text in the window's language. */
  readonly say: (text: Text) => string;
  /** Asks the platform who is signed in, where that is not known yet. */
  readonly readAccount: (client: IliasClient) => Promise<string>;
  /** The origin of the mailbox's files. */
  readonly origin: string;
}

type Handler<Data> = Parameters<RequestWrappers['handleSession']>[0] extends (...args: infer Args) => unknown
  ? (...args: Args) => Promise<Data>
  : never;

export function outlookAnswers(
  { handleSession }: Pick<RequestWrappers, 'handleSession'>,
  { auth, askWhereToSave, downloadFolder, origin, readAccount, runningDownloads, say }: Options,
): AnswersOf<OutlookRequests> {
  /** The window shows these failures as they come, so they are said in its language. */
  const answer = <Data>(handler: Handler<Data>): Answering<Data> =>
    handleSession(async (...args) => {
      try {
        return await handler(...args);
      } catch (failure) {
        if (!(failure instanceof OutlookError)) throw failure;
        throw new AppError(failure.code, say(failure.text), { cause: failure, reason: failure.reason });
      }
    });
  const inMailbox = <Data>(run: (graph: OutlookGraph, ...args: readonly unknown[]) => Promise<Data>): Answering<Data> =>
    answer((_lease, _event, ...args) => auth.use((graph) => run(graph, ...args)));

  return {
    outlookStatus: answer((lease) => {
      auth.follow(lease);
      return Promise.resolve(auth.state);
    }),
    outlookSignature: answer((_lease, _event, signature) => auth.signature(signature)),
    outlookConnect: answer(async (lease) => {
      const account = lease.account() ?? (await readAccount(clientOf(lease)));
      lease.assertCurrent();
      return auth.connect(lease, account);
    }),
    outlookDisconnect: answer((_lease, _event, only) => (only === 'sign-in' ? auth.giveUp() : auth.disconnect())),
    outlookFolders: inMailbox((graph) => graph.listFolders()),
    outlookList: inMailbox((graph, folderId, more = false) => {
      if (typeof more !== 'boolean') throw bad('paging');
      return graph.list(graphId(folderId), more);
    }),
    outlookDetail: inMailbox((graph, id) => graph.detail(graphId(id))),
    outlookSave: inMailbox((graph, draft) => graph.save(draft)),
    outlookReply: inMailbox((graph, id, given) => {
      const kind = oneOf(outlookReplyKinds, given);
      if (!kind) throw bad('replyKind');
      return graph.reply(graphId(id), kind, auth.state.account?.address ?? '');
    }),
    outlookAction: inMailbox((graph, id, action) => graph.action(graphId(id), action)),
    outlookDiscard: inMailbox(async (graph, key, id) => {
      await graph.discard(draftKey(key), id === undefined ? undefined : graphId(id));
      return null;
    }),
    outlookSend: answer(async (lease, _event, id, files) => {
      const others = await auth.use((graph) => graph.send(graphId(id), files));
      // The message is out, but that no longer reaches the window: it must not sound as if nothing had been sent.
      if (!lease.isCurrent()) throw new OutlookError('refused', 'unconfirmed', { reason: 'unconfirmed' });
      return others;
    }),
    outlookAddAttachment: inMailbox(async (graph, id, upload) => {
      await graph.addAttachment(graphId(id), upload);
      return null;
    }),
    outlookRemoveAttachment: inMailbox(async (graph, id, attachmentId) => {
      await graph.removeAttachment(graphId(id), graphId(attachmentId));
      return null;
    }),
    outlookDownloadAttachment: answer(async (lease: SessionLease, { sender }, id, attachmentId) => {
      const file = await auth.use((graph) => graph.attachment(graphId(id), graphId(attachmentId)));
      const saved = await saveThroughDialog(
        { ...file, source: origin },
        {
          lease,
          folder: downloadFolder(),
          ask: (suggested) => askWhereToSave(sender, { title: say(outlookFailures.saveDialogTitle), suggested }),
          runningDownloads,
        },
      );
      return { saved: saved !== null };
    }),
  };
}
