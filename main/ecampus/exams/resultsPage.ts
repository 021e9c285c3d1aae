import type { Element } from 'domhandler';
import type { ExamAttempt, ExamResult } from '../../../bridge/exams';
import { parseIliasDateTime, todayInBerlin } from '../berlin';
import type { Page } from '../page';
import { absolutize, queryParam } from '../urls';
import { childrenOf, columnsOf, firstMessage, parseNumber, parseOutOf, present, textOf } from '../questions/pageRules';

type Column = 'scored' | 'number' | 'date' | 'answered' | 'points' | 'percent' | 'actions';

const headers: readonly (readonly [Column, RegExp])[] = [
  ['scored', /^(?:bewerteter durchlauf|scored pass)$/i],
  ['number', /^(?:durchlauf|pass)$/i],
  ['date', /^(?:datum|date)$/i],
  ['answered', /beantwortete fragen|answered questions/i],
  ['points', /erreichte punkte|reached points|^points$/i],
  ['percent', /prozent|percent/i],
  ['actions', /aktionen|actions/i],
];

interface AttemptsTable {
  readonly table: Element;
  /** Which cell of a row holds what. */
  readonly columns: ReadonlyMap<Column, number>;
}

/** The table that lists a person's attempts. */
export function findAttemptsTable(page: Page): AttemptsTable | undefined {
  for (const table of new Set([...page.all('table[id^="tst_pass_overview"]'), ...page.all('table')])) {
    const columns = columnsOf(page, table, headers);
    if (columns.has('number') && (columns.has('points') || columns.has('percent'))) return { table, columns };
  }
  return undefined;
}

/** The platform's numbers of an attempt, as its links name them. */
export function attemptIdsIn(url: string): Pick<ExamAttempt, 'activeId' | 'pass'> {
  const [activeId = '', pass = ''] = [queryParam(url, 'active_id'), queryParam(url, 'pass')];
  return /^\d+$/.test(activeId) && /^\d+$/.test(pass) ? { activeId, pass: Number(pass) } : {};
}

function attemptsOf(page: Page, origin: string, today: string): readonly ExamAttempt[] {
  const found = findAttemptsTable(page);
  if (!found) return [];
  const { table, columns } = found;
  const rows = childrenOf(table, 'tbody').flatMap((body) => childrenOf(body, 'tr'));
  return rows.flatMap((row) => {
    const cells = childrenOf(row, 'td');
    const cellOf = (column: Column): Element | undefined => cells[columns.get(column) ?? -1];
    const textIn = (column: Column): string => textOf(cellOf(column));
    const [number] = /^\d+/.exec(textIn('number')) ?? [];
    if (number === undefined) return [];
    const dateLabel = textIn('date') || undefined;
    const [answered, questionCount] = parseOutOf(textIn('answered'));
    const [points, maxPoints] = parseOutOf(textIn('points'));
    const actions = cellOf('actions');
    const link = actions && page.first('a', actions)?.attribs['href'];
    const detailsUrl = link === undefined ? undefined : absolutize(`${origin}/`, link);
    return {
      number: Number(number),
      scored: textIn('scored') !== '',
      ...present({
        dateLabel,
        date: parseIliasDateTime(dateLabel ?? '', today)?.instant,
        answered,
        questionCount,
        points,
        maxPoints,
        percent: parseNumber(textIn('percent').replace('%', '')),
        detailsUrl,
      }),
      ...attemptIdsIn(detailsUrl ?? ''),
    };
  });
}

/** "If you pass, the results will be here" tells nothing of how it went. */
const promise = /^(?:wenn|if)\s|(?<!\w)will be(?!\w)/i;

function verdictIn(message: string): boolean | undefined {
  if (promise.test(message)) return undefined;
  if (/nicht bestanden|not\s+passed|(?<!\w)failed(?!\w)|durchgefallen/i.test(message)) return false;
  return /bestanden|(?<!\w)passed(?!\w)/i.test(message) ? true : undefined;
}

/** What a test's results page says. */
export function parseExamResults(page: Page, origin: string, today = todayInBerlin()): ExamResult {
  const message = firstMessage(page);
  const [, grade] = /(?<!\w)(?:note|grade|mark)\s*[„“"']([^„“”"']*)[“”"']/i.exec(message ?? '') ?? [];
  const attempts = attemptsOf(page, origin, today);
  const counting = attempts.find(({ scored }) => scored) ?? attempts.at(-1);
  return {
    attempts,
    ...present({
      message,
      passed: verdictIn(message ?? ''),
      grade: grade?.trim() || undefined,
      points: counting?.points,
      maxPoints: counting?.maxPoints,
      percent: counting?.percent,
    }),
  };
}
