import { useEffect, useRef } from 'react';
import { numberFormat } from '../../kit/texts/formats';
import { useTexts } from '../../kit/texts/texts';
import { shortDay } from '../reportTexts';
import type { DayCompleteness } from '../rules/completeness';
import { fullWeek, weekHours } from '../rules/hours';
import { allDays, factsOf, shownDay } from '../state/bookState';
import { useBook, useReportBook, useWeek } from '../state/useBook';
import styles from './DayBar.module.css';

/** The days of the week, each with how far it is, and the week's hours. */
export function DayBar({ active }: { readonly active: boolean }) {
  const t = useTexts();
  const book = useReportBook();
  const days = useWeek((content) => factsOf(content).completeness.days, []);
  const shown = useBook(shownDay);
  const requested = useBook(({ week }) => week?.requestedDay ?? null);
  const chosen = useRef<HTMLButtonElement>(null);

  useEffect(() => {
    if (!active || requested === null || requested !== shown) return;
    chosen.current?.focus({ preventScroll: true });
    chosen.current?.scrollIntoView({ block: 'nearest', inline: 'nearest' });
    book.dayFocused();
  }, [book, active, requested, shown]);

  return (
    <div className={styles.bar}>
      <div className={`report-day-picker ${styles.days ?? ''}`} role="group" aria-label={t('berichtsheft.chooseDay')}>
        {days.map((day) => (
          <button
            key={day.date}
            ref={day.date === shown ? chosen : undefined}
            type="button"
            className={styles.day}
            aria-pressed={day.date === shown}
            onClick={() => book.chooseDay(day.date)}
          >
            {shortDay(day.date)} <DayMark day={day} />
          </button>
        ))}
        <button
          type="button"
          className={styles.day}
          aria-pressed={shown === undefined}
          onClick={() => book.chooseDay(allDays)}
        >
          {t('berichtsheft.allDays')}
        </button>
      </div>
      <WeekHours />
    </div>
  );
}

/** How many of a day's lines hold text. */
function DayMark({ day: { fields, filledFields, free } }: { readonly day: DayCompleteness }) {
  const t = useTexts();
  const kind = free
    ? 'free'
    : fields === 0
      ? 'none'
      : filledFields === 0
        ? 'open'
        : filledFields < fields
          ? 'partial'
          : 'done';
  const said = free
    ? t('berichtsheft.progress.free')
    : t('berichtsheft.progress.fields', { filled: filledFields, fields });
  return (
    <span className={styles.mark} data-kind={kind} role="img" aria-label={said}>
      {free ? t('berichtsheft.progress.free') : fields === 0 ? '—' : `✓ ${filledFields}/${fields}`}
    </span>
  );
}

const twoDigits: Intl.NumberFormatOptions = { maximumFractionDigits: 2 };

function WeekHours() {
  const t = useTexts();
  const sum = useWeek(({ draft }) => weekHours(draft.days), 0);
  const target = useWeek(({ draft }) => fullWeek(draft.days, draft.external)?.full, undefined);
  const external = useWeek(({ draft }) => draft.external, false);
  const hours = numberFormat(twoDigits).format(sum);
  const text =
    target === undefined
      ? t('berichtsheft.hoursTotal', { hours })
      : t(external ? 'berichtsheft.hoursOfHours' : 'berichtsheft.hoursOfUnits', { hours, full: target });
  return (
    <p className={styles.hours} title={target === undefined ? undefined : t('berichtsheft.fullWeekHint')}>
      <strong>{hours}</strong>
      {text.slice(hours.length)}
    </p>
  );
}
