/*
 * Marks mails as read or unread, moves them and deletes them. Each exported change checks the
 * sign-in at once and then waits its turn in `mailWrite`, whose queue lives in the client's
 * mailbox. Marking and moving go by a table action's address where `paging` is set and otherwise
 * by the folder's form; deleting always takes the form and a second one that confirms it. Success
 * is read from the listing that comes back, not from the request having gone through, so a change
 * that the listing contradicts ends in an error.
 */
import type { MailListing, MailSummary } from '../../../bridge/mail';
import { AppError } from '../../errors';
import type { IliasClient } from '../client';
import type { Page } from '../page';
import { knownRouteQuery } from '../routePages';
import { assertMailboxId, getInbox, listFolder, readListing } from './listFolder';
import { isCut, mailboxOf, mailFolderUrl, type FolderPage } from './mailbox';
import { parseMailDeleteConfirmation, type MailFormTokens } from './mailboxForms';
import { isPostable, postForm, postMailForm } from '../forms/postForm';
import { ownPageRead } from './readMail';
import { tableActionUrl } from './tableActionUrl';

export const maxMailIds = 800;

/** Runs the changes of one sign-in one after another. One that fails does not stop the next. */
export function mailWrite<Result>(client: IliasClient, write: () => Promise<Result>): Promise<Result> {
  const mailbox = mailboxOf(client);
  // `write` stands in both places so that it runs whether the change before it succeeded or
  // failed. A `write` must not itself wait for another `mailWrite` of the same client: the inner
  // one would queue behind the outer one, and neither would ever end.
  const result = mailbox.writes.then(write, write);
  mailbox.writes = result;
  // Whoever asked for it learns of its failure.
  result.catch(() => undefined);
  return result;
}

export function markMailsRead(
  client: IliasClient,
  mailIds: readonly string[],
  folderId?: string,
): Promise<readonly MailSummary[]> {
  client.assertAuthenticated();
  return mailWrite(client, () => markMailStatus(client, mailIds, true, folderId));
}

export function markMailsUnread(client: IliasClient, mailIds: readonly string[]): Promise<readonly MailSummary[]> {
  client.assertAuthenticated();
  return mailWrite(client, async () => {
    // A mail's own page marks it as read, so it must not come after this.
    await Promise.all(mailIds.map((id) => ownPageRead(client, id)));
    return markMailStatus(client, mailIds, false);
  });
}

const readLabel = 'Als gelesen markieren';

async function markMailStatus(
  client: IliasClient,
  mailIds: readonly string[],
  read: boolean,
  folderId?: string,
): Promise<readonly MailSummary[]> {
  // Repeated ids count once, so 801 entries of which two are the same make 800 and still pass the
  // limit.
  const ids = [...new Set(mailIds)];
  if (ids.length === 0) throw new Error('No messages given.');
  if (ids.length > maxMailIds) throw new Error(`At most ${maxMailIds} messages can be marked read at once.`);
  for (const id of ids) assertMailboxId('mailId', id);
  if (folderId !== undefined) assertMailboxId('folderId', folderId);
  const { mails, inboxId, paging } = mailboxOf(client);
  // The given folder comes first, then the one in which the first mail is known, then the inbox.
  // If it stays undefined, the checks on the folder further down accept any.
  const folder = folderId ?? mails.get(ids[0] ?? '')?.folderId ?? inboxId;
  const listing = await (paging ? markByTableAction : markByForm)(client, ids, read, folder);

  const rows = new Map(listing.messages.map((mail) => [mail.id, mail]));
  // A mail is done when its row shows the wanted status, or when it has no row and the listing is
  // cut. Of three mails, one with the right status, one missing from a cut listing and one with
  // the old status, `left` is 1. In a whole listing the missing one would count too, making it 2.
  const isDone = (id: string): boolean => rows.get(id)?.isRead === read || (!rows.has(id) && isCut(listing));
  const { length: left } = ids.filter((id) => !isDone(id));
  if (left === 0) return listing.messages;
  if (read) {
    throw new Error(
      left === 1 ? 'zUdirav still lists the message as unread.' : `zUdirav still lists ${left} messages as unread.`,
    );
  }
  throw new Error(
    left === 1
      ? 'zUdirav did not confirm the requested read status.'
      : `zUdirav did not confirm the status of ${left} messages.`,
  );
}

