/*
 * Turns unknown values into typed plans, setup states and whole stored files, building each result
 * anew from checked fields so that unknown ones do not pass through. Small text checks feed the
 * readers of rows, courses and sources, and those feed the readers of plans, accounts and files.
 * Inside a plan or a state a bad required part makes the whole undefined, while the collections of
 * plans and accounts lose only the bad member. The result for an older plan file has its own,
 * looser reader.
 */
import {
  firstRunLanguages,
  firstRunStatuses,
  firstRunSteps,
  firstRunThemes,
  scheduleEntryKinds,
  type ClassSchedule,
  type CourseChoice,
  type CurriculumAssignment,
  type CurriculumPlan,
  type CurriculumSource,
  type FirstRunState,
  type ScheduleEntry,
  type ScheduleInfo,
} from '../../../bridge/plan';
import type { Log } from '../../log';
import { all, entriesOf, fieldsOf, isDay, isWhole, listOf, oneOf, textLike } from '../values';

// Readers of stored plans and of what the window sends: each answers the value, or undefined when it is none.

const lengths = { title: 200, fileName: 240, updatedAt: 240 } as const;
const mostEntries = 1000;
const mostDays = 400;
const mostSteps = 14;

/**
 * The patterns are anchored at both ends, so the whole text has to match: `123` passes, `123a`
 * does not.
 */
export const isAccountId = textLike(/^\d{1,12}$/);
const isRefId = isAccountId;
/**
 * Either a number of up to twelve digits, or the form that `createLocalCourse` builds from a
 * lower-case UUID.
 */
const isCourseId = textLike(/^(?:\d{1,12}|local-[0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12})$/);
const isDigest = textLike(/^[0-9a-f]{64}$/);
const isClockTime = textLike(/^(?:[01]\d|2[0-3]):[0-5]\d$/);

/** A text without control characters. */
const isPlain = (value: unknown, most: number): value is string =>
  typeof value === 'string' && value.length <= most && !/\p{Cc}/u.test(value);
/**
 * A title of blanks alone passes here; `createLocalCourse` tests for that itself.
 */
export const isPlainTitle = (value: unknown): value is string => isPlain(value, lengths.title) && value !== '';
const isFileName = (value: unknown): value is string => isPlain(value, lengths.fileName);
const isMoment = (value: unknown): value is string => isFileName(value) && !Number.isNaN(Date.parse(value));
const isShort = (value: unknown): value is string =>
  typeof value === 'string' && value !== '' && value.length <= lengths.title;

function scheduleEntry(value: unknown): ScheduleEntry | undefined {
  const { from, to, code, title, days, examDate, kind: word } = fieldsOf(value) ?? {};
  const kind = oneOf(scheduleEntryKinds, word);
  // Days in the form 2025-03-14 sort as text in calendar order, so a plain comparison is enough. A
  // row that begins and ends on the same day is valid.
  if (!isDay(from) || !isDay(to) || to < from || !isShort(code) || !isShort(title) || !kind) return undefined;
  // Zero is allowed, 400 is the last valid number, and a missing value is fine.
  if (days !== undefined && !(isWhole(days) && days >= 0 && days <= mostDays)) return undefined;
  if (examDate !== undefined && !isDay(examDate)) return undefined;
  // Optional fields that are missing are left out and not set to undefined, so the result has the
  // same keys as the stored row.
  return {
    from,
    to,
    code,
    title,
    ...(days === undefined ? {} : { days }),
    ...(examDate === undefined ? {} : { examDate }),
    kind,
  };
}

function classHours(value: unknown): ClassSchedule['classHours'] {
  const { start, end } = fieldsOf(value) ?? {};
  // Two-digit hours make the text comparison follow the clock: 08:00 comes before 16:15. Equal
  // times are refused.
  return isClockTime(start) && isClockTime(end) && start < end ? { start, end } : undefined;
}

