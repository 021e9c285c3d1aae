import type { IpcFailure, IpcResult } from '../../../bridge';
import {
  reportDifferences,
  type BerichtsheftEntry,
  type BerichtsheftListing,
  type BerichtsheftReport,
  type ReportFillSources,
  type ReportNumberHint,
} from '../../../bridge/berichtsheft';
import type { ClassSchedule } from '../../../bridge/plan';
import type { UnsavedWorkStatus } from '../../unsaved/unsavedWork';
import { contentCompleteness, type ReportCompleteness } from '../rules/completeness';
import {
  applyReportDefaults,
  internshipDays,
  mergeReportDefaults,
  reportDaysOff,
  standingDefaults,
  suggestReportSection,
  withReportDefaults,
  type AppliedValues,
  type DayOff,
  type SectionSuggestion,
} from '../rules/defaults';
import { afterSaving, chosen, diffOf, draftOf, isBlank, type DraftDay, type ReportDraft } from '../rules/draft';
import { fillReport, type ReportFillOutcome } from '../rules/fillReport';

/** What Tovilo put into a week by itself, and where it has that from. */
export interface ReportDefaults {
  readonly applied: AppliedValues;
  readonly number: ReportNumberHint | null;
  readonly section: SectionSuggestion | undefined;
}

/** A week as it was read, with the copy that the trainee edits. */
export interface EditedWeek {
  readonly report: BerichtsheftReport;
  readonly saved: ReportDraft;
  readonly draft: ReportDraft;
  /**
   * What left with a save that failed, else null. While it stands nobody knows what the platform has: this, what it had
   * before, or some of both.
   */
  readonly sent: ReportDraft | null;
  /** They were told then to look at what the platform has: who saves again means what is here. */
  readonly warned: boolean;
  /** Null once they were saved. */
  readonly defaults: ReportDefaults | null;
  /** The days into whose hours the trainee has typed: a 0 there is meant, and no field that nobody has filled yet. */
  readonly typedHours: ReadonlySet<string>;
  /** What the course plan says of these days. */
  readonly daysOff: readonly DayOff[];
  readonly hasInternship: boolean;
}

export interface Notice {
  readonly tone: 'progress' | 'success' | 'error' | 'warn';
  readonly text: string;
  readonly detail?: string | undefined;
}

export type FillScope = 'day' | 'week';

/** How far handing in the week has come. */
export type SubmitState =
  | { readonly phase: 'idle' | 'submitting' | 'failed' }
  | {
      readonly phase: 'unconfirmed';
      /** The status before the submission, which a confirmed one has changed. */
      readonly before: string;
      readonly checking: boolean;
      readonly checked: boolean;
      /** A look has shown that the week has not arrived and can still be written. */
      readonly isOpen: boolean;
    }
  | { readonly phase: 'submitted'; readonly status: string };

/** The week that is open. */
export interface OpenWeek {
  readonly requestId: string;
  /** Names this reading of the week: an answer that belongs to an earlier one comes too late. */
  readonly reading: number;
  /** Null while it is read. */
  readonly content: EditedWeek | IpcFailure | null;
  /** The day that was chosen; null until one was. */
  readonly chosenDay: string | null;
  /** A day that gets the focus as soon as it is there. */
  readonly requestedDay: string | null;
  /** Whether the class has proposals, or why nobody knows; null until it is known. */
  readonly proposals: { readonly available: boolean; readonly failure?: IpcFailure } | null;
  /** The trainee has asked for the proposals and waits for them. */
  readonly filling: boolean;
  readonly fillOutcome: ReportFillOutcome | null;
  readonly fillScope: FillScope;
  readonly submission: SubmitState;
  readonly notice: Notice | null;
}

/** A day that the platform has otherwise than the trainee has seen it, as with a "?" for an emoji. */
interface UnseenDay {
  readonly requestId: string;
  /** As they have seen it. */
  readonly day: DraftDay;
}

export interface BookState {
  /** "YYYY-MM-DD" where this computer is. */
  readonly today: string;
  /** Null while the list is read. */
  readonly listing: IpcResult<BerichtsheftListing> | null;
  /** The list is read again while the known one stays. */
  readonly refreshing: boolean;
  /** The listed weeks are older than a change that was made here. */
  readonly isListStale: boolean;
  readonly downloading: string | null;
  readonly busy: 'save' | 'submit' | null;
  /** Somebody is asked whether this is to be handed in: the week as it was on screen then. */
  readonly asking: ReportDraft | null;
  readonly week: OpenWeek | null;
  /** What the platform has changed on days that were not on screen since. */
  readonly unseen: readonly UnseenDay[];
  /** What gets the focus as soon as it is on screen: the page's heading, or the row of a week. */
  readonly focus: 'heading' | { readonly row: string } | null;
  /** Leaving the week would lose changes; this waits for the word to do so. */
  readonly leaving: { readonly go: () => void } | null;
}

