/*
 * Turns unknown data into typed records, piece by piece, so that a damaged file or an odd report
 * from a feature costs as little as possible. Small pattern checks feed the readers of single
 * items, and accountRecord joins those into the record of one account, which readAccountMemory
 * does for each account in the document. A reader that answers undefined makes its caller drop the
 * item or put the empty value in its place. Some readers are exported because changes of a record
 * pass new values through the same checks before they keep them.
 */
import { parseTarget, type FolderStep, type Target } from '../../../bridge/navigation';
import {
  onboardingStates,
  reportStatuses,
  sources,
  type AttentionKind,
  type ClassBuildings,
  type Source,
  type SummaryReport,
} from '../../../bridge/workspace';
import { isCheckableType } from '../../ecampus/chat/fileTypes';
import { readDailyPreferences } from '../today/preferences';
import { all, entriesOf, fieldsOf, isTime, isWhole, listOf, oneOf, taken, textLike, titleOf } from '../values';
import {
  emptyAccountRecord,
  limits,
  type AccountRecord,
  type AttentionItem,
  type ClassPageRecord,
  type CourseLevel,
  type MaterialsScanMark,
  type RecentMaterial,
  type ReportNumberMark,
  type StoredFolder,
  type ZuzChatFiles,
} from './accountRecord';
import { learningFeed } from './readLearningFeed';

// Readers of stored data and of what features report: each answers the value, or undefined when it is none.

export const isId = textLike(/^\d{1,12}$/);
/**
 * Checks the form, not the calendar. The fixed width makes the order of the texts the order of the
 * days, which declinedDays relies on when it sorts.
 */
export const isDate = textLike(/^\d{4}-\d{2}-\d{2}$/);
export const isReportNumber = textLike(/^\d{1,6}$/);
export const isFingerprint = textLike(/^[0-9a-f]{16}$/);
/**
 * Without leading zeros a number has one spelling, so the Set in accountRecord finds every double.
 */
export const isFavoriteId = textLike(/^[1-9]\d{0,14}$/);
const isExtension = textLike(/^[a-z0-9]{1,10}$/);
/**
 * Narrower than the form for news: material:5:0 may be news but never a recent file.
 */
const isMaterialId = textLike(/^material:\d{1,12}$/);

/**
 * One form for each kind of news, shared by news items and by the stocks of the sources. In the
 * form for exams the last digits may be missing, as in exam:4:.
 */
const idForms: Readonly<Record<AttentionKind, (value: unknown) => value is string>> = {
  mail: textLike(/^mail:\d{1,12}$/),
  exams: textLike(/^exam:\d{1,12}:\d{0,4}$/),
  // The longer form stands for a folder that nobody could read yet.
  materials: textLike(/^material:\d{1,12}(?::0)?$/),
  notices: textLike(/^notices:[0-9a-f]{16}$/),
};

/**
 * The satisfies clause makes the compiler ask for a kind as soon as a source is added.
 */
export const kindOfSource = { inbox: 'mail', exams: 'exams', materials: 'materials' } as const satisfies Record<
  Source,
  AttentionKind
>;

export const isStockId = (source: Source, value: unknown): value is string => idForms[kindOfSource[source]](value);

function titledContainer(value: unknown): Pick<FolderStep, 'title' | 'type'> | undefined {
  const fields = fieldsOf(value);
  const title = titleOf(fields?.['title']);
  const type = oneOf(['crs', 'grp', 'fold'], fields?.['type']);
  // A title that is too long refuses the container, unlike shortTitle, which cuts it.
  return type && title !== '' && title.length <= limits.title ? { title, type } : undefined;
}

export function folderStep(value: unknown): FolderStep | undefined {
  const refId = fieldsOf(value)?.['refId'];
  const container = titledContainer(value);
  return container && isId(refId) ? { refId, ...container } : undefined;
}

export function storedFolder(value: unknown): StoredFolder | undefined {
  const steps = listOf(fieldsOf(value)?.['path']);
  // One unfit step or too many steps refuse the path, since a path with a gap would lead
  // elsewhere. An empty path is valid and differs from undefined.
  const path = steps && steps.length <= limits.folderDepth ? all(steps, folderStep) : undefined;
  const container = titledContainer(value);
  return container && path ? { ...container, path } : undefined;
}

/** Whether a target is one that news of this kind may lead to. */
function leadsRight(kind: AttentionKind, id: string, target: Target): boolean {
  switch (kind) {
    case 'mail':
      // The id and the target have to name the same mail: mail:5 may lead to mail:5 but not to
      // mail:6.
      return target.kind === 'mail' && id.split(':')[1] === target.id;
    case 'exams':
      // Only the middle part is compared: exam:4:1 belongs to exam:4, whatever its last digits
      // are.
      return target.kind === 'exam' && id.split(':')[1] === target.id;
    case 'materials':
      // The id names the file and the target its folder, so there is no common number to compare.
      return target.kind === 'folder';
    case 'notices':
      return target.kind === 'class';
  }
}

