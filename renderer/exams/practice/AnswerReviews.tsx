/*
 * Shows the options or sources of an answered practice question again, each marked by how the
 * answer given compares with the solution. There is one component for each kind of question. They
 * hold no state and derive the marks on every render from two inputs: the question, which carries
 * both the view and its solution, and the trainee's answer. Keys link the two, and the order on
 * screen is that of the view, not that of the answer.
 */
import type { Match, MatchingPractice, MultipleChoicePractice, SingleChoicePractice } from '../../../bridge/practice';
import { Icon } from '../../kit/Icon';
import { useTexts } from '../../kit/texts/texts';
import { RichText } from '../../richText/RichText';
import { AnswerBox, AnsweredOption, Judged } from '../questionPage/AnsweredOption';
import styles from './AnswerReviews.module.css';

interface SingleChoiceReviewProps {
  readonly question: SingleChoicePractice;
  /**
   * Undefined when nothing was chosen. No option is then shown as selected, and only the correct
   * one carries a mark.
   */
  readonly chosenKey: string | undefined;
}

export function SingleChoiceReview({ question, chosenKey }: SingleChoiceReviewProps) {
  const t = useTexts();
  const { view, correctKey } = question;
  return (
    <AnswerBox>
      {view.options.map(({ key, content }) => {
        const isRight = key === correctKey;
        // Used just for the chosen option. With B correct and A chosen, A is judged wrong as the
        // trainee's answer, B is marked as the correct answer, and the others stay without a mark.
        const yours = isRight ? 'practice.review.yourAnswerCorrect' : 'practice.review.yourAnswer';
        return (
          <AnsweredOption key={key} isSingle selected={key === chosenKey} content={content}>
            {key === chosenKey ? (
              <Judged verdict={isRight ? 'correct' : 'wrong'}>{t(yours)}</Judged>
            ) : (
              isRight && <Judged verdict="correct">{t('practice.review.correctAnswer')}</Judged>
            )}
          </AnsweredOption>
        );
      })}
    </AnswerBox>
  );
}

interface MultipleChoiceReviewProps {
  readonly question: MultipleChoicePractice;
  readonly tickedKeys: readonly string[];
}

export function MultipleChoiceReview({ question, tickedKeys }: MultipleChoiceReviewProps) {
  const t = useTexts();
  const { view, correctKeys } = question;
  return (
    <AnswerBox>
      {view.options.map(({ key, content }) => {
        const isTicked = tickedKeys.includes(key);
        // Together with isTicked this gives four cases. A right option keeps the correct verdict
        // even if it was missed, and only its text tells the two apart; a wrong one that was
        // rightly left alone gets a quiet note instead of a verdict.
        const isRight = correctKeys.includes(key);
        return (
          <AnsweredOption key={key} isSingle={false} selected={isTicked} content={content}>
            {isRight ? (
              <Judged verdict="correct">
                {t(isTicked ? 'practice.review.mcRightChosen' : 'practice.review.mcRightMissed')}
              </Judged>
            ) : isTicked ? (
              <Judged verdict="wrong">{t('practice.review.mcWrongChosen')}</Judged>
            ) : (
              <span className={styles.quiet}>{t('practice.review.mcRightLeft')}</span>
            )}
          </AnsweredOption>
        );
      })}
    </AnswerBox>
  );
}

interface MatchingReviewProps {
  readonly question: MatchingPractice;
  readonly assignments: readonly Match[];
}

export function MatchingReview({ question, assignments }: MatchingReviewProps) {
  const t = useTexts();
  const { view, correctAssignments } = question;
  // Goes from a source to its match and from there to the target's label. Undefined comes back if
  // the source has no match or the matched key is not among the view's targets.
  const targetOf = (matches: readonly Match[], source: string) => {
    const target = matches.find(({ sourceKey }) => sourceKey === source)?.targetKey;
    return view.targets.find(({ key }) => key === target)?.label;
  };
  return (
    <AnswerBox>
      {view.sources.map(({ key, content }) => {
        const yours = targetOf(assignments, key);
        // The empty string keeps this a string for the text below, and keeps it unequal to an
        // undefined answer, so that an unmatched source still gets its solution shown.
        const right = targetOf(correctAssignments, key) ?? '';
        return (
          <li key={key} className={styles.source}>
            <RichText html={content.html} images={content.images} />
            <div>
              {yours === undefined ? (
                <span className={styles.quiet}>
                  <Icon name="help" />
                  {t('practice.review.matchNone')}
                </span>
              ) : (
                <Judged verdict={yours === right ? 'correct' : 'wrong'}>
                  {t(yours === right ? 'practice.review.matchYoursCorrect' : 'practice.review.matchYours', {
                    target: yours,
                  })}
                </Judged>
              )}
              {yours !== right && (
                <Judged verdict="correct">{t('practice.review.matchCorrect', { target: right })}</Judged>
              )}
            </div>
          </li>
        );
      })}
    </AnswerBox>
  );
}
