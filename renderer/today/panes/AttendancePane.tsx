/*
 * Shows how many days remain to the course's milestones, and a month calendar with one day chosen.
 * The countdown needs a schedule; the calendar is drawn without one too, and takes activity and
 * attendance from the totals. Days travel as "YYYY-MM-DD" strings, so they are compared and cut as
 * text and become a Date just for formatting. Marking a day sends it through window.api, but the
 * tick itself changes when new totals arrive as props.
 */
import { Checkbox } from '@fluentui/react-components';
import { useState, type CSSProperties } from 'react';
import type { LearningTimeTotals } from '../../../bridge/learningTime';
import type { ClassSchedule } from '../../../bridge/plan';
import { dateFormat, fullPlanDayLabel, learningDurationText, noon } from '../../kit/texts/formats';
import { IconButton } from '../../kit/IconButton';
import { useTexts } from '../../kit/texts/texts';
import { useKeptFocus } from '../../kit/page/useKeptFocus';
import { useSessionGeneration } from '../../kit/session/useSessionGeneration';
import {
  calendarDaysBetween,
  courseCalendarMonth,
  courseMilestones,
  milestones,
  shiftCalendarMonth,
} from '../model/attendance';
import styles from './AttendancePane.module.css';
import { Folded } from '../../kit/Folded';
import { Pane } from './Pane';

interface AttendancePaneProps {
  readonly today: string;
  /** Undefined until it is read, null where there is none. */
  readonly schedule: ClassSchedule | null | undefined;
  readonly totals: LearningTimeTotals | null;
}

const medium: Intl.DateTimeFormatOptions = { dateStyle: 'medium', timeZone: 'UTC' };
const monthAndYear: Intl.DateTimeFormatOptions = { month: 'long', year: 'numeric', timeZone: 'UTC' };
const weekday: Intl.DateTimeFormatOptions = { weekday: 'short', timeZone: 'UTC' };
const format = (options: Intl.DateTimeFormatOptions, date: string): string => dateFormat(options).format(noon(date));

/** Any week that begins with a Monday names the days. */
const monday = 5;
/**
 * Runs from the 5th to the 11th of January 2026, Monday to Sunday. padStart turns 5 into 05, which
 * keeps the date in ISO form.
 */
const weekdays = Array.from({ length: 7 }, (_, at) => `2026-01-${String(monday + at).padStart(2, '0')}`);
/**
 * Undefined is part of the element type so that a day without a plan entry can be looked up as it
 * is; the answer is then false.
 */
const planned: ReadonlySet<string | undefined> = new Set(['module', 'internship', 'exam']);

/** How long it is to what the course leads to, and the months with what was learned and marked. */
export function AttendancePane({ today, schedule, totals }: AttendancePaneProps) {
  const t = useTexts();
  return (
    <Pane id="today-attendance" icon="calendar" title={t('attendance.title')}>
      {schedule && <Countdown today={today} schedule={schedule} />}
      {schedule === null && <p className={styles.note}>{t('attendance.noPlan')}</p>}
      <Folded title={t('attendance.openMonth')}>
        <MonthCalendar today={today} schedule={schedule} totals={totals} />
      </Folded>
    </Pane>
  );
}

function Countdown({ today, schedule }: { readonly today: string; readonly schedule: ClassSchedule }) {
  const t = useTexts();
  const days = courseMilestones(schedule);
  // The count runs from today to the day, so 3 means three days left, 0 is today itself and a
  // negative count is past.
  const left = (day: string): string => {
    const count = calendarDaysBetween(today, day);
    if (count === 0) return t('attendance.today');
    return count < 0 ? t('attendance.past') : t('attendance.daysLeft', { count });
  };
  return (
    <>
      <dl className={styles.milestones}>
        {milestones.map((name) => {
          const day = days[name];
          return (
            <div key={name}>
              <dt>{t(`attendance.${name}`)}</dt>
              {day === undefined ? (
                <dd>{t('attendance.noDate')}</dd>
              ) : (
                <dd>
                  <strong>{left(day)}</strong> <time dateTime={day}>{format(medium, day)}</time>
                </dd>
              )}
            </div>
          );
        })}
      </dl>
      <p className={styles.note}>{t('attendance.planDates')}</p>
    </>
  );
}

type Placed = CSSProperties & { readonly gridColumnStart?: number };

