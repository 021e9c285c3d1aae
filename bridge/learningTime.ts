/** Where somebody is learning; the order is that of the stored files. */
export const learningContexts = ['summary', 'trainer', 'practice', 'simpleclub'] as const;
export type LearningContext = (typeof learningContexts)[number];

interface DaySeconds {
  /** "2026-03-04", in Berlin. */
  readonly date: string;
  readonly seconds: number;
}

/** What was learned on this computer, and the attendance that the trainee marked. */
export interface LearningTimeTotals {
  readonly today: string;
  readonly todaySeconds: number;
  /** The week's Monday. */
  readonly weekStart: string;
  readonly weekSeconds: number;
  /** From Monday to Sunday. */
  readonly days: readonly DaySeconds[];
  /** Every day up to today on which something was learned. */
  readonly activity: readonly DaySeconds[];
  readonly attendance: readonly string[];
  /** Whose attendance it would be is known. */
  readonly canMarkAttendance: boolean;
}
