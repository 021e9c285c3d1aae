/*
 * Shows the learning time of today and of the week as figures, then the days as bars, and all
 * given days once more in a folded list. The sums arrive ready made in the totals; the bar lengths
 * are worked out here. A placeholder line stands in while the totals are null. Days after today
 * have no bar but are named as ahead in the folded list, which is found by comparing ISO dates as
 * text.
 */
import type { CSSProperties } from 'react';
import type { LearningTimeTotals } from '../../../bridge/learningTime';
import { dateFormat, learningDurationText, noon } from '../../kit/texts/formats';
import { useTexts } from '../../kit/texts/texts';
import styles from './LearningTimePane.module.css';
import { Folded } from '../../kit/Folded';
import { Pane } from './Pane';

const shortDay: Intl.DateTimeFormatOptions = { weekday: 'short', timeZone: 'UTC' };
const longDay: Intl.DateTimeFormatOptions = { weekday: 'long', day: '2-digit', month: '2-digit', timeZone: 'UTC' };
const label = (format: Intl.DateTimeFormatOptions, date: string): string => dateFormat(format).format(noon(date));

/**
 * CSSProperties does not know custom properties, so the one that carries the bar length is added
 * to the type.
 */
type Filled = CSSProperties & { readonly '--filled': string };

/** How long was learned today and this week, day by day; the totals are null until they are known. */
export function LearningTimePane({ totals }: { readonly totals: LearningTimeTotals | null }) {
  const t = useTexts();
  return (
    <Pane id="today-learning-time" icon="hourglass" title={t('today.learningTime.title')}>
      {totals ? <LearningTimes totals={totals} /> : <span className="skeleton is-line" />}
    </Pane>
  );
}

function LearningTimes({ totals }: { readonly totals: LearningTimeTotals }) {
  const t = useTexts();
  const { today, todaySeconds, weekSeconds, days } = totals;
  // The bars are measured against the longest day and not against a fixed goal. With no days this
  // is -Infinity, which has no effect, as no bar is drawn then.
  const longest = Math.max(...days.map(({ seconds }) => seconds));
  // With a longest day of 3600 seconds, 1800 give 50%. If nothing was learned on any day, 0 / 0
  // would give NaN%, hence the check for 0.
  const filled = (seconds: number): Filled => ({
    '--filled': `${longest === 0 ? 0 : Math.round((seconds / longest) * 100)}%`,
  });
  return (
    <>
      <dl className={styles.figures}>
        <div>
          <dt>{t('today.learningTime.today')}</dt>
          <dd>{learningDurationText(todaySeconds, t)}</dd>
        </div>
        <div>
          <dt>{t('today.learningTime.week')}</dt>
          <dd>{learningDurationText(weekSeconds, t)}</dd>
        </div>
      </dl>
      <ul className={styles.days} aria-label={t('today.learningTime.daysLabel')}>
        {days
          .filter(({ date }) => date <= today)
          .map(({ date, seconds }) => (
            <li key={date} data-today={date === today || undefined}>
              <span title={label(longDay, date)}>{label(shortDay, date)}</span>
              <i style={filled(seconds)} />
              <span>{learningDurationText(seconds, t)}</span>
            </li>
          ))}
      </ul>
      <p className={styles.note}>{t('today.learningTime.privacy')}</p>
      <Folded title={t('today.learningTime.allDays')}>
        <dl className={styles.all}>
          {days.map(({ date, seconds }) => (
            <div key={date}>
              <dt>{label(longDay, date)}</dt>
              <dd>{date > today ? t('today.learningTime.ahead') : learningDurationText(seconds, t)}</dd>
            </div>
          ))}
        </dl>
      </Folded>
    </>
  );
}
