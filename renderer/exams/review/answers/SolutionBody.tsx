import type { QuestionSolution, SolutionAnswer } from '../../../../bridge/review';
import { ActionButton } from '../../../kit/ActionButton';
import { useTexts } from '../../../kit/texts/texts';
import { RichText } from '../../../richText/RichText';
import { showsImages } from '../evaluation';
import styles from './Answers.module.css';
import { ChoiceAnswers } from './ChoiceAnswers';
import { ClozeAnswer } from './ClozeAnswer';
import { MatchingAnswers } from './MatchingAnswers';
import { OtherAnswer } from './OtherAnswer';

interface SolutionBodyProps {
  readonly solution: QuestionSolution;
  readonly onOpenInEcampus: () => void;
}

/** Whether a wrong choice leaves open which one is right. An earlier version did not keep that: nothing is said then. */
const hidesRight = ({ options, showsBest }: Extract<SolutionAnswer, { readonly type: 'single_choice' }>): boolean =>
  showsBest === false && !options.some(({ selected, verdict }) => !selected && verdict === 'wrong');

function Answer({ solution }: Pick<SolutionBodyProps, 'solution'>) {
  switch (solution.type) {
    case 'single_choice':
      return <ChoiceAnswers type={solution.type} options={solution.options} rightIsHidden={hidesRight(solution)} />;
    case 'multiple_choice':
      return <ChoiceAnswers type={solution.type} options={solution.options} />;
    case 'matching':
      return <MatchingAnswers pairs={solution.pairs} />;
    case 'cloze':
      return <ClozeAnswer solution={solution} />;
    case 'other':
      return <OtherAnswer solution={solution} />;
  }
}

/** A question as it was asked, and what was answered. */
export function SolutionBody({ solution, onOpenInEcampus }: SolutionBodyProps) {
  const t = useTexts();
  return (
    <>
      <RichText className={styles.question} html={solution.questionHtml} images={solution.questionImages} />
      <Answer solution={solution} />
      {solution.hasImages && !showsImages(solution) && (
        <p className={styles.note}>
          {t('review.hasImages')}{' '}
          <ActionButton type="button" className="link" onClick={onOpenInEcampus}>
            {t('review.openResultsInEcampus')}
          </ActionButton>
        </p>
      )}
    </>
  );
}
