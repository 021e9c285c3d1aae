/*
 * Turns the page of a person's groups and the page of a group's members into plain lists, along
 * with the links that lead on from them. Both parsers find their table by its id or by an input
 * inside it, and give undefined when neither is there. Columns are found through their heads, rows
 * without a numeric id are dropped, and rows with the same id end as one entry. The links come out
 * absolute, and `isMemberListUrl` is there to judge them before they are followed.
 */
import { isTag, type AnyNode, type Element } from 'domhandler';
import type { MailContact } from '../../../bridge/contacts';
import type { Page } from '../page';
import { around, lineOf, textOf } from '../pageText';
import { absolutize, queryParam } from '../urls';
import { columnNames } from './columnHead';

/** A group that the person can write to. */
export interface MailGroup {
  readonly id: string;
  readonly title: string;
  readonly memberCount?: number;
  /** Where the page leads for its members. */
  readonly membersUrl?: string;
}

/** Some of a group's members, and whether there are more. */
export interface MemberList {
  readonly members: readonly MailContact[];
  readonly total: number;
  /** Shows the most rows that the page offers. */
  readonly maxRowsUrl?: string;
}

type Columns<Kind extends string> = Readonly<Record<Kind, readonly string[]>>;

/** By which the platform sorts each column, and the words above it. */
const groupColumns: Columns<'title' | 'members'> = {
  title: ['crs_name', 'meine gruppen', 'gruppe', 'my groups', 'group'],
  members: ['crs_no_members', 'anzahl der mitglieder', 'mitglieder', 'number of members', 'members'],
};
/**
 * These are compared whole and in lower case, as `columnNames` gives them, so `name` does not
 * match a column headed `benutzername`.
 */
const memberColumns: Columns<'login' | 'name' | 'group'> = {
  login: ['members_login', 'benutzername', 'anmeldename', 'login', 'username'],
  name: ['members_name', 'name'],
  group: ['members_crs_grp', 'gruppe', 'kurs', 'group', 'course'],
};

/**
 * Whitespace between the cells is a child of the row too. Counting it would shift every cell away
 * from its head.
 */
const cellsOf = (row: Element): readonly Element[] => row.children.filter(isTag);

/** Reads a table's rows, whose columns a person may have moved or hidden. */
function rowsOf<Kind extends string>(page: Page, table: Element, columns: Columns<Kind>) {
  const heads = page.all('thead th', table).map((head) => columnNames(page, head));
  // The place of a head is also the place of its cell. A column that is hidden gives -1, for which
  // there is no cell.
  const placeOf = (kind: Kind): number =>
    heads.findIndex((names) => names.some((name) => columns[kind].includes(name)));
  return page.all('tbody > tr', table).map((row) => {
    const cells = cellsOf(row);
    return { row, text: (kind: Kind): string => lineOf(cells[placeOf(kind)]) };
  });
}

const idIn = (page: Page, row: Element, input: string): string => {
  const value = page.first(`input[name="${input}"]`, row)?.attribs['value']?.trim() ?? '';
  // Anything but digits becomes an empty string, which both parsers take as a row to skip.
  return /^\d+$/.test(value) ? value : '';
};

/** The person's groups; nothing when the page is another one. */
export function parseMailGroups(page: Page, baseUrl: string): readonly MailGroup[] | undefined {
  const table = page.first('table#search_grps_tbl') ?? around('table', page.first('input[name="search_grp[]"]'));
  if (!table) return undefined;
  const groups = new Map<string, MailGroup>();
  for (const { row, text } of rowsOf(page, table, groupColumns)) {
    const id = idIn(page, row, 'search_grp[]');
    // The first row of a group stands. Members differ: there a second row can add a group.
    if (id === '' || groups.has(id)) continue;
    // "15" gives a `memberCount` of 15. With any other text, or none, the count is left out rather
    // than guessed.
    const members = text('members');
    const link = page
      .all('a[href]', row)
      .map(({ attribs }) => absolutize(`${baseUrl}/`, attribs['href'] ?? ''))
      .find((url) => queryParam(url, 'cmd') === 'showMembers');
    groups.set(id, {
      id,
      title: text('title'),
      ...(/^\d+$/.test(members) && { memberCount: Number(members) }),
      ...(link !== undefined && { membersUrl: link }),
    });
  }
  return [...groups.values()];
}

