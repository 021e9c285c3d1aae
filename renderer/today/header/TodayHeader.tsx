/*
 * Renders the class section of the Today page: a caption, where the class stands, and a row of
 * actions. TodayHeader picks one of three standings by the overview's state, so ClassDay and
 * DayOff each receive an overview already narrowed to what they can show. Both hand the same
 * bundle of timeline props on to ModuleTimeline and take their sentences from dayTexts. Entering a
 * building and studying are only reported to the parent through callbacks, while the import prompt
 * talks to the profile itself.
 */
import { useId, type ReactNode } from 'react';
import type { BuildingKey } from '../../../bridge/buildings';
import type { LearnSpaceStatus } from '../../../bridge/learnSpace';
import type { ClassBuildings } from '../../../bridge/workspace';
import { ActionButton } from '../../kit/ActionButton';
import { BusyIcon } from '../../kit/BusyIcon';
import { planDayLabel } from '../../kit/texts/formats';
import { Icon } from '../../kit/Icon';
import type { IconName } from '../../kit/icons';
import { useTexts } from '../../kit/texts/texts';
import type { DayOverview, InModule } from '../../workspace/plan/today';
import { useProfile } from '../../workspace/useProfile';
import { continuesText, dayOffText, dayText, sessionText } from './dayTexts';
import { LearnSpaceLine } from './LearnSpaceLine';
import { ModuleTimeline, type ModuleTimelineProps } from './ModuleTimeline';
import styles from './TodayHeader.module.css';

/**
 * The refId does double duty in the header: it is the React key of the button, and it is compared
 * with busyRefId to find the building being entered.
 */
export interface BuildingButton {
  readonly building: BuildingKey;
  readonly refId: string;
  /** The likeliest next step: classes are about to begin, or run. */
  readonly primary: boolean;
}

/**
 * The Record over BuildingKey makes the compiler demand an icon as soon as a new building is added
 * to the bridge type.
 */
const buildingIcons: Readonly<Record<BuildingKey, IconName>> = { classroom: 'blackboard', tutor: 'mentoring' };

/** The buildings of the virtual classroom that the class has. */
export function learnSpaceButtons(
  buildings: ClassBuildings | undefined,
  overview: DayOverview,
): readonly BuildingButton[] {
  // The state is checked first because only a class day carries a status. A session 'before' or
  // 'running' gives true; 'over', a weekend or a missing schedule gives false.
  const classAhead = overview.state === 'classDay' && overview.status.session !== 'over';
  // The list fixes the order of the buttons, classroom first, whatever order the buildings come
  // in.
  return (['classroom', 'tutor'] as const).flatMap((building) => {
    const refId = buildings?.[building];
    // An empty array makes flatMap drop a building without a refId, and undefined buildings
    // therefore give no buttons at all. With only a classroom 'a' before class, the result is one
    // button with primary true; the tutor is never primary.
    return refId === undefined ? [] : [{ building, refId, primary: building === 'classroom' && classAhead }];
  });
}

interface TodayHeaderProps extends Pick<ModuleTimelineProps, 'active' | 'reportDayLines' | 'onOpenReportDay'> {
  readonly overview: DayOverview;
  readonly now: Date;
  readonly buttons: readonly BuildingButton[];
  /** The building that is being entered. */
  readonly busyRefId: string | null;
  /** The sign-in has expired. */
  readonly expired: boolean;
  /** The module to learn for; null where there is none. */
  readonly study: string | null;
  readonly learnSpace: LearnSpaceStatus | null;
  readonly onLaunch: (button: BuildingButton) => void;
  readonly onStudy: () => void;
}

/** Where the class stands today, and the ways into it. */
export function TodayHeader(props: TodayHeaderProps) {
  const { active, overview, now, buttons, busyRefId, expired, study, learnSpace } = props;
  const { reportDayLines, onOpenReportDay, onLaunch, onStudy } = props;
  const t = useTexts();
  const id = useId();
  // Today is the overview's own date and not derived from now, so the timeline and the standing
  // above it speak of the same day.
  const timeline = { active, today: overview.date, reportDayLines, onOpenReportDay };
  // The last branch receives what the two checks leave over: weekend, break and noClass. A further
  // state in DayOverview would fail to compile there until somebody decides how it is shown.
  const standing =
    overview.state === 'noSchedule' ? (
      <PlanImport />
    ) : overview.state === 'classDay' ? (
      <ClassDay overview={overview} timeline={timeline} />
    ) : (
      <DayOff overview={overview} timeline={timeline} />
    );
  // A running learn space is shown even to a class without buildings; one that isn't running needs
  // at least one button beside it. Null hides the line in both cases.
  const showsLearnSpace = learnSpace !== null && (learnSpace.running || buttons.length > 0);
  // Without this check a day with nothing to do would still get an empty actions row.
  const hasActions = buttons.length > 0 || study !== null || showsLearnSpace;
  return (
    <section className="today-commandbar" aria-labelledby={id}>
      <h2 id={id} className={styles.caption}>
        {t(overview.state === 'classDay' ? 'daily.class' : 'daily.plan')}
      </h2>
      {standing}
      {hasActions && (
        <div className={styles.actions}>
          {buttons.map((button) => {
            // The translated name is looked up first, since both the hint and the label insert it
            // into a longer sentence.
            const building = t(`courses.buildings.${button.building}`);
            // A null busyRefId equals no refId, so then no button is busy.
            const busy = busyRefId === button.refId;
            return (
              <ActionButton
                key={button.refId}
                type="button"
                className={button.primary ? 'btn-primary' : undefined}
                title={t('courses.buildingHint', { building })}
                disabled={expired}
                aria-busy={busy}
                onClick={() => {
                  // Being busy doesn't disable the button, only an expired sign-in does. A second
                  // click while the building is being entered therefore arrives here and is
                  // dropped.
                  if (!busy) onLaunch(button);
                }}
              >
                <BusyIcon busy={busy} icon={buildingIcons[button.building]} />
                {t('courses.enterBuilding', { building })}
              </ActionButton>
            );
          })}
          {study !== null && (
            <ActionButton
              type="button"
              className="btn-ghost"
              title={t('today.studyHint', { module: study })}
              onClick={onStudy}
            >
              <Icon name="chat" />
              {t('today.study')}
            </ActionButton>
          )}
          {showsLearnSpace && <LearnSpaceLine status={learnSpace} now={now} />}
        </div>
      )}
    </section>
  );
}

