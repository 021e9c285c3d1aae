import type { QuestionSolution } from '../../../../bridge/review';
import { useTexts } from '../../../kit/texts/texts';
import { RichText } from '../../../richText/RichText';
import styles from './Answers.module.css';
import { AnswerSection } from './AnswerSection';

type Other = Extract<QuestionSolution, { readonly type: 'other' }>;

export function OtherAnswer({ solution: { hasImages, answerHtml, answerImages } }: { readonly solution: Other }) {
  const t = useTexts();
  return (
    <AnswerSection title={t('review.yourAnswer')}>
      {hasImages && !answerImages?.length && <p className={styles.note}>{t('review.simplified')}</p>}
      <RichText className={styles.text} html={answerHtml} images={answerImages} />
    </AnswerSection>
  );
}
