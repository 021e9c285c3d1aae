import {
  reportDifferences,
  type BerichtsheftReport,
  type ReportChanges,
  type ReportDraft,
} from '../../../bridge/berichtsheft';
import { AppError, asUnconfirmed } from '../../errors';
import { isErrorPage } from '../answers';
import type { IliasClient } from '../client';
import { fetchFile, type FetchedFile, type FileFetchOptions } from '../files/fetchFile';
import { parseMailMessages } from '../forms/mailForm';
import { isStored } from '../forms/isStored';
import { postForm } from '../forms/postForm';
import { perClient } from '../memory';
import type { Page } from '../page';
import { fetchRoutePage, knownRouteQuery } from '../routePages';
import { SharedReads } from '../sharedRead';
import type { IliasSubmitCommand } from '../forms/labelledForm';
import { berichtsheftFormValues, type FormValues } from './formValues';
import {
  parseBerichtsheftArchiveUrl,
  parseBerichtsheftEntries,
  parseBerichtsheftTablePage,
  type BerichtsheftRow,
  type BerichtsheftTablePage,
} from './listPage';
import { parseBerichtsheftReport, type WeekPage } from './weekPage';

const listCommand = 'reportsstudent.list';
/** Three years of weeks, also where zUdirav shows ten at a time. */
const mostPages = 20;

/** What one sign-in has read of the Berichtsheft. */
interface Reads {
  /** The weeks that can be asked for, by request id. */
  entries: ReadonlyMap<string, BerichtsheftRow>;
  /** What turns the list to the page that a week was on, by request id; empty where one page has them all. */
  turns: ReadonlyMap<string, string>;
  readAt: number | undefined;
  archiveUrl: string | undefined;
  /** The reports' numbers as their forms showed them. */
  readonly numbers: Map<string, string>;
}

const reads = perClient((): Reads => ({
  entries: new Map(),
  turns: new Map(),
  readAt: undefined,
  archiveUrl: undefined,
  numbers: new Map(),
}));

export interface KnownWeeks {
  readonly entries: readonly BerichtsheftRow[];
  readonly readAt: number;
}

export function lastBerichtsheftListing(client: IliasClient): KnownWeeks | undefined {
  const { entries, readAt } = reads(client);
  return readAt === undefined ? undefined : { entries: [...entries.values()], readAt };
}

const plainNumber = (text: string | undefined): string | undefined => /^\s*(\d{1,6})\s*$/.exec(text ?? '')?.[1];

/** The numbers of the reports that were opened, by request id. */
export const berichtsheftNumbersRead = (client: IliasClient): ReadonlyMap<string, string> =>
  new Map(
    [...reads(client).numbers].flatMap(([id, text]) => {
      const number = plainNumber(text);
      return number === undefined ? [] : [[id, number] as const];
    }),
  );

export const offersBerichtsheftArchive = (client: IliasClient): boolean => reads(client).archiveUrl !== undefined;

/** The number of the report before this one, where its form was seen. */
export function previousBerichtsheftNumber(client: IliasClient, requestId: string): string | undefined {
  const { entries, numbers } = reads(client);
  const ids = [...entries.values()]
    .filter(({ periodStart }) => periodStart !== undefined)
    .sort((one, other) => ((one.periodStart ?? '') < (other.periodStart ?? '') ? -1 : 1))
    .map((row) => row.requestId ?? '');
  const previous = ids[ids.indexOf(requestId) - 1];
  return previous === undefined ? undefined : plainNumber(numbers.get(previous));
}

const listUrl = ({ baseUrl }: IliasClient, query: string, extra = ''): string =>
  `${baseUrl}/ilias.php?cmd=${listCommand}&${query}${extra}`;

interface ListPage {
  readonly page: Page;
  readonly table: BerichtsheftTablePage;
}

async function fetchBerichtsheftList(client: IliasClient, extra = ''): Promise<ListPage> {
  const list = await fetchRoutePage(client, 'berichtsheft', {
    address: (query) => listUrl(client, query, extra),
    read: (page) => {
      const table = parseBerichtsheftTablePage(page);
      return table && { page, table };
    },
  });
  if (list) return list;
  throw new Error('zUdirav did not open the Berichtsheft. It may not be available for this account.');
}

