/*
 * Gathers the sentences that apply to missing, pending or old sources and draws them in one
 * paragraph with line breaks between, or nothing when none applies.
 */
import { Fragment } from 'react';
import type { BerichtsheftSummary } from '../../../bridge/workspace';
import { dateFormat } from '../../kit/texts/formats';
import { readToday } from '../../kit/texts/freshness';
import { useTexts } from '../../kit/texts/texts';
import type { ExamsStanding } from '../model/examsStanding';
import styles from './Pane.module.css';

interface SourcesNoticeProps {
  readonly now: Date;
  readonly exams: ExamsStanding;
  /** Null when they were never read, undefined while nothing can be said of them. */
  readonly berichtsheft: BerichtsheftSummary | null | undefined;
  readonly noPlan: boolean;
}

/**
 * The zone is fixed so that the day named does not follow the computer's own: 23:30 UTC on 1 June
 * is already 2 June here.
 */
const longDay: Intl.DateTimeFormatOptions = {
  weekday: 'long',
  day: 'numeric',
  month: 'long',
  timeZone: 'Europe/Berlin',
};

/** Says which dates the calendar may lack. */
export function SourcesNotice({ now, exams, berichtsheft, noPlan }: SourcesNoticeProps) {
  const t = useTexts();
  const day = (at: number): string => dateFormat(longDay).format(at);
  // A condition that fails leaves a non-string, which the filter drops. For berichtsheft, null
  // gives the unknown line, undefined gives none, and a summary gives one only if readToday is
  // false.
  const lines = [
    exams.pending && t('daily.sourcesPending'),
    exams.unknown && t('daily.sourcesUnavailable'),
    exams.staleAt !== null && t('daily.sourcesStale', { time: day(exams.staleAt) }),
    berichtsheft === null && t('daily.reportsUnknown'),
    berichtsheft &&
      !readToday(berichtsheft.readAt, now) &&
      `${t('nav.berichtsheft')} · ${t('daily.saved', { time: day(berichtsheft.readAt) })}`,
    noPlan && t('daily.noPlan'),
  ].filter((line) => typeof line === 'string');
  if (lines.length === 0) return null;
  return (
    <p className={styles.note}>
      {lines.map((line, at) => (
        <Fragment key={line}>
          {at > 0 && <br />}
          {line}
        </Fragment>
      ))}
    </p>
  );
}