function MonthCalendar({ today, schedule, totals }: AttendancePaneProps) {
  const t = useTexts();
  const generation = useSessionGeneration();
  /** Null stands for today, also after midnight. */
  const [other, setOther] = useState<string | null>(null);
  // The month on view is cut from this day, so there is no separate month state to keep in step:
  // paging simply chooses a day in the other month.
  const chosen = other ?? today;
  const [saving, setSaving] = useState(false);
  const [failed, setFailed] = useState(false);
  // Disabling the checkbox while it saves would take the keyboard focus from it; the flag and this
  // ref let the hook give it back.
  const box = useKeptFocus<HTMLInputElement>(saving);
  const month = chosen.slice(0, 7);
  const { leading, days } = courseCalendarMonth(month, schedule ?? null);
  // Without totals this Map and the Set below are built from undefined and stay empty, so the days
  // are drawn without marks.
  const activity = new Map(totals?.activity.map(({ date, seconds }) => [date, seconds]));
  const marked = new Set(totals?.attendance);
  const seconds = activity.get(chosen) ?? 0;
  const plan = days.find(({ date }) => date === chosen)?.plan;
  // ISO dates compared as text are in date order. Today counts as past here, so it can be marked,
  // while days ahead show neither learning time nor checkbox.
  const past = chosen <= today;

  // Choosing today stores null and not its date, so the choice moves on with today at midnight. An
  // earlier failure message is cleared with the change.
  const choose = (day: string) => {
    setOther(day === today ? null : day);
    setFailed(false);
  };
  // Paging lands on today in today's month and on the 1st elsewhere: with today 2027-01-15, one
  // step forward from December 2026 chooses 2027-01-15, and a further step 2027-02-01.
  const shift = (delta: number) => {
    const next = shiftCalendarMonth(month, delta);
    choose(today.startsWith(next) ? today : `${next}-01`);
  };
  // An answer that is not ok and a rejected call end in the same message. The finally block frees
  // the checkbox after either outcome, so the trainee can try again.
  const mark = async (present: boolean) => {
    setSaving(true);
    setFailed(false);
    try {
      const answer = await window.api.setLocalAttendance(chosen, present, generation);
      setFailed(!answer.ok);
    } catch {
      setFailed(true);
    } finally {
      setSaving(false);
    }
  };
  // The dots and ticks in the grid are hidden from screen readers, so the label spells them out.
  // Entries that are false or undefined drop out before the join.
  const dayLabel = (date: string, title: string | undefined): string =>
    [
      fullPlanDayLabel(date),
      title,
      activity.has(date) && t('attendance.activityMark'),
      marked.has(date) && t('attendance.presentMark'),
    ]
      .filter(Boolean)
      .join(', ');

  return (
    <div className={styles.month}>
      <header>
        <IconButton icon="chevronLeft" size="sm" label={t('attendance.prevMonth')} onClick={() => shift(-1)} />
        <strong aria-live="polite">{format(monthAndYear, `${month}-01`)}</strong>
        <IconButton icon="chevron" size="sm" label={t('attendance.nextMonth')} onClick={() => shift(1)} />
      </header>
      <div className={styles.weekdays} aria-hidden>
        {weekdays.map((day) => (
          <span key={day}>{format(weekday, day)}</span>
        ))}
      </div>
      <div className={styles.days}>
        {days.map(({ date, plan: entry }, at) => {
          // Grid columns count from 1, so with three leading blanks the first day goes to column
          // 4; the later days flow on after it.
          const place: Placed = at === 0 ? { gridColumnStart: leading + 1 } : {};
          return (
            <button
              key={date}
              type="button"
              style={place}
              aria-label={dayLabel(date, entry?.title)}
              aria-pressed={date === chosen}
              aria-current={date === today ? 'date' : undefined}
              data-planned={planned.has(entry?.kind) || undefined}
              onClick={() => choose(date)}
            >
              {Number(date.slice(-2))}
              <span aria-hidden>
                {activity.has(date) && <i />}
                {marked.has(date) && '✓'}
              </span>
            </button>
          );
        })}
      </div>
      <p className={styles.counts} aria-live="polite">
        <span>✓ {t('attendance.checkedCount', { count: days.filter(({ date }) => marked.has(date)).length })}</span>
        <span>
          <i /> {t('attendance.activityCount', { count: days.filter(({ date }) => activity.has(date)).length })}
        </span>
      </p>
      <div className={styles.detail}>
        <strong>{fullPlanDayLabel(chosen)}</strong>
        {plan && <span>{plan.title}</span>}
        {totals && past && (
          <span>
            {seconds > 0
              ? t('attendance.duration', { time: learningDurationText(seconds, t) })
              : t('attendance.noActivity')}
          </span>
        )}
        {totals?.canMarkAttendance && past && (
          <Checkbox
            input={{ ref: box }}
            className={styles.mark}
            label={t('attendance.markPresent')}
            checked={marked.has(chosen)}
            disabled={saving}
            onChange={(_event, { checked }) => void mark(checked === true)}
          />
        )}
        {failed && <p role="alert">{t('attendance.saveFailed')}</p>}
      </div>
      <p className={styles.note}>{t('attendance.localOnly')}</p>
    </div>
  );
}