/** As the chosen day it shows all of them. */
export const allDays = 'all';

export const emptyBook = (today: string): BookState => ({
  today,
  listing: null,
  refreshing: false,
  isListStale: false,
  downloading: null,
  busy: null,
  asking: null,
  week: null,
  unseen: [],
  focus: null,
  leaving: null,
});

export const entriesIn = ({ listing }: Pick<BookState, 'listing'>): readonly BerichtsheftEntry[] =>
  listing?.ok ? listing.data.entries : noEntries;
const noEntries: readonly BerichtsheftEntry[] = [];

/** The open week as the list has it. */
export const openEntry = (state: Pick<BookState, 'listing' | 'week'>): BerichtsheftEntry | undefined =>
  state.week ? entriesIn(state).find(({ requestId }) => requestId === state.week?.requestId) : undefined;

export const openWeek = (requestId: string, reading: number, day: string | null): OpenWeek => ({
  requestId,
  reading,
  content: null,
  chosenDay: day,
  requestedDay: day,
  proposals: null,
  filling: false,
  fillOutcome: null,
  fillScope: 'day',
  submission: { phase: 'idle' },
  notice: null,
});

/** The same week, to be read again. */
export const readAgain = (week: OpenWeek, reading: number): OpenWeek => ({
  ...week,
  reading,
  content: null,
  proposals: null,
  filling: false,
  fillOutcome: null,
  notice: null,
});

export const edited = (week: OpenWeek | null | undefined): EditedWeek | null =>
  week?.content && 'draft' in week.content ? week.content : null;

export const weekFailure = (week: OpenWeek | null): IpcFailure | null =>
  week?.content && !('draft' in week.content) ? week.content : null;

/** The week as it was read, with everything put in that is known before anyone writes. */
export function editedWeek(
  report: BerichtsheftReport & { readonly numberHint?: ReportNumberHint | null },
  schedule: ClassSchedule | null | undefined,
): EditedWeek {
  const saved = draftOf(report);
  const dates = saved.days.map(({ date }) => date);
  const number = report.numberHint ?? null;
  const section = suggestReportSection(schedule, dates);
  const daysOff = reportDaysOff(schedule, dates);
  const { maxLengths = {} } = report;
  const { fields, applied } = applyReportDefaults(saved, { number, section, daysOff, maxLengths });
  return {
    report,
    saved,
    draft: fields,
    sent: null,
    warned: false,
    defaults: { applied, number, section },
    typedHours: new Set(),
    daysOff,
    hasInternship: internshipDays(schedule, dates) > 0,
  };
}

/**
 * The week as it came back from being saved: nothing in it is a proposal any more, and what was written since it was
 * sent is still a change.
 */
export const savedWeek = (content: EditedWeek, sent: ReportDraft, report: BerichtsheftReport): EditedWeek => ({
  ...content,
  ...afterSaving(sent, content.draft, draftOf(report)),
  report,
  sent: null,
  defaults: null,
});

/**
 * The trainee's changes beside what the platform turned out to have. All else is as it is there: it may have been written
 * elsewhere, and a proposal gives way to that.
 */
export function comparedWith(content: EditedWeek, report: BerichtsheftReport): EditedWeek {
  const { saved, sent, draft, defaults } = content;
  const stored = draftOf(report);
  const proposed = (week: ReportDraft): ReportDraft => (defaults ? withReportDefaults(week, defaults.applied) : week);
  const [before, after] = [proposed(saved), proposed(stored)];
  const merged = chosen(stored, (of) => {
    const now = of(draft);
    // What left with the failed save and was taken back since is a change as well.
    if (sent && of(sent) !== now) return now;
    if (now === of(saved)) return of(stored);
    return now === of(before) ? of(after) : now;
  });
  return { ...content, report, saved: stored, draft: merged, sent: null, warned: false };
}

/** Takes the trainee's changes back; what Tovilo had put in stands again. */
export const discarded = (content: EditedWeek): EditedWeek => ({
  ...content,
  sent: null,
  draft: content.defaults ? withReportDefaults(content.saved, content.defaults.applied) : content.saved,
  typedHours: new Set(),
});

export const withDay = (content: EditedWeek, date: string, change: (day: DraftDay) => DraftDay): EditedWeek => ({
  ...content,
  draft: { ...content.draft, days: content.draft.days.map((day) => (day.date === date ? change(day) : day)) },
});

