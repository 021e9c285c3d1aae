import { useId } from 'react';
import type { ExamRecord } from '../../../bridge/exams';
import { ActionButton } from '../../kit/ActionButton';
import { Chip } from '../../kit/Chip';
import { classWords } from '../../kit/classWords';
import { dateFormat, noon } from '../../kit/texts/formats';
import { Icon } from '../../kit/Icon';
import { Spinner } from '../../kit/Spinner';
import { useTexts } from '../../kit/texts/texts';
import { liveStatus, timeOf } from '../../workspace/examTimes';
import { berlinClock } from '../../workspace/plan/days';
import { playable } from '../model/examGroups';
import { dateText, durationText, nameOf, windowText } from '../model/examTexts';
import { Countdown } from './Countdown';
import styles from './ExamCard.module.css';
import { ExamChips } from './ExamChips';
import { StatusBadge } from './StatusBadge';

interface ExamCardProps {
  readonly exam: ExamRecord;
  readonly now: number;
  /** A first reading runs, which may not have come to this exam yet. */
  readonly reading: boolean;
  readonly isNew: boolean;
  readonly onShow: () => void;
  /** Opens the exam to be taken; without it the card offers no start. */
  readonly onStart?: (() => void) | undefined;
}

/** An exam that is ahead, with the time until then. */
export function ExamCard({ exam, now, reading, isNew, onShow, onStart }: ExamCardProps) {
  const t = useTexts();
  const heading = useId();
  const live = liveStatus(exam, now);
  const isRead = !(reading && exam.status === 'unknown' && exam.error === undefined);

  const period = windowText(exam, t);
  const duration = durationText(exam.info?.durationMinutes, t);
  const times = [
    period !== undefined && t('exams.windowNamed', { window: period }),
    duration !== undefined && t('exams.durationNamed', { duration }),
  ].filter((part) => part !== false);
  const noTimes =
    exam.status === 'unknown' ? t(isRead ? 'exams.windowUnknown' : 'exams.windowReading') : t('exams.noWindow');

  return (
    <article
      className={classWords('atr-exam-card', styles.card)}
      data-status={live}
      aria-labelledby={heading}
      aria-busy={!isRead}
    >
      <div className={styles.body}>
        <div className={styles.top}>
          <Icon name="exam" />
          {exam.moduleCode !== undefined && <span>{exam.moduleCode}</span>}
          {live === 'open' && <Chip>{t('exams.now')}</Chip>}
          <ExamChips exam={exam} isNew={isNew} />
          <span className={styles.state}>
            {!isRead ? (
              <span className={styles.reading}>
                <Spinner />
                {t('exams.reading')}
              </span>
            ) : live === 'open' || live === 'upcoming' ? (
              <Countdown exam={exam} live={live} now={now} />
            ) : (
              <StatusBadge exam={exam} live={live} />
            )}
          </span>
        </div>
        <h2 id={heading} className={styles.name}>
          {nameOf(exam)}
        </h2>
        <p>{dateText(exam, 'short') ?? exam.description ?? t('exams.noDate')}</p>
        <p className={styles.times}>
          <Icon name="calendar" size={14} />
          <span>{times.length > 0 ? times.join(' · ') : noTimes}</span>
        </p>
        {onStart && playable(exam, live) && (
          <ActionButton
            type="button"
            className="btn-primary"
            aria-describedby={heading}
            disabled={!isRead}
            onClick={onStart}
          >
            {t(exam.info?.player === 'resume' ? 'examPlayer.continueExam' : 'exams.startExam')}
          </ActionButton>
        )}
      </div>
      <div className={styles.aside}>
        <DateBlock exam={exam} />
        <ActionButton type="button" className="btn-sm" aria-describedby={heading} onClick={onShow}>
          {t('exams.details')}
        </ActionButton>
      </div>
    </article>
  );
}

const berlin = 'Europe/Berlin';
const dayOfMonth: Intl.DateTimeFormatOptions = { day: '2-digit', timeZone: berlin };
const monthAndYear: Intl.DateTimeFormatOptions = { month: 'long', year: 'numeric', timeZone: berlin };

/** When the exam is. Of a test that is open for several days, the day that its title names says more than the first one. */
function dayOf({ info, examDate }: ExamRecord): Date | number | undefined {
  const [start, end] = [timeOf(info?.start), timeOf(info?.end)];
  if (examDate === undefined) return start;
  if (start === undefined) return noon(examDate);
  const isBetween = berlinClock(start).date < examDate && end !== undefined && examDate <= berlinClock(end).date;
  return isBetween ? noon(examDate) : start;
}

/** The day as a leaf of a calendar. */
function DateBlock({ exam }: { readonly exam: ExamRecord }) {
  const t = useTexts();
  const time = dayOf(exam);
  return (
    <p className={styles.date} role="group" aria-label={t('exams.date')}>
      {time === undefined ? (
        t('exams.noDate')
      ) : (
        <>
          <strong>{dateFormat(dayOfMonth).format(time)}</strong>
          {dateFormat(monthAndYear).format(time)}
        </>
      )}
    </p>
  );
}