const byRequestId = (rows: readonly BerichtsheftRow[]): ReadonlyMap<string, BerichtsheftRow> =>
  new Map(rows.flatMap((row) => (row.requestId === undefined ? [] : [[row.requestId, row] as const])));

/** The earliest first: the platform keeps the order in which somebody last looked at them. */
const byPeriod = ({ periodStart: one = '' }: BerichtsheftRow, { periodStart: other = '' }: BerichtsheftRow): number =>
  one < other ? -1 : Number(one > other);

/** All weeks, the earliest first. The platform shows them in pages, and begins with the one that was looked at last. */
export async function getBerichtsheft(client: IliasClient): Promise<readonly BerichtsheftRow[]> {
  client.assertAuthenticated();
  const { page, table } = await fetchBerichtsheftList(client);
  const { from = 1, to = 0, total = 0 } = table.range ?? {};
  const isWhole = total === 0 || (from === 1 && to >= total);
  const pages = isWhole
    ? [{ turn: '', rows: parseBerichtsheftEntries(page, client) }]
    : await readBerichtsheftPages(client, table.navParameter);
  const rows = pages.flatMap((one) => one.rows).toSorted(byPeriod);
  Object.assign(reads(client), {
    entries: byRequestId(rows),
    turns: new Map(
      pages.flatMap(({ turn, rows: shown }) => [...byRequestId(shown).keys()].map((id) => [id, turn] as const)),
    ),
    readAt: Date.now(),
    archiveUrl: parseBerichtsheftArchiveUrl(page, client),
  } satisfies Partial<Reads>);
  return rows;
}

const looks = perClient(() => new SharedReads<readonly BerichtsheftRow[]>());

/** The same for those who only look, and change nothing: who asks while another does waits for the same answer. */
export const lookAtBerichtsheft = (client: IliasClient): Promise<readonly BerichtsheftRow[]> =>
  looks(client).join('list', () => getBerichtsheft(client));

/** As many as the platform lets somebody choose for a table. */
const mostRows = 800;

interface WeeksOfPage {
  readonly turn: string;
  readonly rows: readonly BerichtsheftRow[];
}

async function readBerichtsheftPages(
  client: IliasClient,
  navParameter: string | undefined,
): Promise<readonly WeeksOfPage[]> {
  if (navParameter === undefined) {
    throw new Error('The Berichtsheft spans several pages, and zUdirav shows no way to turn them.');
  }
  const pages: WeeksOfPage[] = [];
  let offset = 0;
  for (let number = 0; number < mostPages; number++) {
    // The platform keeps the number of rows; one that does not take it shows ten, and has further pages.
    const rows = offset === 0 ? `&${navParameter.replace(/table_nav$/, 'trows')}=${mostRows}` : '';
    const turn = `&${navParameter}=period:asc:${offset}${rows}`;
    const { page, table } = await fetchBerichtsheftList(client, turn);
    const { range } = table;
    if (range && (range.from !== offset + 1 || range.to <= offset)) {
      throw new Error('zUdirav returned an unexpected page of the Berichtsheft.');
    }
    pages.push({ turn, rows: parseBerichtsheftEntries(page, client) });
    if (!range || range.to >= range.total) return pages;
    offset = range.to;
  }
  throw new Error(`The Berichtsheft has more than ${mostPages} pages of reports.`);
}

/** A week as the list shows it now. Of a long list, the page that holds the week is enough. */
async function lookUpEntry(client: IliasClient, requestId: string): Promise<BerichtsheftRow | undefined> {
  const known = reads(client);
  const turn = known.turns.get(requestId);
  if (turn) {
    const { page } = await fetchBerichtsheftList(client, turn);
    const shown = byRequestId(parseBerichtsheftEntries(page, client));
    if (shown.has(requestId)) {
      known.entries = new Map([...known.entries, ...shown]);
      return shown.get(requestId);
    }
  }
  await getBerichtsheft(client);
  return known.entries.get(requestId);
}

