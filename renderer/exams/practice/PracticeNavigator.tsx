/*
 * Turns a run into the tiles of the question list, in the order of the run. Before scoring a tile
 * tells whether its question is answered, afterwards which verdict it got. Since verdictLooks is a
 * record over the verdicts, a new verdict doesn't compile until it has its label and icons there.
 */
import type { TextKey } from '../../../texts';
import type { IconName } from '../../kit/icons';
import { useTexts } from '../../kit/texts/texts';
import { QuestionList } from '../questionPage/QuestionList';
import { answeredCount, type PracticeRun } from './practiceRun';
import type { PracticeVerdict, RunScore } from './practiceScore';

/** How a verdict on an answer of the practice looks. */
export const verdictLooks: Readonly<
  Record<PracticeVerdict, { readonly label: TextKey; readonly mark: IconName; readonly icon: IconName }>
> = {
  correct: { label: 'practice.review.verdictCorrect', mark: 'check', icon: 'checkCircle' },
  wrong: { label: 'practice.review.verdictWrong', mark: 'close', icon: 'xCircle' },
  unanswered: { label: 'practice.review.verdictUnanswered', mark: 'help', icon: 'help' },
};

interface PracticeNavigatorProps {
  readonly run: PracticeRun;
  /** The place of the question on screen. */
  readonly current: number;
  /** Once the run is scored. */
  readonly verdicts?: RunScore['verdicts'] | undefined;
  readonly onMove: (index: number) => void;
}

/** The questions of a run: which are answered, or afterwards which were right. */
export function PracticeNavigator({ run, current, verdicts, onMove }: PracticeNavigatorProps) {
  const t = useTexts();
  // Builds the part of a tile that depends on the answer. Places count from 0 in the code and from
  // 1 in the texts: the tile at 2 is called 3, and selecting it calls onMove with 2.
  const tileOf = (id: string, at: number) => {
    const position = at + 1;
    const isCurrent = at === current;
    const verdict = verdicts?.[id];
    // A question without a verdict, as during the run, falls through to the answered state below.
    if (verdict) {
      const { label, mark } = verdictLooks[verdict];
      const key = isCurrent ? 'practice.review.navItemCurrent' : 'practice.review.navItem';
      return { label: t(key, { position, verdict: t(label) }), mark, verdict };
    }
    // An entry under the question's id is enough to count as answered; its content isn't looked
    // at.
    const isAnswered = run.answers[id] !== undefined;
    const status = t(isAnswered ? 'practice.run.answered' : 'practice.run.unanswered');
    const key = isCurrent ? 'practice.run.navItemCurrent' : 'practice.run.navItem';
    return { label: t(key, { position, status }), mark: isAnswered ? ('check' as const) : null };
  };
  return (
    <QuestionList
      progress={t('practice.run.progress', { answered: answeredCount(run), total: run.order.length })}
      tiles={run.order.map((id, at) => ({
        ...tileOf(id, at),
        position: at + 1,
        current: at === current,
        disabled: false,
      }))}
      onSelect={(position) => onMove(position - 1)}
    />
  );
}
