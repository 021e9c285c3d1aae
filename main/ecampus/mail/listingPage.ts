import { isTag, type Element } from 'domhandler';
import type { MailListing, MailSummary } from '../../../bridge/mail';
import { parseIliasDateTime, todayInBerlin } from '../berlin';
import type { Page } from '../page';
import { around, lineOf } from '../pageText';
import { queryParam } from '../urls';
import { columnNames } from './columnHead';
import { parseMailFolders } from './mailFolders';
import { parseMailFormTokens } from './mailboxForms';
import {
  columnKindOf,
  findMailDataTable,
  findMailTable,
  isLogin,
  parseFolderHeader,
  splitRecipientLabel,
  splitSenderLabel,
  type ColumnKind,
  type Sender,
} from './mailTable';

/** What a row says where. */
type Cells = Readonly<Partial<Record<ColumnKind, Element>>>;

const isDigits = (text: string): boolean => /^\d+$/.test(text);

/** Reads the mails of a folder from its page; nothing when the page lists none. */
export function parseInboxList(page: Page, origin: string, today = todayInBerlin()): MailListing | undefined {
  const table = findMailTable(page);
  if (table) return parseTable(page, table, origin, today);
  const dataTable = findMailDataTable(page);
  return dataTable && parseDataTableListing(page, dataTable, origin, today);
}

function parseTable(page: Page, table: Element, origin: string, today: string): MailListing {
  const columns = page.all('thead th', table).map((head) =>
    columnNames(page, head)
      .map(columnKindOf)
      .find((kind) => kind !== undefined),
  );
  const folders = parseMailFolders(page, origin);
  const folderId =
    /^mail_folder_tbl_(\d+)/.exec(table.attribs['id'] ?? '')?.[1] ??
    queryParam(around('form', table)?.attribs['action'] ?? '', 'mobj_id') ??
    folders.find(({ type }) => type === 'inbox')?.id ??
    '';
  return listingOf({
    folderId,
    folders,
    commands: parseMailFormTokens(page, origin)?.commands ?? [],
    header: page.first('#il_table_top'),
    messages: page.all('tbody tr', table).flatMap((row) => parseMessageRow(page, row, columns, folderId, today) ?? []),
  });
}

interface Parts extends Pick<MailListing, 'folderId' | 'folders' | 'commands' | 'messages'> {
  readonly header: Element | undefined;
}

function listingOf({ header, messages, folders, folderId, commands }: Parts): MailListing {
  const named = parseFolderHeader(lineOf(header));
  const title = named?.title || folders.find(({ id }) => id === folderId)?.title;
  return {
    folderId,
    commands,
    ...(title === undefined ? {} : { title }),
    total: named?.total ?? messages.length,
    unread: named?.unread ?? messages.filter(({ isRead }) => !isRead).length,
    messages: newestFirst(messages),
    folders,
  };
}

/** The platform keeps the order in which somebody once sorted the folder. */
function newestFirst(messages: readonly MailSummary[]): readonly MailSummary[] {
  const moment = ({ date = '' }: MailSummary): string => date;
  return messages.toSorted((one, other) => (moment(one) < moment(other) ? 1 : moment(one) > moment(other) ? -1 : 0));
}

/** One row of the table. The columns are those that its head names, in their order. */
export function parseMessageRow(
  page: Page,
  row: Element,
  columns: readonly (ColumnKind | undefined)[],
  folderId: string,
  today: string,
): MailSummary | undefined {
  const id = page.first('input[name="mail_id[]"]', row)?.attribs['value']?.trim() ?? '';
  if (!isDigits(id)) return undefined;
  const own = row.children.filter(isTag).filter(({ name }) => name === 'td');
  const cells: Partial<Record<ColumnKind, Element>> = {};
  columns.forEach((kind, at) => {
    const cell = own[at];
    if (kind && cell) cells[kind] ??= cell;
  });
  const link = page.first('.mailread, .mailunread', row);
  // A link that says nothing is rare, and so is looking at what stands around it.
  const subjectCell = (): Element | undefined => cells.subject ?? around('td', link);
  return {
    id,
    folderId: queryParam(link?.attribs['href'] ?? '', 'mobj_id') || folderId,
    ...senderOf(page, row, cells),
    subject: lineOf(link) || textWithout(subjectCell(), hintIn(page, subjectCell())),
    ...dateOf(columns.includes('date') ? lineOf(cells.date) : lastDate(own, today), today),
    isRead: link ? !hasClass(link, 'mailunread') : !/ungelesen|unread/i.test(lineOf(hintIn(page, subjectCell()))),
    ...attachmentsOf(page, columns.includes('attachments'), cells),
  };
}

/** What the page says to those who do not see it. */
const hintIn = (page: Page, cell: Element | undefined): Element | undefined => cell && page.first('.sr-only', cell);

const hasClass = (element: Element, name: string): boolean =>
  (element.attribs['class'] ?? '').split(/\s+/).includes(name);

const textWithout = (element: Element | undefined, part: Element | undefined): string =>
  lineOf(element).replace(lineOf(part), '').trim();