async function findBerichtsheftEntry(client: IliasClient, requestId: string): Promise<BerichtsheftRow> {
  const row = await lookUpEntry(client, requestId);
  if (!row) throw new Error(`The Berichtsheft has no report ${requestId}.`);
  return row;
}

interface OpenedWeek extends WeekPage {
  readonly url: string;
}

/** Opens a week's form; nothing when its address leads elsewhere. */
async function openReport(client: IliasClient, row: BerichtsheftRow): Promise<OpenedWeek | undefined> {
  const url = row.actions.edit;
  if (url === undefined) {
    throw new AppError('unknown', `The report for ${row.periodLabel} cannot be edited (${row.statusLabel}).`, {
      reason: 'report-closed',
    });
  }
  const route = knownRouteQuery(client, 'berichtsheft');
  const page = await client.fetchIliasPage(url, route === undefined ? undefined : listUrl(client, route));
  const week = parseBerichtsheftReport(page, client);
  const requestId = row.requestId ?? week?.report.requestId;
  if (week && requestId !== undefined) reads(client).numbers.set(requestId, week.report.number);
  return week && { ...week, url };
}

async function fetchBerichtsheftReport(client: IliasClient, row: BerichtsheftRow): Promise<OpenedWeek> {
  const week = await openReport(client, row);
  if (week) return week;
  throw new Error(`zUdirav did not open the edit form of the report for ${row.periodLabel}.`);
}

export async function getBerichtsheftReport(client: IliasClient, requestId: string): Promise<BerichtsheftReport> {
  client.assertAuthenticated();
  const known = reads(client).entries.get(requestId);
  // After an update of the platform, the addresses of an earlier list lead nowhere.
  const week = known && (await openReport(client, known));
  return (week ?? (await fetchBerichtsheftReport(client, await findBerichtsheftEntry(client, requestId)))).report;
}

const buttons = { save: 'Speichern', submit: 'Speichern und Einreichen' } as const;
type Posting = keyof typeof buttons;

interface PostedWeek {
  /** The week as it was listed before. */
  readonly entry: BerichtsheftRow;
  readonly values: FormValues;
}

interface Sent {
  readonly changes: ReportChanges;
  readonly expected?: readonly ReportChanges[] | undefined;
  readonly seen?: ReportDraft | undefined;
}

async function postBerichtsheftReport(
  client: IliasClient,
  requestId: string,
  kind: Posting,
  { changes, expected, seen }: Sent,
): Promise<PostedWeek> {
  client.assertAuthenticated();
  if (!/^\d+$/.test(requestId)) throw new Error('A Berichtsheft request_id must be numeric.');
  const entry = await findBerichtsheftEntry(client, requestId);
  // Another page that is asked for meanwhile can undo what the platform keeps of the open form.
  const release = client.holdBackground();
  try {
    const week = await fetchBerichtsheftReport(client, entry);
    if (week.report.requestId !== requestId) {
      throw new Error(`zUdirav opened another report than ${requestId}. Nothing was sent.`);
    }
    const [command, another] = week.form.submitCommands.filter((one) => one.kind === kind);
    if (!command || another) {
      throw new Error(`The form of the report for ${entry.periodLabel} has no single "${buttons[kind]}" button.`);
    }
    if (week.form.method !== 'post' || !client.isEcampusUrl(week.form.actionUrl)) {
      throw new Error('Refusing to send the report: its form does not post to zUdirav.');
    }
    if (seen && reportDifferences(week.report, seen)) {
      throw new AppError('refused', `The report for ${entry.periodLabel} was changed elsewhere. Nothing was sent.`, {
        reason: 'report-changed',
      });
    }
    const values = berichtsheftFormValues(week.form, changes, expected);
    await sendForm(client, week, values, command).catch((failure: unknown) => {
      throw kind === 'submit' ? asUnconfirmed(failure) : failure;
    });
    return { entry, values };
  } finally {
    release();
  }
}

