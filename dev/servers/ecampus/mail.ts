/*
 * Answers the address of a mail folder with a page that lists its mails in a form. `mailPages`
 * checks the address and picks the folder, then `folderPage` collects counts, move targets and the
 * form's address, and `row` writes one table line per mail. The site's `framed` puts the shell
 * around it. The code here reads the mailboxes and changes nothing in them.
 */
import { html, type Html } from '../html';
import type { Mail, MailFolder } from '../life/mailboxes';
import { fullName } from '../life/people';
import { platformDate } from './dates';
import { framed, type Tab } from './frame';
import type { Pages, Visit } from './visit';

/**
 * `active` is compared with the short id, before "tab_" is put in front: pass "fold", not
 * "tab_fold". A name that matches none leaves all tabs unmarked.
 */
export const mailTabs = ({ world: { controls } }: Visit, active: string): readonly Tab[] =>
  (
    [
      ['fold', 'Mail', 'ilMailFolderGUI', {}],
      ['compose', 'Nachricht verfassen', 'ilMailFormGUI', { type: 'new' }],
      ['mail_addressbook', 'Kontakte', 'ilContactGUI', {}],
      ['options', 'Einstellungen', 'ilMailOptionsGUI', {}],
    ] as const
  ).map(([id, title, control, more]) => ({
    id: `tab_${id}`,
    title,
    href: controls.address(['ilMailGUI', control], more),
    active: id === active,
  }));

/**
 * The folder's id travels as `mobj_id`, the parameter in which `mailPages` looks for it.
 */
const folderAddress = ({ world: { controls } }: Visit, folder: MailFolder): string =>
  controls.address(['ilMailGUI', 'ilMailFolderGUI'], { mobj_id: folder.id });

/**
 * A flat list in the order that `foldersOf` gives. The icon's name comes from the folder's kind,
 * except that folders of kind "user" borrow the "local" icon.
 */
function folderTree(visit: Visit): Html {
  const folders = visit.world.mailboxes.foldersOf(visit.person);
  return html`<div class="il-maincontrols-slate">
    <ul role="tree" class="il-tree">
      ${folders.map(
        (folder) =>
          html`<li role="none">
            <span class="node-line"
              ><img
                class="icon small"
                src="./templates/default/images/icon_${folder.kind === 'user' ? 'local' : folder.kind}.svg"
                alt=""
              /><a role="treeitem" href="${folderAddress(visit, folder)}">${folder.title}</a></span
            >
          </li>`,
      )}
    </ul>
  </div>`;
}

/**
 * Writes six cells, which must stay in step with `columns`.
 */
function row(visit: Visit, folder: MailFolder, mail: Mail): Html {
  const name = fullName(mail.from);
  // Whoever hides their name is listed by login alone; for others the login follows in brackets,
  // as in "First Last (login1)".
  const shown = mail.from.hidesName ? mail.from.login : `${name} (${mail.from.login})`;
  // Names the folder as well as the mail, so the address itself tells from which folder the mail
  // was opened.
  const open = visit.world.controls.address(['ilMailGUI', 'ilMailFolderGUI'], {
    mail_id: mail.id,
    mobj_id: folder.id,
    cmd: 'showMail',
  });
  // The checkboxes share the name `mail_id[]`, so the form sends the ids of the ticked rows as a
  // list and nothing for the others.
  return html`<tr class="tblrow1">
    <td><input type="checkbox" name="mail_id[]" value="${mail.id}" /></td>
    <td>
      <img
        class="ilUserXXSmall"
        src="./templates/default/images/placeholder/${mail.from.login.charAt(0)}.svg"
        alt="${name}"
      />
    </td>
    <td>${shown}</td>
    <td><a class="${mail.read ? 'mailread' : 'mailunread'}" href="${open}">${mail.subject}</a></td>
    <td>
      ${mail.attachments.length > 0 && html`<a href="${visit.world.controls.address(['ilMailGUI', 'ilMailFolderGUI'], { mail_id: mail.id, cmd: 'deliverAttachments' })}"><span class="glyphicon glyphicon-paperclip"></span></a>`}
    </td>
    <td>${platformDate(mail.at)}</td>
  </tr>`;
}

