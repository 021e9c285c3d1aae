/*
 * Draws a folder as an HTML table with its filter, its commands and links to the single mails. A
 * request may carry a new order or row count; these are written into the folder's view first, and
 * the listing is then read with that view, so the order of these steps matters. The columns follow
 * from the folder's kind and the view, and headings and rows are drawn from the same column list.
 * Other modules can pass a word to say and a question to stand above the form.
 */
import { html, type Html } from '../../html';
import type { Mail, MailColumn, MailFolder } from '../../life/mailboxes';
import { fullName } from '../../life/people';
import { platformDate } from '../dates';
import type { Visit } from '../visit';
import { folderAddress, postAddress, signInOf, writingAddress } from './addresses';
import { mailPage, type Said } from './frame';
import { listedMails, namesRecipients } from './listing';
import { recipientNames, senderName } from './names';
import { withoutSubject } from './reading';

/**
 * A column joins its heading to the function that draws its cell for one mail. With sort the
 * heading becomes a link that orders by it; without, it is plain text.
 */
interface Column {
  readonly title: string;
  /** Where the column can be sorted by. */
  readonly sort?: MailColumn;
  /**
   * May give false where there is nothing to show, as the attachment column does for a mail
   * without files.
   */
  readonly cell: (mail: Mail) => Html | string | false;
}

const action = (href: string, title: string): Html => html`<li><a href="${href}">${title}</a></li>`;

/**
 * The array's order is the order on the page. As tablePage maps over it for the headings and again
 * for each row, a column added here appears in both.
 */
function columnsOf(visit: Visit, folder: MailFolder): readonly Column[] {
  const { attachments, picture } = visit.world.mailboxes.viewOf(folder);
  const about = (mail: Mail, more: Readonly<Record<string, string>>): string =>
    folderAddress(visit, folder, { mail_id: mail.id, ...more });
  const write = (mail: Mail, type: string): string => writingAddress(visit, folder, { mail_id: mail.id, type });
  const isDrafts = folder.kind === 'drafts';
  // Drafts open in the writing form with type draft, all other mails on their reading page. The
  // subject link and the first action both use this, so they lead to the same place.
  const open = (mail: Mail): string => (isDrafts ? write(mail, 'draft') : about(mail, { cmd: 'showMail' }));
  const files: Column = {
    title: 'Anhang',
    cell: (mail) =>
      mail.attachments.length > 0 &&
      html`<a class="glyph" href="${about(mail, { cmd: 'deliverAttachments' })}"
        ><span class="glyphicon glyphicon-paperclip"></span
      ></a>`,
  };
  const pictures: Column = {
    title: 'Profilbild',
    // The picture is chosen by the first character of the sender's login, so anna gets a.svg.
    // Mails from the system have an empty alternative text.
    cell: ({ from, fromSystem }) =>
      html`<img
        class="ilUserXXSmall"
        src="./templates/default/images/placeholder/${from.login.charAt(0)}.svg"
        alt="${fromSystem ? '' : fullName(from)}"
      />`,
  };
  // Sent mails and drafts name their recipients, other folders the sender. The pictures show the
  // sender, so they appear only beside the sender's name, and only if the view asks for them.
  return [
    { title: '', cell: (mail) => html`<input type="checkbox" name="mail_id[]" value="${mail.id}" />` },
    ...(attachments ? [files] : []),
    ...(picture && !namesRecipients(folder) ? [pictures] : []),
    namesRecipients(folder)
      ? { title: 'Empfänger', sort: 'rcp_to', cell: ({ to }) => recipientNames(to) }
      : { title: 'Absender', sort: 'from', cell: senderName },
    {
      title: 'Betreff',
      sort: 'm_subject',
      cell: (mail) =>
        html`<a class="${mail.read ? 'mailread' : 'mailunread'}" href="${open(mail)}"
            >${mail.subject || withoutSubject}</a
          ><span class="sr-only">(${mail.read ? 'gelesen' : 'ungelesen'})</span>`,
    },
    { title: 'Datum', sort: 'send_time', cell: ({ at }) => platformDate(at) },
    {
      title: 'Aktionen',
      // A draft can only be opened from here. Mails from the system can be forwarded and printed
      // but not answered.
      cell: (mail) =>
        html`<div class="dropdown">
          <button type="button" class="btn btn-default dropdown-toggle">Aktionen<span class="caret"></span></button>
          <ul class="dropdown-menu">
            ${action(open(mail), 'Zeigen')}
            ${!isDrafts && !mail.fromSystem && action(write(mail, 'reply'), 'Antworten')}
            ${!isDrafts && action(write(mail, 'forward'), 'Weiterleiten')}
            ${!isDrafts && action(about(mail, { cmd: 'printMail' }), 'Drucken')}
          </ul>
        </div>`,
    },
  ];
}

