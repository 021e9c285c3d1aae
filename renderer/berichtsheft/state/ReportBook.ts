import { reportWeekForDay, type BerichtsheftEntry, type BerichtsheftReport } from '../../../bridge/berichtsheft';
import type { ClassSchedule } from '../../../bridge/plan';
import { scrollAppTo } from '../../kit/page/appScroller';
import { errorText } from '../../kit/texts/errorText';
import { fullPlanDayLabel } from '../../kit/texts/formats';
import { localDay } from '../../kit/texts/freshness';
import { translate } from '../../kit/texts/texts';
import type { ToastStore } from '../../kit/toastStore';
import type { OpenRequests } from '../../workspace/openRequests';
import { isEditable } from '../reportTexts';
import { emptiedLines } from '../rules/defaults';
import { isBlank, type ReportDraft } from '../rules/draft';
import {
  allDays,
  discarded,
  edited,
  editedWeek,
  emptyBook,
  filledWeek,
  isFillLocked,
  onNewDay,
  openWeek,
  ownChangesIn,
  readAgain,
  shownDay,
  withEntry,
  withoutProposals,
  type FillScope,
} from './bookState';
import { BookStore } from './BookStore';
import { ReportDownloads } from './ReportDownloads';
import { WeekSaving } from './WeekSaving';

/** What the window around the report book knows. */
interface Surroundings {
  readonly generation: number;
  readonly schedule: ClassSchedule | null | undefined;
  readonly onReadDays: (days: BerichtsheftReport['days']) => void;
}

type Wanted = NonNullable<OpenRequests['berichtsheft']>;

/** The day in which the cursor stands: what came in there now would get between the trainee's words. */
const dayBeingWritten = (): string | undefined =>
  document.activeElement?.closest<HTMLElement>('[data-report-day]')?.dataset['reportDay'];

/**
 * The report book as the window shows it: the list of weeks and the one that is open. A week's changes stay here until
 * the platform has kept them.
 */
export class ReportBook {
  readonly state = new BookStore(emptyBook(localDay(Date.now())));
  #around: Surroundings = { generation: 0, schedule: null, onReadDays: () => undefined };
  #active = false;
  /** Rises with every reading of the list: only the last one counts. */
  #listReading = 0;
  #weekReading = 0;
  #wanted: Wanted | null = null;
  #lastWanted = 0;
  #currentWeek: string | null = null;
  readonly #saving: WeekSaving;
  readonly #downloads: ReportDownloads;

