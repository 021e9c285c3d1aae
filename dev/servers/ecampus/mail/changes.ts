/*
 * Carries out what somebody does with the mails of a folder: marking, moving, deleting, filtering
 * and choosing columns. `changeFolder` reads a posted form, `tableAction` reads the query of the
 * newer table. Both narrow the ids to mails that lie in the folder and compare the token before
 * anything is written. The changes go straight into the objects that `mailboxes` hands out, so a
 * page drawn or redirected to afterwards works from the changed state.
 */
import { fieldOf, html, redirect } from '../../html';
import type { Mail, MailFolder } from '../../life/mailboxes';
import type { Visit } from '../visit';
import { folderAddress, postAddress, signInOf } from './addresses';
import { tablePage } from './table';

/** The mails of this folder that a request names. */
const chosen = ({ world: { mailboxes } }: Visit, folder: MailFolder, ids: readonly unknown[]): readonly Mail[] =>
  mailboxes.in(folder).filter(({ id }) => ids.includes(id));

/**
 * Writes nothing when the mailboxes do not keep marks. There is no return value, so callers cannot
 * tell the two cases apart.
 */
export function mark({ world: { mailboxes } }: Visit, mails: readonly Mail[], read: boolean): void {
  if (mailboxes.keepsMarks) for (const mail of mails) mail.read = read;
}

/** False when the mails cannot go there. */
export function move({ world, person }: Visit, folder: MailFolder, mails: readonly Mail[], target: string): boolean {
  // Looks among the person's own folders, so a mail cannot end up under an id that this person
  // does not have.
  const isThere = world.mailboxes.foldersOf(person).some(({ id }) => id === target);
  // Decided before the first write, so either all the mails move or none. An empty choice and the
  // folder they already lie in count as failures too.
  if (!isThere || target === folder.id || mails.length === 0) return false;
  for (const mail of mails) mail.folder = target;
  return true;
}

/** What a folder's form does. Without the right token it shows the folder and changes nothing. */
export async function changeFolder(visit: Visit, folder: MailFolder): Promise<Response> {
  const { mailboxes, signIns } = visit.world;
  // A request's body can be read only once, so every step below works from this `form`.
  const form = await visit.request.formData();
  // `withKnownToken` lets a POST without any `rtoken` pass. Here the missing value is `null`,
  // which equals no token, so such a form changes nothing either.
  if (visit.url.searchParams.get('rtoken') !== signIns.tokenOf(visit.person)) return tablePage(visit, folder);
  const mails = chosen(visit, folder, form.getAll('mail_id[]'));
  const shown = redirect(`/${folderAddress(visit, folder)}`);

  if (form.has('cmd[resetFilter]') || form.has('cmd[applyFilter]')) {
    const isSet = form.has('cmd[applyFilter]');
    // Belongs to the sign-in, by its session cookie, and not to the folder: the same filter is
    // found again from another folder.
    const filter = mailboxes.filterOf(signInOf(visit));
    // Taking the filter off empties the text and clears the flag. A browser sends a checkbox only
    // when it is ticked, hence `has` for the flag.
    filter.text = isSet ? fieldOf(form, 'mail_filter') : '';
    filter.onlyUnread = isSet && form.has('mail_filter_only_unread');
    // A period is only changed by what comes in its fields, also where the filter is taken off.
    for (const end of ['start', 'end'] as const) {
      // A field that was not sent leaves that end of the period as it was.
      if (form.has(`period[${end}]`)) filter[end] = fieldOf(form, `period[${end}]`);
    }
    return tablePage(visit, folder);
  }
  // Both fields are needed: the "Abbrechen" button of `askBeforeDeleting` also sends
  // `cmd[showFolder]`, but without the table's field, and must not switch the columns off.
  if (form.has(`tblfshmail_folder_tbl_${folder.id}`) && form.has('cmd[showFolder]')) {
    const columns = form.getAll(`tblfsmail_folder_tbl_${folder.id}[]`);
    const view = mailboxes.viewOf(folder);
    // A column missing from the list counts as switched off, so a form with no columns ticked
    // hides both.
    [view.attachments, view.picture] = [columns.includes('attachments'), columns.includes('personal_picture')];
    return tablePage(visit, folder);
  }
  // The second step of deleting: the ids come from the hidden fields of the question. The list is
  // replaced by one without these mails, which are compared as objects.
  if (form.has('cmd[confirmDeleteMails]') && folder.kind === 'trash') {
    mailboxes.mails = mailboxes.mails.filter((mail) => !mails.includes(mail));
    return shown;
  }
  const command = form.has('select_cmd') ? fieldOf(form, 'selected_cmd') : '';
  // Whatever starts with "markMails" but is not exactly "markMailsRead" marks as unread.
  if (command.startsWith('markMails')) {
    mark(visit, mails, command === 'markMailsRead');
    return tablePage(visit, folder, { kind: 'success', text: 'Ihre Änderungen wurden gespeichert' });
  }
  if (command.startsWith('moveMails_')) {
    // "moveMails_12" leaves "12" as the target. Success redirects, so reloading the page does not
    // post the form again.
    if (move(visit, folder, mails, command.replace('moveMails_', ''))) return shown;
    return tablePage(visit, folder, { kind: 'danger', text: 'Fehler beim Mailversand' });
  }
  // Deletes nothing yet; it only asks, and again only in the trash.
  if (command === 'deleteMails' && folder.kind === 'trash') return askBeforeDeleting(visit, folder, mails);
  return tablePage(visit, folder);
}

