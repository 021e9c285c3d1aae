import type { FolderStep, LearnPart } from '../../../bridge/navigation';
import type { DailyPreferences } from '../../../bridge/today';
import type {
  AttentionKind,
  BerichtsheftSummary,
  ClassBuildings,
  OnboardingState,
  Source,
} from '../../../bridge/workspace';
import { readDailyPreferences } from '../today/preferences';

/** News that the trainee has not opened yet. */
export interface AttentionItem {
  readonly id: string;
  readonly kind: AttentionKind;
  readonly target: string;
  readonly firstSeen: number;
}

export interface RecentMaterial {
  readonly id: string;
  readonly target: string;
  readonly firstSeen: number;
}

export interface StoredFolder {
  readonly title: string;
  readonly type: FolderStep['type'];
  /** From the course or group at the top down to the folder's parent. */
  readonly path: readonly FolderStep[];
}

export interface CourseLevel {
  readonly at: number;
  readonly folders: readonly FolderStep[];
}

export interface ClassPageRecord {
  readonly refId: string;
  readonly title: string;
  readonly buildings: ClassBuildings;
  readonly noticesFingerprint: string;
  readonly noticesChangedAt: number | null;
  /** A fingerprint for each announcement. */
  readonly noticesParts: readonly string[];
  /** The announcements that were new at the last change. */
  readonly noticesChangedParts: readonly string[];
  readonly readAt: number;
}

/** The newest report number known, with the first day of its week. */
export interface ReportNumberMark {
  readonly week: string;
  readonly number: string;
}

/** The courses were too large to be looked through at this limit of folders. */
export interface MaterialsScanMark {
  readonly state: 'too-large';
  readonly detectedAt: number;
  readonly limit: number;
}

export type ZuzChatFiles =
  | { readonly state: 'off'; readonly readAt: number }
  | {
      readonly state: 'on';
      readonly readAt: number;
      readonly types: readonly (readonly [extension: string, type: string])[];
    };

interface OpenedRevision {
  readonly revision: string;
  readonly at: number;
}

/** What a learning feed remembered. The feed is switched off; its data are only carried along. */
export interface LearningFeedRecord {
  readonly baseline: {
    readonly at: number;
    readonly catalogUpdatedAt: string;
    readonly keys: readonly string[];
  } | null;
  readonly opened: Readonly<Record<string, Readonly<Partial<Record<LearnPart, OpenedRevision>>>>>;
}

/** Everything that is remembered of one account between runs. */
export interface AccountRecord {
  readonly daily: DailyPreferences;
  /** The ids that the background checks have seen, the oldest first. */
  readonly stocks: Readonly<Partial<Record<Source, readonly string[]>>>;
  readonly attention: readonly AttentionItem[];
  /** The folders that news and recent materials lead to, by ref id. */
  readonly folders: Readonly<Record<string, StoredFolder>>;
  readonly berichtsheft: BerichtsheftSummary | null;
  readonly reportNumber: ReportNumberMark | null;
  /** The days whose proposed report lines the trainee did not want. */
  readonly reportLinesDeclined: readonly string[];
  /** The folders inside each course or folder that was opened, by ref id. */
  readonly courseTree: Readonly<Record<string, CourseLevel>>;
  readonly classPage: ClassPageRecord | null;
  readonly materialsScan: MaterialsScanMark | null;
  readonly zuzChatFiles: ZuzChatFiles | null;
  readonly learningFeed: LearningFeedRecord;
  readonly recentMaterials: readonly RecentMaterial[];
  readonly onboarding: { readonly state: OnboardingState; readonly at: number } | null;
  /** The ids of the starred mails. */
  readonly mailFavorites: readonly string[];
}

export const emptyAccountRecord: AccountRecord = {
  daily: readDailyPreferences(undefined),
  stocks: {},
  attention: [],
  folders: {},
  berichtsheft: null,
  reportNumber: null,
  reportLinesDeclined: [],
  courseTree: {},
  classPage: null,
  materialsScan: null,
  zuzChatFiles: null,
  learningFeed: { baseline: null, opened: {} },
  recentMaterials: [],
  onboarding: null,
  mailFavorites: [],
};

/** How many entries each list keeps; the oldest go first. */
export const limits = {
  attention: 300,
  recentMaterials: 100,
  stock: 20_000,
  reports: 60,
  declinedDays: 400,
  courseLevels: 300,
  foldersOfLevel: 80,
  folderDepth: 20,
  noticeParts: 40,
  chatFileTypes: 40,
  feedKeys: 4000,
  feedOpened: 1000,
  mailFavorites: 1000,
  title: 300,
} as const;