/** One unusable entry makes the whole plan unusable: a plan with a gap would answer wrongly. */
export function readCourseSchedule(value: unknown): ClassSchedule | undefined {
  // A value that is no object ends as an empty list of rows, and so as undefined.
  const fields = fieldsOf(value) ?? {};
  const { title, issued } = fields;
  const rows = listOf(fields['entries']) ?? [];
  // A plan needs 1 to 1000 rows; an empty one is not a plan.
  const entries = rows.length >= 1 && rows.length <= mostEntries ? all(rows, scheduleEntry) : undefined;
  const hours = classHours(fields['classHours']);
  // Title, issue date and class hours are extras: an invalid one is left out and the plan stays
  // usable.
  return (
    entries && {
      ...(isShort(title) ? { title } : {}),
      ...(isDay(issued) ? { issued } : {}),
      ...(hours ? { classHours: hours } : {}),
      entries,
    }
  );
}

export function readSetupCourse(value: unknown): CourseChoice | undefined {
  const { id, title } = fieldsOf(value) ?? {};
  return isCourseId(id) && isPlainTitle(title) ? { id, title } : undefined;
}

/**
 * There is no partial state: one invalid field gives undefined, and `accountSetup` then drops the
 * account.
 */
export function readFirstRunState(value: unknown): FirstRunState | undefined {
  const fields = fieldsOf(value) ?? {};
  const { ai, notifications } = fields;
  const status = oneOf(firstRunStatuses, fields['status']);
  const step = oneOf(firstRunSteps, fields['step']);
  const theme = oneOf(firstRunThemes, fields['theme']);
  const language = oneOf(firstRunLanguages, fields['language']);
  // Null means that no course is chosen and is kept; undefined means that the value was unusable,
  // which the next line refuses.
  const course = fields['course'] === null ? null : readSetupCourse(fields['course']);
  if (!status || !step || !theme || !language || course === undefined) return undefined;
  if (typeof ai !== 'boolean' || typeof notifications !== 'boolean') return undefined;
  return { status, step, course, theme, language, ai, notifications };
}

function curriculumSource(value: unknown): CurriculumSource | undefined {
  const fields = fieldsOf(value) ?? {};
  const { fileName, documentTitle, courseId, digest, referenceId, updatedAt } = fields;
  const kind = oneOf(['ecampus', 'local'], fields['kind']);
  const steps = listOf(fields['path']);
  // An empty path is valid, as a local file may have one; one unusable step makes the whole path
  // undefined.
  const path =
    steps && steps.length <= mostSteps ? all(steps, (step) => (isPlain(step, 200) ? step : undefined)) : undefined;
  if (!kind || !isFileName(fileName) || !isFileName(documentTitle) || !isCourseId(courseId)) return undefined;
  if (!isDigest(digest) || !path) return undefined;
  if (referenceId !== undefined && !isRefId(referenceId)) return undefined;
  // Kept as plain text and not parsed as a date, because the platform's own notation starts like
  // 14.03.2025.
  if (updatedAt !== undefined && !isPlain(updatedAt, lengths.updatedAt)) return undefined;
  return {
    kind,
    fileName,
    documentTitle,
    courseId,
    digest,
    path,
    ...(referenceId === undefined ? {} : { referenceId }),
    ...(updatedAt === undefined ? {} : { updatedAt }),
  };
}

function curriculumPlan(value: unknown): CurriculumPlan | undefined {
  const fields = fieldsOf(value) ?? {};
  const { fileName, importedAt } = fields;
  const schedule = readCourseSchedule(fields['schedule']);
  const extracted = readCourseSchedule(fields['extracted']);
  const source = curriculumSource(fields['source']);
  // The schedule in use and the one its document gave are both required, since `prepare` compares
  // a new reading with each of them.
  if (!schedule || !extracted || !source || !isFileName(fileName) || !isMoment(importedAt)) return undefined;
  return { schedule, extracted, fileName, importedAt, source };
}

