/*
 * Builds the page of the day from what the workspace hooks already hold. The snapshots, the class
 * data, the profile and the day are turned into small view models, which go down as props to the
 * hero, its side column and the panes below it. Presses come back up through a few local openers
 * that end in `onGoTo` or `onShow`, partly by way of `openTarget`. Whatever leads from here to the
 * class's notices has to call `rememberHome` before it navigates. The state kept here is small:
 * which building is being entered, and whether the digest was seen.
 */
import { useCallback, useContext, useState, type Ref } from 'react';
import type { Area } from '../../bridge/navigation';
import { planDayLabel } from '../kit/texts/formats';
import { readToday } from '../kit/texts/freshness';
import { Icon } from '../kit/Icon';
import { RowList } from '../kit/RowList';
import { awaitsSignIn } from '../kit/session/sessionRules';
import { useTexts } from '../kit/texts/texts';
import { useSessionGeneration } from '../kit/session/useSessionGeneration';
import { useWindowTitle } from '../kit/page/useWindowTitle';
import type { LaunchLearnSpace } from '../learnSpace/useLearnSpaceLaunch';
import { useLearnSpaceStatus } from '../learnSpace/useLearnSpaceStatus';
import { agendaDestination, type AgendaItem } from '../workspace/agenda';
import type { Study } from '../workspace/handovers';
import type { ClassSection } from '../workspace/openRequests';
import { nextClassDay } from '../workspace/plan/modules';
import type { DayOverview } from '../workspace/plan/today';
import { SignInNoticeContext } from '../workspace/signInNotice';
import { studyContextOf } from '../workspace/studyContext';
import { useClassData } from '../workspace/useClassData';
import { useLearningTime } from '../workspace/learningTime';
import { useDailyPreferences } from '../workspace/useDailyPreferences';
import { useDay } from '../workspace/useDay';
import { useProfile, type Profile } from '../workspace/useProfile';
import { useSnapshots } from '../workspace/useSnapshots';
import { useLastingNotices } from '../class/useLastingNotices';
import { learnSpaceButtons, TodayHeader, type BuildingButton } from './header/TodayHeader';
import { DailyHero } from './hero/DailyHero';
import { newDigest, type DigestRow } from './model/digest';
import { examsStanding } from './model/examsStanding';
import { greetingName } from './model/greetingName';
import { inboxPane } from './model/inboxPane';
import { noticeExcerpt } from './model/noticeExcerpt';
import { buildWeekCalendar } from './model/weekCalendar';
import { openTarget, type Ways } from './openTarget';
import { AttendancePane } from './panes/AttendancePane';
import { AgendaPane } from './panes/AgendaPane';
import { AgendaRow } from './panes/AgendaRow';
import { CalendarPane } from './panes/CalendarPane';
import { ClassTeaserPane } from './panes/ClassTeaserPane';
import { InboxPane } from './panes/InboxPane';
import { LearningTimePane } from './panes/LearningTimePane';
import { NewPane } from './panes/NewPane';
import { RecentPane } from './panes/RecentPane';
import { SourcesNotice } from './panes/SourcesNotice';
import styles from './TodayHome.module.css';
import { useSeen } from './useSeen';

export interface TodayHomeProps extends Ways {
  /**
   * Not the opposite of `hidden`: TodayView passes false for both while another area is on screen,
   * and `hidden` turns true as soon as the class's page takes over.
   */
  readonly active: boolean;
  /** The class's page is on screen. */
  readonly hidden: boolean;
  readonly headingRef: Ref<HTMLHeadingElement>;
  /**
   * Null as long as no class is known; `openClass` then does nothing.
   */
  readonly classRefId: string | null;
  /** False in the portable app. */
  readonly backgroundChecks: boolean;
  /**
   * Lines by class day, with keys written "YYYY-MM-DD".
   */
  readonly reportDayLines: ReadonlyMap<string, readonly string[]>;
  /** Call it before something here leads to the class's page. */
  readonly rememberHome: () => void;
  readonly onStudy: (study: Study) => void;
  readonly onLaunchLearnSpace: LaunchLearnSpace;
}

/**
 * The list is cut, not sorted, so the order in the snapshot decides which four rows stay.
 */
const mostRecent = 4;

/** One sentence about the day. */
function useLead(overview: DayOverview, schedule: Profile['schedule']): string {
  const t = useTexts();
  if (overview.state === 'classDay') return t(`daily.opening.${overview.status.session}`);
  if (overview.state !== 'noSchedule') return t('daily.opening.off');
  // An undefined schedule has not arrived yet, so the sentence says that it is loading instead of
  // claiming that there is none.
  return t(schedule === undefined ? 'daily.opening.loading' : 'daily.opening.noSchedule');
}

