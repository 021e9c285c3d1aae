import type { ExamRecord } from '../../../bridge/exams';
import { Icon } from '../../kit/Icon';
import { Section } from '../../kit/Section';
import { StateMessage } from '../../kit/StateMessage';
import { useTexts } from '../../kit/texts/texts';
import type { ExamGroups } from '../model/examGroups';
import { ExamCard } from './ExamCard';
import styles from './UpcomingPanel.module.css';

interface UpcomingPanelProps {
  readonly groups: ExamGroups;
  readonly now: number;
  /** A first reading runs. */
  readonly reading: boolean;
  readonly isNew: (exam: ExamRecord) => boolean;
  readonly onShow: (exam: ExamRecord) => void;
  readonly onStart: ((exam: ExamRecord) => void) | undefined;
}

/** What is ahead, and below it what cannot be placed yet. */
export function UpcomingPanel({ groups, now, reading, isNew, onShow, onStart }: UpcomingPanelProps) {
  const t = useTexts();
  const { ahead, unknown } = groups;
  if (ahead.length === 0 && unknown.length === 0) return <StateMessage icon="calendar" text={t('exams.emptyAhead')} />;
  const cards = (exams: readonly ExamRecord[]) => (
    <div className={styles.cards}>
      {exams.map((exam) => (
        <ExamCard
          key={exam.refId}
          exam={exam}
          now={now}
          reading={reading}
          isNew={isNew(exam)}
          onShow={() => onShow(exam)}
          onStart={onStart && (() => onStart(exam))}
        />
      ))}
    </div>
  );
  return (
    <>
      {ahead.length > 0 && (
        <div className={styles.ahead}>
          {cards(ahead)}
          {onStart && (
            <p className={styles.hint}>
              <Icon name="exam" size={14} />
              {t('exams.redesign.upcomingHint')}
            </p>
          )}
        </div>
      )}
      {unknown.length > 0 && (
        <Section title={t('exams.unplacedTitle', { count: unknown.length })}>
          <p className={styles.explained}>{t(reading ? 'exams.unplacedReading' : 'exams.unplacedUnreadable')}</p>
          {cards(unknown)}
        </Section>
      )}
    </>
  );
}
