export type ExamStatus = 'upcoming' | 'open' | 'closed' | 'passed' | 'failed' | 'unknown';

/** What a test's info page showed. Dates stand as shown and, where readable, as ISO texts. */
export interface ExamInfo {
  readonly startLabel?: string;
  readonly endLabel?: string;
  readonly durationLabel?: string;
  readonly maxAttempts?: number;
  /** How often the trainee has taken the test; the platform may not show those attempts yet. */
  readonly attemptsMade?: number;
  readonly start?: string;
  readonly end?: string;
  readonly durationMinutes?: number;
  readonly message?: string;
  readonly availability?: 'available' | 'not_yet' | 'ended';
  /** What the page offers while the test is available. */
  readonly player?: 'start' | 'resume';
  readonly resultsUrl?: string;
}

export interface ExamAttempt {
  readonly number: number;
  readonly dateLabel?: string;
  readonly date?: string;
  readonly answered?: number;
  readonly questionCount?: number;
  readonly points?: number;
  readonly maxPoints?: number;
  readonly percent?: number;
  /** This attempt's result counts. */
  readonly scored: boolean;
  readonly detailsUrl?: string;
  readonly activeId?: string;
  readonly pass?: number;
}

/** What a test's results page showed. */
export interface ExamResult {
  readonly attempts: readonly ExamAttempt[];
  readonly message?: string;
  readonly passed?: boolean;
  readonly grade?: string;
  readonly points?: number;
  readonly maxPoints?: number;
  readonly percent?: number;
}

/** One exam: a test of the platform with what is known of it. */
export interface ExamRecord {
  readonly refId: string;
  readonly title: string;
  readonly moduleCode?: string;
  readonly moduleName?: string;
  /** The day that the title names, "YYYY-MM-DD". */
  readonly examDate?: string;
  readonly description?: string;
  readonly folderRefId: string;
  readonly folderTitle?: string;
  readonly infoUrl: string;
  readonly status: ExamStatus;
  readonly info?: ExamInfo;
  readonly result?: ExamResult;
  readonly resultsUrl?: string;
  readonly readAt?: number;
  /** Why the exam's pages could not be read the last time. */
  readonly error?: string;
}

/** The attempt that counts, else the last one. */
export const countingAttempt = ({ result }: ExamRecord): ExamAttempt | undefined =>
  result?.attempts.find(({ scored }) => scored) ?? result?.attempts.at(-1);

/** How far a reading of the exams has come. */
export interface ExamsProgress {
  readonly phase: 'discovering' | 'listing' | 'details';
  /** How many exams are known by now; none while their folders are looked for. */
  readonly current: number;
  readonly total: number;
  /** The list as it stands at this moment. */
  readonly exams: readonly ExamRecord[];
}
