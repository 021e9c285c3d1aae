import { resultOf, type EvaluationRow, type QuestionResult, type QuestionSolution } from '../../../bridge/review';
import type { TextKey, Translate } from '../../../texts';
import type { IconName } from '../../kit/icons';
import type { Tint } from '../../kit/look/tints';
import { pointsFigure } from '../model/examTexts';

interface ResultLook {
  readonly label: TextKey;
  readonly tint: Tint;
  readonly icon: IconName;
}

export const resultLooks: Readonly<Record<QuestionResult, ResultLook>> = {
  full: { label: 'review.result.full', tint: 'green', icon: 'checkCircle' },
  partial: { label: 'review.result.partial', tint: 'amber', icon: 'halfCircle' },
  none: { label: 'review.result.none', tint: 'red', icon: 'xCircle' },
};

type Points = Pick<EvaluationRow, 'reachedPoints' | 'maxPoints'>;

export const isMistake = (row: Points): boolean => resultOf(row) !== 'full';

export type ReviewFilter = 'all' | 'mistakes';

export const visibleRows = (rows: readonly EvaluationRow[], filter: ReviewFilter): readonly EvaluationRow[] =>
  filter === 'all' ? rows : rows.filter(isMistake);

interface Totals {
  readonly reached: number;
  readonly max: number;
  readonly percent?: number;
  readonly counts: Readonly<Record<QuestionResult, number>>;
}

export function totalsOf(rows: readonly EvaluationRow[]): Totals {
  const counts = { full: 0, partial: 0, none: 0 };
  for (const row of rows) counts[resultOf(row)]++;
  const reached = rows.reduce((sum, { reachedPoints }) => sum + reachedPoints, 0);
  const max = rows.reduce((sum, { maxPoints }) => sum + maxPoints, 0);
  return { reached, max, ...(max > 0 && { percent: (reached / max) * 100 }), counts };
}

export const pointsOf = (reached: number, max: number, t: Translate): string =>
  t('review.points', { reached: pointsFigure(reached), max: pointsFigure(max) });

const any = (...lists: readonly (readonly unknown[] | undefined)[]): boolean =>
  lists.some((list) => list !== undefined && list.length > 0);

/** Whether the window has a picture to show of the question; the platform's page may have had others. */
export function showsImages(solution: QuestionSolution): boolean {
  if (any(solution.questionImages)) return true;
  switch (solution.type) {
    case 'single_choice':
    case 'multiple_choice':
      return solution.options.some(({ images }) => any(images));
    case 'matching':
      return solution.pairs.some(({ definitionImages, termImages }) => any(definitionImages, termImages));
    case 'cloze':
      return any(solution.textImages);
    case 'other':
      return any(solution.answerImages);
  }
}
