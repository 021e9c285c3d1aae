import type { Element } from 'domhandler';
import type { Page } from '../page';
import { around } from '../pageText';
import { displayTitle } from '../values';

/** The table that lists a folder's mails. The platform has two forms of it: a table, and a newer list of data. */
export const findMailTable = (page: Page): Element | undefined =>
  page.first('table[id^="mail_folder_tbl_"]') ?? around('table', page.first('input[name="mail_id[]"]'));

const marksOfData = [
  'input[name^="vcILIASMailFolder"]',
  'a[href*="ilMailFolderGUI_mail_id"]',
  '[data-action*="ilMailFolderGUI_mail_id"]',
];

export const findMailDataTable = (page: Page): Element | undefined =>
  page.all('.c-table-data').find((table) => marksOfData.some((mark) => page.first(mark, table)));

/** Whether the page lists the mails of a folder, in either of the platform's two forms. */
export const isMailList = (page: Page): boolean => (findMailTable(page) ?? findMailDataTable(page)) !== undefined;

export type ColumnKind = 'sender' | 'recipients' | 'subject' | 'date' | 'attachments' | 'picture' | 'status';

/** The words above each column, and the platform's names for those that it sorts by. */
const columnTitles: readonly (readonly [ColumnKind, RegExp])[] = [
  ['sender', /^(?:absender|von|from|sender)$/i],
  ['recipients', /^(?:rcp_to|an|to|empf(?:ä|ae)nger|recipients?)$/i],
  ['subject', /^(?:m_subject|betreff|subject)$/i],
  ['date', /^(?:send_time|datum|date)$/i],
  ['attachments', /^(?:anhang|anh(?:ä|ae)nge|attachments?)$/i],
  ['picture', /^(?:profilbild|personal picture|picture)$/i],
  ['status', /^status$/i],
];

export const columnKindOf = (title: string): ColumnKind | undefined =>
  columnTitles.find(([, pattern]) => pattern.test(title))?.[0];

export interface FolderHeader {
  readonly title: string;
  readonly total: number;
  readonly unread?: number;
}

const headerPattern =
  /^(.*?):\s*(\d+)\s*(?:mails?|nachrichten|messages?)(?![\p{L}\d_])(?:\s*\(\s*(\d+)\s*(?:ungelesen|unread)(?![\p{L}\d_]))?/iu;

/** "Posteingang: 12 Mails (3 ungelesen)" */
export function parseFolderHeader(text: string): FolderHeader | undefined {
  const [, title, total, unread] = headerPattern.exec(text) ?? [];
  if (title === undefined) return undefined;
  return { title: title.trim(), total: Number(total), ...(unread === undefined ? {} : { unread: Number(unread) }) };
}

export interface Sender {
  readonly sender: string;
  readonly senderLogin?: string;
}

export const isLogin = (text: string): boolean => /^[\p{L}\d_.@+-]+$/u.test(text);

/** "Lena Müller (lmueller)" is a name and a login; "Team (Berlin Mitte)" is a name alone. */
export function splitSenderLabel(label: string): Sender {
  const text = displayTitle(label);
  const [, name = '', given = ''] = /^(.*)\(([^()]*)\)$/.exec(text) ?? [];
  const login = given.trim();
  return isLogin(login) ? { sender: name.trim() || login, senderLogin: login } : { sender: text };
}

/** In folders of what one has written, people stand as "Lena Müller [lmueller]". Only one person has a login. */
export function splitRecipientLabel(label: string): Sender {
  const text = displayTitle(label);
  if (/^(?:nicht vorhanden|not available)$/i.test(text)) return { sender: '' };
  // Who hides the name stands there with the login alone.
  if (isLogin(text)) return { sender: text, senderLogin: text };
  // The mailbox of a role ends likewise: "#member@[Netze]".
  const [, name = '', login = ''] = /^([^[\],@]*)\[([^[\],]*)\]$/.exec(text) ?? [];
  return isLogin(login.trim())
    ? { sender: name.trim() || login.trim(), senderLogin: login.trim() }
    : splitSenderLabel(text);
}

/** Recipients as one types them: those with a login by that alone. */
export const typedRecipients = (labels: string): string =>
  labels
    .split(',')
    .map(splitRecipientLabel)
    .map(({ sender, senderLogin }) => senderLogin ?? sender)
    .join(', ');