/**
 * The bar stands above and below the table within one form. The number keeps their fields apart:
 * the upper one sends selected_cmd2 with select_cmd2, the lower one selected_cmd with select_cmd,
 * so the button pressed tells which choice counts.
 */
function commands(visit: Visit, folder: MailFolder, number: '' | '2'): Html {
  // The open folder is no target for moving. Each other one puts its id into the option's value,
  // so a folder with id 12 gives moveMails_12.
  const targets = visit.world.mailboxes.foldersOf(visit.person).filter(({ id }) => id !== folder.id);
  return html`<div class="ilTableCommandRow">
    <select class="form-control" name="selected_cmd${number}">
      ${targets.map(({ id, title }) => html`<option value="moveMails_${id}">Verschieben nach: ${title}</option>`)}
      <option value="markMailsRead">Als gelesen markieren</option>
      <option value="markMailsUnread">Als ungelesen markieren</option>
      ${folder.kind === 'trash' && html`<option value="deleteMails">Löschen</option>`}
    </select>
    <input type="submit" class="btn btn-default" name="select_cmd${number}" value="Ausführen" />
    ${folder.kind === 'trash' && html`<input type="submit" name="cmd[confirmEmptyTrash]" value="Papierkorb leeren" />`}
  </div>`;
}

/**
 * Fills the fields from the filter kept for this sign-in, the same one listedMails applies, so
 * form and rows agree. The dates go back in as they are stored, without conversion.
 */
function filter(visit: Visit): Html {
  const { text = '', onlyUnread = false, start = '', end = '' } = visit.world.mailboxes.filterOf(signInOf(visit));
  return html`<fieldset class="ilTableFilter">
    <table class="ilTableFilter">
      <tbody>
        <tr>
          <td class="ilFilterOption"><input type="text" name="mail_filter" value="${text}" /></td>
          <td class="ilFilterOption">
            ${onlyUnread ? html`<input type="checkbox" name="mail_filter_only_unread" value="1" checked="checked" />` : html`<input type="checkbox" name="mail_filter_only_unread" value="1" />`}
          </td>
          <td class="ilFilterOption">
            <input type="text" name="period[start]" value="${start}" />
            <input type="text" name="period[end]" value="${end}" />
          </td>
        </tr>
      </tbody>
    </table>
    <input type="submit" name="cmd[applyFilter]" value="Filter anwenden" />
    <input type="submit" name="cmd[resetFilter]" value="Filter zurücksetzen" />
  </fieldset>`;
}