export function attentionRecord(value: unknown): AttentionItem | undefined {
  const { id, kind: word, target, firstSeen } = fieldsOf(value) ?? {};
  const kind = oneOf(['mail', 'exams', 'materials', 'notices'], word);
  const goal = parseTarget(target);
  // The order matters: the kind has to be known before its form can be looked up, and the id has
  // to be text before leadsRight splits it.
  if (!kind || !goal || !idForms[kind](id) || !leadsRight(kind, id, goal) || !isTime(firstSeen)) return undefined;
  // parseTarget has accepted the text already; String only gives it its type.
  return { id, kind, target: String(target), firstSeen };
}

export function recentMaterial(value: unknown): RecentMaterial | undefined {
  const { id, target, firstSeen } = fieldsOf(value) ?? {};
  if (!isMaterialId(id) || parseTarget(target)?.kind !== 'folder' || !isTime(firstSeen)) return undefined;
  return { id, target: String(target), firstSeen };
}

export function summaryReport(value: unknown): SummaryReport | undefined {
  const { requestId, status: word, periodStart, periodEnd, dueDate, ...rest } = fieldsOf(value) ?? {};
  const { calendarWeek: week, calendarWeekYear: year } = rest;
  const status = oneOf(reportStatuses, word);
  // Without an id or a known status there is no report; everything below is optional.
  if (!isId(requestId) || !status) return undefined;
  // Unfit details are left out as properties instead of being set to undefined. A report with
  // calendar week 54 stays, without a week.
  return {
    requestId,
    status,
    ...(isDate(periodStart) ? { periodStart } : {}),
    ...(isDate(periodEnd) ? { periodEnd } : {}),
    ...(isDate(dueDate) ? { dueDate } : {}),
    ...(isWhole(week) && week >= 1 && week <= 53 ? { calendarWeek: week } : {}),
    ...(isWhole(year) && year > 1900 ? { calendarWeekYear: year } : {}),
  };
}

export function reportNumberMark(value: unknown): ReportNumberMark | undefined {
  const { week, number } = fieldsOf(value) ?? {};
  return isDate(week) && isReportNumber(number) ? { week, number } : undefined;
}

/** The days once each, in their order; the latest are kept. */
export const declinedDays = (values: readonly unknown[]): readonly string[] =>
  [...new Set(values.filter(isDate))].sort().slice(-limits.declinedDays);

function courseLevel(value: unknown): CourseLevel | undefined {
  const fields = fieldsOf(value);
  const at = fields?.['at'];
  const steps = listOf(fields?.['folders']);
  // Too many folders refuse the level instead of shortening it, as a cut list would pass for a
  // complete one.
  const folders = steps && steps.length <= limits.foldersOfLevel ? all(steps, folderStep) : undefined;
  return isTime(at) && folders ? { at, folders } : undefined;
}

export function buildingsOf(value: unknown): ClassBuildings {
  const { classroom, tutor } = fieldsOf(value) ?? {};
  // Each building is judged alone, so an unfit tutor leaves the classroom in place.
  return { ...(isId(classroom) ? { classroom } : {}), ...(isId(tutor) ? { tutor } : {}) };
}

export const shortTitle = (value: unknown): string => titleOf(value).slice(0, limits.title);

export function noticeParts(value: unknown): readonly string[] {
  const parts = listOf(value) ?? [];
  // Too many parts count as none. If some were kept, the others would look new at the next
  // reading; from an empty list newParts in classPage.ts reports nothing as new.
  return parts.length > limits.noticeParts ? [] : parts.filter(isFingerprint);
}

function classPageRecord(value: unknown): ClassPageRecord | undefined {
  const fields = fieldsOf(value) ?? {};
  const { refId, noticesFingerprint, noticesChangedAt, readAt } = fields;
  if (!isId(refId) || !isFingerprint(noticesFingerprint) || !isTime(readAt)) return undefined;
  // Null is a proper value here: no change has been noticed yet. Anything else that is no time
  // refuses the page.
  if (noticesChangedAt !== null && !isTime(noticesChangedAt)) return undefined;
  return {
    refId,
    title: shortTitle(fields['title']),
    buildings: buildingsOf(fields['buildings']),
    noticesFingerprint,
    noticesChangedAt,
    noticesParts: noticeParts(fields['noticesParts']),
    noticesChangedParts: noticeParts(fields['noticesChangedParts']),
    readAt,
  };
}

export function materialsScanMark(value: unknown): MaterialsScanMark | undefined {
  const { state, detectedAt, limit } = fieldsOf(value) ?? {};
  if (state !== 'too-large' || !isTime(detectedAt) || !isWhole(limit)) return undefined;
  // Both ends are allowed, so 100000 is read and 100001 is not.
  return limit >= 1 && limit <= 100_000 ? { state, detectedAt, limit } : undefined;
}

