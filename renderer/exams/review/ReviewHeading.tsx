import type { ReactNode } from 'react';
import type { ExamRecord, ExamStatus } from '../../../bridge/exams';
import type { ExamEvaluation } from '../../../bridge/review';
import { dateFormat, percentText } from '../../kit/texts/formats';
import { PageHeader } from '../../kit/PageHeader';
import { StatusPill } from '../../kit/StatusPill';
import { useTexts } from '../../kit/texts/texts';
import type { Tint } from '../../kit/look/tints';
import { timeOf } from '../../workspace/examTimes';
import { moment } from '../model/examTexts';
import { pointsOf, totalsOf } from './evaluation';
import styles from './ExamReview.module.css';

interface ReviewHeadingProps {
  readonly exam: ExamRecord;
  readonly evaluation?: ExamEvaluation | undefined;
  /** What can be done with the evaluation. */
  readonly children?: ReactNode;
}

const tintOf: Partial<Readonly<Record<ExamStatus, Tint>>> = { failed: 'red', passed: 'green' };

/** What was reached, in which attempt, and when. */
export function ReviewHeading({ exam, evaluation, children }: ReviewHeadingProps) {
  const t = useTexts();
  const { reached, max, percent } = totalsOf(evaluation?.rows ?? []);
  const total = [pointsOf(reached, max, t), ...(percent === undefined ? [] : [percentText(percent)])].join(' · ');
  const time = timeOf(evaluation?.finishedAt);
  const date = time === undefined ? evaluation?.finishedLabel : dateFormat(moment).format(time);
  return (
    <PageHeader
      className={styles.head}
      title={t('review.title')}
      period={exam.moduleCode ?? exam.moduleName ?? exam.title}
      focusable={false}
      actions={children}
    >
      {evaluation && (
        <div className={styles.facts}>
          {max > 0 && <StatusPill tint={tintOf[exam.status] ?? 'indigo'}>{total}</StatusPill>}
          <span>
            {[
              t('review.attempt', { number: evaluation.pass + 1 }),
              ...(date === undefined ? [] : [t('review.finishedOn', { date })]),
            ].join(' · ')}
          </span>
        </div>
      )}
    </PageHeader>
  );
}
