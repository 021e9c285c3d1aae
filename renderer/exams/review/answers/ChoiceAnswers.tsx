import type { SolutionOption, Verdict } from '../../../../bridge/review';
import type { TextKey } from '../../../../texts';
import { useTexts } from '../../../kit/texts/texts';
import { AnswerBox, AnsweredOption, Judged } from '../../questionPage/AnsweredOption';
import styles from './Answers.module.css';
import { AnswerSection } from './AnswerSection';

interface ChoiceAnswersProps {
  readonly type: 'single_choice' | 'multiple_choice';
  readonly options: readonly SolutionOption[];
  /** After a wrong choice, the platform does not show the right one. */
  readonly rightIsHidden?: boolean;
}

/** What a verdict says of an option that could be chosen beside others. */
function choiceLabel(verdict: Verdict, selected: boolean): TextKey {
  if (verdict === 'partial') return 'review.verdict.partial';
  if (selected) return verdict === 'correct' ? 'review.choice.pickedRight' : 'review.choice.pickedWrong';
  return verdict === 'correct' ? 'review.choice.skippedRight' : 'review.choice.skippedWrong';
}

export function ChoiceAnswers({ type, options, rightIsHidden = false }: ChoiceAnswersProps) {
  const t = useTexts();
  const isSingle = type === 'single_choice';
  const isAnswered = options.some(({ selected }) => selected);
  const isWrong = options.some(({ selected, verdict }) => selected && verdict === 'wrong');
  return (
    <AnswerSection title={t(isSingle ? 'review.yourAnswer' : 'review.yourChoice')}>
      <AnswerBox>
        {options.map(({ html, images, selected, verdict }, at) => (
          <AnsweredOption
            key={at}
            isSingle={isSingle}
            selected={selected}
            content={{ html, ...(images && { images }) }}
          >
            {verdict && (isAnswered || !isSingle) && (
              <Judged verdict={verdict}>
                {t(isSingle ? `review.verdict.${verdict}` : choiceLabel(verdict, selected))}
              </Judged>
            )}
          </AnsweredOption>
        ))}
      </AnswerBox>
      {!isAnswered && <p className={styles.note}>{t('review.notAnswered')}</p>}
      {isSingle && isWrong && rightIsHidden && <p className={styles.note}>{t('review.singleChoiceNoCorrect')}</p>}
    </AnswerSection>
  );
}
