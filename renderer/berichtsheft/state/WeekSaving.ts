import type { IpcFailure, IpcResult } from '../../../bridge';
import { reportDifferences, type BerichtsheftEntry, type BerichtsheftReport } from '../../../bridge/berichtsheft';
import { errorText } from '../../kit/texts/errorText';
import { translate } from '../../kit/texts/texts';
import type { ToastStore } from '../../kit/toastStore';
import { dayNames, isEditable, statusText, weekLabel } from '../reportTexts';
import { daysLeftEmpty } from '../rules/defaults';
import { diffOf, type ReportDraft } from '../rules/draft';
import {
  allDays,
  asSeen,
  comparedWith,
  edited,
  factsOf,
  openEntry,
  ownChangesIn,
  savedWeek,
  submissionConfirmed,
  type BookState,
  type EditedWeek,
  type Notice,
  type OpenWeek,
} from './bookState';
import type { BookStore } from './BookStore';

interface Options {
  readonly store: BookStore;
  readonly toasts: ToastStore;
  readonly generation: () => number;
  /** The platform shows a week like this now. */
  readonly onEntry: (entry: BerichtsheftEntry) => void;
  readonly onReadDays: (days: BerichtsheftReport['days']) => void;
  /** Nothing is saved or handed in any more. */
  readonly onIdle: () => void;
}

/** Another week than the one that was to be handed in. */
const changedElsewhere: IpcFailure = { ok: false, code: 'refused', reason: 'report-changed', error: '' };

/**
 * Saves the open week and hands it in, one at a time. What is handed in is what was on screen when the trainee agreed:
 * where the platform has something else, nothing is sent, and they see that first. Nothing is handed in twice by itself.
 */
export class WeekSaving {
  constructor(private readonly options: Options) {}

