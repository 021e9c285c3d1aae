import { memo, useId } from 'react';
import { Chip } from '../../kit/Chip';
import { Icon } from '../../kit/Icon';
import { ProductTextInput } from '../../kit/ProductTextInput';
import { useTexts } from '../../kit/texts/texts';
import { useKeptFocus } from '../../kit/page/useKeptFocus';
import { dayNumber, isWeekend } from '../../workspace/plan/days';
import { dayTitle, weekday } from '../reportTexts';
import { isBlank } from '../rules/draft';
import { hoursValue, isHours, typedHours } from '../rules/hours';
import { isLocked, withHours } from '../state/bookState';
import { useBook, useReportBook, useWeek } from '../state/useBook';
import styles from './DayCard.module.css';
import { DayLine } from './DayLine';
import { DayProposals } from './Proposals';

interface DayCardProps {
  readonly date: string;
  /** Its place in the week. */
  readonly at: number;
}

/** One day: what was done, and for how long. */
export const DayCard = memo(function DayCard({ date, at }: DayCardProps) {
  const t = useTexts();
  const heading = useId();
  const today = useBook((state) => state.today);
  const lines = useWeek(({ draft }) => draft.days[at]?.lines.length ?? 0, 0);
  const isFree = useWeek(({ daysOff }) => daysOff.some((day) => day.date === date), false);
  return (
    <section
      className={styles.day}
      data-report-day={date}
      data-weekend={isWeekend(dayNumber(date)) || undefined}
      data-free={isFree || undefined}
      aria-labelledby={heading}
    >
      <div className={styles.head}>
        <h2 id={heading}>{dayTitle(date)}</h2>
        {date === today && <Chip>{t('berichtsheft.today')}</Chip>}
        <DayProposals date={date} />
        <DayHours date={date} at={at} />
      </div>
      {Array.from({ length: lines }, (_, row) => (
        <DayLine key={row} date={date} at={at} row={row} />
      ))}
    </section>
  );
});

const mostHours = 24;

function DayHours({ date, at }: DayCardProps) {
  const t = useTexts();
  const book = useReportBook();
  const id = useId();
  const locked = useBook(isLocked);
  const field = useKeptFocus<HTMLInputElement>(locked);
  const hours = useWeek(({ draft }) => draft.days[at]?.hours ?? '', '');
  const changed = useWeek(({ saved, draft }) => saved.days[at]?.hours !== draft.days[at]?.hours, false);
  const longest = useWeek(({ report }) => report.days[at]?.maxHoursLength, undefined);
  const dayOff = useWeek(
    ({ draft, defaults, daysOff }) =>
      defaults?.applied.hours?.get(date) === draft.days[at]?.hours
        ? daysOff.find((day) => day.date === date)?.title
        : undefined,
    undefined,
  );
  const problem = isBlank(hours)
    ? undefined
    : !isHours(hours)
      ? t('berichtsheft.hoursNoNumber')
      : hoursValue(hours) > mostHours
        ? t('berichtsheft.hoursTooMany')
        : undefined;
  return (
    <div className={styles.hours}>
      {problem !== undefined ? (
        <span id={`${id}note`} className={styles.problem}>
          {problem}
        </span>
      ) : (
        dayOff !== undefined && (
          <span id={`${id}note`} className={styles.auto}>
            <Icon name="sparkles" size={14} />
            {t('berichtsheft.auto.dayOff', { title: dayOff })}
          </span>
        )
      )}
      <label htmlFor={id}>{t('berichtsheft.hours')}</label>
      <span className={styles.field} data-changed={changed || undefined}>
        <ProductTextInput
          ref={field}
          id={id}
          size={4}
          inputMode="decimal"
          spellCheck={false}
          autoComplete="off"
          aria-label={t('berichtsheft.hoursOf', { day: weekday(date) })}
          aria-invalid={problem !== undefined}
          aria-describedby={`${id}note`}
          disabled={locked}
          {...(longest !== undefined && { maxLength: longest })}
          value={hours}
          onChange={({ target }) => book.edit((content) => withHours(content, date, typedHours(target.value)))}
        />
      </span>
    </div>
  );
}
