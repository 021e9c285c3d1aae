import type { Page } from '../page';
import { lineOf } from '../pageText';
import { absolutize, queryParam } from '../urls';
import { findMailDataTable } from './mailTable';

/** What the newer form of the mailbox offers for one mail: addresses by action. */
export interface MailRowActions {
  readonly show?: string;
  readonly print?: string;
}

const isRowAction = (action: string | undefined): action is keyof MailRowActions =>
  action === 'show' || action === 'print';

export function parseMailRowActions(page: Page, origin: string): ReadonlyMap<string, MailRowActions> {
  const actions = new Map<string, MailRowActions>();
  const table = findMailDataTable(page);
  if (!table) return actions;
  const marked = page.all('a[href*="ilMailFolderGUI_action="], [data-action*="ilMailFolderGUI_action="]', table);
  for (const { name, attribs } of marked) {
    const address = (name === 'a' ? attribs['href'] : undefined) ?? attribs['data-action'] ?? '';
    const action = queryParam(address, 'ilMailFolderGUI_action');
    const id = queryParam(address, 'ilMailFolderGUI_mail_id') || queryParam(address, 'ilMailFolderGUI_mail_id[]');
    if (!isRowAction(action) || !id || !/^\d+$/.test(id)) continue;
    actions.set(id, { [action]: absolutize(`${origin}/`, address), ...actions.get(id) });
  }
  return actions;
}

/** Whether an address is that of a table action. Moving has one name for each folder: "moveTo" and the folder's id. */
export function isTableAction(url: string, name: string): boolean {
  const action = queryParam(url, 'ilMailFolderGUI_action');
  const target = /^moveTo(\d+)$/.exec(name)?.[1];
  if (action === name) return true;
  return target !== undefined && action === 'moveTo' && queryParam(url, 'ilMailFolderGUI_target_folder') === target;
}

const registration =
  /\.registerAction\(\s*'([a-z][a-z\d]*)'\s*,\s*false\s*,\s*new\s+il\.UI\.core\.URLBuilder\((?:\s*new\s+URL\()?\s*"([^"]*)"/gi;

/** What the newer form offers for chosen mails. Only its script knows, which tells the page of each action. */
export function parseMailTableActions({ html }: Page, origin: string): ReadonlyMap<string, string> {
  const actions = new Map<string, string>();
  for (const [, name = '', written = ''] of html.matchAll(registration)) {
    const address = written.replaceAll('&amp;', '&');
    if (!URL.canParse(address, `${origin}/`) || actions.has(name)) continue;
    const url = new URL(address, `${origin}/`).href;
    if (queryParam(url, 'cmd') === 'executeTableAction' && isTableAction(url, name)) actions.set(name, url);
  }
  return actions;
}

/** How the newer form turns its pages. */
export interface MailTablePaging {
  readonly fields: readonly (readonly [name: string, value: string])[];
  readonly offsetName: string;
  readonly limitName: string;
  /** The page sizes that it offers. */
  readonly limits: readonly number[];
}

export function parseMailTablePaging(page: Page): MailTablePaging | undefined {
  const table = findMailDataTable(page);
  const pagination = table && page.first('.il-viewcontrol-pagination', table);
  if (!pagination) return undefined;
  const [offsetName, limitName] = page
    .all('input[type="hidden"]', pagination)
    .flatMap(({ attribs }) => attribs['name'] || []);
  if (offsetName === undefined || limitName === undefined) return undefined;
  const fields = page.all('.il-viewcontrol input[type="hidden"]', table).flatMap(({ attribs }) => {
    const { name, value = '' } = attribs;
    return name ? [[name, value] as const] : [];
  });
  const limits = page
    .all('.il-viewcontrol-pagination__num-of-items button', pagination)
    .map(lineOf)
    .filter((text) => /^\d+$/.test(text))
    .map(Number);
  return { fields, offsetName, limitName, limits };
}

/** What an address says to get so many rows from the first on, or as many as the platform gives at once. */
export function mailTablePagingQuery(
  { fields, offsetName, limitName, limits }: MailTablePaging,
  rows: number,
): readonly (readonly [name: string, value: string])[] {
  const fitting = limits.filter((limit) => limit <= rows);
  const size = fitting.length > 0 ? Math.max(...fitting) : rows;
  return fields.map(([name, value]) => {
    if (name === offsetName) return [name, '0'];
    return [name, name === limitName ? String(size) : value];
  });
}
