import type { IpcResult } from '../../../bridge';
import type { BerichtsheftEntry, BerichtsheftReport } from '../../../bridge/berichtsheft';
import { errorText } from '../../kit/texts/errorText';
import { translate } from '../../kit/texts/texts';
import type { ToastStore } from '../../kit/toastStore';
import { isEditable, statusText, weekLabel } from '../reportTexts';
import { daysLeftEmpty } from '../rules/defaults';
import { diffOf, type ReportDraft } from '../rules/draft';
import {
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

/**
 * Saves the open week and hands it in, one at a time. What is handed in is what is on screen: where nobody knows what
 * the platform has, that is read first. Nothing is handed in twice by itself.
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

  async #saveChanges(week: OpenWeek, content: EditedWeek): Promise<boolean> {
    const { store, toasts, onReadDays } = this.options;
    const label = store.label();
    const text = translate('berichtsheft.savingWeek', { week: label });
    const detail = translate('berichtsheft.savingDetail');
    const toast = toasts.progress(text, { detail });
    store.changeWeek(() => ({ notice: { tone: 'progress', text, detail } }), week);
    const { answer, draft } = await this.#send(week, content);
    // A save that failed may have found the week handed in elsewhere.
    store.update({ isListStale: true });
    if (!answer.ok) {
      this.#say(week, toast, {
        tone: 'error',
        text: translate('berichtsheft.saveFailed', { week: label }),
        detail: errorText(answer),
      });
      return false;
    }
    store.edit((now) => savedWeek(now, draft, answer.data), week);
    onReadDays(answer.data.days);
    this.#say(week, toast, {
      tone: 'success',
      text: translate('berichtsheft.saved', { week: label }),
      detail: translate('berichtsheft.savedDetail', { count: factsOf(content).unsaved }),
    });
    return true;
  }

  /** Sends what the platform does not have yet. Answers with that draft, and the week as the platform has it then. */
  async #send(
    week: OpenWeek,
    content: EditedWeek,
  ): Promise<{ readonly answer: IpcResult<BerichtsheftReport>; readonly draft: ReportDraft }> {
    const { store, generation } = this.options;
    // After a save that failed, no difference from what was known does not mean that the platform has it.
    const found = content.sent && (await window.api.getBerichtsheftReport(week.requestId));
    if (found && !found.ok) return { answer: found, draft: content.draft };
    const { saved, draft, defaults, daysOff } = found ? comparedWith(content, found.data) : content;
    if (found) store.edit((now) => comparedWith(now, found.data), week);
    const leftEmpty = daysLeftEmpty(content.saved, draft, {
      applied: defaults?.applied,
      daysOff,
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
    const answer = await window.api.saveBerichtsheftReport(week.requestId, changes, leftEmpty, expected);
    if (!answer.ok) store.edit((now) => ({ ...now, sent: draft, warned: answer.reason === 'not-kept' }), week);
    return { answer, draft };
  }

  /** Hands the week in, after saving what is not saved yet. */
  readonly submit = async (): Promise<void> => {
    const { store } = this.options;
    const state = store.get();
    const { week } = state;
    const content = edited(week);
    if (!week || !content || state.busy) return;
    const before = openEntry(state)?.statusLabel ?? '';
    await this.#during('submit', async () => {
      // What has arrived after all is not handed in twice, and did not fail either. It may have, where nobody can look.
      if (week.submission.phase === 'unconfirmed' && (await this.lookUp(week)) !== 'open') return;
      store.changeWeek(() => ({ submission: { phase: 'submitting' } }), week);
      const isSaved = factsOf(content).unsaved === 0 || (await this.#saveChanges(week, content));
      if (isSaved) await this.#submit(week, before);
      else store.changeWeek(() => ({ submission: { phase: 'idle' } }), week);
    });
  };

  async #submit(week: OpenWeek, before: string): Promise<void> {
    const { store, toasts, onEntry } = this.options;
    const label = store.label();
    const text = translate('berichtsheft.submittingWeek', { week: label });
    const toast = toasts.progress(text);
    const detail = translate('berichtsheft.progress.submitHint');
    store.changeWeek(() => ({ notice: { tone: 'progress', text, detail } }), week);
    const answer = await window.api.submitBerichtsheftReport(week.requestId);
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
      const submission = { phase: 'unconfirmed', before, checking: false, checked: false } as const;
      store.changeWeek(() => ({ submission }), week);
      this.#say(week, toast, {
        tone: 'warn',
        text: translate('berichtsheft.submitUnconfirmedTitle', { week: label }),
        detail: translate('berichtsheft.submitUnconfirmed'),
      });
    } else {
      store.changeWeek(() => ({ submission: { phase: 'failed' } }), week);
      this.#say(week, toast, {
        tone: 'error',
        text: translate('berichtsheft.submitFailed', { week: label }),
        detail: errorText(answer),
      });
    }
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
      store.changeWeek(() => ({ submission: { ...submission, checked: true } }), week);
      return isOpen ? 'open' : 'unknown';
    }
    onEntry(entry);
    const notice: Notice = {
      tone: 'success',
      text: translate('berichtsheft.submittedWeek', { week: weekLabel(entry, translate) }),
      detail: translate('berichtsheft.progress.verifiedDetail'),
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
