import type { FeedbackStatus } from '../../../bridge/profile';
import type { AttentionEntry } from '../../../bridge/workspace';
import type { Translate } from '../../../texts';

/** What a row of the sidebar says beside its name. */
export type Hint =
  | { readonly kind: 'new' | 'results'; readonly count: number }
  | { readonly kind: 'inDays'; readonly days: number }
  | { readonly kind: 'running' | 'overdue' | 'unsaved' | 'noticesChanged' | 'feedbackOpen' };

/** The rows that may have a hint. */
export type NavStatus = Readonly<Record<'courses' | 'exams' | 'berichtsheft' | 'class', Hint | null>>;

/** What comes next, as the hints read it. Days are "YYYY-MM-DD". */
export type HintedItem =
  | { readonly kind: 'unsaved' | 'reportUnknown' }
  | { readonly kind: 'exam'; readonly running: boolean; readonly day: string }
  | { readonly kind: 'planExam'; readonly day: string }
  | { readonly kind: 'ihkExam'; readonly day: string }
  | { readonly kind: 'report'; readonly state: 'overdue' | 'due'; readonly day: string; readonly stale: boolean };

interface Situation {
  readonly today: string;
  /** It is a class day, and its classes are over. */
  readonly classOver: boolean;
  /** The most urgent first. */
  readonly agenda: readonly HintedItem[];
  readonly attention: readonly Pick<AttentionEntry, 'kind'>[];
  readonly feedback: FeedbackStatus | null;
}

const day = 24 * 60 * 60 * 1000;
const daysUntil = (to: string, today: string): number =>
  Math.max(0, Math.round((Date.parse(to) - Date.parse(today)) / day));

/** A day that is near enough to be worth a hint. */
function within(limit: number, to: string | undefined, today: string): Hint | null {
  const days = to === undefined ? Infinity : daysUntil(to, today);
  return days <= limit ? { kind: 'inDays', days } : null;
}

export function examHint({ agenda, attention, today }: Situation): Hint | null {
  if (agenda.some((item) => item.kind === 'exam' && item.running)) return { kind: 'running' };
  const count = attention.filter(({ kind }) => kind === 'exams').length;
  if (count > 0) return { kind: 'results', count };
  const next = agenda.find((item) => item.kind === 'exam' || item.kind === 'planExam' || item.kind === 'ihkExam');
  return within(14, next?.day, today);
}

export function reportHint({ agenda, today }: Situation): Hint | null {
  if (agenda.some(({ kind }) => kind === 'unsaved')) return { kind: 'unsaved' };
  // A list that was not read today may miss what was handed in since.
  const reports = agenda.filter((item) => item.kind === 'report').filter(({ stale }) => !stale);
  if (reports.some(({ state }) => state === 'overdue')) return { kind: 'overdue' };
  return within(3, reports.find(({ state }) => state === 'due')?.day, today);
}

export function classHint({ attention, classOver, feedback, today }: Situation): Hint | null {
  if (attention.some(({ kind }) => kind === 'notices')) return { kind: 'noticesChanged' };
  return classOver && feedback?.date === today && !feedback.rated ? { kind: 'feedbackOpen' } : null;
}

/** The part of the class's page that the hint speaks of. */
export function classFocus(hint: Hint | null): 'notices' | 'feedback' | undefined {
  if (hint?.kind === 'noticesChanged') return 'notices';
  return hint?.kind === 'feedbackOpen' ? 'feedback' : undefined;
}

function materialsHint({ attention }: Situation): Hint | null {
  const count = attention.filter(({ kind }) => kind === 'materials').length;
  return count > 0 ? { kind: 'new', count } : null;
}

export const buildNavStatus = (situation: Situation): NavStatus => ({
  courses: materialsHint(situation),
  exams: examHint(situation),
  berichtsheft: reportHint(situation),
  class: classHint(situation),
});

export function hintText(hint: Hint, t: Translate): string {
  switch (hint.kind) {
    case 'new':
    case 'results':
      return t(`nav.hint.${hint.kind}`, { count: hint.count });
    case 'inDays':
      if (hint.days <= 0) return t('nav.hint.today');
      return hint.days === 1 ? t('exams.tomorrow') : t('exams.inDays', { count: hint.days });
    default:
      return t(`nav.hint.${hint.kind}`);
  }
}

/** How loud a hint is; a day that is still far off needs no colour. */
export function navTone(hint: Hint): 'danger' | 'accent' | 'plain' {
  if (hint.kind === 'overdue') return 'danger';
  return hint.kind === 'inDays' && hint.days > 1 ? 'plain' : 'accent';
}
