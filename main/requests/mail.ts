/*
 * Answers the window's mailbox requests and keeps what the workspace says of the inbox in step
 * with them. Ids are checked first, then the lease's client does the work, and a listing of the
 * inbox that comes of it goes to the workspace with the time taken before the request. Marking
 * mails as read is reported ahead of the platform's answer and settled afterwards. Favorites need
 * no client: they are kept by the workspace and answered per account.
 */
import type { MailListing } from '../../bridge/mail';
import type { MailRequests } from '../../bridge/requests/mail';
import type { IliasClient } from '../ecampus/client';
import { getMailAttachments } from '../ecampus/mail/attachments';
import { deleteMailPermanently, markMailsRead, markMailsUnread, moveMail } from '../ecampus/mail/changes';
import { getInbox } from '../ecampus/mail/listFolder';
import { lastInboxListing } from '../ecampus/mail/mailbox';
import { getMailDetail } from '../ecampus/mail/readMail';
import { AppError } from '../errors';
import { saveThroughDialog } from '../services/downloads/saveThroughDialog';
import {
  inboxListing,
  mailFavorites,
  mailsRead,
  readingMails,
  setMailFavorite,
} from '../services/workspace/byFeature/mail';
import { isFavoriteId } from '../services/workspace/readRecord';
import type { WorkspaceData } from '../services/workspace/workspaceData';
import { clientOf, type SessionLease } from '../session';
import { assertInput, isDigits } from './guards';
import type { SavingFiles } from './savingFiles';
import type { AnswersOf, RequestWrappers } from './wrappers';

export function assertMailId(value: unknown): asserts value is string {
  assertInput(isDigits(value), 'mailId must be a numeric ILIAS mail_id.');
}

const mostMails = 800;

/** Each id once, in the order in which they came. */
export function mailIdList(value: unknown): readonly string[] {
  // The limit counts the list as sent, before duplicates are dropped: 801 copies of one id are
  // refused.
  assertInput(
    Array.isArray(value) && value.length >= 1 && value.length <= mostMails,
    'mailIds must be a list of 1 to 800 mail_ids.',
  );
  // A set keeps the order of first insertion: `['12', '7', '12']` becomes `['12', '7']`.
  const ids = new Set<string>();
  for (const id of value as readonly unknown[]) {
    assertMailId(id);
    ids.add(id);
  }
  return [...ids];
}

interface Options extends SavingFiles {
  readonly workspace: WorkspaceData;
}

type Answered = Pick<
  MailRequests,
  | 'getInbox'
  | 'getMailDetail'
  | 'markMailsRead'
  | 'markMailsUnread'
  | 'moveMail'
  | 'deleteMailPermanently'
  | 'downloadMailAttachments'
>;

