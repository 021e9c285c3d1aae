import { berlinWallClockMs } from '../../berlin';

// A question page tells its own scripts about the answer and the time. They are matched as text and never run.

/** What the platform's question edit control is started with. */
export interface EditControl {
  /** The platform has an answer to the question. */
  readonly isAnswered: boolean;
  /** The platform holds a change that is not saved yet. */
  readonly isAnswerChanged: boolean;
  readonly autosaveUrl: string;
  readonly autosaveInterval: number;
  readonly saveOnTimeReachedUrl: string;
  readonly withFormChangeDetection: boolean;
  readonly withBackgroundChangeDetection: boolean;
  readonly forcedInstantFeedback: boolean;
  readonly nextQuestionLocks: boolean;
}

const editControlTypes: Readonly<Record<keyof EditControl, string>> = {
  isAnswered: 'boolean',
  isAnswerChanged: 'boolean',
  autosaveUrl: 'string',
  autosaveInterval: 'number',
  saveOnTimeReachedUrl: 'string',
  withFormChangeDetection: 'boolean',
  withBackgroundChangeDetection: 'boolean',
  forcedInstantFeedback: 'boolean',
  nextQuestionLocks: 'boolean',
};

function isEditControl(value: unknown): value is EditControl {
  if (typeof value !== 'object' || value === null) return false;
  const fields = value as Readonly<Record<string, unknown>>;
  return Object.entries(editControlTypes).every(([name, type]) => typeof fields[name] === type);
}

const editControlStart =
  /\bil\s*\.\s*TestPlayerQuestionEditControl\s*\.\s*init\s*\(\s*(\{[^]*?\})\s*\)\s*;?\s*\}\s*catch\b/;

/** The page's edit control; nothing where the question is not open for answers. */
export function editControlOf(scripts: readonly string[]): EditControl | 'malformed' | undefined {
  const [found, ...more] = scripts.flatMap((script) => editControlStart.exec(script)?.[1] ?? []);
  if (found === undefined) return undefined;
  if (more.length > 0) return 'malformed';
  try {
    const settings: unknown = JSON.parse(found);
    return isEditControl(settings) ? settings : 'malformed';
  } catch {
    return 'malformed';
  }
}

/** The working time as the page has it; all moments in milliseconds. */
export interface ExamTiming {
  /** The platform's clock when it made the page. */
  readonly serverNowMs: number;
  readonly startedAtMs: number;
  /** When the test closes for everybody. */
  readonly endsAtMs?: number;
  readonly limitSeconds: number;
}

const timerScript = /\bvar\s+test_end\s*=\s*-1\s*,|\bserver_date\s*=(?!=)/;

const dateExpression = new RegExp(
  String.raw`^\(?\s*new\s+Date\s*\(\s*(\d{4})${String.raw`\s*,\s*(\d{1,2})`.repeat(5)}\s*\)` +
    String.raw`\s*\)?\s*\.\s*getTime\s*\(\s*\)\s*/\s*1000\b`,
);

/** What a script assigns to a variable: the text that begins there. */
const assigned = (script: string, name: string): readonly string[] =>
  [...script.matchAll(new RegExp(String.raw`\b${name}\s*=(?!=)\s*`, 'g'))].map((match) =>
    script.slice(match.index + match[0].length, match.index + match[0].length + 200),
  );

/** The moment of a date in a script, which counts months from 0; not a number where it is none. */
function momentOf(expression: string | undefined): number {
  const [, year = NaN, month = NaN, day = NaN, hour = NaN, minute = NaN, second = NaN] =
    dateExpression.exec(expression ?? '')?.map(Number) ?? [];
  return berlinWallClockMs(year, month + 1, day, hour, minute, second);
}

function wholeNumber(expression: string | undefined): number {
  return Number(/^(\d{1,6})\s*,/.exec(expression ?? '')?.[1] ?? NaN);
}

const minuteMs = 60_000;
const longestMs = 366 * 24 * 60 * minuteMs;

/** The working time; nothing for a test without one. */
export function parseExamTiming(
  scripts: readonly string[],
  hasTimeLeft: boolean,
): ExamTiming | 'malformed' | undefined {
  const [script, ...more] = scripts.filter((each) => timerScript.test(each));
  if (script === undefined) return hasTimeLeft ? 'malformed' : undefined;
  if (more.length > 0 || !hasTimeLeft) return 'malformed';

  const [serverNowMs = NaN, startedAtMs = NaN] = ['server_date', 'test_start'].map((name) =>
    momentOf(assigned(script, name)[0]),
  );
  const [minutes = NaN, seconds = NaN] = ['test_time_min', 'test_time_sec'].map((name) =>
    wholeNumber(assigned(script, name)[0]),
  );
  const limitSeconds = minutes * 60 + seconds;
  const ran = serverNowMs - startedAtMs;
  if (!(limitSeconds > 0) || !(ran >= -minuteMs && ran <= longestMs)) return 'malformed';

  // It stands for "no end" until a date takes its place.
  const end = assigned(script, 'test_end').find((expression) => !/^-1\b/.test(expression));
  if (end === undefined) return { serverNowMs, startedAtMs, limitSeconds };
  const endsAtMs = momentOf(end);
  return Number.isNaN(endsAtMs) ? 'malformed' : { serverNowMs, startedAtMs, limitSeconds, endsAtMs };
}

/** What was left when the platform made the page. */
export function remainingSecondsAt({ serverNowMs, startedAtMs, endsAtMs, limitSeconds }: ExamTiming): number {
  const elapsed = Math.floor((serverNowMs - startedAtMs) / 1000);
  const untilEnd = endsAtMs === undefined ? Infinity : Math.floor((endsAtMs - serverNowMs) / 1000);
  return Math.max(0, Math.min(limitSeconds - elapsed, untilEnd));
}

/** What is left now. The time counts from when the page was asked for: nobody knows how long the answer took. */
export const remainingMsAt = (timing: ExamTiming, askedAt: number, now: number): number =>
  Math.max(0, remainingSecondsAt(timing) * 1000 - Math.max(0, now - askedAt));
