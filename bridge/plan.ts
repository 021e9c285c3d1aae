export const scheduleEntryKinds = ['module', 'holiday', 'vacation', 'internship', 'exam'] as const;

/** One row of the course plan; days are "YYYY-MM-DD". */
export interface ScheduleEntry {
  readonly from: string;
  /** The last day, inclusive. */
  readonly to: string;
  readonly code: string;
  readonly title: string;
  /** How many class days it has. */
  readonly days?: number;
  readonly examDate?: string;
  readonly kind: (typeof scheduleEntryKinds)[number];
}

/** The trainee's course plan, as its PDF says it. */
export interface ClassSchedule {
  readonly title?: string;
  /** The document's date. */
  readonly issued?: string;
  /** "HH:MM". */
  readonly classHours?: { readonly start: string; readonly end: string };
  readonly entries: readonly ScheduleEntry[];
}

/** A plan with the file that it came from. */
export interface ScheduleInfo {
  readonly schedule: ClassSchedule;
  readonly fileName: string;
  /** The moment in ISO form. */
  readonly importedAt: string;
}

/** Where a plan's PDF lay. */
export interface CurriculumSource {
  readonly kind: 'ecampus' | 'local';
  readonly fileName: string;
  readonly documentTitle: string;
  readonly courseId: string;
  /** The SHA-256 of the PDF. */
  readonly digest: string;
  /** The titles of the course and the folders above the file on the platform. */
  readonly path: readonly string[];
  readonly referenceId?: string;
  readonly updatedAt?: string;
}

/** A plan that the trainee has confirmed for a course. */
export interface CurriculumPlan extends ScheduleInfo {
  /** Exactly what the PDF says; the plan itself may keep corrections. */
  readonly extracted: ClassSchedule;
  readonly source: CurriculumSource;
}

export interface CoursePlan {
  readonly plan: CurriculumPlan | ScheduleInfo | null;
  /** A plan from before plans belonged to accounts waits to be imported again. */
  readonly earlierPlanHidden: boolean;
}

/** A course of the platform, or one that the trainee named for a plan of their own. */
export interface CourseChoice {
  readonly id: string;
  readonly title: string;
}

export const firstRunStatuses = ['pending', 'started', 'completed', 'skipped'] as const;
export const firstRunSteps = [
  'welcome',
  'course',
  'selection',
  'review',
  'connections',
  'preferences',
  'done',
] as const;
export const firstRunThemes = ['light', 'dark', 'system'] as const;
export const firstRunLanguages = ['de', 'en'] as const;

/** How far the trainee is with the setup, and what they chose in it. */
export interface FirstRunState {
  readonly status: (typeof firstRunStatuses)[number];
  readonly step: (typeof firstRunSteps)[number];
  readonly course: CourseChoice | null;
  readonly theme: (typeof firstRunThemes)[number];
  readonly language: (typeof firstRunLanguages)[number];
  readonly ai: boolean;
  readonly notifications: boolean;
}

/** A course of the platform in which a plan can be looked for. */
export interface SearchableCourse extends CourseChoice {
  readonly description?: string;
}

/** A file of a course that could be its plan. */
export interface CurriculumCandidate {
  /** The file's ref id. */
  readonly id: string;
  readonly courseId: string;
  readonly title: string;
  /** The titles from the course down to the folder that holds the file. */
  readonly path: readonly string[];
  /** As the platform shows it: "03.02.2025 14:10". */
  readonly updatedAt?: string;
  /** As the platform shows it: "1,2 MB". */
  readonly size?: string;
  /** "unknown" where the platform does not say what kind of file it is. */
  readonly format: 'pdf' | 'unknown';
  /** Where something suggests a plan: in its title, its description, or the name of a folder above it. */
  readonly hints: readonly ('name' | 'description' | 'context')[];
  readonly score: number;
}

/** What a search left out. */
export type CurriculumIssue =
  /** It ended before everything was read. */
  | 'limit'
  /** The person may not open a folder. */
  | 'restricted'
  /** A folder could not be read. */
  | 'unavailable';

export interface CurriculumSearch {
  readonly courses: readonly SearchableCourse[];
  /** The likeliest first. */
  readonly candidates: readonly CurriculumCandidate[];
  readonly complete: boolean;
  readonly issues: readonly CurriculumIssue[];
  /** How many courses, groups and folders were read. */
  readonly pages: number;
  /** The moment in ISO form. */
  readonly checkedAt: string;
  /** Only the courses, the likely folders of one, or all that it holds. */
  readonly scope: 'courses' | 'focused' | 'extended';
  /** A search of one course left something out. */
  readonly moreAvailable?: boolean;
}

export interface CurriculumAssignment {
  readonly course: CourseChoice;
  readonly plan: CurriculumPlan;
}

export interface SetupInfo {
  readonly state: FirstRunState;
  /** The account has used the app before there was a setup. */
  readonly existingUser: boolean;
  readonly plans: readonly CurriculumAssignment[];
}

/** Something in a plan's PDF that the trainee should look at. */
export interface ScheduleWarning {
  readonly kind:
    | 'invalid-row'
    | 'ambiguous-date'
    | 'missing-title'
    | 'missing-issued'
    | 'no-exams'
    | 'overlap'
    /** Corrections of the stored plan were carried over. */
    | 'preserved';
  /** Which row of the document's tables, from 1. */
  readonly row?: number;
  /** The document's own words. */
  readonly source?: readonly string[];
}

/** A plan that was read from a PDF and waits for the trainee's word. */
export interface CurriculumPreview {
  /** By which the preview is confirmed or cancelled. */
  readonly token: string;
  readonly accountName: string;
  readonly course: CourseChoice;
  readonly source: CurriculumSource;
  readonly extracted: ClassSchedule;
  /** What confirming would store. */
  readonly proposed: ClassSchedule;
  /** What it would replace. */
  readonly existing: CurriculumPlan | ScheduleInfo | null;
  readonly warnings: readonly ScheduleWarning[];
  /** The stored plan came from this very PDF. */
  readonly duplicate: boolean;
}