  constructor(private readonly toasts: ToastStore) {
    const shared = { store: this.state, toasts, generation: () => this.#around.generation };
    this.#downloads = new ReportDownloads(shared);
    this.#saving = new WeekSaving({
      ...shared,
      onEntry: (entry) => this.#putEntry(entry),
      onReadDays: (days) => this.#around.onReadDays(days),
      onIdle: () => this.#openWanted(),
    });
  }

  get save(): WeekSaving['save'] {
    return this.#saving.save;
  }

  get submit(): WeekSaving['submit'] {
    return this.#saving.submit;
  }

  get downloadPdf(): ReportDownloads['downloadPdf'] {
    return this.#downloads.downloadPdf;
  }

  get downloadArchive(): ReportDownloads['downloadArchive'] {
    return this.#downloads.downloadArchive;
  }

  follow(around: Surroundings): void {
    this.#around = around;
  }

  /** Says whether the area is on screen. */
  setActive(active: boolean): void {
    this.#active = active;
    if (!active) return;
    this.followDay();
    this.#openWanted();
  }

  /**
   * Takes the new day, when there is one: the list has other weeks then. A list that could not be read, as when the
   * computer has just woken, is read as soon as that is possible.
   */
  readonly followDay = (): void => {
    if (!this.#active) return;
    const today = localDay(Date.now());
    const isNewDay = today !== this.state.get().today;
    if (isNewDay) this.state.set({ ...onNewDay(this.state.get(), today), isListStale: true });
    const { busy, isListStale, listing, refreshing, week } = this.state.get();
    if (isListStale && listing && !refreshing && !busy && (isNewDay || !week)) void this.#refreshList(true);
  };

  // The list

  readonly loadList = async (): Promise<void> => {
    const reading = ++this.#listReading;
    this.state.update({ listing: null, refreshing: false });
    const listing = await window.api.getBerichtsheft();
    if (reading !== this.#listReading) return;
    this.state.update({ listing, isListStale: false });
    this.#openWanted(true);
  };

  /** Whether the list shows this as the current week for the first time: it then leads there. */
  isFirstSight(currentWeek: string): boolean {
    const isFirst = this.#currentWeek !== currentWeek;
    this.#currentWeek = currentWeek;
    return isFirst;
  }

  /** Reads the list again while the known one stays. */
  async #refreshList(quietly = false): Promise<void> {
    const reading = ++this.#listReading;
    this.state.update({ refreshing: true });
    const listing = await window.api.getBerichtsheft();
    if (reading !== this.#listReading) return;
    this.state.update(
      listing.ok ? { refreshing: false, listing, isListStale: false } : { refreshing: false, isListStale: true },
    );
    if (!listing.ok) {
      // What is wanted may be in the list that could not be read.
      const isAwaited = this.#wanted !== null;
      this.#wanted = null;
      if (isAwaited || !quietly) {
        this.toasts.error(translate('berichtsheft.refreshFailed'), { detail: errorText(listing) });
      }
    }
    this.#openWanted(true);
  }

  /** Shows one week as it was read just now. A reading of the whole list that began before would undo that. */
  #putEntry(entry: BerichtsheftEntry): void {
    const { refreshing } = this.state.get();
    if (refreshing) this.#listReading++;
    this.state.set({ ...withEntry(this.state.get(), entry), refreshing: false, isListStale: refreshing });
  }

  // Opening and leaving a week

  readonly openReport = (entry: BerichtsheftEntry, day: string | null = null): void => {
    if (!entry.requestId) return;
    const cameFromList = this.state.get().week === null;
    this.state.update({
      week: openWeek(entry.requestId, ++this.#weekReading, day),
      focus: cameFromList ? 'heading' : null,
    });
    scrollAppTo({ top: 0 });
    void this.#loadWeek();
  };

  readonly closeReport = (): void => {
    const { isListStale } = this.state.get();
    this.state.update({ week: null, focus: 'heading', isListStale: false });
    scrollAppTo({ top: 0 });
    if (isListStale) void this.#refreshList();
  };

  /** Does what would lose the trainee's changes, once they have agreed to that. */
  readonly leave = (go: () => void): void => {
    if (ownChangesIn(this.state.get()) > 0) {
      this.state.update({ leaving: { go } });
      return;
    }
    this.#declineEmptied();
    go();
  };

  /** Whoever was ill and has cleared a day's proposals would find them there again: nothing of that is to be saved. */
  #declineEmptied(): void {
    const content = edited(this.state.get().week);
    const dates = content?.defaults ? emptiedLines(content.draft, content.defaults.applied) : [];
    if (dates.length > 0) void window.api.declineReportLines(dates, this.#around.generation);
  }

  readonly answerLeaving = (goes: boolean): void => {
    const { leaving } = this.state.get();
    this.state.update({ leaving: null });
    if (goes) leaving?.go();
  };

  readonly reloadWeek = (): void => {
    this.state.changeWeek((week) => readAgain(week, ++this.#weekReading));
    void this.#loadWeek();
  };

  async #loadWeek(): Promise<void> {
    const { week } = this.state.get();
    if (!week) return;
    const answer = await window.api.getBerichtsheftReport(week.requestId);
    if (!this.state.isOpen(week)) return;
    if (!answer.ok) {
      this.state.changeWeek(() => ({ content: answer }));
      // It may have been handed in elsewhere.
      this.state.update({ isListStale: true });
      return;
    }
    const { schedule, onReadDays } = this.#around;
    const content = editedWeek(answer.data, schedule);
    onReadDays(answer.data.days);
    this.state.changeWeek(({ requestedDay }) => {
      if (requestedDay === null || content.draft.days.some(({ date }) => date === requestedDay)) return { content };
      this.#sayDayMissing(requestedDay);
      return { content, requestedDay: null, chosenDay: allDays };
    });
    await this.#fillFromClass(true, content.draft);
  }

  // What elsewhere in the window asks to open

  openFromElsewhere(request: OpenRequests['berichtsheft']): void {
    if (!request || request.id === this.#lastWanted) return;
    this.#lastWanted = request.id;
    this.#wanted = request;
    this.#openWanted();
  }

  /**
   * Opens what was asked for as soon as that is possible; the wish waits for the list and for a save that runs. What is
   * missing in a list from before is looked for in a new one.
   */
  #openWanted(isListNew = false): void {
    const wanted = this.#wanted;
    if (!wanted || !this.#active) return;
    const { listing, busy, week, refreshing } = this.state.get();
    const date = 'date' in wanted ? wanted.date : null;
    if (!listing?.ok || busy) {
      if (date !== null && !week) this.state.update({ focus: 'heading' });
      return;
    }
    const { entries } = listing.data;
    const target =
      'date' in wanted
        ? reportWeekForDay(entries, wanted.date)
        : entries.find((entry) => entry.requestId === wanted.requestId && isEditable(entry));
    if (!target && !isListNew) {
      if (!refreshing) void this.#refreshList(true);
      return;
    }
    this.#wanted = null;
    if (target && isEditable(target)) {
      if (target.requestId === week?.requestId) this.#showDay(date);
      else {
        this.leave(() => {
          this.openReport(target, date);
          this.state.update({ focus: 'heading' });
        });
      }
    } else if (date !== null) this.#sayClosed(date, target);
  }

  /** The wanted week is open already. */
  #showDay(date: string | null): void {
    const content = edited(this.state.get().week);
    if (date !== null && content && !content.draft.days.some((day) => day.date === date)) {
      this.#sayDayMissing(date);
      this.state.update({ focus: 'heading' });
      return;
    }
    if (date !== null) this.state.changeWeek(() => ({ requestedDay: date, chosenDay: date, fillScope: 'day' }));
    if (date === null || !content) this.state.update({ focus: 'heading' });
  }

  #sayDayMissing(day: string): void {
    this.toasts.info(translate('berichtsheft.requestedDayMissing', { date: fullPlanDayLabel(day) }));
  }

  /** The wanted day has no week that can be edited. */
  #sayClosed(day: string, week: BerichtsheftEntry | undefined): void {
    const date = fullPlanDayLabel(day);
    if (!week?.requestId) {
      this.toasts.info(translate('berichtsheft.requestedWeekMissing', { date }));
      this.state.update({ focus: 'heading' });
      return;
    }
    const row = week.requestId;
    this.leave(() => {
      if (this.state.get().week) this.closeReport();
      this.state.update({ focus: { row } });
      this.toasts.info(translate('berichtsheft.requestedWeekReadOnly', { date }));
    });
  }

  readonly focused = (): void => this.state.update({ focus: null });
  readonly dayFocused = (): void => this.state.changeWeek(() => ({ requestedDay: null }));

  // Editing

  readonly edit: BookStore['edit'] = (change) => this.state.edit(change);

  readonly write = (fields: Partial<ReportDraft>): void =>
    this.edit((content) => ({ ...content, draft: { ...content.draft, ...fields } }));

  readonly chooseDay = (chosenDay: string): void => this.state.changeWeek(() => ({ chosenDay }));

  /** Takes the trainee's changes back. After a save that failed, only the platform knows what that leads to. */
  readonly discard = (): void => this.leave(() => void this.#discard());

  async #discard(): Promise<void> {
    const { week } = this.state.get();
    if (week && edited(week)?.sent) {
      const { phase } = week.submission;
      // What was handed in has no form any more that could be read.
      const found =
        phase === 'submitted' ? 'arrived' : phase === 'unconfirmed' ? await this.#saving.lookUp(week) : 'open';
      if (found === 'open') this.reloadWeek();
      if (found !== 'arrived') return;
    }
    this.edit(discarded);
    this.state.changeWeek(() => ({ fillOutcome: null }));
  }

  /** Looks whether a submission that was not confirmed has arrived. Nothing is sent again. */
  readonly verifySubmission = async (): Promise<void> => {
    const { week } = this.state.get();
    if (week) await this.#saving.lookUp(week);
  };

  // The class's proposals

  readonly chooseFillScope = (fillScope: FillScope): void => this.state.changeWeek(() => ({ fillScope }));

  /** Fills the chosen day or the whole week, also where the trainee had declined proposals. */
  readonly fill = (): void => {
    const state = this.state.get();
    const content = edited(state.week);
    if (!state.week || state.week.filling || !content) return;
    const day = state.week.fillScope === 'day' ? shownDay(state) : undefined;
    void this.#fillFromClass(false, content.draft, day);
  };

  async #fillFromClass(unasked: boolean, { days }: ReportDraft, only?: string): Promise<void> {
    const { week } = this.state.get();
    if (!week) return;
    this.state.changeWeek(() => (unasked ? { proposals: null } : { filling: true }));
    const dates = only === undefined ? days.map(({ date }) => date) : [only];
    const answer = await window.api.getReportFillSources(week.requestId, dates, this.#around.generation);
    if (!this.state.isOpen(week)) return;
    if (!unasked) this.state.changeWeek(() => ({ filling: false }));
    if (!answer.ok) {
      this.state.changeWeek(() => ({ proposals: { available: false, failure: answer } }));
      if (!unasked) this.toasts.error(translate('berichtsheft.fill.failed'), { detail: errorText(answer) });
      return;
    }
    const { available } = answer.data;
    this.state.changeWeek((now) => {
      const content = edited(now);
      // What is being saved, or was handed in, stays as it was sent.
      if (!content || isFillLocked(this.state.get())) return { proposals: { available } };
      const filled = filledWeek(content, answer.data, { unasked, writing: dayBeingWritten() });
      const shown = filled.outcome.days.filter(({ date }) => only === undefined || date === only);
      return {
        proposals: { available },
        content: filled.content,
        ...(!unasked && { fillOutcome: { ...filled.outcome, days: shown } }),
      };
    });
  }

  /** Takes a day's proposals out. Once nothing is left there, they don't come back by themselves. */
  readonly dropProposals = (date: string): void => {
    this.edit((content) => withoutProposals(content, date));
    const day = edited(this.state.get().week)?.draft.days.find((each) => each.date === date);
    if (day?.lines.every(isBlank)) void window.api.declineReportLines([date], this.#around.generation);
  };
}
