/*
 * Draws a folder as the newer data table, with paging, a menu per row and a script that registers
 * actions for chosen mails. `dataPage` takes the paging from the query, gets the mails from
 * `listedMails`, has `row` draw those of the current page and appends `registrations`. The
 * addresses it writes use the `ilMailFolderGUI_` parameters that `tableAction` in changes.ts
 * reads, so names must be changed in both places. `mailPage` adds folders and messages around it.
 */
import { Html, html } from '../../html';
import type { Mail, MailFolder } from '../../life/mailboxes';
import { fullName } from '../../life/people';
import { platformDate } from '../dates';
import type { Visit } from '../visit';
import { folderAddress } from './addresses';
import { mailPage, type Said } from './frame';
import { listedMails, namesRecipients } from './listing';
import { recipientNames, senderName } from './names';
import { withoutSubject } from './reading';

/**
 * Serves both as the buttons offered and as the list of sizes accepted from the query.
 */
const sizes = [5, 10, 25, 50, 100, 250, 500];
/**
 * Used for reading the query and for naming the hidden fields, so that the two cannot drift apart.
 */
const [offsetName, limitName] = ['vcILIASMailFolder_offset', 'vcILIASMailFolder_limit'];

/**
 * Repeats the column's title inside the cell, as the table has no head row. `false` stands for a
 * cell without content, such as a mail with no attachment.
 */
const cell = (title: string, value: Html | string | false): Html =>
  html`<td class="c-table-data__cell" role="gridcell">
    <span class="c-table-data__cell__col-title">${title}:</span>${value}
  </td>`;

/**
 * In a folder that names recipients, the picture is dropped, the recipients take the sender's
 * place and there is no reply. Mails from the system cannot be replied to either.
 */
function row(visit: Visit, folder: MailFolder, mail: Mail): Html {
  // Names one mail and carries no token: "show", "print" and "reply" are not among the actions
  // that `tableAction` carries out.
  const about = (action: string): string =>
    folderAddress(visit, folder, {
      cmd: 'executeTableAction',
      ilMailFolderGUI_action: action,
      ilMailFolderGUI_mail_id: mail.id,
    });
  // The column can be switched per folder; `changeFolder` writes this setting.
  const { attachments } = visit.world.mailboxes.viewOf(folder);
  // One word for two uses, the class and the icon's file name: a read mail gives "mailr" and
  // "icon_mailr.svg".
  const state = mail.read ? 'mailr' : 'mailu';
  return html`<tr class="c-table-data__row" role="row">
    <td><input type="checkbox" class="c-table-data__row-selector" value="${mail.id}" /></td>
    ${cell('Status', html`<img class="icon ${state} small" src="./templates/default/images/icon_${state}.svg" alt="" />`)}
    ${!namesRecipients(folder) && cell('Profilbild', html`<img src="./templates/x.svg" alt="Profilbild von ${fullName(mail.from)}" />`)}
    ${namesRecipients(folder) ? cell('Empfänger', recipientNames(mail.to)) : cell('Absender', senderName(mail))}
    ${cell('Betreff', html`<a href="${about('show')}">${mail.subject || withoutSubject}</a>`)}
    ${attachments && cell('Anhang', mail.attachments.length > 0 && html`<span class="glyph"><span class="glyphicon glyphicon-paperclip"></span></span>`)}
    ${cell('Datum', platformDate(mail.at))}
    <td>
      <ul class="dropdown-menu">
        <li><button class="btn btn-link" data-action="${about('print')}">Drucken</button></li>
        ${!mail.fromSystem && !namesRecipients(folder) && html`<li><button class="btn btn-link" data-action="${about('reply')}">Antworten</button></li>`}
      </ul>
    </td>
  </tr>`;
}

/** What can be done with chosen mails; the page's script knows it alone. */
function registrations(visit: Visit, folder: MailFolder): Html {
  const { signIns, mailboxes } = visit.world;
  const targets = mailboxes.foldersOf(visit.person).filter(({ id }) => id !== folder.id);
  // Pairs of a name for the script and the parameters it stands for. A folder with id 12 gives
  // "moveTo12", with "moveTo" as the action and "12" as the target; the folder being shown is no
  // target.
  const actions = [
    ...['markRead', 'marUnread', 'download'].map((name) => [name, { ilMailFolderGUI_action: name }] as const),
    ...targets.map(
      ({ id }) => [`moveTo${id}`, { ilMailFolderGUI_action: 'moveTo', ilMailFolderGUI_target_folder: id }] as const,
    ),
  ];
  const calls = actions.map(([name, more]) => {
    // The token is part of each address because `tableAction` does nothing without it. No mail ids
    // are in it, since the choice is made later in the browser.
    const query = { cmd: 'executeTableAction', ...more, rtoken: signIns.tokenOf(visit.person) };
    const address = `${visit.url.origin}/${folderAddress(visit, folder, query)}`.replaceAll('&', '&amp;');
    return `table.registerAction('${name}', false, new il.UI.core.URLBuilder(new URL("${address}"), new Map()));`;
  });
  // Made from a plain string, so the calls with their quotes do not pass through the `html`
  // template. The name "mails" must equal the id of the table's `div` in `dataPage`.
  return new Html(`<script>const table = il.UI.table.data.get('mails');\n${calls.join('\n')}</script>`);
}

/** The folder as a list of data, the platform's newer form. */
export function dataPage(visit: Visit, folder: MailFolder, said?: Said): Response {
  const view = visit.world.mailboxes.viewOf(folder);
  const limit = Number(visit.url.searchParams.get(limitName));
  // Keeps an accepted size in the folder's view, so it holds for later visits too. A missing
  // parameter becomes 0 and 30 is not in the list; both leave `view.rows` alone. This comes before
  // the hidden field below prints the value.
  if (sizes.includes(limit)) view.rows = limit;
  // A missing offset becomes 0, since `Number(null)` is 0.
  const { all, shown } = listedMails(visit, folder, Number(visit.url.searchParams.get(offsetName)));
  // Counted over `all` and not over `shown`, so the heading does not change from one page of the
  // list to the next.
  const unread = all.filter(({ read }) => !read).length;
  return mailPage(visit, {
    said,
    center: html`<div class="c-table-data" id="mails">
        <h3 class="ilHeader">${folder.title}: ${all.length} Mails (${unread} ungelesen)</h3>
        <div class="viewcontrols">
          <input type="hidden" name="mobj_id" value="${folder.id}" />
          <div class="il-viewcontrol il-viewcontrol-sortation">
            <input type="hidden" name="vcILIASMailFolder_sort" value="date" />
          </div>
          <div class="il-viewcontrol il-viewcontrol-pagination">
            <input type="hidden" name="${offsetName}" value="0" />
            <input type="hidden" name="${limitName}" value="${view.rows}" />
            <div class="il-viewcontrol-pagination__num-of-items">
              ${sizes.map((size) => html`<button class="btn btn-link">${size}</button>`)}
            </div>
          </div>
        </div>
        <table class="c-table-data__table">
          <tbody class="c-table-data__body" role="rowgroup">
            ${shown.map((mail) => row(visit, folder, mail))}
          </tbody>
        </table>
      </div>
      ${registrations(visit, folder)}`,
  });
}
