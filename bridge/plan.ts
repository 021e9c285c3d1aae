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

export interface CoursePlan {
  readonly plan: ClassSchedule | null;
  /** A plan from before plans belonged to accounts waits to be imported again. */
  readonly earlierPlanHidden: boolean;
}
