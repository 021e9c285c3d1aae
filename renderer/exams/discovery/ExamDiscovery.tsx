import type { ExamsProgress } from '../../../bridge/exams';
import { Progress } from '../../kit/Progress';
import { useTexts } from '../../kit/texts/texts';
import { DiscGlyph, type DiscGlyphName } from './DiscGlyph';
import styles from './ExamDiscovery.module.css';

interface ExamDiscoveryProps {
  readonly progress: ExamsProgress | null;
  /** Stands above exams that are listed already. */
  readonly compact?: boolean;
}

type StepState = 'pending' | 'active' | 'done';

/** How far the search for exams has come. */
export function ExamDiscovery({ progress, compact = false }: ExamDiscoveryProps) {
  const t = useTexts();
  const { phase, current, total } = progress ?? { phase: 'discovering', current: 0, total: 0 };
  const pagesSub = {
    discovering: t('exams.discovery.subSearching'),
    listing: t('exams.discovery.subListing', { count: total }),
    details: t('exams.discovery.subDetails', { count: total, current, total }),
  }[phase];
  const pagesRead = phase === 'details' && current >= total;
  const isCounted = phase === 'details' && total > 0;
  return (
    <section className={styles.panel} data-compact={compact} aria-label={t('exams.discovery.label')}>
      {!compact && (
        <div className={styles.head}>
          <span className={styles.glyph}>
            <DiscGlyph name="ring" size={72} />
            <DiscGlyph name="clipboard" size={28} />
          </span>
          <h2>{t('exams.discovery.title')}</h2>
          <p>{t('exams.discovery.text')}</p>
        </div>
      )}
      <ol className={styles.steps}>
        <Step
          glyph="search"
          state={phase === 'discovering' ? 'active' : 'done'}
          label={t('exams.discovery.stepFolders')}
          sub={t('exams.discovery.stepFoldersSub')}
        />
        <Step
          glyph="list"
          state={phase === 'discovering' ? 'pending' : pagesRead ? 'done' : 'active'}
          label={t('exams.discovery.stepPages')}
          sub={pagesSub}
        />
        <Step
          glyph="check"
          state="pending"
          label={t('exams.discovery.stepReady')}
          sub={t('exams.discovery.stepReadySub')}
        />
      </ol>
      <Progress
        label={t(isCounted ? 'exams.discovery.progressPagesLabel' : 'exams.discovery.progressUnknownLabel')}
        percent={isCounted ? Math.round((current / total) * 100) : undefined}
      >
        {isCounted ? t('exams.discovery.progressPages', { current, total }) : t('exams.discovery.progressUnknown')}
      </Progress>
    </section>
  );
}

interface StepProps {
  readonly glyph: DiscGlyphName;
  readonly state: StepState;
  readonly label: string;
  readonly sub: string;
}

const Step = ({ glyph, state, label, sub }: StepProps) => (
  <li className={styles.step} data-state={state} aria-current={state === 'active' ? 'step' : undefined}>
    <DiscGlyph name={state === 'pending' ? glyph : 'check'} spinning={state === 'active'} />
    <span>
      <strong>{label}</strong>
      <small>{sub}</small>
    </span>
  </li>
);
