import type { Element } from 'domhandler';
import type { ExamInfo } from '../../../bridge/exams';
import { parseIliasDateTime, parseWrittenDate, todayInBerlin } from '../berlin';
import type { Page } from '../page';
import { absolutize } from '../urls';
import { firstMessage, parseDurationMinutes, parseNumber, present, textOf } from '../questions/pageRules';

type Label = 'startLabel' | 'endLabel' | 'access' | 'durationLabel' | 'attemptsMade' | 'maxAttempts';

const labels: readonly (readonly [Label, RegExp])[] = [
  ['startLabel', /^(?:start|beginn|starting time)$/i],
  ['endLabel', /^(?:ende|end|ending time|finishing time)$/i],
  // For how long the trainer has opened the test, whatever start and end it has of its own.
  ['access', /^(?:zugriff|access|verfügbarkeit|availability)$/i],
  ['durationLabel', /bearbeitungsdauer|processing time|working time|duration of test/i],
  // How many there were already is no limit.
  ['attemptsMade', /^(?=.*(?:bereits|already)).*(?:testdurchl(?:ä|ae)ufe|passes)/i],
  ['maxAttempts', /testdurchl(?:ä|ae)ufe|number of passes|max\. passes/i],
];
const counts: ReadonlySet<Label> = new Set(['attemptsMade', 'maxAttempts']);

/** The first usable value for each label. */
function propertiesOf(page: Page): ReadonlyMap<Label, string> {
  const found = new Map<Label, string>();
  for (const property of page.all('.il_InfoScreenProperty')) {
    const group = groupOf(property);
    const value = group ? textOf(page.first('.il_InfoScreenPropertyValue', group)) : '';
    const written = textOf(property);
    const [label] = labels.find(([, form]) => form.test(written)) ?? [];
    if (!label || !value || found.has(label)) continue;
    if (counts.has(label) && !/^\d/.test(value)) continue;
    found.set(label, value);
  }
  return found;
}

function groupOf(element: Element): Element | undefined {
  for (let node = element.parent; node; node = node.parent) {
    if ('attribs' in node && node.attribs['class']?.split(/\s+/).includes('form-group')) return node;
  }
  return undefined;
}

const controls = ['startPlayer', 'resumePlayer', 'startTest'] as const;
const startWords = /^(?:test starten|test fortsetzen|start test|start the test|resume test|resume the test)$/i;

/** Whether the test can be begun or gone on with, and how. */
function offerOf(page: Page): Pick<ExamInfo, 'availability' | 'player'> | undefined {
  const named = new Set(page.all('[name]').map(({ attribs }) => attribs['name']));
  const isLinked = (): boolean =>
    page.all('a').some(({ attribs }) => controls.some((name) => attribs['href']?.includes(`cmd=${name}`)));
  const isWritten = (): boolean =>
    page
      .all('button, input[type="submit"], a.btn')
      .some((button) => startWords.test(textOf(button) || (button.attribs['value'] ?? '').trim()));
  if (!controls.some((name) => named.has(`cmd[${name}]`)) && !isLinked() && !isWritten()) return undefined;
  if (named.has('cmd[resumePlayer]')) return { availability: 'available', player: 'resume' };
  return named.has('cmd[startPlayer]') ? { availability: 'available', player: 'start' } : { availability: 'available' };
}

const notYet = new RegExp(
  'noch nicht bearbeitet|frühestens ab|fruehestens ab|not available|not yet available|cannot be started yet|' +
    'nicht vor dem|erneuter durchlauf möglich ab|not reached the start(?:ing)? time',
  'i',
);
const ended = new RegExp(
  'überschritten|ueberschritten|konnte nur bis|nicht mehr bearbeitet|abgelaufen|beendet|no longer|has ended|expired|' +
    'nicht noch einmal gestartet|haben den test bestanden|is now over',
  'i',
);
/** All allowed attempts were made. Where only one is allowed, nothing else on the page says so. */
const usedUp = /ausgeschöpft|maximum number of (?:test )?(?:passes|attempts|tries)/i;
/** The working time is over, which runs only for whoever has begun. It comes before the other, also after a hand-in. */
const timeUp = /maximale bearbeitungsdauer|maximum allowed processing time/i;