function dateOf(dateLabel: string, today: string): Pick<MailSummary, 'dateLabel' | 'date'> {
  const date = dateLabel === '' ? undefined : parseIliasDateTime(dateLabel, today)?.instant;
  return { dateLabel, ...(date === undefined ? {} : { date }) };
}

const lastDate = (cells: readonly Element[], today: string): string =>
  cells.map(lineOf).findLast((text) => parseIliasDateTime(text, today)) ?? '';

/** The link that writes an answer; mails of the platform itself have none. */
const replyLink =
  'a[href*="type=reply"], a[href*="ilMailFolderGUI_action=reply"], [data-action*="ilMailFolderGUI_action=reply"]';

function senderOf(page: Page, row: Element, cells: Cells): Sender {
  if (cells.recipients && !cells.sender) return splitRecipientLabel(lineOf(cells.recipients));
  const picture = cells.picture && page.first('img', cells.picture);
  const label = cells.sender
    ? lineOf(cells.sender)
    : (picture?.attribs['alt'] ?? page.first('img[class*="ilUser"]', row)?.attribs['alt'] ?? '');
  return withBareLogin(page, row, splitSenderLabel(label));
}

/** Who hides the name stands there with the login alone. */
function withBareLogin(page: Page, row: Element, found: Sender): Sender {
  const { sender, senderLogin } = found;
  const isBare = senderLogin === undefined && isLogin(sender) && page.first(replyLink, row) !== undefined;
  return isBare ? { sender, senderLogin: sender } : found;
}

function attachmentsOf(page: Page, isShown: boolean, { attachments }: Cells): Pick<MailSummary, 'hasAttachments'> {
  if (!isShown) return {};
  const sign =
    attachments && page.first('a[href*="deliverAttachments"], .glyph, [class*="glyphicon"], img', attachments);
  return { hasAttachments: sign !== undefined };
}

/** The same from the platform's newer form, where each cell says what it holds. */
export function parseDataTableListing(page: Page, table: Element, origin: string, today: string): MailListing {
  const folders = parseMailFolders(page, origin);
  const action =
    page.first('a[href*="ilMailFolderGUI_action="]', table)?.attribs['href'] ??
    page.first('[data-action*="ilMailFolderGUI_action="]', table)?.attribs['data-action'] ??
    '';
  const folderId =
    page.first('.viewcontrols input[name="mobj_id"]', table)?.attribs['value']?.trim() ||
    queryParam(action, 'mobj_id') ||
    (folders.find(({ type }) => type === 'inbox')?.id ?? '');
  return listingOf({
    folderId,
    folders,
    commands: [],
    header: page.first('.ilHeader', table),
    messages: page
      .all('.c-table-data__body .c-table-data__row', table)
      .flatMap((row) => parseDataTableRow(page, row, folderId, today) ?? []),
  });
}

export function parseDataTableRow(page: Page, row: Element, folderId: string, today: string): MailSummary | undefined {
  const show = page.first('a[href*="ilMailFolderGUI_action=show"]', row);
  const href = show?.attribs['href'] ?? '';
  const id =
    page.first('input.c-table-data__row-selector', row)?.attribs['value']?.trim() ||
    (queryParam(href, 'ilMailFolderGUI_mail_id') ?? '');
  if (!isDigits(id)) return undefined;
  const titles = new Map<Element, Element>();
  const cells: Partial<Record<ColumnKind, Element>> = {};
  for (const title of page.all('.c-table-data__cell__col-title', row)) {
    const cell = around('td', title);
    const kind = columnKindOf(lineOf(title).replace(/[:\s]+$/, ''));
    if (!cell || !kind || cells[kind]) continue;
    cells[kind] = cell;
    titles.set(cell, title);
  }
  const valueOf = (cell: Element | undefined): string => (cell ? textWithout(cell, titles.get(cell)) : '');
  const status = cells.status && page.first('img, [role="img"]', cells.status);
  const picture = cells.picture && page.first('img', cells.picture);
  const pictured = (picture?.attribs['alt'] ?? '').replace(/^(?:profilbild von|picture of)\s*/i, '');
  return {
    id,
    folderId: queryParam(href, 'mobj_id') || folderId,
    ...(cells.recipients && !cells.sender
      ? splitRecipientLabel(valueOf(cells.recipients))
      : withBareLogin(page, row, splitSenderLabel(cells.sender ? valueOf(cells.sender) : pictured))),
    subject: cells.subject ? valueOf(cells.subject) : lineOf(around('td', show)),
    ...dateOf(valueOf(cells.date), today),
    isRead: isReadIcon(status),
    ...attachmentsOf(page, cells.attachments !== undefined, cells),
  };
}

function isReadIcon(icon: Element | undefined): boolean {
  const { class: classes = '', src = '', alt = '', 'aria-label': label = '' } = icon?.attribs ?? {};
  const words = [classes, src, alt, label].join(' ');
  if (/(?<!\w)mailr(?!\w)|icon_mailr(?!\w)/i.test(words)) return true;
  return !/(?<!\w)mailu(?!\w)|icon_mailu(?!\w)|ungelesen|unread/i.test(words);
}