async function markByForm(
  client: IliasClient,
  ids: readonly string[],
  read: boolean,
  folder: string | undefined,
): Promise<MailListing> {
  const known = mailboxOf(client).last?.tokens;
  // The form of the last listing is used again if it belongs to the wanted folder, which saves a
  // request. Otherwise the folder is listed first.
  const tokens =
    known && (folder === undefined || known.folderId === folder) ? known : (await listFolder(client, folder)).tokens;
  if (!tokens) throw new Error('zUdirav did not show the folder listing that marks messages read.');
  const command = read ? 'markMailsRead' : 'markMailsUnread';
  // The form names the commands it takes, so one it lacks is refused before anything is sent.
  if (!tokens.commands.includes(command)) {
    throw new Error(`zUdirav offers no "${readLabel}" action for this folder.`);
  }
  if (!isPostable(client, tokens)) {
    throw new Error('Refusing to send: the folder listing does not post to zUdirav with a request token.');
  }
  const query = knownRouteQuery(client, 'mailFolder');
  const referer = query === undefined ? undefined : mailFolderUrl(client, query, { folderId: tokens.folderId });
  // An answer that is no folder listing proves nothing about the change, so it ends in the error
  // below although the request has gone out.
  const answer = await readListing(client, await postMailAction(client, tokens, ids, command, referer));
  if (answer) return answer.listing;
  throw new Error('zUdirav did not answer with the folder listing. The messages may not be marked read.');
}

async function markByTableAction(
  client: IliasClient,
  ids: readonly string[],
  read: boolean,
  folder: string | undefined,
): Promise<MailListing> {
  const names = read ? ['markRead'] : ['marUnread', 'markUnread'];
  const url = await tableActionUrl(client, { names, ids, folder, label: readLabel });
  const answer = (await readListing(client, await client.fetchIliasPage(url)))?.listing;
  // The page that answers is good enough only if it is of the right folder and lists every mail.
  // If it shows two of three, the folder is read afresh, and `markMailStatus` judges that listing
  // instead.
  const isWhole =
    answer &&
    (folder === undefined || answer.folderId === folder) &&
    ids.every((id) => answer.messages.some((mail) => mail.id === id));
  return isWhole ? answer : getInbox(client, folder);
}

/** Does something with mails of a folder, as its list of commands offers it. */
function postMailAction(
  client: IliasClient,
  { actionUrl }: MailFormTokens,
  ids: readonly string[],
  command: string,
  referer?: string,
): Promise<Page> {
  // Pairs rather than an object, because `mail_id[]` comes once for each mail and an object would
  // keep only the last.
  const chosen = ids.map((id) => ['mail_id[]', id] as const);
  return postForm(client, actionUrl, [...chosen, ['selected_cmd', command], ['select_cmd', 'Ausführen']], referer);
}

/** A mail with a fresh listing of its folder, and the form that changes it. */
async function mailActionForm(
  client: IliasClient,
  mailId: string,
): Promise<{ readonly folderId: string; readonly tokens: MailFormTokens }> {
  const { folderId } = listedMail(client, mailId);
  const { listing, tokens } = await listFolder(client, folderId);
  // A mail missing from a cut listing may stand beyond what is shown, so only a whole listing
  // proves that it is gone.
  if (!lists(listing, mailId) && !isCut(listing)) {
    throw new AppError('not-found', 'The message is no longer in this folder.');
  }
  // The form has to belong to the mail's own folder. Without tokens the comparison fails as well,
  // so the callers get a form that can be posted.
  if (tokens?.folderId !== folderId || !isPostable(client, tokens)) {
    throw new Error('The mailbox did not provide a safe action form.');
  }
  return { folderId, tokens };
}

function listedMail(client: IliasClient, mailId: string): MailSummary {
  const mail = mailboxOf(client).mails.get(mailId);
  // The mail's folder is known only from the mailbox, and without it there is no form or action to
  // ask for.
  if (!mail) throw new Error('The message must be listed before it can be changed.');
  return mail;
}

const lists = ({ messages }: MailListing, mailId: string): boolean => messages.some(({ id }) => id === mailId);

/** Moves a mail to another folder. Answers with the folder that it left. */
export function moveMail(client: IliasClient, mailId: string, targetId: string): Promise<MailListing> {
  client.assertAuthenticated();
  return mailWrite(client, async () => {
    assertMailboxId('mailId', mailId);
    assertMailboxId('targetId', targetId);
    const move = mailboxOf(client).paging ? moveByTableAction : moveByForm;
    // Both ways return only once the mail is missing from its old folder. The arrival is checked
    // after that, and the answer stays the listing of the folder it left.
    const left = await move(client, mailId, targetId);
    await confirmArrival(client, mailId, targetId);
    return left;
  });
}

function assertTarget(client: IliasClient, folderId: string, targetId: string): void {
  const target = mailboxOf(client).inbox?.folders.find(({ id }) => id === targetId);
  // The target must be among the folders already read, differ from the mail's own, and be neither
  // of type `local` nor `drafts`. If no folders are known yet, no move is possible.
  if (folderId !== targetId && target && target.type !== 'local' && target.type !== 'drafts') return;
  throw new Error('This mailbox does not offer the requested move.');
}