export function mailAnswers(
  { handleSession }: Pick<RequestWrappers, 'handleSession'>,
  { workspace, runningDownloads, downloadFolder, askWhereToSave }: Options,
): AnswersOf<Answered> {
  /** A change that touched the inbox has listed it anew: what the app says of it follows. */
  const reportInbox = (lease: SessionLease, client: IliasClient, at: number, folders: readonly string[]): void => {
    // The client's latest listing of the inbox, which may be missing; then there is nothing to
    // report.
    const inbox = lastInboxListing(client);
    if (inbox && folders.includes(inbox.folderId)) inboxListing(workspace, lease, inbox, at);
  };
  // `touches` names a folder that changes besides the one the answer lists. When a mail moves from
  // the trash to the inbox and the answer lists the trash, only `touches` makes the inbox count
  // follow.
  const change = async (
    lease: SessionLease,
    { touches, run }: { readonly touches?: string; readonly run: (client: IliasClient) => Promise<MailListing> },
  ): Promise<MailListing> => {
    const client = clientOf(lease);
    // Taken before the request, so the listing is never dated later than the moment it was asked
    // for.
    const at = workspace.now();
    const listing = await run(client);
    reportInbox(lease, client, at, touches === undefined ? [listing.folderId] : [listing.folderId, touches]);
    return listing;
  };

  return {
    getInbox: handleSession(async (lease, _event, folderId) => {
      const client = clientOf(lease);
      const at = workspace.now();
      assertInput(folderId === undefined || typeof folderId === 'string', 'The mailbox folder id must be a string.');
      // Folders are known only from an inbox listing, so a request without an id has to come
      // first; until then every folder id is refused.
      const folder = lastInboxListing(client)?.folders.find(({ id }) => id === folderId);
      assertInput(
        folderId === undefined || folder !== undefined,
        'The mailbox did not list this folder for the signed-in account.',
      );
      const listing = await getInbox(client, folderId);
      // The platform can answer with another folder than the one asked for. Stopping here keeps
      // its mails from being shown, or reported, under the wrong folder.
      if (folderId !== undefined && listing.folderId !== folderId) {
        throw new AppError('not-found', 'zUdirav did not open the selected mailbox folder.');
      }
      // No folder at this point means that no id was given, which asks for the inbox itself.
      // Listings of other folders, such as the sent mails, leave the workspace as it is.
      if (!folder || folder.type === 'inbox') inboxListing(workspace, lease, listing, at);
      return listing;
    }),
    getMailDetail: handleSession((lease, _event, mailId) => {
      assertMailId(mailId);
      return getMailDetail(clientOf(lease), mailId);
    }),
    markMailsRead: handleSession(async (lease, _event, mailIds) => {
      const ids = mailIdList(mailIds);
      const client = clientOf(lease);
      const at = workspace.now();
      // Set only after the platform has confirmed the marks; after a failure it stays undefined
      // and `mailsRead` gets no listing.
      let inbox: MailListing | undefined;
      // Lets the unread count fall before the platform answers. The `finally` below has to settle
      // this on success and on failure alike, or the early count would stand unconfirmed.
      readingMails(workspace, lease, ids);
      try {
        const rows = await markMailsRead(client, ids);
        inbox = lastInboxListing(client);
        return rows;
      } finally {
        // An inbox listing that holds none of these mails says nothing about them, as when they
        // lie in another folder, so it is not passed on.
        const lists = inbox?.messages.some(({ id }) => ids.includes(id));
        mailsRead(workspace, lease, ids, lists ? inbox : undefined, at);
      }
    }),
    markMailsUnread: handleSession(async (lease, _event, mailIds) => {
      const ids = mailIdList(mailIds);
      const client = clientOf(lease);
      const at = workspace.now();
      const rows = await markMailsUnread(client, ids);
      // The rows name the folder of each mail; the inbox is reported only if it is among them.
      reportInbox(lease, client, at, [...new Set(rows.map(({ folderId }) => folderId))]);
      return rows;
    }),
    moveMail: handleSession((lease, _event, mailId, targetId) => {
      assertMailId(mailId);
      assertMailId(targetId);
      return change(lease, { touches: targetId, run: (client) => moveMail(client, mailId, targetId) });
    }),
    deleteMailPermanently: handleSession((lease, _event, mailId) => {
      assertMailId(mailId);
      return change(lease, { run: (client) => deleteMailPermanently(client, mailId) });
    }),
    downloadMailAttachments: handleSession(async (lease, { sender }, mailId) => {
      assertMailId(mailId);
      const client = clientOf(lease);
      // Fetched before the dialog opens, because the suggested file name comes from the answer.
      const { name, data } = await getMailAttachments(client, mailId, lease.signal);
      const saved = await saveThroughDialog(
        { name, data, source: client.baseUrl },
        {
          lease,
          folder: downloadFolder(),
          ask: (suggested) => askWhereToSave(sender, { title: 'Mail-Anhänge speichern', suggested }),
          runningDownloads,
        },
      );
      // Null means that nothing was saved, for instance because the person closed the dialog; that
      // is an ordinary answer and not an error.
      return { saved: saved !== null };
    }),
  };
}

export const mailFavoriteAnswers = (
  { handleAccount }: Pick<RequestWrappers, 'handleAccount'>,
  workspace: WorkspaceData,
): AnswersOf<Pick<MailRequests, 'getMailFavorites' | 'setMailFavorite'>> => ({
  getMailFavorites: handleAccount((_account, lease) => mailFavorites(workspace, lease)),
  setMailFavorite: handleAccount((_account, lease, _event, id, on) => {
    // Both values come unchecked from the window, so a truthy `on` such as `1` is refused instead
    // of being read as true.
    assertInput(isFavoriteId(id) && typeof on === 'boolean', 'Invalid mail favorite.');
    return setMailFavorite(workspace, lease, id, on);
  }),
});
