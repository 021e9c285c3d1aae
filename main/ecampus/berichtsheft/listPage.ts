import { isTag, type AnyNode, type Element } from 'domhandler';
import { reportActions, type BerichtsheftEntry, type ReportAction } from '../../../bridge/berichtsheft';
import type { ReportStatus } from '../../../bridge/workspace';
import { parseWrittenDate, todayInBerlin } from '../berlin';
import type { Page } from '../page';
import { around, linesOf, lineOf } from '../pageText';
import { absolutize, originOf } from '../urls';
import { isoWeekOf } from './isoWeek';

/** One week of the list, with the addresses that its row links to. */
export interface BerichtsheftRow extends Omit<BerichtsheftEntry, 'actions'> {
  readonly actions: { readonly [Action in ReportAction]?: string };
}

/** What a page of the list says about the others. */
export interface BerichtsheftTablePage {
  readonly range?: { readonly from: number; readonly to: number; readonly total: number };
  /** The name by which an address turns the pages. */
  readonly navParameter?: string;
}

const columnPatterns = [
  ['period', /zeitraum|period/i],
  ['duedate', /abgabe|due/i],
  ['status', /erledigt|status/i],
  ['remarks', /bemerkung|remark/i],
  ['actions', /aktion|action/i],
] as const;
type ColumnKey = (typeof columnPatterns)[number][0];

interface ReportsTable {
  readonly table: Element;
  readonly columns: ReadonlyMap<ColumnKey, number>;
}

const childrenNamed = (name: string, { children }: { readonly children: readonly AnyNode[] }): readonly Element[] =>
  children.filter(isTag).filter((child) => child.name === name);

const sortLinks = (page: Page, within: Element): readonly string[] =>
  page.all('a[href*="_table_nav="]', within).map(({ attribs }) => attribs['href'] ?? '');

/** A column by what it is sorted by, whatever the language; else by its title. */
function columnKeyOf(page: Page, header: Element): ColumnKey | undefined {
  const sortedBy = /_table_nav=([^:&%]*)/.exec(sortLinks(page, header)[0] ?? '')?.[1]?.toLowerCase();
  const title = lineOf(header);
  return (columnPatterns.find(([key]) => key === sortedBy) ??
    columnPatterns.find(([, pattern]) => pattern.test(title)))?.[0];
}

/** The table that lists the weeks; the page has others around it. */
export function findReportsTable(page: Page): ReportsTable | undefined {
  for (const table of page.all('table')) {
    const columns = new Map<ColumnKey, number>();
    const headers = childrenNamed('thead', table).flatMap((head) => page.all('th', head));
    for (const [at, header] of headers.entries()) {
      const key = columnKeyOf(page, header);
      if (key && !columns.has(key)) columns.set(key, at);
    }
    if (columns.has('period') && columns.has('status')) return { table, columns };
  }
  return undefined;
}

const commandPatterns: Readonly<Record<ReportAction, RegExp>> = {
  edit: /edit/i,
  submit: /submit/i,
  revoke: /revoke/i,
  print: /print/i,
};
const titlePatterns: Readonly<Record<ReportAction, RegExp>> = {
  edit: /bearbeiten|\bedit/i,
  submit: /einreichen|\bsubmit/i,
  revoke: /zurückziehen|revoke|withdraw/i,
  print: /drucken|\bprint/i,
};