const unconfirmedMove = 'zUdirav did not confirm the move. Refresh the mailbox before retrying.';

async function moveByForm(client: IliasClient, mailId: string, targetId: string): Promise<MailListing> {
  const { folderId, tokens } = await mailActionForm(client, mailId);
  assertTarget(client, folderId, targetId);
  const command = `moveMails_${targetId}`;
  if (!tokens.commands.includes(command)) throw new Error('This mailbox does not offer the requested move.');
  const answer = await readListing(client, await postMailAction(client, tokens, [mailId], command));
  // Both halves are needed: a listing of some other folder would lack the mail too and prove
  // nothing.
  if (answer?.listing.folderId === folderId && !lists(answer.listing, mailId)) return answer.listing;
  throw new Error(unconfirmedMove);
}

async function moveByTableAction(client: IliasClient, mailId: string, targetId: string): Promise<MailListing> {
  const { folderId: folder } = listedMail(client, mailId);
  assertTarget(client, folder, targetId);
  const names = [`moveTo${targetId}`];
  const url = await tableActionUrl(client, { names, ids: [mailId], folder, label: 'Verschieben' });
  const answer = (await readListing(client, await client.fetchIliasPage(url)))?.listing;
  let left = answer?.folderId === folder ? answer : await getInbox(client, folder);
  // The first listing may still show the mail, so the folder is read once more before the move is
  // called unconfirmed. That makes two readings at most after the action's own answer.
  if (lists(left, mailId)) left = await getInbox(client, folder);
  if (lists(left, mailId)) throw new Error(unconfirmedMove);
  return left;
}

/**
 * A mail that has left its folder has arrived, unless the other one is read and lacks it. One with more mails than a page
 * shows may hold an older one without listing it.
 */
async function confirmArrival(client: IliasClient, mailId: string, targetId: string): Promise<void> {
  // A target that can't be read doesn't make the move fail, since the mail has already left its
  // folder. It is then treated like a cut listing.
  const arrived = await getInbox(client, targetId).catch(() => undefined);
  if (arrived && lists(arrived, mailId)) return;
  if (arrived && !isCut(arrived)) throw new Error('The destination did not confirm the moved message.');
  const { mails } = mailboxOf(client);
  // Here no listing has shown the mail in its new place, so its folder is set by hand. Otherwise
  // the next change would look for it in the folder it left.
  mails.set(mailId, { ...listedMail(client, mailId), folderId: targetId });
}

/** Deletes a mail of the Trash for good. Answers with the Trash. */
export function deleteMailPermanently(client: IliasClient, mailId: string): Promise<MailListing> {
  client.assertAuthenticated();
  return mailWrite(client, async () => {
    assertMailboxId('mailId', mailId);
    const { folderId, tokens } = await mailActionForm(client, mailId);
    const mailbox = mailboxOf(client);
    const trash = mailbox.inbox?.folders.find(({ type }) => type === 'trash');
    // Without a known Trash the id is undefined and matches no folder, so the deletion is refused.
    if (folderId !== trash?.id || !tokens.commands.includes('deleteMails')) {
      throw new Error('Permanent deletion is only available in the advertised Trash folder.');
    }
    // This first request only brings the question; `confirmDeletion` sends the answer to it.
    const question = await postMailAction(client, tokens, [mailId], 'deleteMails');
    const left = await confirmDeletion(client, question, mailId, tokens);
    // An answer that is no listing leaves `left` undefined and fails this comparison too.
    if (left?.listing.folderId !== folderId || lists(left.listing, mailId)) {
      throw new Error('zUdirav did not confirm deletion.');
    }
    // Forgotten only after the Trash is seen without it, so a deletion that failed leaves the mail
    // known and can be tried again.
    mailbox.mails.delete(mailId);
    return left.listing;
  });
}

async function confirmDeletion(
  client: IliasClient,
  question: Page,
  mailId: string,
  { folderId, actionUrl: referer }: MailFormTokens,
): Promise<FolderPage | undefined> {
  const form = parseMailDeleteConfirmation(question, [mailId], client.baseUrl);
  // The question must be about this folder. The parser is given just the one mail that was chosen.
  if (!form || new URL(form.actionUrl).searchParams.get('mobj_id') !== folderId) {
    throw new Error('zUdirav did not provide the expected delete confirmation.');
  }
  const command = form.commands.find((one) => one.command === 'confirmDeleteMails');
  if (!command) throw new Error('Delete confirmation unavailable.');
  return readListing(client, await postMailForm(client, form, { command, referer }));
}