/** The folder as a table, the older form of the mailbox. */
export function tablePage(visit: Visit, folder: MailFolder, said?: Said, question?: Html): Response {
  const { mailboxes } = visit.world;
  // The parameter holds column, direction and offset: from:asc:20 sorts by sender and starts at
  // the 21st mail. Without it all three are undefined.
  const [sortedBy, direction, offset] = visit.url.searchParams.get('mtable_table_nav')?.split(':') ?? [];
  const view = mailboxes.viewOf(folder);
  // Only these four names reach the view. With another name, or none, column is undefined and the
  // stored column stays in use.
  const column = (['send_time', 'from', 'rcp_to', 'm_subject'] as const).find((name) => name === sortedBy);
  // Every direction other than asc means descending.
  if (column) Object.assign(view, { sortedBy: column, ascending: direction === 'asc' });
  // A missing parameter becomes 0 and one that is no number NaN. Neither is above 0, so both leave
  // the row count alone.
  const rows = Number(visit.url.searchParams.get('mtable_trows'));
  // The count stays in the view for later requests, at most 800: asked for 1000, it stores 800.
  if (rows > 0) view.rows = Math.min(rows, 800);
  // Has to follow the changes to the view, because listedMails reads order and row count from
  // there.
  const { all, shown } = listedMails(visit, folder, Number(offset ?? 0));
  // Copied before the reset below, so that the arrow shows the order this list was sorted in, not
  // the one for the next request.
  const { sortedBy: sort, ascending } = view;
  // Asked for once more without an order, an ascending one comes back the other way round.
  if (!column) view.ascending = false;

  const order = html`<span class="glyphicon glyphicon-arrow-${ascending ? 'up' : 'down'}"></span
    ><span class="sr-only">${ascending ? 'Aufsteigend' : 'Absteigend'}</span>`;
  const columns = columnsOf(visit, folder);
  // Counts over all filtered mails, not just the rows on this page, as the total beside it does.
  const unread = all.filter(({ read }) => !read).length;
  // The table keeps its settings for the account, whose id stands in this address.
  const settings = `ilias.php?baseClass=ilTablePropertiesStorage&table_id=mail_folder_tbl_${folder.id}&cmd=setProperties&user_id=${visit.person.id}&property=rows`;
  // Heading links ask for ascending order from row 0, and only the column in use gets the arrow.
  // Both command bars are left out when the filtered list is empty; an offset past the end still
  // shows them, above the row that says there are no entries. Row classes alternate between
  // tblrow1 and tblrow2, starting with 1.
  return mailPage(visit, {
    said,
    center: html`${question}
      <form
        id="table_${folder.id}"
        class="form-inline preventDoubleSubmission"
        action="${postAddress(visit, folder, { fallbackCmd: 'showFolder' })}"
        method="post"
      >
        <div class="ilTableHeaderTitle">
          <h2 class="ilHeader"><a id="il_table_top">${folder.title}: ${all.length} Mails (${unread} Ungelesen)</a></h2>
        </div>
        ${filter(visit)}
        <div class="ilTableNav">
          <a href="${settings}">Zeilen</a>
          <input type="checkbox" name="tblfsmail_folder_tbl_${folder.id}[]" value="attachments" />
          <input type="hidden" name="tblfshmail_folder_tbl_${folder.id}" value="1" />
          <input type="submit" name="cmd[showFolder]" value="Aktualisieren" />
        </div>
        ${all.length > 0 && commands(visit, folder, '2')}
        <table id="mail_folder_tbl_${folder.id}" class="table table-striped fullwidth">
          <thead>
            <tr>
              ${columns.map(
                ({ title, sort: by }) =>
                  html`<th>
                    ${by ? html`<a class="tblheader" href="${folderAddress(visit, folder, { mtable_table_nav: `${by}:asc:0`, cmd: 'showFolder' })}"><span>${title}</span>${by === sort && order}</a>` : html`<span>${title}</span>`}
                  </th>`,
              )}
            </tr>
          </thead>
          <tbody>
            ${
              shown.length === 0 &&
              html`<tr>
                <td class="ilCenter" colspan="${columns.length}">Keine Einträge</td>
              </tr>`
            }
            ${shown.map(
              (mail, at) =>
                html`<tr class="tblrow${(at % 2) + 1}">
                  ${columns.map(({ cell }) => html`<td class="std">${cell(mail)}</td>`)}
                </tr>`,
            )}
          </tbody>
        </table>
        ${all.length > 0 && commands(visit, folder, '')}
      </form>`,
  });
}
