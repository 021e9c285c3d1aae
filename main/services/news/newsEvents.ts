import { targetText, type Target } from '../../../bridge/navigation';
import type { NewsItem } from '../../../bridge/news';
import { examLabel } from '../workspace/accountSnapshot';
import {
  isUnread,
  type CourseFileScan,
  type ExamsListing,
  type InboxListing,
  type ScanFolder,
} from '../workspace/sourceReadings';

interface FoundBase {
  readonly id: string;
  readonly target: Target;
  /** The trainee knows it already: it never becomes news, also when it is marked as unread again. */
  readonly isKnown?: boolean;
  /** Nobody could read it yet: this stands for whatever it holds. */
  readonly isUnread?: boolean;
}

/** Something that the platform shows now. It is news when it was not there before. */
export type Found = FoundBase &
  (
    | { readonly kind: 'mail'; readonly sender: string; readonly subject: string }
    | { readonly kind: 'exams'; readonly exam: string }
    | {
        readonly kind: 'materials';
        readonly file: string;
        readonly folder: { readonly id: string; readonly title: string };
        /** The folders above that one. */
        readonly above?: readonly string[];
      }
  );

export type NewsEvent = Found & {
  /** When the check found it, in milliseconds. */
  readonly timestamp: number;
};

export const mailsFound = ({ messages }: InboxListing): readonly Found[] =>
  messages.map(({ id, sender, subject, isRead }) => ({
    id: `mail:${id}`,
    kind: 'mail',
    sender,
    subject,
    target: { kind: 'mail', id },
    isKnown: isRead,
  }));

/** What stands for an exam that nobody could read yet: its attempts are counted from 1. */
const unreadExamId = (refId: string): string => `exam:${refId}:0`;
/** What stands for all files in a folder, and below it. */
const unreadFolderId = (refId: string): string => `material:${refId}:0`;
export const isUnreadId = (id: string): boolean => /^(?:exam|material):\d+:0$/.test(id);

/** All that may have stood for it while nobody could read it. */
export const unreadIds = (found: Found): readonly string[] =>
  found.kind === 'materials'
    ? [found.folder.id, ...(found.above ?? [])].map(unreadFolderId)
    : [unreadExamId(found.target.id)];

/** The exams that have a result, or may have one; another attempt, outcome or grade is another one. */
export const resultsFound = ({ exams, passedOver }: ExamsListing): readonly Found[] =>
  exams.flatMap((exam): readonly Found[] => {
    const { refId, result, resultsUrl, readAt } = exam;
    const isKnown = passedOver?.has(refId) ?? false;
    const shared = { kind: 'exams', exam: examLabel(exam), target: { kind: 'exam', id: refId }, isKnown } as const;
    // Of an exam that was read before, the page with its result may be all that is missing.
    const isUntold = readAt === undefined || (resultsUrl !== undefined && !result);
    if (isUnread(exam) && isUntold) return [{ ...shared, id: unreadExamId(refId), isUnread: true }];
    const grade = result?.grade?.trim() ?? '';
    if (result?.passed === undefined && grade === '') return [];
    const attempt = result?.attempts.find(({ scored }) => scored)?.number ?? '';
    const outcome = result?.passed === undefined ? '' : result.passed ? 'passed' : 'failed';
    const id = `exam:${refId}:${attempt}:${outcome}:${grade}`;
    return [{ ...shared, id }];
  });

const inFolder = ({ refId, title, path }: ScanFolder) =>
  ({
    kind: 'materials',
    folder: { id: refId, title },
    above: path.map((step) => step.refId),
    target: { kind: 'folder', id: refId },
  }) as const;

export const filesFound = ({ files, unreadFolders, doubtfulFolders }: CourseFileScan): readonly Found[] => [
  ...files.map(({ refId, title, folder }) => ({ ...inFolder(folder), id: `material:${refId}`, file: title })),
  ...[...unreadFolders, ...doubtfulFolders].map((folder) => ({
    ...inFolder(folder),
    id: unreadFolderId(folder.refId),
    file: '',
    isUnread: true,
  })),
];

/** What the window is told: the files of one folder come as one. */
export function newsItems(events: readonly NewsEvent[]): readonly NewsItem[] {
  const items = new Map<string, NewsItem>();
  for (const event of events) {
    const { id, timestamp } = event;
    const base = { id, timestamp, target: targetText(event.target) };
    switch (event.kind) {
      case 'mail':
        items.set(id, { ...base, kind: 'mail', section: 'mail', sender: event.sender, subject: event.subject });
        break;
      case 'exams':
        items.set(id, { ...base, kind: 'exams', section: 'exams', exam: event.exam });
        break;
      case 'materials': {
        const { title } = event.folder;
        const place = `folder:${event.folder.id}`;
        const known = items.get(place);
        const first = known?.kind === 'materials' ? known : undefined;
        items.set(place, {
          ...(first ?? { ...base, kind: 'materials', section: 'courses', folder: title }),
          files: (first?.files ?? 0) + 1,
        });
      }
    }
  }
  return [...items.values()];
}