async function sendForm(
  client: IliasClient,
  { form, url }: OpenedWeek,
  values: FormValues,
  { name: button, label, kind }: IliasSubmitCommand,
): Promise<void> {
  const fields = form.fields.flatMap(({ name, value, checked }): readonly (readonly [string, string])[] => {
    const changed = values.get(name);
    if (checked !== undefined) return (changed ?? checked) === true ? [[name, value]] : [];
    return [[name, typeof changed === 'string' ? changed : value]];
  });
  const answer = await postForm(client, form.actionUrl, [...fields, [button, label]], url);
  // It comes before the platform has taken the week or behind that: what is read next tells.
  if (isErrorPage(answer)) return;
  const said = parseMailMessages(answer).failure.join(' ');
  if (said !== '') {
    throw new AppError('refused', `zUdirav did not ${kind} the report: ${said}`, { ecampusMessage: said });
  }
}

/**
 * Saves what has changed and answers the week as the platform shows it then. Where the platform has none of the expected
 * texts, it was written elsewhere and is not overwritten. Where anything differs from the week as it was seen, nothing is
 * saved.
 */
export async function saveBerichtsheftReport(
  client: IliasClient,
  requestId: string,
  changes: ReportChanges,
  expected?: readonly ReportChanges[],
  seen?: ReportDraft,
): Promise<BerichtsheftReport> {
  const { entry, values } = await postBerichtsheftReport(client, requestId, 'save', { changes, expected, seen });
  const { form, report } = await fetchBerichtsheftReport(client, entry);
  const lost = [...values].filter(([name, sent]) => {
    const shown = form.fields.find((field) => field.name === name);
    return typeof sent === 'string' ? !shown || !isStored(shown.value, sent) : shown?.checked !== sent;
  });
  if (lost.length === 0) return report;
  const names = lost.map(([name]) => name).join(', ');
  throw new AppError('ecampus-unavailable', `zUdirav did not keep ${names}. The report may not be saved.`, {
    reason: 'not-kept',
  });
}

/**
 * Submits a week once and answers its new row; fails as unconfirmed unless the list shows that it arrived. Where the
 * platform has another week than was seen, nothing is sent.
 */
export async function submitBerichtsheftReport(
  client: IliasClient,
  requestId: string,
  changes: ReportChanges = {},
  seen?: ReportDraft,
): Promise<BerichtsheftRow> {
  const { entry } = await postBerichtsheftReport(client, requestId, 'submit', { changes, seen });
  const row = await lookUpEntry(client, requestId).catch((failure: unknown) => {
    throw asUnconfirmed(failure);
  });
  if (row && row.statusLabel !== entry.statusLabel && row.actions.submit === undefined) return row;
  throw new AppError(
    'ecampus-unavailable',
    `zUdirav did not confirm the submission of the report for ${entry.periodLabel}.`,
    { reason: 'unconfirmed' },
  );
}

const notOffered = (what: string): AppError =>
  new AppError('not-found', `The Berichtsheft list offers no ${what}.`, {
    reason: 'berichtsheft-download-unavailable',
  });

/** One week as a PDF. */
export async function fetchBerichtsheftReportFile(
  client: IliasClient,
  requestId: string,
  options: FileFetchOptions,
): Promise<FetchedFile> {
  client.assertAuthenticated();
  const row = reads(client).entries.get(requestId) ?? (await findBerichtsheftEntry(client, requestId));
  if (row.actions.print === undefined) throw notOffered(`print of report ${requestId}`);
  return fetchFile(client, row.actions.print, options);
}

/** All weeks in one file. */
export async function fetchBerichtsheftArchive(client: IliasClient, options: FileFetchOptions): Promise<FetchedFile> {
  client.assertAuthenticated();
  if (reads(client).readAt === undefined) await getBerichtsheft(client);
  const { archiveUrl } = reads(client);
  if (archiveUrl === undefined) throw notOffered('archive');
  return fetchFile(client, archiveUrl, options);
}
