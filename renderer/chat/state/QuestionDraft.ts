import type { TextKey } from '../../../texts';
import { translate } from '../../kit/texts/texts';
import { Watched } from '../../kit/watched';
import { withShortcut } from '../model/withShortcut';
import {
  buildStudyDraft,
  readsAsStudyDraft,
  studyLead,
  withStudyAction,
  type StudyContext,
  type StudyMode,
} from '../study/studyDraft';

export const fileShortcuts = ['summarize', 'explain', 'questions', 'quiz'] as const;

interface Study {
  readonly context: StudyContext;
  /** Every first sentence that was put into the field since the draft came, in whichever language. */
  readonly leads: readonly string[];
}

export interface DraftState {
  readonly text: string;
  readonly study: Study | null;
  /** The text as the last study draft left it. */
  readonly lastStudyDraft: string | null;
}

const empty: DraftState = { text: '', study: null, lastStudyDraft: null };

/** What stands in the question field. It is never sent by itself. */
export class QuestionDraft {
  readonly state = new Watched(empty);

  get text(): string {
    return this.#now.text;
  }

  get isBlank(): boolean {
    return this.text.trim() === '';
  }

  /** Whether the person wrote something of their own. */
  get edited(): boolean {
    return !this.isBlank && this.text !== this.#now.lastStudyDraft;
  }

  readonly write = (text: string): void => this.state.set({ ...this.#now, text });

  clear(): void {
    this.state.set(empty);
  }

  putShortcut(prompt: string): void {
    const shortcuts = fileShortcuts.map((name) => translate(`chatgpt.shortcut.${name}.prompt` satisfies TextKey));
    this.write(withShortcut(this.text, prompt, shortcuts));
  }

  takeStudy(context: StudyContext, attached: boolean): void {
    const text = buildStudyDraft(context, 'review', attached, translate);
    this.state.set({ text, lastStudyDraft: text, study: { context, leads: [studyLead(context, translate)] } });
  }

  putStudyAction(mode: StudyMode, attached: boolean): void {
    const { text: before, study, lastStudyDraft } = this.#now;
    if (!study) return;
    const { context, leads } = study;
    const own = before === lastStudyDraft ? '' : before;
    const text = withStudyAction(own, context, mode, attached, translate);
    this.state.set({
      text,
      lastStudyDraft: text === buildStudyDraft(context, mode, attached, translate) ? text : null,
      study: { context, leads: [...new Set([...leads, studyLead(context, translate)])] },
    });
  }

  forgetStudy(): void {
    this.state.set({ ...empty, text: this.text });
  }

  get #now(): DraftState {
    return this.state.get();
  }
}

/** What the draft came from, as long as it still reads like that. */
export const studyOf = ({ text, study, lastStudyDraft }: DraftState): StudyContext | null =>
  study && readsAsStudyDraft(text, [...study.leads, studyLead(study.context, translate)], lastStudyDraft)
    ? study.context
    : null;