const fileTypePair = (value: unknown): readonly [string, string] | undefined => {
  const [extension, type, ...more] = listOf(value) ?? [];
  // A pair has exactly two entries; a third one refuses it instead of being ignored.
  if (!isExtension(extension) || typeof type !== 'string' || !isCheckableType(type) || more.length > 0) {
    return undefined;
  }
  return [extension, type];
};

export function zuzChatFiles(value: unknown): ZuzChatFiles | undefined {
  const { state, readAt, types: pairs } = fieldsOf(value) ?? {};
  if (!isTime(readAt)) return undefined;
  // Switched off, the files need no types, so this answers before the types are looked at.
  if (state === 'off') return { state, readAt };
  // The list is cut first, then checked, then cleared of repeated extensions, the first of each
  // staying. From pdf, exe, pdf the check leaves pdf, pdf; the second finds the first at place 0
  // instead of itself at 1 and goes.
  const types = taken((listOf(pairs) ?? []).slice(0, limits.chatFileTypes), fileTypePair).filter(
    ([extension], at, kept) => kept.findIndex(([earlier]) => earlier === extension) === at,
  );
  // Switched on without one usable type is no answer, so the caller stores null.
  return state === 'on' && types.length > 0 ? { state, readAt, types } : undefined;
}

export function onboardingAnswer(value: unknown): AccountRecord['onboarding'] | undefined {
  const { state: word, at } = fieldsOf(value) ?? {};
  const state = oneOf(onboardingStates, word);
  return state && isTime(at) ? { state, at } : undefined;
}

function berichtsheft(value: unknown): AccountRecord['berichtsheft'] | undefined {
  const fields = fieldsOf(value);
  const readAt = fields?.['readAt'];
  const reports = listOf(fields?.['reports']);
  // An empty list is a valid reading: it was looked at and there were no reports. Unfit reports
  // within the cut are dropped and not replaced by later ones.
  return isTime(readAt) && reports
    ? { readAt, reports: taken(reports.slice(0, limits.reports), summaryReport) }
    : undefined;
}

function stocks(value: unknown): AccountRecord['stocks'] {
  const fields = fieldsOf(value) ?? {};
  return Object.fromEntries(
    sources.flatMap((source) => {
      const ids = listOf(fields[source]);
      // A source without a list is left out, which keeps it apart from one whose list is empty.
      // The last ids stay, and the cut comes before the costlier check of each one.
      return ids ? [[source, ids.slice(-limits.stock).filter((id) => isStockId(source, id))]] : [];
    }),
  );
}

/** Reads a stored record; a field that is damaged or missing is empty. */
export function accountRecord(value: unknown): AccountRecord {
  const fields = fieldsOf(value);
  if (!fields) return emptyAccountRecord;
  // Each field is read on its own, so damage stays where it is. News and recent files lose the
  // front of their lists before they are checked, while favorites are checked and cleared of
  // doubles first, so that those take no place from others.
  return {
    daily: readDailyPreferences(fields['daily']),
    stocks: stocks(fields['stocks']),
    attention: taken((listOf(fields['attention']) ?? []).slice(-limits.attention), attentionRecord),
    folders: entriesOf(fields['folders'], isId, storedFolder),
    berichtsheft: berichtsheft(fields['berichtsheft']) ?? null,
    reportNumber: reportNumberMark(fields['reportNumber']) ?? null,
    reportLinesDeclined: declinedDays(listOf(fields['reportLinesDeclined']) ?? []),
    courseTree: entriesOf(fields['courseTree'], isId, courseLevel, limits.courseLevels),
    classPage: classPageRecord(fields['classPage']) ?? null,
    materialsScan: materialsScanMark(fields['materialsScan']) ?? null,
    zuzChatFiles: zuzChatFiles(fields['zuzChatFiles']) ?? null,
    learningFeed: learningFeed(fields['learningFeed']),
    recentMaterials: taken((listOf(fields['recentMaterials']) ?? []).slice(-limits.recentMaterials), recentMaterial),
    onboarding: onboardingAnswer(fields['onboarding']) ?? null,
    mailFavorites: [...new Set((listOf(fields['mailFavorites']) ?? []).filter(isFavoriteId))].slice(
      -limits.mailFavorites,
    ),
  };
}

/** The file's content: the record of each account that signed in on this computer. */
export interface AccountDocument {
  readonly format: 1;
  readonly accounts: Readonly<Record<string, AccountRecord>>;
}

export function readAccountMemory(document: unknown): AccountDocument | undefined {
  const fields = fieldsOf(document);
  // Undefined tells the caller that the document as a whole is unusable, which is different from
  // one that holds no accounts.
  if (fields?.['format'] !== 1 || !fieldsOf(fields['accounts'])) return undefined;
  // Entries with an unfit id are dropped, but accountRecord always answers a record, so a damaged
  // account stays in the document with empty fields.
  return { format: 1, accounts: entriesOf(fields['accounts'], isId, accountRecord) };
}
