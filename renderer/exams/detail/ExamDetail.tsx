import { useId, type ReactNode, type Ref } from 'react';
import type { ExamRecord, ExamStatus } from '../../../bridge/exams';
import { ActionButton } from '../../kit/ActionButton';
import { BusyIcon } from '../../kit/BusyIcon';
import { Notice } from '../../kit/Notice';
import { PageHeader } from '../../kit/PageHeader';
import { Section } from '../../kit/Section';
import { useTexts } from '../../kit/texts/texts';
import { Countdown } from '../list/Countdown';
import { StatusBadge } from '../list/StatusBadge';
import { playable } from '../model/examGroups';
import { dateText, durationText, nameOf, windowText } from '../model/examTexts';
import { ExamOutcome } from './ExamOutcome';
import styles from './ExamDetail.module.css';

export type ExamPage = 'info' | 'results';

interface ExamDetailProps {
  readonly exam: ExamRecord;
  readonly live: ExamStatus;
  readonly now: number;
  readonly headingRef: Ref<HTMLHeadingElement>;
  /** The page of the platform that is being opened. */
  readonly opening: ExamPage | null;
  readonly onOpenPage: (page: ExamPage) => void;
  /** How the attempt that counts was judged, question by question. */
  readonly evaluation?: ReactNode;
  readonly practice?: ReactNode;
  /** Opens the exam to be taken; without it only the platform's pages are offered. */
  readonly onOpenPlayer?: (() => void) | undefined;
}

/** All that is known of one exam, and the ways on from there. */
export function ExamDetail(props: ExamDetailProps) {
  const { exam, live, now, headingRef, opening, onOpenPage, evaluation, practice, onOpenPlayer } = props;
  const t = useTexts();
  const { info, moduleCode, moduleName, resultsUrl } = exam;
  const period = windowText(exam, t);
  const player = onOpenPlayer && playable(exam, live) ? onOpenPlayer : undefined;
  const shortDate = dateText(exam, 'short');
  return (
    <>
      <PageHeader title={nameOf(exam)} period={moduleCode} headingRef={headingRef}>
        <div className={styles.state}>
          <StatusBadge exam={exam} live={live} />
          {shortDate !== undefined && <span>{shortDate}</span>}
          {period !== undefined && <span>{period}</span>}
          <Countdown exam={exam} live={live} now={now} />
        </div>
      </PageHeader>

      <Section title={t('exams.exam')}>
        <dl className={styles.facts}>
          <DetailItem label={t('exams.moduleLabel')}>
            {[moduleCode, moduleName].filter((part) => part !== undefined).join(' · ') || exam.title}
          </DetailItem>
          <DetailItem label={t('exams.date')}>{dateText(exam, 'long') ?? t('exams.noDate')}</DetailItem>
          <DetailItem label={t('exams.windowLabel')}>{period ?? t('exams.noWindow')}</DetailItem>
          <DetailItem label={t('exams.duration')}>
            {durationText(info?.durationMinutes, t) ?? t('exams.unlimited')}
          </DetailItem>
          <DetailItem label={t('exams.attempts')}>
            {info?.maxAttempts === undefined ? '–' : t('exams.maxAttempts', { count: info.maxAttempts })}
          </DetailItem>
          <DetailItem label={t('exams.folder')}>{exam.folderTitle ?? '–'}</DetailItem>
        </dl>
        {(info?.start !== undefined || info?.durationMinutes !== undefined) && (
          <p className={styles.note}>{t('exams.windowExplained')}</p>
        )}
        {info?.message !== undefined && <p className={styles.note}>{info.message}</p>}
        {exam.error !== undefined && (
          <Notice tone="error" icon="alert">
            {t('exams.unreadableHint')}
          </Notice>
        )}
      </Section>

      <Section title={t('exams.result')}>
        <ExamOutcome exam={exam} live={live} />
      </Section>
      {evaluation}
      {practice}

      <div className={styles.actions}>
        {player && (
          <ActionButton type="button" className="btn-primary" disabled={opening !== null} onClick={player}>
            {t(info?.player === 'resume' ? 'examPlayer.continueExam' : 'examPlayer.openExam')}
          </ActionButton>
        )}
        <ActionButton
          type="button"
          className={player ? '' : 'btn-primary'}
          disabled={opening !== null}
          onClick={() => onOpenPage('info')}
        >
          {t(live === 'open' ? 'exams.openExam' : 'exams.openInfo')}
          <BusyIcon busy={opening === 'info'} icon="externalLink" />
        </ActionButton>
        <ActionButton
          type="button"
          disabled={opening !== null || resultsUrl === undefined}
          title={resultsUrl === undefined ? t('exams.noResultsPage') : undefined}
          onClick={() => onOpenPage('results')}
        >
          {t('exams.openResults')}
          <BusyIcon busy={opening === 'results'} icon="externalLink" />
        </ActionButton>
      </div>
    </>
  );
}

interface DetailItemProps {
  readonly label: string;
  readonly children: string;
}

function DetailItem({ label, children }: DetailItemProps) {
  const id = useId();
  return (
    <div>
      <dt id={id}>{label}</dt>
      <dd aria-labelledby={id}>{children}</dd>
    </div>
  );
}
