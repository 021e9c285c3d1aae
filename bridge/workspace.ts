import type { ClassNotices } from './class';
import type { ExamRecord } from './exams';
import type { FolderStep } from './navigation';

/** What the app looks after in the background. */
export const sources = ['inbox', 'exams', 'materials'] as const;
export type Source = (typeof sources)[number];

/** Whether a source is checked by itself: not while the sign-in has expired, never in the portable app. */
export type SourceMode = 'active' | 'paused' | 'off';

export type SourceProblem =
  'incomplete' | 'too-large' | 'offline' | 'ecampus-unavailable' | 'session-expired' | 'unknown';

export interface SourceSnapshot<Data> {
  readonly mode: SourceMode;
  readonly checking: boolean;
  /** When the read began whose data is shown, in milliseconds. */
  readonly checkedAt: number | null;
  readonly attemptedAt: number | null;
  /** Why the last read brought nothing new. */
  readonly problem: SourceProblem | null;
  readonly data: Data | null;
}

export interface UnreadMail {
  readonly id: string;
  readonly sender: string;
  readonly subject: string;
  readonly date?: string;
  readonly dateLabel: string;
  readonly isRead: false;
}

export interface InboxData {
  readonly unread: number;
  readonly total: number;
  readonly recentUnread: readonly UnreadMail[];
}

export interface ExamsData {
  readonly exams: readonly ExamRecord[];
}

export interface MaterialsData {
  readonly files: number;
  readonly folders: number;
}

/** Whether the courses are small enough to be looked through in the background. */
export type MaterialsCapability = 'available' | 'too-large';

interface AttentionBase {
  readonly id: string;
  /** A navigation target as text. */
  readonly target: string;
  readonly firstSeen: number;
}

/** Something new that the trainee has not opened yet, in the words known now. */
export type AttentionEntry = AttentionBase &
  (
    | { readonly kind: 'mail'; readonly sender?: string; readonly subject?: string }
    | { readonly kind: 'exams'; readonly exam?: string }
    | {
        readonly kind: 'materials';
        readonly file?: string;
        /** The path ends with the folder itself. */
        readonly folder?: { readonly refId: string; readonly title: string; readonly path: readonly FolderStep[] };
      }
    | { readonly kind: 'notices' }
  );
export type AttentionKind = AttentionEntry['kind'];

/** A folder with files that came lately. */
export interface RecentItem {
  readonly key: string;
  readonly kind: 'material';
  readonly target: string;
  readonly folder: string | null;
  /** The file's title where there is just one. */
  readonly file: string | null;
  readonly files: number;
  readonly at: number;
  readonly atKind: 'observed';
  readonly state: 'new' | 'seen';
}

export const reportStatuses = ['new', 'in_progress', 'submitted', 'accepted', 'rejected', 'unknown'] as const;
export type ReportStatus = (typeof reportStatuses)[number];

/** A week of the Berichtsheft as it is remembered; dates are "YYYY-MM-DD". */
export interface SummaryReport {
  readonly requestId: string;
  readonly status: ReportStatus;
  readonly periodStart?: string;
  readonly periodEnd?: string;
  readonly dueDate?: string;
  readonly calendarWeek?: number;
  readonly calendarWeekYear?: number;
}

export interface BerichtsheftSummary {
  readonly readAt: number;
  readonly reports: readonly SummaryReport[];
}

export type ClassBuildings = ClassNotices['buildings'];

export const onboardingStates = ['started', 'completed', 'dismissed'] as const;
export type OnboardingState = (typeof onboardingStates)[number];

export interface AccountSnapshot {
  /** The newest first. */
  readonly attention: readonly AttentionEntry[];
  readonly recent: readonly RecentItem[];
  readonly berichtsheft: BerichtsheftSummary | null;
  readonly classPage: {
    readonly refId: string;
    readonly buildings: ClassBuildings;
    readonly noticesChangedAt: number | null;
    readonly noticesChangedParts: readonly string[];
    readonly readAt: number;
  } | null;
  readonly zuzChatExtensions: readonly string[];
  readonly onboarding: OnboardingState | 'new';
}

/** Whether the trainee's class is one that the content server has something for. */
export type FeedAudience = 'unknown' | 'offered' | 'other-class';

/** The learning feed is switched off: its status never changes. */
export interface LearningFeedStatus {
  readonly catalog: false;
  readonly revision: null;
  readonly updatedAt: null;
  readonly syncing: false;
  readonly checkedAt: null;
  readonly attemptedAt: null;
  readonly problem: null;
}

/** Everything the app knows of the workspace at one moment. */
export interface WorkspaceSnapshots {
  readonly workspace: number;
  readonly inbox: SourceSnapshot<InboxData>;
  readonly exams: SourceSnapshot<ExamsData>;
  readonly materials: SourceSnapshot<MaterialsData> & { readonly capability: MaterialsCapability };
  readonly learning: LearningFeedStatus;
  readonly learningAudience: FeedAudience;
  /** Null until the account's memory is there. */
  readonly account: AccountSnapshot | null;
}

/** What became of the wish to look for news now. */
export type CheckNowResult =
  | { readonly started: true }
  | { readonly started: false; readonly reason: 'paused' | 'off' | 'checking' | 'too-large' | 'recent' };