/**
 * The headings in the order of the cells in `row`; the first is empty because it stands above the
 * checkboxes.
 */
const columns = ['', 'Profilbild', 'Absender', 'Betreff', 'Anhang', 'Datum'];

function folderPage(visit: Visit, folder: MailFolder): Response {
  const { mailboxes, controls } = visit.world;
  const mails = mailboxes.in(folder);
  // Counted over the same list as the total, so 3 mails with 1 unread read "3 Mails (1
  // ungelesen)". With none unread the bracket is left out.
  const unread = mails.filter(({ read }) => !read).length;
  // The token stands in the address and not in a field, because `withKnownToken` looks for it in
  // the query. A POST with a wrong one is turned into a plain GET of the area before it gets here.
  const action = controls.address(['ilMailGUI', 'ilMailFolderGUI'], {
    mobj_id: folder.id,
    cmd: 'post',
    rtoken: visit.world.signIns.tokenOf(visit.person),
  });
  // Leaves out the folder being shown and those of kind "local". Each remaining one becomes an
  // option that holds command and target in one value: a folder with id 12 gives "moveMails_12".
  const targets = mailboxes.foldersOf(visit.person).filter(({ id, kind }) => id !== folder.id && kind !== 'local');
  // The table keeps its settings for the account, whose id stands in this address.
  const settings = `ilias.php?baseClass=ilTablePropertiesStorage&table_id=mail_folder_tbl_${folder.id}&cmd=setProperties&user_id=${visit.person.id}&property=rows`;
  // No `right` is given, so the table gets the full width. The option for deleting is offered in
  // the trash alone.
  return framed(visit, {
    title: 'Mail',
    icon: 'mail',
    tabs: mailTabs(visit, 'fold'),
    center: html`${folderTree(visit)}
      <form name="formname" class="form-inline" role="form" method="post" action="${action}">
        <div class="ilTableOuter">
          <div class="ilTableHeaderTitle">
            <h2 id="il_table_top">${folder.title}: ${mails.length} Mails${unread > 0 && ` (${unread} ungelesen)`}</h2>
          </div>
          <div class="ilTableNav"><a href="${settings}">Zeilen</a></div>
          <table id="mail_folder_tbl_${folder.id}" class="table table-striped fullwidth">
            <thead>
              <tr>
                ${columns.map((title) => html`<th>${title}</th>`)}
              </tr>
            </thead>
            <tbody>
              ${mails.map((mail) => row(visit, folder, mail))}
            </tbody>
          </table>
          <div class="ilTableCommandRow">
            <select name="selected_cmd">
              <option value="markMailsRead">Als gelesen markieren</option>
              <option value="markMailsUnread">Als ungelesen markieren</option>
              ${folder.kind === 'trash' && html`<option value="deleteMails">Löschen</option>`}${targets.map(({ id, title }) => html`<option value="moveMails_${id}">Verschieben nach ${title}</option>`)}
            </select>
            <input type="submit" class="btn btn-default" name="select_cmd" value="Ausführen" />
          </div>
        </div>
      </form>`,
  });
}

/**
 * `undefined` means that the address is not for this feature, and the loop over the features goes
 * on to the next. Base, control and command are compared in lower case, although the addresses
 * built above write "ilMailGUI".
 */
export const mailPages: Pages = (visit) => {
  if (visit.url.pathname !== '/ilias.php' || visit.base !== 'ilmailgui') return undefined;
  const { mailboxes } = visit.world;
  if (visit.control !== '' && visit.control !== 'ilmailfoldergui') return undefined;
  if (!['', 'showfolder'].includes(visit.command)) return undefined;
  // The search covers the person's own folders only. A missing, unknown or foreign id therefore
  // finds nothing and leads to the inbox instead of an error.
  const asked = mailboxes.foldersOf(visit.person).find(({ id }) => id === visit.url.searchParams.get('mobj_id'));
  return folderPage(visit, asked ?? mailboxes.folderOf(visit.person, 'inbox'));
};
