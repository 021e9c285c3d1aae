import type { SolutionOption, Verdict } from '../../../../bridge/review';
import type { TextKey } from '../../../../texts';
import { Icon } from '../../../kit/Icon';
import { useTexts } from '../../../kit/texts/texts';
import { RichText } from '../../../richText/RichText';
import { VerdictIcon } from '../../../richText/VerdictIcon';
import styles from './Answers.module.css';
import { AnswerSection } from './AnswerSection';

interface ChoiceAnswersProps {
  readonly type: 'single_choice' | 'multiple_choice';
  readonly options: readonly SolutionOption[];
  /** The platform shows which option is right. */
  readonly rightIsKnown: boolean;
}

/** What a verdict says of an option that could be chosen beside others. */
function choiceLabel(verdict: Verdict, selected: boolean): TextKey {
  if (verdict === 'partial') return 'review.verdict.partial';
  if (selected) return verdict === 'correct' ? 'review.choice.pickedRight' : 'review.choice.pickedWrong';
  return verdict === 'correct' ? 'review.choice.skippedRight' : 'review.choice.skippedWrong';
}

export function ChoiceAnswers({ type, options, rightIsKnown }: ChoiceAnswersProps) {
  const t = useTexts();
  const isSingle = type === 'single_choice';
  const isAnswered = options.some(({ selected }) => selected);
  const isWrong = options.some(({ selected, verdict }) => selected && verdict === 'wrong');
  return (
    <AnswerSection title={t(isSingle ? 'review.yourAnswer' : 'review.yourChoice')}>
      <ul className={styles.box}>
        {options.map(({ html, images, selected, verdict }, at) => (
          <li key={at} className={styles.option}>
            <span
              className={styles.mark}
              data-round={isSingle || undefined}
              data-selected={selected || undefined}
              role="img"
              aria-label={t(selected ? 'review.selected' : 'review.notSelected')}
            >
              {selected && !isSingle && <Icon name="check" size={12} />}
            </span>
            <RichText html={html} images={images} />
            {verdict && (isAnswered || !isSingle) && (
              <Judged
                verdict={verdict}
                label={t(isSingle ? `review.verdict.${verdict}` : choiceLabel(verdict, selected))}
              />
            )}
          </li>
        ))}
      </ul>
      {!isAnswered && <p className={styles.note}>{t('review.notAnswered')}</p>}
      {isSingle && isWrong && !rightIsKnown && <p className={styles.note}>{t('review.singleChoiceNoCorrect')}</p>}
    </AnswerSection>
  );
}

/** A verdict with its words beside it. */
const Judged = ({ verdict, label }: { readonly verdict: Verdict; readonly label: string }) => (
  <span className={styles.verdict} data-verdict={verdict}>
    <span aria-hidden>
      <VerdictIcon verdict={verdict} label={label} />
    </span>
    {label}
  </span>
);
