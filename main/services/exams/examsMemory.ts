import type { ExamRecord, ExamStatus } from '../../../bridge/exams';
import type { ExamsKeeper, KeptExams } from '../../ecampus/exams/knownExams';
import type { SecureJsonFile } from '../../storage/secureJsonFile';
import { united } from '../../storage/united';
import { all, entriesOf, fieldsOf, listOf, oneOf, textLike, type Fields } from '../values';

export interface ExamsDocument {
  readonly format: 1;
  readonly accounts: Readonly<Record<string, KeptExams>>;
}

const mostAccounts = 8;
const mostExams = 60;
const statuses = ['upcoming', 'open', 'closed', 'passed', 'failed', 'unknown'] as const satisfies readonly ExamStatus[];

const isId = textLike(/^\d{1,12}$/);
const isTime = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value) && value >= 0;
const isText = (value: unknown): value is string => typeof value === 'string';
const idOf = (value: unknown): string | undefined => (isId(value) ? value : undefined);

const absentOr = (value: unknown, isRight: (value: unknown) => boolean): boolean =>
  value === undefined || isRight(value);
const isRecord = (value: unknown): boolean => fieldsOf(value) !== undefined;
const isResult = (value: unknown): boolean => listOf(fieldsOf(value)?.['attempts'])?.every(isRecord) ?? false;

function isExam(exam: Fields | undefined): exam is Fields & ExamRecord {
  return (
    exam !== undefined &&
    isId(exam['refId']) &&
    isId(exam['folderRefId']) &&
    isText(exam['title']) &&
    isText(exam['infoUrl']) &&
    oneOf(statuses, exam['status']) !== undefined &&
    exam['error'] === undefined &&
    absentOr(exam['info'], isRecord) &&
    absentOr(exam['result'], isResult) &&
    absentOr(exam['resultsUrl'], isText) &&
    absentOr(exam['readAt'], isTime)
  );
}

const readExam = (value: unknown): ExamRecord | undefined => {
  const exam = fieldsOf(value);
  return isExam(exam) ? exam : undefined;
};

function readKept(value: unknown): KeptExams | undefined {
  const kept = fieldsOf(value);
  const folders = fieldsOf(kept?.['folders']);
  const listed = listOf(kept?.['exams']);
  const exams = listed && listed.length <= mostExams ? all(listed, readExam) : undefined;
  const refIds = all(listOf(folders?.['refIds']) ?? [undefined], idOf);
  const closedSince = entriesOf(folders?.['closedSince'], isId, (time) => (isTime(time) ? time : undefined));
  const [checkedAt, foundAt] = [kept?.['checkedAt'], folders?.['foundAt']];
  return exams && refIds && isTime(checkedAt) && isTime(foundAt)
    ? { exams, checkedAt, folders: { refIds, foundAt, closedSince } }
    : undefined;
}

/** Reads the stored document; accounts that are not usable are left out. */
export function readExamsDocument(value: unknown): ExamsDocument | undefined {
  const document = fieldsOf(value);
  if (document?.['format'] !== 1 || !fieldsOf(document['accounts'])) return undefined;
  return { format: 1, accounts: entriesOf(document['accounts'], isId, readKept) };
}

export const unitedExams = (earlier: ExamsDocument, newer: ExamsDocument): ExamsDocument => ({
  format: 1,
  accounts: united(earlier.accounts, newer.accounts),
});

function withAccount(document: ExamsDocument | undefined, account: string, kept: KeptExams): ExamsDocument {
  const latest = Object.entries({ ...document?.accounts, [account]: kept })
    .sort(([, one], [, other]) => other.checkedAt - one.checkedAt)
    .slice(0, mostAccounts);
  return { format: 1, accounts: Object.fromEntries(latest) };
}

/** The last complete exam listing of each account that signed in on this computer. */
export class ExamsMemory implements ExamsKeeper {
  constructor(private readonly file: Pick<SecureJsonFile<ExamsDocument>, 'read' | 'update'>) {}

  async get(account: string): Promise<KeptExams | undefined> {
    if (!isId(account)) return undefined;
    const document = await this.file.read().catch(() => undefined);
    return document?.accounts[account];
  }

  /** Answers whether the listing was saved. */
  async set(account: string, kept: KeptExams): Promise<boolean> {
    const valid = readKept(kept);
    if (!isId(account) || !valid) return false;
    return this.file.update((document) => withAccount(document, account, valid));
  }
}