/** Enters a building; the button that was pressed has the focus again when the start is over. */
function useBuildings(launch: LaunchLearnSpace) {
  const t = useTexts();
  const [busyRefId, setBusyRefId] = useState<string | null>(null);
  const enter = async ({ building, refId }: BuildingButton) => {
    // Taken before the busy state is set: a rerender that disables or removes the button can drop
    // the focus to the body, and by then nobody could tell which button it was.
    const pressed = document.activeElement;
    setBusyRefId(refId);
    await launch(refId, t(`courses.buildings.${building}`));
    setBusyRefId(null);
    // The focus goes back if the button is still in the document and nothing else has taken the
    // focus meanwhile. `document.body` is the active element when nothing holds it, so somebody
    // who has moved on during the start isn't pulled back.
    if (pressed instanceof HTMLElement && pressed.isConnected && document.activeElement === document.body) {
      pressed.focus({ preventScroll: true });
    }
  };
  // `void` drops the promise, so that `enter` can be handed over as a plain press handler.
  return { busyRefId, enter: (button: BuildingButton) => void enter(button) };
}

/** The whole day on one page, from what the window knows already. */
export function TodayHome(props: TodayHomeProps) {
  const { active, hidden, headingRef, classRefId, backgroundChecks, reportDayLines } = props;
  const { rememberHome, onGoTo, onShow, onStudy, onLaunchLearnSpace } = props;
  const t = useTexts();
  useWindowTitle(active, [t('nav.today')]);
  const generation = useSessionGeneration();
  const expired = useContext(SignInNoticeContext) !== null;
  const { now, overview, agenda } = useDay();
  const { names, ownFirstName, schedule } = useProfile();
  const snapshots = useSnapshots();
  const { readAt, reload } = useClassData();
  const notices = useLastingNotices();
  const learnSpace = useLearnSpaceStatus();
  const learned = useLearningTime();
  const buildings = useBuildings(onLaunchLearnSpace);
  const { seen, markAllSeen } = useSeen(snapshots);
  const lead = useLead(overview, schedule);
  // Preferences that are still missing count as grouped. The choice decides where the inbox goes:
  // below the digest when grouped, into the side column otherwise.
  const grouped = useDailyPreferences().preferences?.digest !== false;

  const today = overview.date;
  const account = snapshots?.account;
  const exams = examsStanding(snapshots?.exams, now.getTime());
  const noticesData = notices?.ok ? notices.data : undefined;
  const className = noticesData?.group.title;
  const study = studyContextOf(overview);
  // Without an account snapshot the digest is built from an empty list, so the code below needs no
  // case for a missing one.
  const digest = newDigest(account?.attention ?? []);
  // Also read by the class teaser, which marks changed notices only while the pane with the news
  // is absent. The same change is then not pointed out twice.
  const showNew = digest.rows.length > 0 && !seen;
  // Undefined without an account, hence the comparison with `true` where it is used. The target
  // has to name this very class: news of kind "notices" about another one doesn't count.
  const noticesChanged = account?.attention.some(
    ({ kind, target }) => kind === 'notices' && target === `class:${classRefId}`,
  );
  // The chain gives false unless today is a class day whose session is over. So the next class day
  // is looked up after class, and not in the morning or on a day off.
  const next = overview.state === 'classDay' && overview.status.session === 'over' && nextClassDay(schedule, today);

  // With no section asked for, the third argument stays undefined instead of becoming an object
  // with an empty focus.
  const open = (target: string, focus?: ClassSection) =>
    void openTarget(target, { onGoTo, onShow }, focus && { focus });
  // The id is checked first, so that home is not remembered for a step that doesn't happen.
  // `rememberHome` then has to run before `onGoTo`, while this page is still the one on screen.
  const openClass = (focus?: ClassSection) => {
    if (classRefId === null) return;
    rememberHome();
    onGoTo({ section: 'today', target: { kind: 'class', refId: classRefId } }, focus && { focus });
  };
  // An item leads either to a target string or to a whole area, and the `in` check tells the two
  // apart. An item without a destination ignores the press.
  const openItem = (item: AgendaItem) => {
    const destination = agendaDestination(item);
    if (!destination) return;
    if ('target' in destination) open(destination.target);
    else onShow(destination.area);
  };
  // The kind "notices" is also the name of the section on the class's page, so it serves as the
  // focus as it is. Other kinds open their target without a focus and without remembering home.
  const openNew = ({ kind, target }: DigestRow) => {
    const focus = kind === 'notices' ? kind : undefined;
    if (focus) rememberHome();
    open(target, focus);
  };
  // The digest may name "today" as the area of its remaining rows. Showing that area would lead
  // back to this page, so the class's notices open instead.
  const showRest = (section: Area) => {
    if (section === 'today') openClass('notices');
    else onShow(section);
  };
  // Keeps its identity while `onGoTo` does. A memoised component such as ModuleTimeline can skip a
  // render only if its callbacks stay the same.
  const openReportDay = useCallback((day: string) => onGoTo({ section: 'berichtsheft' }, { reportDay: day }), [onGoTo]);

  // With an empty agenda `first` is undefined and `others` is empty: the section for the priority
  // disappears, and AgendaPane learns through `hasFeatured` that nothing stands above it.
  const [first, ...others] = agenda;

  const inboxState = inboxPane(snapshots?.inbox, now.getTime());
  // Nothing reads the inbox in the background, and it is not the portable app that says so.
  const showInbox = inboxState.kind !== 'portable' || !backgroundChecks;
  // Built once and placed at one of two spots further down, which exclude each other through
  // `grouped`. It is false when the inbox isn't shown, and React renders nothing for that.
  const inbox = showInbox && (
    <InboxPane
      pane={inboxState}
      now={now}
      backgroundChecks={backgroundChecks}
      onOpen={({ id }) => open(`mail:${id}`)}
      onShowInbox={() => onShow('mail')}
    />
  );
  // Null means that there is no account snapshot yet, an empty list that nothing is recent;
  // RecentPane gets the two apart.
  const recent = account?.recent.slice(0, mostRecent) ?? null;
  // May be undefined, and `materials?.mode !== 'off'` is true then, so RecentPane is on the page
  // before the first snapshots are there. Once the mode is "off", it stays only if `recent` has at
  // least one row.
  const materials = snapshots?.materials;

  // The class teaser shows while notices load and when they are there. After a failure it stays
  // only if a class is known and the failure is not one that waits for a sign-in. A member count
  // of 0 is passed as undefined, and `staleAt` is set only when the last reading was not from
  // today.
  const side = (
    <>
      <CalendarPane
        week={buildWeekCalendar({
          now: now.getTime(),
          schedule,
          exams: snapshots?.exams.data?.exams ?? [],
          berichtsheft: account?.berichtsheft,
        })}
        onOpen={open}
        sourceNotice={
          <SourcesNotice now={now} exams={exams} berichtsheft={account?.berichtsheft} noPlan={schedule === null} />
        }
      />
      <AttendancePane today={today} schedule={schedule} totals={learned} />
      <LearningTimePane totals={learned} />
      {!grouped && inbox}
      {(notices === null || notices.ok || (classRefId !== null && !awaitsSignIn(notices))) && (
        <ClassTeaserPane
          className={className}
          members={noticesData?.members.length || undefined}
          excerpt={noticesData && noticeExcerpt(noticesData.announcements)}
          noticesChanged={noticesChanged === true && !showNew}
          state={notices === null ? 'loading' : notices.ok ? 'ready' : 'failed'}
          staleAt={readAt === null || readToday(readAt, now) ? null : readAt}
          now={now}
          onOpen={openClass}
          onRetry={reload}
        />
      )}
    </>
  );

  return (
    <main hidden={hidden}>
      <DailyHero
        active={active}
        now={now}
        date={today}
        firstName={greetingName(names, noticesData?.members ?? [], ownFirstName)}
        headingRef={headingRef}
        lead={lead}
        side={side}
      >
        <TodayHeader
          active={active}
          overview={overview}
          now={now}
          buttons={learnSpaceButtons(noticesData?.buildings ?? account?.classPage?.buildings, overview)}
          busyRefId={buildings.busyRefId}
          expired={expired}
          study={study?.module ?? null}
          learnSpace={learnSpace}
          reportDayLines={reportDayLines}
          onOpenReportDay={openReportDay}
          onLaunch={buildings.enter}
          onStudy={() => {
            // Without a study context the press does nothing. The session generation travels with
            // the handoff, so the receiver can tell which session it was made in.
            if (study) onStudy({ generation, handoff: { source: 'today', context: study } });
          }}
        />
        {next && (
          <p className={styles.next}>
            {t('daily.nextClass', { date: planDayLabel(next.date), module: next.module.title })}
          </p>
        )}
        <div className={`today-next ${styles.upNext ?? ''}`}>
          {first && (
            <section className={styles.priority} aria-labelledby="today-priority">
              <h2 id="today-priority">{t('daily.priority')}</h2>
              <RowList>
                <AgendaRow
                  item={first}
                  featured
                  now={now}
                  today={today}
                  examsStaleAt={exams.staleAt}
                  onOpen={openItem}
                />
              </RowList>
            </section>
          )}
          <AgendaPane
            items={others}
            exams={exams}
            hasFeatured={first !== undefined}
            now={now}
            today={today}
            onOpen={openItem}
          />
        </div>
        {showNew && (
          <NewPane
            digest={digest}
            now={now}
            className={className}
            onOpen={openNew}
            onShowRest={showRest}
            onAllSeen={markAllSeen}
          />
        )}
        {materials?.capability === 'too-large' && materials.mode !== 'off' && (
          <p className={styles.paused}>
            <Icon name="info" />
            {t('materialsNews.paused')} {t('materialsNews.pausedDetail')}
          </p>
        )}
        {grouped && inbox}
        {(materials?.mode !== 'off' || Boolean(recent?.length)) && (
          <RecentPane items={recent} now={now} onOpen={({ target }) => open(target)} />
        )}
      </DailyHero>
    </main>
  );
}
