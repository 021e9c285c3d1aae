import { useTexts } from '../../kit/texts';
import { startOf, untilText } from '../../workspace/examTimes';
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
  const next = ahead.map(startOf).find((start) => start !== undefined && start > now);
  return (
    <p className={styles.counts}>
      {next !== undefined && <span>{t('exams.nextExam', { when: untilText(next, now, false, t) })}</span>}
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
