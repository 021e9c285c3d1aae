/*
 * Draws one agenda item as a list row. AgendaRow asks partsOf for the badge, title, description,
 * meta text and tone, and partsOf picks them by the item's kind, handing exams and reports on to
 * helpers of their own. The present moment comes in as the props now and today and is passed down
 * as one situation object, so the helpers read no clock. A press hands the whole item back through
 * onOpen.
 */
import { Fragment, type ReactNode } from 'react';
import type { Translate } from '../../../texts';
import { dateText, durationText, nameOf, windowText } from '../../exams/model/examTexts';
import { Badge } from '../../kit/Badge';
import { planDayLabel } from '../../kit/texts/formats';
import { staleText } from '../../kit/texts/freshness';
import { Icon } from '../../kit/Icon';
import { ListRow } from '../../kit/ListRow';
import { useTexts } from '../../kit/texts/texts';
import { WeekBadge } from '../../kit/WeekBadge';
import type { AgendaItem, AgendaItemOf, AgendaTone } from '../../workspace/agenda';
import { daysText, remainingText, timeOf, untilText } from '../../workspace/examTimes';
import styles from './Pane.module.css';
import { StaleLabel } from './StaleLabel';

interface AgendaRowProps {
  readonly item: AgendaItem;
  readonly now: Date;
  /** Today in Berlin, "YYYY-MM-DD". */
  readonly today: string;
  /** When the exams were last read, where that is long ago. */
  readonly examsStaleAt: number | null;
  /** It stands by itself and shows that it leads somewhere. */
  readonly featured?: boolean;
  readonly onOpen: (item: AgendaItem) => void;
}

type Situation = Pick<AgendaRowProps, 'now' | 'today' | 'examsStaleAt'>;

interface RowParts {
  readonly leading: ReactNode;
  readonly title: string;
  readonly description?: ReactNode;
  readonly meta: ReactNode;
  readonly tone?: AgendaTone;
}

/**
 * Joins what is known of the exam into one line: its facts first, then notes on a differing plan
 * date, missing details or a missing time, and the age of the reading. The note on the time is
 * held back when the details are unknown, as that wider note covers it.
 */
function examDescription(item: AgendaItemOf<'exam'>, { now, examsStaleAt }: Situation, t: Translate): ReactNode {
  const { exam, planDate, detailsUnknown, dateOnly } = item;
  const times = [dateText(exam, 'short'), windowText(exam, t), durationText(exam.info?.durationMinutes, t)];
  // Missing pieces drop out before the join: a code and a date without window or duration leave
  // two texts and one dot. If nothing is left, the empty string is filtered out of the parts below
  // as well.
  const facts = [exam.moduleCode, ...times].filter(Boolean).join(' · ');
  const parts: readonly ReactNode[] = [
    facts && <time dateTime={exam.info?.start ?? exam.examDate ?? item.day}>{facts}</time>,
    planDate !== undefined && t('today.planDiffers', { date: planDayLabel(planDate) }),
    detailsUnknown && <i>{t('today.examDetailsUnknown')}</i>,
    !detailsUnknown && dateOnly && <i>{t('today.examTimeUnknown')}</i>,
    examsStaleAt !== null && <i>{staleText(examsStaleAt, now, t)}</i>,
  ].filter(Boolean);
  // An empty array is truthy, so undefined is what tells that there is no description.
  if (parts.length === 0) return undefined;
  return parts.map((part, at) => (
    <Fragment key={at}>
      {at > 0 && ' · '}
      {part}
    </Fragment>
  ));
}

/**
 * A running exam shows the time left until its end, or just that it is running when no end is
 * known. Otherwise the text counts down to the start, and falls back to whole days when the start
 * time is missing.
 */
function examMeta({ exam, running, day }: AgendaItemOf<'exam'>, { now, today }: Situation, t: Translate): string {
  const [start, end] = [timeOf(exam.info?.start), timeOf(exam.info?.end)];
  if (running) return end === undefined ? t('exams.running') : remainingText(end, now.getTime(), t);
  return start === undefined ? daysText(day, today, t) : untilText(start, now.getTime(), true, t);
}

