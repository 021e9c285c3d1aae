import type { Ref } from 'react';
import type { ExamRecord } from '../../../bridge/exams';
import { staleText } from '../../kit/texts/freshness';
import { PageHeader } from '../../kit/PageHeader';
import { Spinner } from '../../kit/Spinner';
import { Tabs } from '../../kit/Tabs';
import { useTexts } from '../../kit/texts/texts';
import { ExamDiscovery } from '../discovery/ExamDiscovery';
import { ExamsEmpty } from '../discovery/ExamsEmpty';
import { ExamsFailure } from '../discovery/ExamsFailure';
import { examGroups } from '../model/examGroups';
import { progressText, summaryText } from '../model/examTexts';
import type { ExamListing } from '../useExamListing';
import styles from './ExamsPage.module.css';
import { PracticePanel } from './PracticePanel';
import { ResultsPanel } from './ResultsPanel';
import { TabCounts } from './TabCounts';
import { UpcomingPanel } from './UpcomingPanel';

export type ExamsTab = 'anstehend' | 'absolviert' | 'ueben';

interface ExamsPageProps {
  readonly listing: ExamListing;
  readonly now: number;
  readonly tab: ExamsTab;
  readonly onTab: (tab: ExamsTab) => void;
  readonly headingRef: Ref<HTMLHeadingElement>;
  readonly isNew: (exam: ExamRecord) => boolean;
  readonly onShow: (exam: ExamRecord) => void;
  /** Opens an exam to be taken. */
  readonly onStart?: ((exam: ExamRecord) => void) | undefined;
}

/** All exams, or why there are none. */
export function ExamsPage(props: ExamsPageProps) {
  const { listing, now, tab, onTab, headingRef, isNew, onShow, onStart } = props;
  const { exams, reading, firstReading, progress, failure, loads, staleSince, reload } = listing;
  const t = useTexts();
  const title = t('nav.exams');
  // With its key, the heading is the same one before and after the first exams: whoever stands on it stays there.
  if (!exams || exams.length === 0) {
    return (
      <>
        <PageHeader key="head" title={title} headingRef={headingRef} />
        {failure && !exams ? (
          <ExamsFailure failure={failure} onRetry={() => reload(false)} />
        ) : !exams || firstReading ? (
          <ExamDiscovery progress={progress} />
        ) : (
          <ExamsEmpty searched={loads > 0} onRetry={() => reload(true)} />
        )}
      </>
    );
  }
  const groups = examGroups(exams, now);
  const summary = reading
    ? progressText(progress, t)
    : [summaryText(exams, now, t), staleSince !== null && staleText(staleSince, now, t)].filter(Boolean).join(' · ');
  const tabs = [
    { value: 'anstehend', label: t('exams.tabUpcoming', { count: groups.ahead.length }) },
    { value: 'absolviert', label: t('exams.tabCompleted', { count: groups.done.length }) },
    { value: 'ueben', label: t('exams.tabPractice') },
  ] as const;
  return (
    <>
      {firstReading && <ExamDiscovery progress={progress} compact />}
      <PageHeader key="head" title={title} headingRef={headingRef} summary={summary}>
        <p className={styles.lead}>{t('exams.redesign.lead')}</p>
      </PageHeader>
      <div className={styles.bar}>
        <Tabs
          className="atr-seg"
          label={t('exams.viewLabel')}
          value={tab}
          tabs={tabs.map((each) => ({ ...each, id: `exams-tab-${each.value}`, panel: 'exams-panel' }))}
          onChange={onTab}
        />
        {staleSince !== null && <span className={styles.stale}>{t('exams.discovery.stale')}</span>}
        {reading && !firstReading && (
          <span className={styles.refreshing} role="status">
            <Spinner />
            {t('exams.discovery.refreshing')}
          </span>
        )}
        <TabCounts tab={tab} groups={groups} now={now} />
      </div>
      <div id="exams-panel" role="tabpanel" aria-labelledby={`exams-tab-${tab}`} className={styles.panel}>
        {tab === 'anstehend' && (
          <UpcomingPanel
            groups={groups}
            now={now}
            reading={firstReading}
            isNew={isNew}
            onShow={onShow}
            onStart={onStart}
          />
        )}
        {tab === 'absolviert' && <ResultsPanel exams={groups.done} now={now} isNew={isNew} onShow={onShow} />}
        {tab === 'ueben' && <PracticePanel exams={exams} now={now} onChoose={onShow} />}
      </div>
    </>
  );
}