  /** Answers whether nothing is left to save. */
  readonly save = async (): Promise<boolean> => {
    const { store } = this.options;
    const { busy, week } = store.get();
    const content = edited(week);
    if (busy) return false;
    if (!week || !content || factsOf(content).unsaved === 0) return true;
    return this.#during('save', async () => {
      const isSaved = await this.#saveChanges(week, content);
      // Writing goes on meanwhile.
      return isSaved && ownChangesIn(store.get()) === 0;
    });
  };

  /** With a draft that is to be handed in, saves only where the platform has nothing that is not in it. */
  async #saveChanges(week: OpenWeek, content: EditedWeek, agreed?: ReportDraft): Promise<boolean> {
    const { store, toasts, onReadDays } = this.options;
    const label = store.label();
    const text = translate('berichtsheft.savingWeek', { week: label });
    const detail = translate('berichtsheft.savingDetail');
    const toast = toasts.progress(text, { detail });
    store.changeWeek(() => ({ notice: { tone: 'progress', text, detail } }), week);
    const { answer, draft } = await this.#send(week, content, agreed);
    // A save that failed may have found the week handed in elsewhere.
    store.update({ isListStale: true });
    if (!answer.ok && agreed && answer.reason === 'report-changed') {
      await this.#showNewer(week, toast, agreed, answer);
      return false;
    }
    if (!answer.ok) {
      this.#say(week, toast, {
        tone: 'error',
        text: translate('berichtsheft.saveFailed', { week: label }),
        detail: errorText(answer),
      });
      return false;
    }
    store.takeOver((now) => savedWeek(now, draft, answer.data), week);
    onReadDays(answer.data.days);
    // The platform may have a "?" where an emoji was: the week shows that now, and not everything was taken over.
    const isAsSent = !reportDifferences(draft, answer.data);
    this.#say(week, toast, {
      tone: 'success',
      text: translate('berichtsheft.saved', { week: label }),
      detail: isAsSent ? translate('berichtsheft.savedDetail', { count: factsOf(content).unsaved }) : undefined,
    });
    return true;
  }

  /** Sends what the platform does not have yet. Answers with that draft, and the week as the platform has it then. */
  async #send(
    week: OpenWeek,
    content: EditedWeek,
    agreed?: ReportDraft,
  ): Promise<{ readonly answer: IpcResult<BerichtsheftReport>; readonly draft: ReportDraft }> {
    const { store, generation } = this.options;
    // After a save that failed, no difference from what was known does not mean that the platform has it.
    const found = content.sent && (await window.api.getBerichtsheftReport(week.requestId));
    if (found && !found.ok) return { answer: found, draft: content.draft };
    const { saved, draft, defaults, typedHours } = found ? comparedWith(content, found.data) : content;
    if (agreed && reportDifferences(agreed, draft)) return { answer: changedElsewhere, draft: content.draft };
    if (found) store.takeOver((now) => comparedWith(now, found.data), week);
    const leftEmpty = daysLeftEmpty(content.saved, draft, {
      applied: defaults?.applied,
      typedHours,
      today: store.get().today,
    });
    const { changes, count } = diffOf(saved, draft);
    if (found && count === 0) {
      if (leftEmpty.length > 0) void window.api.declineReportLines(leftEmpty, generation());
      return { answer: found, draft };
    }
    // It may have what was there before the failed save, or what left with it. Whoever was told of more has seen that.
    const known = content.sent && !content.warned ? [content.saved, content.sent] : [saved];
    const expected = known.map((each) => diffOf(draft, each).changes);
    const seen = agreed && saved;
    const answer = await window.api.saveBerichtsheftReport(week.requestId, changes, leftEmpty, expected, seen);
    if (!answer.ok) store.edit((now) => ({ ...now, sent: draft, warned: answer.reason === 'not-kept' }), week);
    return { answer, draft };
  }

  /** Hands the week in as it is on screen, after saving what is not saved yet. */
  readonly submit = async (): Promise<void> => {
    const { store } = this.options;
    const state = store.get();
    const { week } = state;
    const content = edited(week);
    if (!week || !content || state.busy) return;
    const before = openEntry(state)?.statusLabel ?? '';
    // What has changed behind the question or another day, nobody has agreed to.
    const agreed = asSeen(state, state.asking ?? content.draft);
    await this.#during('submit', async () => {
      // What has arrived after all is not handed in twice, and did not fail either. It may have, where nobody can look.
      if (week.submission.phase === 'unconfirmed' && (await this.lookUp(week)) !== 'open') return;
      store.changeWeek(() => ({ submission: { phase: 'submitting' } }), week);
      const isSaved = factsOf(content).unsaved === 0 || (await this.#saveChanges(week, content, agreed));
      if (isSaved) await this.#submit(week, agreed, before);
      else store.changeWeek(() => ({ submission: { phase: 'idle' } }), week);
    });
  };

  async #submit(week: OpenWeek, agreed: ReportDraft, before: string): Promise<void> {
    const { store, toasts, onEntry } = this.options;
    const label = store.label();
    const text = translate('berichtsheft.submittingWeek', { week: label });
    const toast = toasts.progress(text);
    const detail = translate('berichtsheft.progress.submitHint');
    store.changeWeek(() => ({ notice: { tone: 'progress', text, detail } }), week);
    const answer = await window.api.submitBerichtsheftReport(week.requestId, {}, agreed);
    // Whoever closes the week now sees in the list what has become of it.
    if (!answer.ok) store.update({ isListStale: true });
    if (answer.ok) {
      const status = statusText(answer.data, translate);
      onEntry(answer.data);
      store.changeWeek(() => ({ submission: { phase: 'submitted', status } }), week);
      this.#say(week, toast, {
        tone: 'success',
        text: translate('berichtsheft.submittedWeek', { week: label }),
        detail: translate('berichtsheft.submittedDetail', { status }),
      });
    } else if (answer.reason === 'unconfirmed') {
      const submission = { phase: 'unconfirmed', before, checking: false, checked: false, isOpen: false } as const;
      store.changeWeek(() => ({ submission }), week);
      this.#say(week, toast, {
        tone: 'warn',
        text: translate('berichtsheft.submitUnconfirmedTitle', { week: label }),
        detail: translate('berichtsheft.submitUnconfirmed'),
      });
    } else if (answer.reason === 'report-changed') {
      await this.#showNewer(week, toast, agreed, answer);
      store.changeWeek(() => ({ submission: { phase: 'idle' } }), week);
    } else {
      store.changeWeek(() => ({ submission: { phase: 'failed' } }), week);
      this.#say(week, toast, {
        tone: 'error',
        text: translate('berichtsheft.submitFailed', { week: label }),
        detail: errorText(answer),
      });
    }
  }

  /**
   * Nothing was handed in, since the week was written elsewhere after the trainee had read it: shows it as it is now, and
   * says where to look. What they have changed here stays.
   */
  async #showNewer(week: OpenWeek, toast: string, agreed: ReportDraft, failure: IpcFailure): Promise<void> {
    const { store, onReadDays } = this.options;
    const text = translate('berichtsheft.submitFailed', { week: store.label() });
    const before = edited(store.get().week);
    const found = await window.api.getBerichtsheftReport(week.requestId);
    if (!before || !found.ok) {
      this.#say(week, toast, { tone: 'warn', text, detail: errorText(failure) });
      return;
    }
    const now = comparedWith(before, found.data);
    store.edit(() => now, week);
    onReadDays(found.data.days);
    // Where both have written, the trainee's text is still on screen.
    const newer = [reportDifferences(before.saved, found.data), reportDifferences(agreed, now.draft)];
    const days = [...new Set(newer.flatMap((places) => places?.days ?? []))].sort();
    const fields = [...new Set(newer.flatMap((places) => places?.fields ?? []))];
    const places = [...days.map((day) => dayNames([day])), ...fields.map((name) => translate(`berichtsheft.${name}`))];
    const [day] = days;
    if (day !== undefined) store.changeWeek(() => ({ chosenDay: days.length === 1 ? day : allDays }), week);
    const detail = translate('berichtsheft.changedElsewhere', { places: places.join(', ') });
    this.#say(week, toast, { tone: 'warn', text, detail });
  }

  /** Looks whether a submission that was not confirmed has arrived, or can be made again. Nothing is sent. */
  async lookUp(week: OpenWeek): Promise<'arrived' | 'open' | 'unknown'> {
    const { store, onEntry } = this.options;
    const { submission } = week;
    if (submission.phase !== 'unconfirmed' || submission.checking) return 'unknown';
    store.changeWeek(() => ({ submission: { ...submission, checking: true } }), week);
    const answer = await window.api.getBerichtsheft();
    if (!store.isOpen(week)) return 'unknown';
    const entry = answer.ok ? answer.data.entries.find(({ requestId }) => requestId === week.requestId) : undefined;
    const isOpen = entry !== undefined && isEditable(entry);
    if (!submissionConfirmed(submission.before, entry)) {
      const told = { ...submission, checked: true, isOpen: answer.ok ? isOpen : submission.isOpen };
      store.changeWeek(() => ({ submission: told }), week);
      return isOpen ? 'open' : 'unknown';
    }
    onEntry(entry);
    const content = edited(store.get().week);
    const isNewer = content !== null && factsOf(content).unsaved > 0;
    const notice: Notice = {
      tone: 'success',
      text: translate('berichtsheft.submittedWeek', { week: weekLabel(entry, translate) }),
      // It may have come late, and writing have gone on.
      detail: translate(isNewer ? 'berichtsheft.progress.verifiedEarlier' : 'berichtsheft.progress.verifiedDetail'),
    };
    const status = statusText(entry, translate);
    store.changeWeek(() => ({ notice, submission: { phase: 'submitted', status } }), week);
    return 'arrived';
  }

  async #during<Result>(busy: NonNullable<BookState['busy']>, work: () => Promise<Result>): Promise<Result> {
    const { store, onIdle } = this.options;
    store.update({ busy });
    try {
      return await work();
    } finally {
      store.update({ busy: null });
      onIdle();
    }
  }

  /** Says in the week what the toast says. */
  #say(week: OpenWeek, toast: string, notice: Notice): void {
    const { store, toasts } = this.options;
    const { tone, text, detail } = notice;
    toasts.update(toast, { tone: tone === 'warn' ? 'info' : tone, text, detail });
    store.changeWeek(() => ({ notice }), week);
  }
}
