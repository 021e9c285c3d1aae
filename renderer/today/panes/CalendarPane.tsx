/*
 * Shows the week as a row of day buttons, with the events of one day below it. The week arrives
 * ready made, each day with its date, its events and a flag for today; the pane itself keeps just
 * the chosen date. EventRow draws an event with badge, title, subtitle and time, and makes it a
 * button when the event has a target to hand to onOpen.
 */
import { useState, type ReactNode } from 'react';
import type { Translate } from '../../../texts';
import { Badge } from '../../kit/Badge';
import { classWords } from '../../kit/classWords';
import { dateFormat, noon, planDayLabel } from '../../kit/texts/formats';
import type { IconName } from '../../kit/icons';
import { useTexts } from '../../kit/texts/texts';
import type { Tint } from '../../kit/look/tints';
import { WeekBadge } from '../../kit/WeekBadge';
import type { CalendarEvent, WeekCalendar } from '../model/weekCalendar';
import styles from './CalendarPane.module.css';
import { Pane } from './Pane';

interface CalendarPaneProps {
  readonly week: WeekCalendar;
  readonly onOpen: (target: string) => void;
  /** Says what the calendar may lack. */
  readonly sourceNotice: ReactNode;
}

/**
 * Reports are left out because EventRow draws them with a WeekBadge. The Record type makes any
 * other new kind fail to compile until it has a badge.
 */
const badges: Readonly<
  Record<Exclude<CalendarEvent['kind'], 'report'>, { readonly tint: Tint; readonly icon: IconName }>
> = {
  class: { tint: 'blue', icon: 'blackboard' },
  exam: { tint: 'indigo', icon: 'exam' },
  planExam: { tint: 'slate', icon: 'exam' },
  ihkExam: { tint: 'violet', icon: 'graduationCap' },
  break: { tint: 'slate', icon: 'flag' },
};

/**
 * An event without a title is worded as a report: with its week where that is known, else with the
 * general label.
 */
function eventTitle({ title, week }: CalendarEvent, t: Translate): string {
  return title ?? (week === undefined ? t('nav.berichtsheft') : t('today.reportWeek', { week }));
}

/**
 * A class says which day of how many it is, and nothing if either number is missing. Kinds that
 * fall to the default, such as exams and breaks, get no subtitle.
 */
function eventSubtitle({ kind, day, totalDays: total }: CalendarEvent, t: Translate): string | undefined {
  switch (kind) {
    case 'class':
      return day === undefined || total === undefined ? undefined : t('today.calendar.classDay', { day, total });
    case 'planExam':
    case 'ihkExam':
      return t(`today.calendar.${kind}`);
    case 'report':
      return t('today.calendar.reportDue');
    default:
      return undefined;
  }
}

/**
 * Both times give a range such as 09:00–10:30, and a start alone stands by itself. An end without
 * a start gives undefined, so no time is drawn.
 */
const timeText = ({ startTime, endTime }: CalendarEvent): string | undefined =>
  startTime !== undefined && endTime !== undefined ? `${startTime}–${endTime}` : startTime;

function EventRow({ event, onOpen }: { readonly event: CalendarEvent; readonly onOpen: CalendarPaneProps['onOpen'] }) {
  const t = useTexts();
  const { kind, target } = event;
  const [title, subtitle, time] = [eventTitle(event, t), eventSubtitle(event, t), timeText(event)];
  const content = (
    <>
      {kind === 'report' ? (
        <WeekBadge className={styles.badge} week={event.week ?? ''} tint="blue" />
      ) : (
        <Badge className={styles.badge} {...badges[kind]} />
      )}
      <span className={styles.text}>
        <strong title={title}>{title}</strong>
        {subtitle}
      </span>
      {time && <time>{time}</time>}
    </>
  );
  // Without a target there is nowhere to go, so the row is plain content and not a button that
  // does nothing.
  if (target === undefined) return <li className={styles.event}>{content}</li>;
  return (
    <li>
      <button type="button" className={styles.event} onClick={() => onOpen(target)}>
        {content}
      </button>
    </li>
  );
}

const weekday: Intl.DateTimeFormatOptions = { weekday: 'short', timeZone: 'UTC' };

/** This week, one day of it in full. */
export function CalendarPane({ week, onOpen, sourceNotice }: CalendarPaneProps) {
  const t = useTexts();
  /** Null stands for today, also after midnight. */
  const [chosen, setChosen] = useState<string | null>(null);
  const { days } = week;
  // A chosen date that is not in the week, as after a change of week, falls back to today, and to
  // the first day if none is flagged as today. With no days at all this is undefined, which is why
  // the detail below is drawn on a condition.
  const shown = days.find(({ date }) => date === chosen) ?? days.find(({ today }) => today) ?? days[0];
  return (
    <Pane id="today-calendar" icon="calendar" title={t('today.calendar.title')}>
      <div className={styles.week} role="group" aria-label={t('today.calendar.week')}>
        {days.map(({ date, today, events }) => (
          <button
            key={date}
            type="button"
            aria-label={planDayLabel(date)}
            aria-pressed={date === shown?.date}
            aria-current={today ? 'date' : undefined}
            onClick={() => setChosen(today ? null : date)}
          >
            <small>{dateFormat(weekday).format(noon(date))}</small>
            {date.slice(-2)}
            {events.length > 0 && <i />}
          </button>
        ))}
      </div>
      {shown && (
        <div className={styles.day}>
          <time className={classWords(styles.date, shown.today && styles.isToday)} dateTime={shown.date}>
            {planDayLabel(shown.date)}
          </time>
          {shown.events.length === 0 ? (
            <p>{t('today.calendar.empty')}</p>
          ) : (
            <ul>
              {shown.events.map((event) => (
                <EventRow key={event.id} event={event} onOpen={onOpen} />
              ))}
            </ul>
          )}
        </div>
      )}
      {sourceNotice}
    </Pane>
  );
}