/** The last part of the command that an address gives, as "edit" of "reportsstudent.edit". */
const commandOf = (target: string): string => /^[^?#]*\?(?:[^#]*&)?cmd=(?:[^&#]*\.)?([^&#.]*)/.exec(target)?.[1] ?? '';
const requestIdOf = (target: string): string | undefined =>
  /^[^?#]*\?(?:[^#]*&)?request_id=(\d+)(?![^&#])/.exec(target)?.[1];

const actionOf = (target: string, element: Element): ReportAction | undefined => {
  const command = commandOf(target);
  return (
    reportActions.find((action) => commandPatterns[action].test(command)) ??
    reportActions.find((action) => titlePatterns[action].test(lineOf(element)))
  );
};

/** What a row offers; the first address of each kind counts. */
function linksOf(page: Page, row: Element, baseUrl: string): Pick<BerichtsheftRow, 'requestId' | 'actions'> {
  const actions: { [Action in ReportAction]?: string } = {};
  let requestId: string | undefined;
  for (const element of page.all('a[href], button[data-action]', row)) {
    const target = element.attribs['href'] ?? element.attribs['data-action'] ?? '';
    const action = actionOf(target, element);
    if (!action) continue;
    actions[action] ??= absolutize(`${baseUrl}/`, target);
    requestId ??= requestIdOf(target);
  }
  return { ...(requestId === undefined ? {} : { requestId }), actions };
}

/** The first that fits: what is not accepted was rejected. */
const statusPatterns: readonly (readonly [ReportStatus, RegExp])[] = [
  ['rejected', /abgelehnt|nicht angenommen|zurückgewiesen|rejected|declined/i],
  ['accepted', /angenommen|akzeptiert|genehmigt|accepted|approved/i],
  ['submitted', /eingereicht|abgegeben|submitted/i],
  ['in_progress', /bearbeitung|in progress|entwurf|draft/i],
  ['new', /^(?:neu|new)$/i],
];
const statusOf = (label: string): ReportStatus =>
  statusPatterns.find(([, pattern]) => pattern.test(label))?.[0] ?? 'unknown';

/** "01.09.2025 - 05.09.2025", "1. Sep. 2025 bis 5. Sep. 2025", also without blanks. */
const betweenDates = /\s+(?:-|bis|to)\s+|[\u2013\u2014\u2212]|-(?=\s*\d{1,2}\.)/i;

interface Place {
  readonly baseUrl: string;
  /** The platform writes "Heute" for it. */
  readonly today?: string;
}

/** The weeks in the page's order. */
export function parseBerichtsheftEntries(
  page: Page,
  { baseUrl, today = todayInBerlin() }: Place,
): readonly BerichtsheftRow[] {
  const found = findReportsTable(page);
  if (!found) return [];
  const { table, columns } = found;
  const least = Math.max(...columns.values()) + 1;
  const dateIn = (text: string | undefined): string | undefined => text && parseWrittenDate(text, today)?.date;
  return childrenNamed('tbody', table).flatMap((body) =>
    childrenNamed('tr', body).flatMap((row): readonly BerichtsheftRow[] => {
      const cells = childrenNamed('td', row);
      const cellOf = (key: ColumnKey): Element | undefined => cells[columns.get(key) ?? -1];
      const periodLabel = lineOf(cellOf('period'));
      if (cells.length < least || periodLabel === '') return [];
      const period = periodLabel.split(betweenDates);
      const [periodStart, periodEnd] = [dateIn(period[0]), dateIn(period.at(-1))];
      const day = periodStart ?? periodEnd;
      const week = day === undefined ? undefined : isoWeekOf(day);
      const dueDateLabel = lineOf(cellOf('duedate'));
      const dueDate = dateIn(dueDateLabel);
      const statusLabel = lineOf(cellOf('status'));
      const remarks = linesOf(cellOf('remarks'));
      return [
        {
          periodLabel,
          ...(periodStart ? { periodStart } : {}),
          ...(periodEnd ? { periodEnd } : {}),
          ...(week ? { calendarWeek: week.week, calendarWeekYear: week.year } : {}),
          dueDateLabel,
          ...(dueDate ? { dueDate } : {}),
          status: statusOf(statusLabel),
          statusLabel,
          ...(remarks ? { remarks } : {}),
          ...linksOf(page, row, baseUrl),
        },
      ];
    }),
  );
}

/** Nothing when the page does not list the weeks. */
export function parseBerichtsheftTablePage(page: Page): BerichtsheftTablePage | undefined {
  const table = findReportsTable(page)?.table;
  if (!table) return undefined;
  const sortLink = childrenNamed('thead', table).flatMap((head) => sortLinks(page, head))[0] ?? '';
  const navParameter = /([^?&=]*_table_nav)=/.exec(sortLink)?.[1];
  const footer = lineOf(page.first('.ilTableFootLight', around('form', table)));
  const [from, to, total] = (/\((\d+)\s*-\s*(\d+)\D+(\d+)\)/.exec(footer) ?? []).slice(1).map(Number);
  return {
    ...(from !== undefined && to !== undefined && total !== undefined ? { range: { from, to, total } } : {}),
    ...(navParameter ? { navParameter } : {}),
  };
}

/** Where all weeks can be had in one file. */
export function parseBerichtsheftArchiveUrl(page: Page, { baseUrl }: Pick<Place, 'baseUrl'>): string | undefined {
  for (const { attribs } of page.all('a[href]')) {
    const href = attribs['href'] ?? '';
    if (!/archive/i.test(commandOf(href)) || !URL.canParse(href, `${baseUrl}/`)) continue;
    const { href: url, origin, search } = new URL(href, `${baseUrl}/`);
    if (origin === originOf(baseUrl) && /ildigitalreportsgui|iluipluginroutergui/i.test(search)) return url;
  }
  return undefined;
}
