import type { MatchingPair } from '../../../../bridge/review';
import { Icon } from '../../../kit/Icon';
import { Said } from '../../../kit/Said';
import { useTexts } from '../../../kit/texts/texts';
import { RichText } from '../../../richText/RichText';
import { VerdictIcon } from '../../../richText/VerdictIcon';
import { AnswerBox } from '../../questionPage/AnsweredOption';
import styles from './Answers.module.css';
import { AnswerSection } from './AnswerSection';

export function MatchingAnswers({ pairs }: { readonly pairs: readonly MatchingPair[] }) {
  const t = useTexts();
  return (
    <AnswerSection title={t('review.yourPairs')}>
      {pairs.length === 0 ? (
        <p className={styles.note}>{t('review.noPairs')}</p>
      ) : (
        <AnswerBox>
          {pairs.map((pair, at) => (
            <li key={at} className={styles.pair}>
              <RichText html={pair.definitionHtml} images={pair.definitionImages} />
              <span className={styles.arrow}>
                <Icon name="arrow" />
                <Said>{t('review.matches')}</Said>
              </span>
              <RichText html={pair.termHtml} images={pair.termImages} />
              <span>{pair.verdict && <VerdictIcon verdict={pair.verdict} />}</span>
            </li>
          ))}
        </AnswerBox>
      )}
    </AnswerSection>
  );
}
