import type { ExamRecord } from '../../../bridge/exams';
import type { FolderStep } from '../../../bridge/navigation';
import type { SourceProblem, UnreadMail } from '../../../bridge/workspace';
import { errorCode } from '../../errors';
import type { StoredFolder } from './accountRecord';

/** A listing of the inbox, as far as the workspace reads it. */
export interface InboxListing {
  readonly total?: number;
  readonly messages: readonly {
    readonly id: string;
    readonly sender: string;
    readonly subject: string;
    readonly date?: string;
    readonly dateLabel?: string;
    readonly isRead: boolean;
  }[];
}

export interface ScanFolder extends FolderStep {
  /** From the course at the top down to the folder's parent. */
  readonly path: readonly FolderStep[];
}

/** What a walk through all courses found. */
export interface CourseFileScan {
  readonly files: readonly { readonly refId: string; readonly title: string; readonly folder: ScanFolder }[];
  readonly folderCount?: number;
  readonly unreadFolders: readonly ScanFolder[];
  /** They did not open, and may with the next walk. */
  readonly doubtfulFolders: readonly ScanFolder[];
  /** The walk stopped at its limit. */
  readonly truncated: boolean;
}

/** A read that brought an answer, but not a whole one. */
export class IncompleteReadError extends Error {
  override readonly name = 'IncompleteReadError';
  constructor(
    message: string,
    readonly problem: 'incomplete' | 'too-large' = 'incomplete',
  ) {
    super(message);
  }
}

export function problemOf(failure: unknown): SourceProblem {
  if (failure instanceof IncompleteReadError) return failure.problem;
  const code = errorCode(failure);
  return code === 'offline' || code === 'ecampus-unavailable' || code === 'session-expired' ? code : 'unknown';
}

export interface Inbox {
  readonly total: number;
  readonly unread: readonly UnreadMail[];
}

export const inboxOf = ({ messages, total = messages.length }: InboxListing): Inbox => ({
  total,
  unread: messages
    .filter(({ isRead }) => !isRead)
    .map(({ id, sender, subject, date, dateLabel = '' }) => ({
      id,
      sender,
      subject,
      ...(date === undefined ? {} : { date }),
      dateLabel,
      isRead: false,
    })),
});

/** A listing of the exams, as far as the workspace reads it. */
export interface ExamsListing {
  readonly exams: readonly ExamRecord[];
  /** No course is missing in which exams may be. */
  readonly foldersComplete: boolean;
  /** The first of its sign-in. */
  readonly isFirst: boolean;
  /** Exams that could not be listed before: their results may be old. */
  readonly passedOver?: ReadonlySet<string>;
}

export const isUnread = ({ error }: ExamRecord): boolean => error !== undefined;

/**
 * The exams as listed; one whose pages could not be read stands as it was known before. Undefined: not enough read. A
 * page that fails in the first reading may come with the next, but one that never opens must not hide the others.
 */
export function examsOf(
  { exams: listed, foldersComplete, isFirst }: ExamsListing,
  known: readonly ExamRecord[] | null,
): readonly ExamRecord[] | undefined {
  if (!foldersComplete || (!known && isFirst && listed.some(isUnread))) return undefined;
  const good = new Map(known?.filter(({ error }) => error === undefined).map((exam) => [exam.refId, exam]));
  return listed.map((exam) => (exam.error === undefined ? exam : (good.get(exam.refId) ?? exam)));
}

export interface MaterialFile {
  readonly title: string;
  readonly folder: ScanFolder;
}

export interface Materials {
  /** Every folder was read at some time. */
  readonly whole: boolean;
  /** The folders that nobody could look into this time. */
  readonly hidden: ReadonlySet<string>;
  readonly files: ReadonlyMap<string, MaterialFile>;
  /** How many folders were read. */
  readonly folders: number;
  /** The way to each folder that holds a file or leads to one: from the top down to the folder itself. */
  readonly paths: ReadonlyMap<string, readonly FolderStep[]>;
}

const stepOf = ({ refId, title, type }: FolderStep): FolderStep => ({ refId, title, type });

export const storedFolderOf = ({ title, type, path }: ScanFolder): StoredFolder => ({
  title,
  type,
  path: path.map(stepOf),
});

/** The files found; those of folders that could not be read stand as they were known before. */
export function materialsOf(scan: CourseFileScan, known: Materials | null): Materials | SourceProblem {
  if (scan.truncated) return 'too-large';
  const hidden = new Set([...scan.unreadFolders, ...scan.doubtfulFolders].map(({ refId }) => refId));
  const files = new Map<string, MaterialFile>(scan.files.map(({ refId, title, folder }) => [refId, { title, folder }]));
  for (const [refId, file] of known?.files ?? []) {
    const missed = [file.folder, ...file.folder.path].some((step) => hidden.has(step.refId));
    if (missed && !files.has(refId)) files.set(refId, file);
  }
  const whole = scan.unreadFolders.length === 0 || known?.whole === true;
  return { whole, hidden, files, folders: scan.folderCount ?? 0, paths: pathsOf(files.values()) };
}

function pathsOf(files: Iterable<MaterialFile>): ReadonlyMap<string, readonly FolderStep[]> {
  const paths = new Map<string, readonly FolderStep[]>();
  for (const { folder } of files) {
    if (paths.has(folder.refId)) continue;
    const steps = [...folder.path, folder].map(stepOf);
    steps.forEach(({ refId }, at) => {
      if (!paths.has(refId)) paths.set(refId, steps.slice(0, at + 1));
    });
  }
  return paths;
}
