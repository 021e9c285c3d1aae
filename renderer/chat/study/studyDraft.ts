/*
 * Builds the text that a study context puts into the question field, and later swaps the
 * instruction at its end. A draft has the lead sentence, the list of topics if there are topics,
 * and an instruction picked by mode and scope, with blank lines between them. Nothing marks these
 * parts in the text, so they are found again only by comparing it with translated texts and known
 * leads.
 */
import type { TextKey, Translate } from '../../../texts';
import type { StudyHandoff } from '../../workspace/handovers';

export type StudyContext = StudyHandoff['context'];

export const studyModes = ['review', 'quiz', 'questions', 'explain'] as const;
export type StudyMode = (typeof studyModes)[number];

const studyScopes = ['document', 'topics', 'today', 'module'] as const;
type StudyScope = (typeof studyScopes)[number];

export interface StudyItem {
  readonly kind: 'module' | 'day' | 'topic';
  readonly label: string;
}

/** Where the draft comes from, in small marks. */
export function studyItems({ module, day, topics }: StudyContext, t: Translate): readonly StudyItem[] {
  const dayLabel =
    day &&
    (day.total === null
      ? t('chatgpt.study.day', { day: day.number })
      : t('today.dayOf', { day: day.number, total: day.total }));
  return [
    { kind: 'module', label: module },
    ...(dayLabel === null ? [] : [{ kind: 'day', label: dayLabel } as const]),
    ...topics.map((label) => ({ kind: 'topic', label }) as const),
  ];
}

/** The sentence that a study draft begins with. */
export function studyLead({ module, day }: StudyContext, t: Translate): string {
  if (!day) return t('chatgpt.study.lead.module', { module });
  return day.total === null
    ? t('chatgpt.study.lead.day', { module, day: day.number })
    : t('chatgpt.study.lead.dayOf', { module, day: day.number, total: day.total });
}

function studyScope({ day, topics }: StudyContext, attached: boolean): StudyScope {
  // The order is a ranking: a file goes before topics, topics before the day, and the module is
  // what remains. With a day and two topics but no file, the scope is topics.
  if (attached) return 'document';
  if (topics.length > 0) return 'topics';
  return day ? 'today' : 'module';
}

const studyInstruction = (mode: StudyMode, scope: StudyScope, t: Translate): string =>
  t(`chatgpt.study.prompt.${mode}.${scope}` satisfies TextKey);

const paragraph = '\n\n';

export function buildStudyDraft(context: StudyContext, mode: StudyMode, attached: boolean, t: Translate): string {
  const { topics } = context;
  return [
    studyLead(context, t),
    ...(topics.length > 0 ? [[t('chatgpt.study.topics'), ...topics.map((topic) => `- ${topic}`)].join('\n')] : []),
    studyInstruction(mode, studyScope(context, attached), t),
  ].join(paragraph);
}

/**
 * Compares with eight drafts, the four modes with and without a file, because the draft may come
 * from another mode or from before the file was added or removed. One changed character makes it
 * the person's own.
 */
const isOwnDraft = (draft: string, context: StudyContext, t: Translate): boolean =>
  studyModes.some((mode) => [true, false].some((attached) => draft === buildStudyDraft(context, mode, attached, t)));

/** The draft with another instruction at its end; what the person wrote before that stays. */
export function withStudyAction(
  draft: string,
  context: StudyContext,
  mode: StudyMode,
  attached: boolean,
  t: Translate,
): string {
  if (draft.trim() === '' || isOwnDraft(draft, context, t)) return buildStudyDraft(context, mode, attached, t);
  const text = draft.trimEnd();
  const instructions = studyModes.flatMap((one) => studyScopes.map((scope) => studyInstruction(one, scope, t)));
  // The blank line before the instruction is required, so that a sentence which merely ends in the
  // same words is not cut.
  const last = instructions.find((instruction) => text === instruction || text.endsWith(paragraph + instruction));
  // Cuts the instruction but keeps the blank line before it; a draft that is nothing but the
  // instruction leaves an empty string. Without a match the new instruction follows as a paragraph
  // of its own.
  const own = last === undefined ? text + paragraph : text.slice(0, -last.length);
  return own + studyInstruction(mode, studyScope(context, attached), t);
}

/** Whether the question field still holds what came from Today, whatever was added to it. */
export const readsAsStudyDraft = (draft: string, leads: readonly string[], lastStudyDraft: string | null): boolean =>
  draft.trim() === '' || draft === lastStudyDraft || leads.some((lead) => lead !== '' && draft.includes(lead));