/** "Müller, Sophie" as one says it. */
function displayName(listed: string): string {
  // Splits at the first comma followed by a space, so "Service, Kurs" becomes "Kurs Service".
  // "Kurs," has nothing after the comma and only loses it.
  const [, last, first] = /^(.+?), (.+)$/.exec(listed) ?? [];
  return last === undefined || first === undefined ? listed.replace(/,\s*$/, '') : `${first} ${last}`;
}

/** The members that a group's page shows; nothing when the page is another one. */
export function parseContactsList(page: Page, baseUrl: string): MemberList | undefined {
  // Takes ids such as `grp_cml_7` or `crs_cml_7_12`. The id also names the parameter for the
  // number of rows that `mostRows` looks for.
  const named = page.all('table[id]').find(({ attribs }) => /^(?:grp|crs)_cml_\d+(?:_\d+)*$/.test(attribs['id'] ?? ''));
  const table = named ?? around('table', page.first('input[name="search_members[]"]'));
  if (!table) return undefined;
  const members = new Map<string, MailContact>();
  for (const { row, text } of rowsOf(page, table, memberColumns)) {
    const id = idIn(page, row, 'search_members[]');
    const [login, group] = [text('login'), text('group')];
    if (id === '' || login === '') continue;
    const name = displayName(text('name'));
    // Without a public name the login stands in for it, and `hasPublicName` keeps the two cases
    // apart.
    const known = members.get(id) ?? { id, login, name: name || login, hasPublicName: name !== '', groups: [] };
    // A person listed once under A and once under B ends as one member with both groups. The name
    // of the first row is kept.
    const isNewGroup = group !== '' && !known.groups.includes(group);
    members.set(id, isNewGroup ? { ...known, groups: [...known.groups, group] } : known);
  }
  const form = around('form', table) ?? page.document;
  // "(1 - 3 von 35)" gives 35. The word between the numbers may be any without digits, so the
  // page's language doesn't matter.
  const [, total] = /\(\d+\s*-\s*\d+\D+(\d+)\)/.exec(textOf(page.first('.ilTableFootLight', form))) ?? [];
  const maxRowsUrl = mostRows(page, form, table.attribs['id'] ?? '');
  return {
    members: [...members.values()],
    total: total === undefined ? members.size : Number(total),
    ...(maxRowsUrl !== undefined && { maxRowsUrl: absolutize(`${baseUrl}/`, maxRowsUrl) }),
  };
}

function mostRows(page: Page, form: AnyNode, tableId: string): string | undefined {
  if (tableId === '') return undefined;
  let most = 0;
  let found: string | undefined;
  for (const { attribs } of page.all(`a[href*="${tableId}_trows="]`, form)) {
    // Links for 20 and 800 rows leave the one for 800. A value that is no number becomes NaN,
    // which is never greater, so it is passed over.
    const rows = Number(queryParam(attribs['href'] ?? '', `${tableId}_trows`));
    if (rows > most) [most, found] = [rows, attribs['href']];
  }
  return found;
}

/** Whether an address only lists members, and does nothing else. */
export function isMemberListUrl(address: string): boolean {
  // A relative address can't be parsed alone and is turned down, so links must be made absolute
  // first.
  if (!URL.canParse(address)) return false;
  const query = new URL(address).searchParams;
  // Both the command and the class must fit, the class in any case of letters. A request token or
  // a fallback command rules an address out whatever else it says.
  return (
    query.get('cmd') === 'showMembers' &&
    ['ilmailsearchgroupsgui', 'ilmailsearchcoursesgui'].includes(query.get('cmdClass')?.toLowerCase() ?? '') &&
    !query.has('rtoken') &&
    !query.has('fallbackCmd')
  );
}
