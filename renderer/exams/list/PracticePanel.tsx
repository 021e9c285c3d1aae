import type { ExamRecord } from '../../../bridge/exams';
import { ActionButton } from '../../kit/ActionButton';
import { FeatureGlyph } from '../../kit/FeatureGlyph';
import { useTexts } from '../../kit/texts/texts';
import { liveStatus } from '../../workspace/examTimes';
import { practicable } from '../model/examGroups';
import { nameOf } from '../model/examTexts';
import styles from './PracticePanel.module.css';

interface PracticePanelProps {
  readonly exams: readonly ExamRecord[];
  readonly now: number;
  readonly onChoose: (exam: ExamRecord) => void;
}

/** The finished exams whose questions can be practised. */
export function PracticePanel({ exams, now, onChoose }: PracticePanelProps) {
  const t = useTexts();
  const offered = exams.filter((exam) => practicable(exam, liveStatus(exam, now)));
  return (
    <div className={styles.panel}>
      <div>
        <p>{t('exams.tabPractice')}</p>
        <h2>{t('exams.redesign.localTitle')}</h2>
        <p>{t('exams.practiceIntro')}</p>
        {offered.length === 0 ? (
          <p className={styles.none}>{t('exams.practiceNone')}</p>
        ) : (
          <ul className={styles.list}>
            {offered.map((exam) => (
              <li key={exam.refId}>
                <FeatureGlyph name="exam" />
                <strong>{nameOf(exam)}</strong>
                <ActionButton type="button" className="btn-primary" onClick={() => onChoose(exam)}>
                  {t('exams.redesign.choosePractice')}
                </ActionButton>
              </li>
            ))}
          </ul>
        )}
      </div>
      <aside className={styles.aside}>
        <FeatureGlyph name="notebook" />
        <h2>{t('exams.redesign.localHeading')}</h2>
        <p>{t('exams.redesign.localDescription')}</p>
      </aside>
    </div>
  );
}