function assignment(value: unknown): CurriculumAssignment | undefined {
  const fields = fieldsOf(value) ?? {};
  const course = readSetupCourse(fields['course']);
  const plan = curriculumPlan(fields['plan']);
  // The source has to name the same course as the assignment. Without a plan the left side is
  // undefined, which equals no id.
  return course && plan?.source.courseId === course.id ? { course, plan } : undefined;
}

/** What is kept of an account's setup. */
export interface AccountSetup {
  readonly state: FirstRunState;
  /** The confirmed plans by the id of their course. */
  readonly plans: Readonly<Record<string, CurriculumAssignment>>;
  /** Whose plan is the account's course plan. */
  readonly activeCourse: string | null;
}

function accountSetup(value: unknown): AccountSetup | undefined {
  const fields = fieldsOf(value) ?? {};
  const state = readFirstRunState(fields['state']);
  // Without a usable state the account is left out, even if its plans are good.
  if (!state) return undefined;
  const known = Object.entries(entriesOf(fields['plans'], isCourseId, assignment));
  // The key has to be the id of the course inside, because `confirm` and `activate` look plans up
  // by that key.
  const plans = Object.fromEntries(known.filter(([id, { course }]) => course.id === id));
  const active = fields['activeCourse'];
  // An active course whose plan was dropped becomes null, so a setup read from storage never
  // points to a missing plan.
  return { state, plans, activeCourse: typeof active === 'string' && Object.hasOwn(plans, active) ? active : null };
}

export interface CourseSetupData {
  readonly format: 1;
  readonly accounts: Readonly<Record<string, AccountSetup>>;
}

/**
 * Another format gives undefined for the whole file; within format 1, accounts stand or fall one
 * by one.
 */
export function readCourseSetupData(value: unknown): CourseSetupData | undefined {
  const fields = fieldsOf(value);
  if (fields?.['format'] !== 1 || !fieldsOf(fields['accounts'])) return undefined;
  return { format: 1, accounts: entriesOf(fields['accounts'], isAccountId, accountSetup) };
}

/**
 * More lenient than `curriculumPlan`: a long file name is cut to 255 characters instead of
 * refused, and neither a source nor an extracted schedule is needed.
 */
function scheduleInfo(value: unknown): ScheduleInfo | undefined {
  const { schedule: plan, fileName, importedAt } = fieldsOf(value) ?? {};
  const schedule = readCourseSchedule(plan);
  if (!schedule || typeof fileName !== 'string') return undefined;
  if (typeof importedAt !== 'string' || Number.isNaN(Date.parse(importedAt))) return undefined;
  return { schedule, fileName: fileName.slice(0, 255), importedAt };
}

/** Plans from before there was a setup. */
export interface SchedulesFile {
  readonly format: 2;
  readonly plans: Readonly<Record<string, ScheduleInfo>>;
  /** The file held a plan that named no account. */
  readonly earlier?: true;
}

export function readSchedules(value: unknown, log: Log): SchedulesFile | undefined {
  const fields = fieldsOf(value);
  if (fields?.['format'] === 2) {
    // Takes digits of any length as the account, unlike `isAccountId` with its limit of twelve.
    const plans = entriesOf(fields['plans'], textLike(/^\d+$/), scheduleInfo);
    return { format: 2, plans, ...(fields['earlier'] === true ? { earlier: true } : {}) };
  }
  // Without a format, only a file with a top-level `schedule` counts as an old plan; anything else
  // is undefined and is not logged.
  if (!fields || !('schedule' in fields)) return undefined;
  log('The Kursablaufplan of Tovilo 1.6.0 names no zUdirav account; it is not shown until imported again.');
  // The plan itself is not passed on, as nothing tells whose it is. Only the mark remains, from
  // which an account can learn that a plan is hidden.
  return { format: 2, plans: {}, earlier: true };
}