/**
 * The state decides the wording of the date and the tone decides the colour of the week badge. In
 * the meta text staleness comes first: a stale report shows when it was read, even if it is
 * overdue, and not the alert.
 */
function reportParts(item: AgendaItemOf<'report'>, { now, today }: Situation, t: Translate): RowParts {
  const { report, state, day, moreOverdue, stale, readAt, tone } = item;
  const week = report.calendarWeek;
  const overdue = state === 'overdue';
  return {
    leading: <WeekBadge week={week ?? ''} tint={tone === 'danger' ? 'red' : 'blue'} />,
    title: week === undefined ? t('nav.berichtsheft') : t('today.reportWeek', { week }),
    description: (
      <>
        <time dateTime={day}>{t(overdue ? 'today.reportWasDue' : 'today.reportDue', { date: planDayLabel(day) })}</time>
        {moreOverdue > 0 && ` · ${t('today.reportMoreOverdue', { count: moreOverdue })}`}
      </>
    ),
    meta: stale ? (
      <StaleLabel at={readAt} now={now} />
    ) : overdue ? (
      <>
        <Icon name="alert" size={14} />
        {t('today.overdue')}
      </>
    ) : (
      daysText(day, today, t)
    ),
    tone,
  };
}

/**
 * Each kind returns from its own case and there is no default, so with strict null checks a new
 * kind fails to compile until it gets a row here.
 */
function partsOf(item: AgendaItem, situation: Situation, t: Translate): RowParts {
  const { today } = situation;
  switch (item.kind) {
    // Label and changes are tested for truth, so an empty label gives the title without a week,
    // and zero changes give no description instead of a count of 0.
    case 'unsaved':
      return {
        leading: <Badge tint="amber" icon="filePen" />,
        title: item.label ? t('today.unsaved', { week: item.label }) : t('today.unsavedNoWeek'),
        description: item.changes ? t('today.unsavedDetail', { count: item.changes }) : undefined,
        meta: t('today.unsavedAction'),
        tone: 'soon',
      };
    case 'exam':
      return {
        leading: <Badge tint="indigo" icon="exam" />,
        title: nameOf(item.exam),
        description: examDescription(item, situation, t),
        meta: examMeta(item, situation, t),
        tone: item.tone,
      };
    case 'planExam':
      return {
        leading: <Badge tint="slate" icon="exam" />,
        title: t('today.planExam', { title: item.title }),
        description: (
          <>
            {item.code} · <time dateTime={item.day}>{t('today.fromPlan', { date: planDayLabel(item.day) })}</time>
          </>
        ),
        meta: daysText(item.day, today, t),
        tone: item.tone,
      };
    case 'ihkExam':
      return {
        leading: <Badge tint="violet" icon="graduationCap" />,
        title: item.title,
        description: <time dateTime={item.day}>{t('today.ihkFromPlan', { date: planDayLabel(item.day) })}</time>,
        meta: daysText(item.day, today, t),
        tone: item.tone,
      };
    case 'report':
      return reportParts(item, situation, t);
    case 'reportUnknown':
      return {
        leading: <Badge tint="slate" icon="notebook" />,
        title: t('nav.berichtsheft'),
        description: t('today.reportUnknownDetail'),
        meta: t('today.reportUnknownMeta'),
      };
  }
}

/** Something that comes next. What only the course plan knows of leads nowhere. */
export function AgendaRow({ item, featured = false, onOpen, ...situation }: AgendaRowProps) {
  const t = useTexts();
  // Meta and tone are drawn inside the row below; the rest, which is leading, title and
  // description, is spread onto ListRow. A kind that sets no tone, such as 'reportUnknown', ends
  // up as 'plain'.
  const { meta, tone = 'plain', ...row } = partsOf(item, situation, t);
  const leads = item.kind !== 'planExam' && item.kind !== 'ihkExam';
  return (
    <ListRow {...row} kind={leads ? 'button' : 'static'} truncates onClick={() => onOpen(item)}>
      <span className={styles.meta} data-tone={tone}>
        {meta}
        {featured && leads && <Icon name="chevron" />}
      </span>
    </ListRow>
  );
}
