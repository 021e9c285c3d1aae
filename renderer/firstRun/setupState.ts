import type {
  CurriculumAssignment,
  CurriculumCandidate,
  CurriculumPreview,
  CurriculumSearch,
  FirstRunState,
  SetupInfo,
} from '../../bridge/plan';
import { firstRunSteps } from '../../bridge/plan';

export type SetupStep = FirstRunState['step'];
/** What the window looks like and speaks. */
export type Look = Pick<FirstRunState, 'theme' | 'language'>;

/** What did not work; the texts stand in "firstRun". */
export type SetupMessage =
  | 'saveFailed'
  | 'discoveryFailed'
  | 'parseFailed'
  | 'previewFailed'
  | 'importFailed'
  | 'serviceFailed'
  | 'nameFailed'
  | 'unavailable';

/** A plan that was read and waits for the trainee's word. */
export interface Review {
  readonly preview: CurriculumPreview;
  /** The PDF itself, once somebody wanted to see it. */
  readonly original: Uint8Array | null;
  readonly originalShown: boolean;
  readonly replace: boolean;
  readonly warningsRead: boolean;
}

export interface SetupState {
  /** The dialog, or what stands in its place; "soon" is the dialog that waits until no other is open. */
  readonly shown: 'nothing' | 'offer' | 'resume' | 'soon' | 'dialog';
  readonly record: FirstRunState;
  readonly existingUser: boolean;
  readonly plans: readonly CurriculumAssignment[];
  /** While it only reads, one can go back or put the setup off. */
  readonly busy: 'reading' | 'saving' | null;
  readonly message: SetupMessage | null;
  readonly search: CurriculumSearch | null;
  /** What was last searched by itself, so that a search that fails does not begin again and again. */
  readonly searched: string | null;
  /** A search that waits for a new sign-in. */
  readonly waiting: { readonly extended: boolean } | null;
  /** The chosen document. */
  readonly chosen: string | null;
  readonly othersShown: boolean;
  readonly review: Review | null;
}

/** How the setup begins in this window. */
export function setupOf(info: SetupInfo, window: Look): SetupState {
  const { existingUser, plans, state } = info;
  const { status } = state;
  return {
    shown: status === 'started' ? 'soon' : status !== 'pending' ? 'nothing' : existingUser ? 'offer' : 'soon',
    record: status === 'pending' ? { ...readable(state), ...window } : readable(state),
    existingUser,
    plans,
    busy: null,
    message: null,
    search: null,
    searched: null,
    waiting: null,
    chosen: null,
    othersShown: false,
    review: null,
  };
}

/** Whoever has begun the setup finds the window as they have chosen it there; before that, nobody has chosen anything. */
export const lookOf = ({ state: { language, status, theme } }: SetupInfo): Look | null =>
  status === 'pending' ? null : { theme, language };

/** No preview outlives the window. */
export const readable = (record: FirstRunState): FirstRunState =>
  record.step === 'review' ? { ...record, step: 'selection' } : record;

/** A setup that was completed once stays so, however often it is opened again: notifications count on it. */
const goingOn = ({ status }: FirstRunState): FirstRunState['status'] => (status === 'completed' ? status : 'started');

export const atStep = (record: FirstRunState, step: SetupStep): FirstRunState => ({
  ...record,
  step,
  status: goingOn(record),
});

export const putOff = (record: FirstRunState): FirstRunState => ({
  ...readable(record),
  status: record.status === 'completed' ? record.status : 'skipped',
});

export const stepNumber = (step: SetupStep): number => firstRunSteps.indexOf(step) + 1;

export const stepBefore = (step: SetupStep): SetupStep => firstRunSteps[Math.max(0, stepNumber(step) - 2)] ?? step;

/** Somebody has asked for the setup: one that is over begins anew. */
export function askedFor(state: SetupState): SetupState {
  const { record } = state;
  const isOver = record.status === 'completed' || record.status === 'skipped';
  return {
    ...state,
    ...nothingFound,
    shown: 'dialog',
    message: null,
    search: null,
    record: isOver ? atStep(record, 'welcome') : record,
  };
}

/** Whatever was found or chosen no longer counts. */
export const nothingFound = { chosen: null, othersShown: false, searched: null, waiting: null } as const;

const isLocal = (courseId: string): boolean => courseId.startsWith('local-');

/** A course of the platform can be searched, one that exists only here can't. */
export const searchableCourse = ({ course }: FirstRunState): string | undefined =>
  course && !isLocal(course.id) ? course.id : undefined;

/** The courses that were found, without what was found in one of them. */
export const coursesOnly = (search: CurriculumSearch | null): CurriculumSearch | null =>
  search && { ...search, candidates: [], complete: true, issues: [], scope: 'courses' };

/** What is to be searched by itself now: the courses, or the chosen one by its id. */
export function wantedSearch(state: SetupState): string | undefined {
  const { busy, record, search, searched, shown, waiting } = state;
  if (shown !== 'dialog' || busy || waiting) return undefined;
  const isOpen = !search || search.scope === 'courses';
  const wanted =
    record.step === 'course' && !search
      ? 'courses'
      : record.step === 'selection' && isOpen
        ? searchableCourse(record)
        : undefined;
  return wanted === searched ? undefined : wanted;
}

interface FoundDocuments {
  readonly shown: readonly CurriculumCandidate[];
  /** Those that nothing speaks for: they are shown on request. */
  readonly others: number;
}

export function foundDocuments({ othersShown, record, search }: SetupState): FoundDocuments {
  const found = search?.candidates.filter(({ courseId }) => courseId === record.course?.id) ?? [];
  const likely = found.filter(({ hints }) => hints.length > 0);
  return { shown: othersShown ? found : likely, others: found.length - likely.length };
}

/** Whether there is what the step's lead speaks of. */
export function hasFound(state: SetupState): boolean {
  const { record, review } = state;
  if (record.step === 'selection') return foundDocuments(state).shown.length > 0;
  return record.step !== 'review' || review !== null;
}

/** The confirmed plan of the chosen course. */
export const savedPlan = ({ plans, record }: SetupState): CurriculumAssignment | undefined =>
  plans.find(({ course }) => course.id === record.course?.id);

/** What the trainee has to tick before the plan is taken over. */
export const wantedTicks = ({ preview }: Review) => ({
  warningsRead: preview.warnings.length > 0,
  replace: preview.existing !== null && !preview.duplicate,
});

export function canConfirm(review: Review): boolean {
  const wanted = wantedTicks(review);
  return (!wanted.warningsRead || review.warningsRead) && (!wanted.replace || review.replace);
}
