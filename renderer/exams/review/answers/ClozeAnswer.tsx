import type { QuestionSolution } from '../../../../bridge/review';
import { useTexts } from '../../../kit/texts/texts';
import { RichText } from '../../../richText/RichText';
import { VerdictIcon } from '../../../richText/VerdictIcon';
import styles from './Answers.module.css';
import { AnswerSection } from './AnswerSection';

type Cloze = Extract<QuestionSolution, { readonly type: 'cloze' }>;

export function ClozeAnswer({ solution: { textHtml, textImages, gaps } }: { readonly solution: Cloze }) {
  const t = useTexts();
  const renderGap = (at: number) => {
    const gap = gaps[at];
    if (!gap) return null;
    return (
      <span key={at} className={styles.gap} data-empty={gap.value === '' || undefined}>
        {gap.value || t('review.emptyGap')}
        {gap.verdict && <VerdictIcon verdict={gap.verdict} />}
      </span>
    );
  };
  return (
    <AnswerSection title={t('review.yourGaps')}>
      <RichText className={styles.text} html={textHtml} images={textImages} renderGap={renderGap} />
    </AnswerSection>
  );
}