/** How many attempts there were at least, as far as a notice tells. */
function attemptsIn(message = '', maxAttempts = 1): number | undefined {
  if (usedUp.test(message)) return maxAttempts;
  return timeUp.test(message) ? 1 : undefined;
}

function availabilityIn(message: string | undefined): ExamInfo['availability'] {
  if (message === undefined) return undefined;
  if (notYet.test(message)) return 'not_yet';
  return ended.test(message) || attemptsIn(message) !== undefined ? 'ended' : undefined;
}

/** Whether a notice says that the test cannot be taken now, and nothing of when it could. */
export const isRefusal = (message: string | undefined): boolean =>
  message !== undefined && /ist offline|nicht teilnehmen|is offline|not allowed to participate/i.test(message);

/** Whether the next attempt has to wait: the test was taken, and has results like any other. */
export const isBetweenAttempts = (message: string | undefined): boolean =>
  message !== undefined && /erneuter durchlauf/i.test(message);

const clockTime = /,?\s*\d{1,2}:\d{2}.*$/;

/** Both ends of "Heute, 09:59 - 16:59"; the second names its day only where that is another one. */
function endsOfPeriod(text: string, today: string): readonly [string?, string?] {
  const [from = '', to = ''] = text.split(/\s[-–]\s/);
  if (!clockTime.test(from) || !clockTime.test(to)) return [];
  return [from, parseWrittenDate(to, today) ? to : `${from.replace(clockTime, '')}, ${to}`];
}

/** When a test closes for everybody, in milliseconds since 1970: to the minute. */
export interface ExamEnds {
  /** The end that it has of its own. */
  readonly own?: number | undefined;
  /** The end of the period for which the trainer has opened it. */
  readonly period?: number | undefined;
}

export function parseExamEnds(page: Page, today = todayInBerlin()): ExamEnds {
  const properties = propertiesOf(page);
  const momentOf = (label = ''): number | undefined => {
    const instant = parseIliasDateTime(label, today)?.instant;
    return instant === undefined ? undefined : Date.parse(instant);
  };
  const [, closes] = endsOfPeriod(properties.get('access') ?? '', today);
  return { own: momentOf(properties.get('endLabel')), period: momentOf(closes) };
}

/** What a test's info page says. */
export function parseExamInfo(page: Page, origin: string, today = todayInBerlin()): ExamInfo {
  const properties = propertiesOf(page);
  const instantOf = (label = ''): string | undefined => parseIliasDateTime(label, today)?.instant;
  /** The test's own moment, or that of the period where it leaves less time. */
  const tighter = (label: Label, other: string | undefined, isWider: (own: string, other: string) => boolean) => {
    const own = properties.get(label);
    const [ownAt, otherAt] = [instantOf(own), instantOf(other)];
    return otherAt !== undefined && (ownAt === undefined || isWider(ownAt, otherAt)) ? other : own;
  };
  const [opens, closes] = endsOfPeriod(properties.get('access') ?? '', today);
  const startLabel = tighter('startLabel', opens, (own, other) => own < other);
  const endLabel = tighter('endLabel', closes, (own, other) => own > other);
  const durationLabel = properties.get('durationLabel');
  const countOf = (label: Label): number | undefined =>
    parseNumber(/^\d+/.exec(properties.get(label) ?? '')?.[0] ?? '');
  const message = firstMessage(page);
  const maxAttempts = countOf('maxAttempts');
  const results = page
    .all('a')
    .map(({ attribs }) => attribs['href'] ?? '')
    .find((href) => /cmdclass=iltest(?:evaluation|results)gui/i.test(href));
  return present({
    startLabel,
    endLabel,
    durationLabel,
    maxAttempts,
    attemptsMade: countOf('attemptsMade') ?? attemptsIn(message, maxAttempts),
    start: instantOf(startLabel),
    end: instantOf(endLabel),
    durationMinutes: parseDurationMinutes(durationLabel ?? ''),
    message,
    ...(offerOf(page) ?? { availability: availabilityIn(message) }),
    resultsUrl: results === undefined ? undefined : absolutize(`${origin}/`, results),
  });
}