export const withLine = (content: EditedWeek, date: string, at: number, text: string): EditedWeek =>
  withDay(content, date, (day) => ({ ...day, lines: day.lines.with(at, text) }));

export const withHours = (content: EditedWeek, date: string, hours: string): EditedWeek => ({
  ...withDay(content, date, (day) => ({ ...day, hours })),
  typedHours: new Set([...content.typedHours, date]),
});

/** Whether the trainee has given a day its hours, which only in the saved week may be 0 because nobody has. */
function hasOwnHours({ saved, draft, defaults, typedHours }: EditedWeek, date: string): boolean {
  const [before, now] = [saved, draft].map(({ days }) => days.find((day) => day.date === date)?.hours);
  return typedHours.has(date) || (now !== before && now !== defaults?.applied.hours?.get(date));
}

/**
 * Puts the class's proposals into the draft as it is by now. Unasked, they keep out of the days that have the trainee's
 * own hours, and of the one that is being written.
 */
export function filledWeek(
  content: EditedWeek,
  sources: ReportFillSources,
  { unasked, writing }: { readonly unasked: boolean; readonly writing?: string | undefined },
): { readonly content: EditedWeek; readonly outcome: ReportFillOutcome } {
  const longest = new Map(content.report.days.map(({ date, maxLineLength }) => [date, maxLineLength]));
  const { maxLengths } = content.report;
  const days = sources.days.map((day) =>
    day.date === writing || hasOwnHours(content, day.date) ? { ...day, declined: true as const } : day,
  );
  const { report, outcome, put } = fillReport(
    content.draft,
    { ...sources, days },
    (date) => longest.get(date),
    unasked,
    maxLengths,
  );
  if (outcome.changes === 0) return { content, outcome };
  const defaults = content.defaults
    ? { ...content.defaults, applied: mergeReportDefaults(content.defaults.applied, put) }
    : { applied: put, number: null, section: undefined };
  return { content: { ...content, draft: report, defaults }, outcome };
}

/** Takes a day's proposals out again, and with the last line the hours that came with them. */
export function withoutProposals(content: EditedWeek, date: string): EditedWeek {
  const applied = content.defaults?.applied;
  const put = applied?.lines?.get(date);
  if (!put) return content;
  const savedHours = content.saved.days.find((day) => day.date === date)?.hours;
  return withDay(content, date, (day) => {
    const lines = day.lines.map((line, at) => (line === put[at] ? '' : line));
    const returnsHours = lines.every(isBlank) && day.hours === applied?.hours?.get(date);
    return { ...day, lines, hours: returnsHours ? (savedHours ?? day.hours) : day.hours };
  });
}

export interface WeekFacts {
  /** How many values are not known to be saved. */
  readonly unsaved: number;
  /** How many of them the trainee has changed. */
  readonly ownChanges: number;
  readonly completeness: ReportCompleteness;
}

const known = new WeakMap<EditedWeek, WeekFacts>();

/** What follows from a week's values; many parts of the screen ask for it with every letter. */
export function factsOf(content: EditedWeek): WeekFacts {
  const before = known.get(content);
  if (before) return before;
  const { saved, sent, draft, defaults, daysOff } = content;
  // Where a save came to an unknown end, the platform may have either.
  const changes = [saved, ...(sent ? [sent] : [])].map((before) => {
    const { count } = diffOf(before, draft);
    return { count, own: count - (defaults ? standingDefaults(before, draft, defaults.applied) : 0) };
  });
  const facts = {
    unsaved: Math.max(...changes.map(({ count }) => count)),
    ownChanges: Math.max(0, ...changes.map(({ own }) => own)),
    completeness: contentCompleteness(draft.days, daysOff),
  };
  known.set(content, facts);
  return facts;
}

export function ownChangesIn({ week }: Pick<BookState, 'week'>): number {
  const content = edited(week);
  return content ? factsOf(content).ownChanges : 0;
}

export type SaveState = 'saving' | 'submitting' | 'unsaved' | 'auto-pending' | 'all-saved';

export function saveStatusModel({ busy, week }: Pick<BookState, 'busy' | 'week'>): SaveState {
  if (busy) return busy === 'save' ? 'saving' : 'submitting';
  const content = edited(week);
  if (!content) return 'all-saved';
  const { unsaved, ownChanges } = factsOf(content);
  return ownChanges > 0 ? 'unsaved' : unsaved > 0 ? 'auto-pending' : 'all-saved';
}

export const hasSaveFailed = ({ busy, week }: Pick<BookState, 'busy' | 'week'>): boolean =>
  busy === null && Boolean(edited(week)?.sent);

/** Nobody knows yet whether the week has arrived: what is written now would not be in it. */
export const isInDoubt = ({ week }: Pick<BookState, 'week'>): boolean =>
  week?.submission.phase === 'unconfirmed' && !week.submission.isOpen;

