import type { IpcResult } from '../../../bridge';
import {
  reportWeekForDay,
  type BerichtsheftEntry,
  type BerichtsheftReport,
  type SavedReportFile,
} from '../../../bridge/berichtsheft';
import type { ClassSchedule } from '../../../bridge/plan';
import { scrollAppTo } from '../../kit/page/appScroller';
import { errorText } from '../../kit/texts/errorText';
import { fullPlanDayLabel } from '../../kit/texts/formats';
import { translate } from '../../kit/texts/texts';
import type { ToastStore } from '../../kit/toastStore';
import { Watched } from '../../kit/watched';
import type { OpenRequests } from '../../workspace/openRequests';
import { isEditable, statusText, weekLabel } from '../reportTexts';
import { emptiedLines } from '../rules/defaults';
import { isBlank, type ReportDiff, type ReportDraft } from '../rules/draft';
import {
  allDays,
  discarded,
  edited,
  editedWeek,
  emptyBook,
  factsOf,
  filledWeek,
  openEntry,
  openWeek,
  ownChangesIn,
  readAgain,
  savedWeek,
  shownDay,
  submissionConfirmed,
  withEntry,
  withoutProposals,
  type BookState,
  type EditedWeek,
  type FillScope,
  type Notice,
  type OpenWeek,
} from './bookState';

/** What the window around the report book knows. */
interface Surroundings {
  readonly generation: number;
  readonly schedule: ClassSchedule | null | undefined;
  readonly onReadDays: (days: BerichtsheftReport['days']) => void;
}

type Wanted = NonNullable<OpenRequests['berichtsheft']>;

/** The day where this computer is. */
function localToday(now = new Date()): string {
  const two = (number: number): string => String(number).padStart(2, '0');
  return [now.getFullYear(), two(now.getMonth() + 1), two(now.getDate())].join('-');
}

const archive = 'archive';

/**
 * The report book as the window shows it: the list of weeks and the one that is open. A week's changes stay here until
 * the platform has kept them. One save or submission runs at a time, and nothing is handed in twice by itself.
 */
export class ReportBook {
  readonly state = new Watched<BookState>(emptyBook(localToday()));
  #around: Surroundings = { generation: 0, schedule: null, onReadDays: () => undefined };
  #active = false;
  /** Rises with every reading of the list: only the last one counts. */
  #listReading = 0;
  #weekReading = 0;
  #wanted: Wanted | null = null;
  #lastWanted = 0;
  #currentWeek: string | null = null;

  constructor(private readonly toasts: ToastStore) {}

  follow(around: Surroundings): void {
    this.#around = around;
  }

  /** Says whether the area is on screen. */
  setActive(active: boolean): void {
    this.#active = active;
    if (!active) return;
    this.#update({ today: localToday() });
    this.#openWanted();
  }

  // The list

  readonly loadList = async (): Promise<void> => {
    const reading = ++this.#listReading;
    this.#update({ listing: null, refreshing: false });
    const listing = await window.api.getBerichtsheft();
    if (reading !== this.#listReading) return;
    this.#update({ listing, isListStale: false });
    this.#openWanted();
  };

  /** Whether the list shows this as the current week for the first time: it then leads there. */
  isFirstSight(currentWeek: string): boolean {
    const isFirst = this.#currentWeek !== currentWeek;
    this.#currentWeek = currentWeek;
    return isFirst;
  }

  /** Reads the list again while the known one stays. */
  async #refreshList(): Promise<void> {
    const reading = ++this.#listReading;
    this.#update({ refreshing: true });
    const listing = await window.api.getBerichtsheft();
    if (reading !== this.#listReading) return;
    this.#update({ refreshing: false });
    if (listing.ok) this.#update({ listing });
    else this.toasts.error(translate('berichtsheft.refreshFailed'), { detail: errorText(listing) });
    this.#openWanted();
  }

  readonly downloadPdf = async (entry: BerichtsheftEntry): Promise<void> => {
    const { requestId } = entry;
    if (!requestId) return;
    const week = weekLabel(entry, translate);
    await this.#download(requestId, {
      running: translate('berichtsheft.pdfDownloading', { week }),
      failed: translate('berichtsheft.pdfFailed', { week }),
      request: () => window.api.downloadBerichtsheftReport(requestId, this.#around.generation),
    });
  };