type Timeline = Pick<ModuleTimelineProps, 'active' | 'today' | 'reportDayLines' | 'onOpenReportDay'>;
/**
 * Extract picks the members of the union by their state: 'classDay' yields the overview with
 * status and nextModule, so the components need no checks of their own.
 */
interface StandingProps<State extends DayOverview['state']> {
  readonly overview: Extract<DayOverview, { readonly state: State }>;
  readonly timeline: Timeline;
}

/**
 * These elements are created once and reused by every render, which works because they depend on
 * no props.
 */
const sessionIcons: Readonly<Record<InModule['session'], ReactNode>> = {
  before: <Icon name="hourglass" size={14} />,
  running: <i className={styles.dot} />,
  over: <Icon name="check" size={14} />,
};

function ClassDay({ overview, timeline }: StandingProps<'classDay'>) {
  const t = useTexts();
  const { status, nextModule } = overview;
  const { module, day, remainingDays, session, todayProgress } = status;
  // Both sentences are built once, because each appears in the visible text and again in the
  // timeline's value text, and the two must agree.
  const [dayWords, sessionWords] = [dayText(status, t), sessionText(status, t)];
  // A following module wins over the count of days. Without one, 3 remaining days give the count
  // text, and 0 gives false, which leaves the second span out.
  const note = nextModule
    ? t('today.nextModule', { module: nextModule.module.title, date: planDayLabel(nextModule.date) })
    : remainingDays > 0 && t('today.remainingDays', { count: remainingDays });
  return (
    <>
      <div className={styles.status}>
        <strong title={module.code}>{module.title}</strong>
        <span className={styles.session} data-session={session}>
          {sessionIcons[session]}
          {sessionWords}
        </span>
      </div>
      <ModuleTimeline
        {...timeline}
        module={module}
        marked={day}
        fill={todayProgress}
        markedTitle={sessionWords}
        valueText={`${dayWords} · ${sessionWords}`}
      />
      <p className={styles.note}>
        <span>{dayWords}</span>
        {note && <span>{note}</span>}
      </p>
    </>
  );
}

function DayOff({ overview, timeline }: StandingProps<'weekend' | 'break' | 'noClass'>) {
  const t = useTexts();
  // Without a next class day both the timeline and the line below vanish. A long pause hides only
  // the timeline; the sentence on when classes go on can still appear. The marked day lies ahead,
  // hence a fill of 0.
  const { next, long } = overview;
  const continues = continuesText(overview, t);
  return (
    <>
      <div className={styles.status}>
        <strong>{dayOffText(overview, t)}</strong>
      </div>
      {next && !long && (
        <ModuleTimeline
          {...timeline}
          module={next.module}
          marked={next.day}
          fill={0}
          markedTitle={t('today.nextClassMarker')}
          valueText={t('today.nextDayValue', {
            day: next.day,
            total: next.module.totalDays,
            date: planDayLabel(next.date),
          })}
        />
      )}
      {continues && (
        <p className={styles.note}>
          <span>{continues}</span>
        </p>
      )}
    </>
  );
}

/** Leads to the setup, which finds the plan; nothing until it is known that there is none. */
function PlanImport() {
  const t = useTexts();
  // The importing flag comes from the profile and not from local state, so the button follows an
  // import wherever it was started.
  const { schedule, earlierPlanHidden, importingSchedule, importSchedule } = useProfile();
  // Undefined means the schedule is still unknown, and a prompt shown now might vanish a moment
  // later. The hooks have to stay above this return.
  if (schedule === undefined) return null;
  return (
    <div className={styles.import}>
      <p>{t(earlierPlanHidden ? 'settings.scheduleHintEarlier' : 'today.importHint')}</p>
      <ActionButton type="button" className="btn-primary" disabled={importingSchedule} onClick={importSchedule}>
        <BusyIcon busy={importingSchedule} icon="calendar" />
        {t(importingSchedule ? 'settings.scheduleImporting' : 'settings.schedule')}
      </ActionButton>
    </div>
  );
}