/** What is handed in is what is on screen, then and afterwards. While the week is only saved, writing goes on. */
export const isLocked = (state: Pick<BookState, 'busy' | 'week'>): boolean =>
  state.busy === 'submit' || state.week?.submission.phase === 'submitted' || isInDoubt(state);

/**
 * Nothing is filled in, or taken out again, while a save is on its way, as it would come back as saved; nor behind the
 * question about handing in.
 */
export const isFillLocked = (state: Pick<BookState, 'asking' | 'busy' | 'week'>): boolean =>
  state.asking !== null || state.busy !== null || isLocked(state);

/** What signing out, quitting and updating are told. */
export function unsavedStatus(state: BookState, label: string): UnsavedWorkStatus {
  const changes = ownChangesIn(state);
  if (state.busy) return { state: 'saving', autosave: false, canSave: false, label };
  if (changes === 0) return { state: 'clean', autosave: false, canSave: false };
  const canSave = state.week?.submission.phase !== 'submitted';
  return { state: 'unsaved', autosave: false, canSave, label, changes };
}

/** The one day on screen; none while all are shown. */
export function dayShown(days: readonly { readonly date: string }[], chosen: string | null, today: string) {
  if (chosen === allDays) return undefined;
  return (days.find(({ date }) => date === chosen) ?? days.find(({ date }) => date === today) ?? days[0])?.date;
}

export const shownDay = ({ week, today }: Pick<BookState, 'week' | 'today'>): string | undefined =>
  dayShown(edited(week)?.draft.days ?? [], week?.chosenDay ?? null, today);

/** The open week as the platform turned out to have it. */
export function takenOver(state: BookState, content: EditedWeek): BookState {
  const { week } = state;
  const before = edited(week)?.draft;
  if (!week || !before) return state;
  const changed = reportDifferences(before, content.draft)?.days ?? [];
  const { requestId } = week;
  const days = before.days.filter(({ date }) => changed.includes(date)).map((day) => ({ requestId, day }));
  return { ...state, week: { ...week, content }, unseen: [...state.unseen, ...days] };
}

/** What is on screen counts as seen. */
export function withSeen(state: BookState): BookState {
  const { unseen, week } = state;
  if (unseen.length === 0 || !edited(week)) return state;
  const shown = shownDay(state);
  const isHidden = ({ requestId, day }: UnseenDay): boolean =>
    requestId !== week?.requestId || (shown !== undefined && day.date !== shown);
  return unseen.every(isHidden) ? state : { ...state, unseen: unseen.filter(isHidden) };
}

/** A draft of the open week with its days as the trainee has seen them. */
export const asSeen = ({ unseen, week }: Pick<BookState, 'unseen' | 'week'>, draft: ReportDraft): ReportDraft => ({
  ...draft,
  days: draft.days.map((now) => {
    const before = unseen.find(({ requestId, day }) => requestId === week?.requestId && day.date === now.date);
    return before?.day ?? now;
  }),
});

/** Whether the trainee has changed something on this day. */
function hasOwnChanges(content: EditedWeek, date: string): boolean {
  const only = ({ days }: ReportDraft): ReportDraft => ({
    ...content.saved,
    days: days.filter((day) => day.date === date),
  });
  const { saved, sent, draft } = content;
  const { ownChanges } = factsOf({ ...content, saved: only(saved), sent: sent && only(sent), draft: only(draft) });
  return ownChanges > 0;
}

/** The book on another day. Whoever was at the day before goes along, unless something there is not saved. */
export function onNewDay(state: BookState, today: string): BookState {
  const { week } = state;
  const content = edited(week);
  const shown = shownDay(state);
  if (!week || !content || shown === undefined) return { ...state, today };
  const goesAlong =
    shown === state.today && content.draft.days.some(({ date }) => date === today) && !hasOwnChanges(content, shown);
  return { ...state, today, week: { ...week, chosenDay: goesAlong ? today : shown } };
}

/** Whether the platform shows a submission that it did not confirm. */
export const submissionConfirmed = (before: string, entry: BerichtsheftEntry | undefined): entry is BerichtsheftEntry =>
  entry !== undefined && entry.statusLabel !== before && !entry.actions.submit;

/** The list with one week as it was read again. */
export const withEntry = (state: BookState, entry: BerichtsheftEntry): BookState =>
  state.listing?.ok
    ? {
        ...state,
        isListStale: false,
        listing: {
          ok: true,
          data: {
            ...state.listing.data,
            entries: state.listing.data.entries.map((each) => (each.requestId === entry.requestId ? entry : each)),
          },
        },
      }
    : state;