  readonly downloadArchive = (): Promise<void> =>
    this.#download(archive, {
      running: translate('berichtsheft.archiveDownloading'),
      failed: translate('berichtsheft.archiveFailed'),
      request: () => window.api.downloadBerichtsheftArchive(this.#around.generation),
    });

  async #download(
    what: string,
    texts: {
      readonly running: string;
      readonly failed: string;
      readonly request: () => Promise<IpcResult<SavedReportFile | null>>;
    },
  ): Promise<void> {
    if (this.state.get().downloading !== null) return;
    this.#update({ downloading: what });
    const toast = this.toasts.progress(texts.running);
    const answer = await texts.request();
    this.#update({ downloading: null });
    if (!answer.ok) {
      this.toasts.update(toast, { tone: 'error', text: texts.failed, detail: errorText(answer) });
    } else if (!answer.data) {
      this.toasts.dismiss(toast);
    } else {
      const { fileName, filePath } = answer.data;
      const text = translate('berichtsheft.fileSaved', { name: fileName });
      this.toasts.update(toast, { tone: 'success', text, detail: filePath });
    }
  }

  // Opening and leaving a week

  readonly openReport = (entry: BerichtsheftEntry, day: string | null = null): void => {
    if (!entry.requestId) return;
    const cameFromList = this.state.get().week === null;
    this.#update({
      week: openWeek(entry.requestId, ++this.#weekReading, day),
      focus: cameFromList ? 'heading' : null,
    });
    scrollAppTo({ top: 0 });
    void this.#loadWeek();
  };

  readonly closeReport = (): void => {
    const { isListStale } = this.state.get();
    this.#update({ week: null, focus: 'heading', isListStale: false });
    scrollAppTo({ top: 0 });
    if (isListStale) void this.#refreshList();
  };

  /** Does what would lose the trainee's changes, once they have agreed to that. */
  readonly leave = (go: () => void): void => {
    if (ownChangesIn(this.state.get()) > 0) this.#update({ leaving: { go } });
    else go();
  };

  readonly answerLeaving = (goes: boolean): void => {
    const { leaving } = this.state.get();
    this.#update({ leaving: null });
    if (goes) leaving?.go();
  };

  readonly reloadWeek = (): void => {
    this.#changeWeek((week) => readAgain(week, ++this.#weekReading));
    void this.#loadWeek();
  };

  async #loadWeek(): Promise<void> {
    const { week } = this.state.get();
    if (!week) return;
    const answer = await window.api.getBerichtsheftReport(week.requestId);
    if (!this.#isOpen(week)) return;
    if (!answer.ok) {
      this.#changeWeek(() => ({ content: answer }));
      return;
    }
    const { schedule, onReadDays } = this.#around;
    const content = editedWeek(answer.data, schedule);
    onReadDays(answer.data.days);
    this.#changeWeek(({ requestedDay }) => {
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

  /** Opens what was asked for as soon as that is possible; the wish waits for the list and for a save that runs. */
  #openWanted(): void {
    const wanted = this.#wanted;
    if (!wanted || !this.#active) return;
    const { listing, busy, week } = this.state.get();
    const date = 'date' in wanted ? wanted.date : null;
    if (!listing?.ok || busy) {
      if (date !== null && !week) this.#update({ focus: 'heading' });
      return;
    }
    this.#wanted = null;
    const { entries } = listing.data;
    const target =
      'date' in wanted
        ? reportWeekForDay(entries, wanted.date)
        : entries.find((entry) => entry.requestId === wanted.requestId && isEditable(entry));
    if (target && isEditable(target)) {
      if (target.requestId === week?.requestId) this.#showDay(date);
      else {
        this.leave(() => {
          this.openReport(target, date);
          this.#update({ focus: 'heading' });
        });
      }
    } else if (date !== null) this.#sayClosed(date, target);
  }

  /** The wanted week is open already. */
  #showDay(date: string | null): void {
    const content = edited(this.state.get().week);
    if (date !== null && content && !content.draft.days.some((day) => day.date === date)) {
      this.#sayDayMissing(date);
      this.#update({ focus: 'heading' });
      return;
    }
    if (date !== null) this.#changeWeek(() => ({ requestedDay: date, chosenDay: date, fillScope: 'day' }));
    if (date === null || !content) this.#update({ focus: 'heading' });
  }

  #sayDayMissing(day: string): void {
    this.toasts.info(translate('berichtsheft.requestedDayMissing', { date: fullPlanDayLabel(day) }));
  }

  /** The wanted day has no week that can be edited. */
  #sayClosed(day: string, week: BerichtsheftEntry | undefined): void {
    const date = fullPlanDayLabel(day);
    if (!week?.requestId) {
      this.toasts.info(translate('berichtsheft.requestedWeekMissing', { date }));
      this.#update({ focus: 'heading' });
      return;
    }
    const row = week.requestId;
    this.leave(() => {
      if (this.state.get().week) this.closeReport();
      this.#update({ focus: { row } });
      this.toasts.info(translate('berichtsheft.requestedWeekReadOnly', { date }));
    });
  }

  readonly focused = (): void => this.#update({ focus: null });
  readonly dayFocused = (): void => this.#changeWeek(() => ({ requestedDay: null }));

  // Editing

  readonly edit = (change: (content: EditedWeek) => EditedWeek): void =>
    this.#changeWeek((week) => {
      const content = edited(week);
      return content ? { content: change(content) } : {};
    });

  readonly write = (fields: Partial<ReportDraft>): void =>
    this.edit((content) => ({ ...content, draft: { ...content.draft, ...fields } }));

  readonly chooseDay = (chosenDay: string): void => this.#changeWeek(() => ({ chosenDay }));

  readonly discard = (): void =>
    this.leave(() => {
      this.edit(discarded);
      this.#changeWeek(() => ({ fillOutcome: null }));
    });

  // The class's proposals

  readonly chooseFillScope = (fillScope: FillScope): void => this.#changeWeek(() => ({ fillScope }));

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
    this.#changeWeek(() => (unasked ? { proposals: null } : { filling: true }));
    const dates = only === undefined ? days.map(({ date }) => date) : [only];
    const answer = await window.api.getReportFillSources(week.requestId, dates, this.#around.generation);
    if (!this.#isOpen(week)) return;
    if (!unasked) this.#changeWeek(() => ({ filling: false }));
    if (!answer.ok) {
      this.#changeWeek(() => ({ proposals: { available: false, failure: answer } }));
      if (!unasked) this.toasts.error(translate('berichtsheft.fill.failed'), { detail: errorText(answer) });
      return;
    }
    const { available } = answer.data;
    this.#changeWeek((now) => {
      const content = edited(now);
      // What is being saved stays as it was sent.
      if (!content || this.state.get().busy) return { proposals: { available } };
      const filled = filledWeek(content, answer.data, unasked);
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

  // Saving and handing in

  /** Answers whether nothing is left to save. */
  readonly save = async (): Promise<boolean> => {
    const { busy, week } = this.state.get();
    const content = edited(week);
    if (busy) return false;
    if (!week || !content) return true;
    const { diff } = factsOf(content);
    if (diff.count === 0) return true;
    this.#begin('save');
    try {
      return await this.#saveChanges(week, content, diff);
    } finally {
      this.#begin(null);
    }
  };

  async #saveChanges(week: OpenWeek, content: EditedWeek, diff: ReportDiff): Promise<boolean> {
    const label = this.label();
    const text = translate('berichtsheft.savingWeek', { week: label });
    const detail = translate('berichtsheft.savingDetail');
    const toast = this.toasts.progress(text, { detail });
    this.#changeWeek(() => ({ saveFailed: false, notice: { tone: 'progress', text, detail } }));
    const emptied = content.defaults ? emptiedLines(content.draft, content.defaults.applied) : [];
    const answer = await window.api.saveBerichtsheftReport(
      week.requestId,
      diff.changes,
      ...(emptied.length > 0 ? [emptied] : []),
    );
    if (!answer.ok) {
      this.#changeWeek(() => ({ saveFailed: true }), week);
      this.#say(week, toast, {
        tone: 'error',
        text: translate('berichtsheft.saveFailed', { week: label }),
        detail: errorText(answer),
      });
      return false;
    }
    this.#changeWeek(() => ({ content: savedWeek(content, answer.data) }), week);
    this.#update({ isListStale: true });
    this.#around.onReadDays(answer.data.days);
    this.#say(week, toast, {
      tone: 'success',
      text: translate('berichtsheft.saved', { week: label }),
      detail: translate('berichtsheft.savedDetail', { count: diff.count }),
    });
    return true;
  }

  /** Hands the week in, after saving what is not saved yet. */
  readonly submit = async (): Promise<void> => {
    const state = this.state.get();
    const { week } = state;
    const content = edited(week);
    if (!week || !content || state.busy) return;
    const before = openEntry(state)?.statusLabel ?? '';
    this.#begin('submit');
    try {
      // What has arrived after all is not handed in twice, and did not fail either.
      if (await this.#hasArrived(week)) return;
      this.#changeWeek(() => ({ submission: { phase: 'submitting' } }));
      const { diff } = factsOf(content);
      const isSaved = diff.count === 0 || (await this.#saveChanges(week, content, diff));
      if (isSaved) await this.#submit(week, before);
      else this.#changeWeek(() => ({ submission: { phase: 'idle' } }), week);
    } finally {
      this.#begin(null);
    }
  };

  async #submit(week: OpenWeek, before: string): Promise<void> {
    const label = this.label();
    const text = translate('berichtsheft.submittingWeek', { week: label });
    const toast = this.toasts.progress(text);
    const detail = translate('berichtsheft.progress.submitHint');
    this.#changeWeek(() => ({ notice: { tone: 'progress', text, detail } }), week);
    const answer = await window.api.submitBerichtsheftReport(week.requestId);
    if (answer.ok) {
      const status = statusText(answer.data, translate);
      this.state.set(withEntry(this.state.get(), answer.data));
      this.#changeWeek(() => ({ submission: { phase: 'submitted', status } }), week);
      this.#say(week, toast, {
        tone: 'success',
        text: translate('berichtsheft.submittedWeek', { week: label }),
        detail: translate('berichtsheft.submittedDetail', { status }),
      });
    } else if (answer.reason === 'unconfirmed') {
      // Whoever closes the week now sees in the list what has become of it.
      this.#update({ isListStale: true });
      this.#changeWeek(() => ({ submission: { phase: 'unconfirmed', before, checking: false, checked: false } }), week);
      this.#say(week, toast, {
        tone: 'warn',
        text: translate('berichtsheft.submitUnconfirmedTitle', { week: label }),
        detail: translate('berichtsheft.submitUnconfirmed'),
      });
    } else {
      this.#changeWeek(() => ({ submission: { phase: 'failed' } }), week);
      this.#say(week, toast, {
        tone: 'error',
        text: translate('berichtsheft.submitFailed', { week: label }),
        detail: errorText(answer),
      });
    }
  }

  /** Looks whether a submission that was not confirmed has arrived. Nothing is sent again. */
  readonly verifySubmission = async (): Promise<void> => {
    const { week } = this.state.get();
    if (week) await this.#hasArrived(week);
  };

  async #hasArrived(week: OpenWeek): Promise<boolean> {
    const { submission } = week;
    if (submission.phase !== 'unconfirmed' || submission.checking) return false;
    this.#changeWeek(() => ({ submission: { ...submission, checking: true } }));
    const answer = await window.api.getBerichtsheft();
    if (!this.#isOpen(week)) return false;
    const entry = answer.ok ? answer.data.entries.find(({ requestId }) => requestId === week.requestId) : undefined;
    if (!submissionConfirmed(submission.before, entry)) {
      this.#changeWeek(() => ({ submission: { ...submission, checked: true } }));
      return false;
    }
    this.state.set(withEntry(this.state.get(), entry));
    const notice: Notice = {
      tone: 'success',
      text: translate('berichtsheft.submittedWeek', { week: weekLabel(entry, translate) }),
      detail: translate('berichtsheft.progress.verifiedDetail'),
    };
    this.#changeWeek(() => ({ notice, submission: { phase: 'submitted', status: statusText(entry, translate) } }));
    return true;
  }

  /** The open week's name. */
  label(): string {
    return weekLabel(openEntry(this.state.get()), translate);
  }

  #begin(busy: BookState['busy']): void {
    this.#update({ busy });
    if (!busy) this.#openWanted();
  }

  /** Says in the week what the toast says. */
  #say(week: OpenWeek, toast: string, notice: Notice): void {
    const { tone, text, detail } = notice;
    this.toasts.update(toast, { tone: tone === 'warn' ? 'info' : tone, text, detail });
    this.#changeWeek(() => ({ notice }), week);
  }

  /** Whether this reading of a week is still the one on screen. */
  #isOpen({ reading }: OpenWeek): boolean {
    return this.state.get().week?.reading === reading;
  }

  #update(changes: Partial<BookState>): void {
    this.state.set({ ...this.state.get(), ...changes });
  }

  /** Changes the open week; what belongs to a certain one comes to nothing once another is open. */
  #changeWeek(change: (week: OpenWeek) => Partial<OpenWeek>, of?: OpenWeek): void {
    const { week } = this.state.get();
    if (week && (!of || this.#isOpen(of))) this.#update({ week: { ...week, ...change(week) } });
  }
}
