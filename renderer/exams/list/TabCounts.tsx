import { useTexts } from '../../kit/texts/texts';
import { startOf, untilExamText } from '../../workspace/examTimes';
import type { ExamGroups } from '../model/examGroups';
import type { ExamsTab } from './ExamsPage';
import styles from './TabCounts.module.css';

interface TabCountsProps {
  readonly tab: ExamsTab;
  readonly groups: ExamGroups;
  readonly now: number;
}

/** The figures of the chosen tab, beside the tabs. */
export function TabCounts({ tab, groups: { ahead, done, unknown, week }, now }: TabCountsProps) {
  const t = useTexts();
  if (tab === 'absolviert') return <p className={styles.counts}>{t('exams.resultsContext', { count: done.length })}</p>;
  if (tab === 'ueben') return <p className={styles.counts}>{t('exams.practiceContext')}</p>;
  const next = ahead.find((exam) => (startOf(exam) ?? 0) > now);
  const when = next && untilExamText(next, now, false, t);
  return (
    <p className={styles.counts}>
      {when !== undefined && <span>{t('exams.nextExam', { when })}</span>}
      <span>
        <strong>{ahead.length}</strong> {t('exams.countUpcoming')}
      </span>
      <span className={styles.accent}>
        <strong>{week}</strong> {t('exams.thisWeek')}
      </span>
      {unknown.length > 0 && (
        <span>
          <strong>{unknown.length}</strong> {t('exams.countUnplaced')}
        </span>
      )}
    </p>
  );
}
