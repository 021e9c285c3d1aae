/*
 * Draws the outcome of a finished practice run from the score it is handed and keeps no state. Two
 * facts steer the panel: whether the clock ended the run, which sets tint, icon, title and an
 * extra line, and whether there are mistakes, which decides what may be repeated and which button
 * stands out. The figures come ready-made from the score and are just formatted here. The buttons
 * decide nothing themselves but pass control to the owner through callbacks.
 */
import type { Ref } from 'react';
import { ActionButton } from '../../kit/ActionButton';
import { Icon } from '../../kit/Icon';
import { percentText } from '../../kit/texts/formats';
import { useTexts } from '../../kit/texts/texts';
import { pointsFigure } from '../model/examTexts';
import { StatePanel } from '../questionPage/StatePanel';
import { verdictLooks } from './PracticeNavigator';
import styles from './PracticeResults.module.css';
import type { RunScore } from './practiceScore';

interface PracticeResultsProps {
  readonly result: RunScore;
  /**
   * Goes on to the panel's heading, so the owner can move the focus there once the results appear.
   */
  readonly headingRef: Ref<HTMLHeadingElement>;
  /**
   * Can be called only while the score lists mistakes, as its button is not drawn otherwise.
   */
  readonly onRepeatMistakes: () => void;
  readonly onRestart: () => void;
  readonly onReview: () => void;
  readonly onBack: () => void;
}

/** What came of a run, and the ways on. */
export function PracticeResults({ result, headingRef, ...on }: PracticeResultsProps) {
  const t = useTexts();
  // Without points the no-grade hint takes the place of the reached and maximum figures. The three
  // counts are read as result[verdict], so the names correct, wrong and unanswered must stay the
  // same in the score, in verdictLooks and in the text keys.
  const { correct, total, percent, points, mistakes, endedBy } = result;
  const isTimeUp = endedBy === 'time';
  // With no mistakes the repeat button and its hint go, and restarting takes over btn-primary, so
  // one button is highlighted either way.
  const hasMistakes = mistakes.length > 0;
  return (
    <StatePanel
      tint={isTimeUp ? 'amber' : 'green'}
      icon={isTimeUp ? 'hourglass' : 'check'}
      title={t(isTimeUp ? 'practice.results.timeUpTitle' : 'practice.results.title')}
      headingRef={headingRef}
      actions={
        <>
          {hasMistakes && (
            <ActionButton
              type="button"
              className="btn-primary"
              title={t('practice.results.repeatMistakesHint')}
              onClick={on.onRepeatMistakes}
            >
              {t('practice.results.repeatMistakes')}
            </ActionButton>
          )}
          <ActionButton type="button" className={hasMistakes ? '' : 'btn-primary'} onClick={on.onRestart}>
            {t('practice.results.restart')}
          </ActionButton>
          <ActionButton type="button" onClick={on.onReview}>
            {t('practice.results.review')}
          </ActionButton>
          <ActionButton type="button" className="ghost" onClick={on.onBack}>
            {t('practice.results.toExam')}
          </ActionButton>
          {hasMistakes && <p className={styles.hint}>{t('practice.results.repeatMistakesHint')}</p>}
        </>
      }
    >
      {isTimeUp && <p>{t('practice.results.timeUpText')}</p>}
      <p className={styles.score}>
        <strong>{t('practice.results.score', { correct, total })}</strong>
        <span>{percentText(percent)}</span>
      </p>
      <ul className={styles.counts}>
        {(['correct', 'wrong', 'unanswered'] as const).map((verdict) => (
          <li key={verdict} data-verdict={verdict}>
            <Icon name={verdictLooks[verdict].icon} />
            <strong>{result[verdict]}</strong> {t(`practice.results.${verdict}`)}
          </li>
        ))}
      </ul>
      {!hasMistakes && <p>{t('practice.results.allCorrect')}</p>}
      {points ? (
        <div>
          <p>
            {t('practice.results.points', { reached: pointsFigure(points.reached), max: pointsFigure(points.max) })}
          </p>
          <p className={styles.hint}>{t('practice.results.pointsHint')}</p>
        </div>
      ) : (
        <p className={styles.hint}>{t('practice.results.noGrade')}</p>
      )}
    </StatePanel>
  );
}
