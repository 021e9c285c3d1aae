import type { ReactNode } from 'react';
import type { TextKey } from '../../../texts';
import { Icon } from '../../kit/Icon';
import { useTexts } from '../../kit/texts/texts';
import { dayNumber, isWeekend } from '../../workspace/plan/days';
import { weekday } from '../reportTexts';
import { classDayHours, type DayFillResult, type ReportFillOutcome } from '../rules/fillReport';
import styles from './FillOutcome.module.css';

const results: Readonly<Record<DayFillResult, { readonly text: TextKey; readonly tone: 'ok' | 'warning' }>> = {
  filled: { text: 'berichtsheft.fill.day.filled', tone: 'ok' },
  unchanged: { text: 'berichtsheft.fill.day.unchanged', tone: 'ok' },
  kept: { text: 'berichtsheft.fill.day.kept', tone: 'ok' },
  missing: { text: 'berichtsheft.fill.day.missing', tone: 'warning' },
  // Only a fill that nobody asked for passes over a day.
  declined: { text: 'berichtsheft.fill.day.missing', tone: 'warning' },
  'too-many': { text: 'berichtsheft.fill.day.tooMany', tone: 'warning' },
  'too-long': { text: 'berichtsheft.fill.day.tooLong', tone: 'warning' },
};

/** What became of each day, the number and the section. */
export function FillOutcome({ outcome }: { readonly outcome: ReportFillOutcome }) {
  const t = useTexts();
  const { days, number, section } = outcome;
  const told = days.filter(({ date, result }) => result !== 'missing' || !isWeekend(dayNumber(date)));
  return (
    <div className={styles.outcome} role="status">
      <h2>{t('berichtsheft.fill.title')}</h2>
      <ul>
        {told.map(({ date, result, hours }) => (
          <Line key={date} tone={results[result].tone}>
            {t('berichtsheft.fill.dayLine', { day: weekday(date), text: t(results[result].text) })}
            {hours === 'set' && ` · ${t('berichtsheft.fill.day.hoursSet', { hours: classDayHours })}`}
          </Line>
        ))}
        {number.result === 'filled' && (
          <Line tone="ok">{t('berichtsheft.fill.number.filled', { value: number.value })}</Line>
        )}
        {number.result === 'unknown' && <Line tone="warning">{t('berichtsheft.fill.number.unknown')}</Line>}
        {section.result === 'filled' && (
          <Line tone="ok">{t('berichtsheft.fill.section.filled', { value: section.value })}</Line>
        )}
        {section.result === 'unclear' && <Line tone="warning">{t(`berichtsheft.fill.section.${section.why}`)}</Line>}
      </ul>
      {days.every(({ result }) => result === 'missing') && <p>{t('berichtsheft.fill.noneFound')}</p>}
      <p>{t('berichtsheft.fill.notSaved')}</p>
    </div>
  );
}

const Line = ({ tone, children }: { readonly tone: 'ok' | 'warning'; readonly children: ReactNode }) => (
  <li data-tone={tone}>
    <Icon name={tone === 'ok' ? 'check' : 'alert'} size={14} />
    <span>{children}</span>
  </li>
);