/**
 * Passes the choice on in hidden fields with the same name as the checkboxes, so `changeFolder`
 * reads the confirmation like any other form. `postAddress` adds the token it will ask for.
 */
function askBeforeDeleting(visit: Visit, folder: MailFolder, mails: readonly Mail[]): Response {
  const text = 'Sind Sie sicher, dass die markierten Mails gelöscht werden sollen?';
  const question = html`<form
    id="ilToolbar"
    class="ilForm preventDoubleSubmission"
    method="post"
    action="${postAddress(visit, folder, { fallbackCmd: 'showFolder' })}"
  >
    <input class="btn btn-default" type="submit" name="cmd[confirmDeleteMails]" value="Bestätigen" />
    <input class="btn btn-default" type="submit" name="cmd[showFolder]" value="Abbrechen" />
    ${mails.map(({ id }) => html`<input type="hidden" name="mail_id[]" value="${id}" />`)}
  </form>`;
  return tablePage(visit, folder, { kind: 'warning', text }, question);
}

/** What the newer form of the mailbox does with chosen mails. */
export function tableAction(visit: Visit, folder: MailFolder): Response | undefined {
  const query = visit.url.searchParams;
  // Accepts the ids as a list and as a single value; either way `chosen` drops those that are not
  // in this folder.
  const ids = [...query.getAll('ilMailFolderGUI_mail_id[]'), ...query.getAll('ilMailFolderGUI_mail_id')];
  const mails = chosen(visit, folder, ids);
  const isAllowed = query.get('rtoken') === visit.world.signIns.tokenOf(visit.person);
  // `undefined` leaves the answer to the caller, for a wrong token as for an action that is not
  // known here.
  if (!isAllowed) return undefined;
  switch (query.get('ilMailFolderGUI_action')) {
    case 'markRead':
    // The spelling must equal the one that `registrations` in dataTable.ts writes into the page.
    case 'marUnread':
      mark(visit, mails, query.get('ilMailFolderGUI_action') === 'markRead');
      break;
    case 'moveTo':
      // The result is not looked at: a move that could not be done ends in the same redirect as
      // one that was.
      move(visit, folder, mails, query.get('ilMailFolderGUI_target_folder') ?? '');
      break;
    default:
      return undefined;
  }
  return redirect(`/${folderAddress(visit, folder)}`);
}
