/*
 * Lays out the signed-in window around one navigation state. Sidebar, search, bell, first-run
 * guide and screens call the functions of useNavigation, and the state that results decides which
 * pane is active. A pane is mounted on the first visit and stays mounted, so a screen in the
 * background keeps what it held. Data that one screen gathers for another passes through here: the
 * Berichtsheft hands in report days, and Today gets their lines. The dialogs at the end stand
 * outside the workspace element, so the drawer does not make them inert.
 */
import { useCallback, useRef, useState } from 'react';
import { areas } from '../../bridge/navigation';
import { FirstRunExperience } from '../firstRun/FirstRunExperience';
import { helpArea } from '../help/helpAreas';
import { useHelpCenter } from '../help/useHelpCenter';
import { LearnSpaceLaunchDialog } from '../learnSpace/LearnSpaceLaunchDialog';
import { useLearnSpaceLaunch } from '../learnSpace/useLearnSpaceLaunch';
import type { SettingsInputs } from '../workspace/SettingsInputs';
import { UpdateChip } from './topBar/UpdateChip';
import type { NotificationItem } from '../workspace/notificationList';
import { SessionNotice } from '../workspace/SessionNotice';
import { AreaPane } from './AreaPane';
import type { Destination } from '../workspace/areaRows';
import { areaScreens, SettingsDialog } from './areas';
import { withReportDays, type ReportDay, type ReportDayLines } from './reportDayLines';
import { Sidebar } from './sidebar/Sidebar';
import { classFocus } from './sidebar/statusHints';
import { useDrawer } from './sidebar/useDrawer';
import { useNavStatus } from './sidebar/useNavStatus';
import { StudyConflictDialog } from './StudyConflictDialog';
import { AccountEntry } from './topBar/AccountEntry';
import { NotificationBell } from './topBar/NotificationBell';
import { PresenceIndicator } from './topBar/PresenceIndicator';
import { TopBar } from './topBar/TopBar';
import { WorkspaceSearch } from './topBar/WorkspaceSearch';
import { useNavigation } from './useNavigation';
import { useSnapshots } from '../workspace/useSnapshots';
import './Workspace.css';

/** The signed-in window: the ways to every area, and the one that is on screen. */
export function Workspace(settings: SettingsInputs) {
  const { info, presence, update, onRestartForUpdate } = settings;
  const [navigation, state] = useNavigation();
  const bar = useRef<HTMLElement>(null);
  /** Null until it is opened for the first time: its code loads then. */
  const [settingsOpen, setSettingsOpen] = useState<boolean | null>(null);
  // Gets the current area because a change that comes from outside the sidebar has to close the
  // drawer too.
  const drawer = useDrawer(state.current);
  const snapshots = useSnapshots();
  const { status, account, className, courseTitle } = useNavStatus();
  const [reportDayLines, setReportDayLines] = useState<ReportDayLines>(new Map());
  // Updating from the known value needs no dependencies, so this function stays the same and does
  // not make the memoized Berichtsheft draw again.
  const readReportDays = useCallback(
    (days: readonly ReportDay[]) => setReportDayLines((known) => withReportDays(known, days)),
    [],
  );
  const learnSpace = useLearnSpaceLaunch();
  const { current, visited, headingFocus } = state;
  // Counts as on until the info has arrived; only an explicit false takes the bell away.
  const backgroundChecks = info?.backgroundChecks ?? true;
  // Undefined until the account's class page is known. The sidebar and the search then treat the
  // class as not available.
  const classRefId = snapshots?.account?.classPage?.refId;

  const help = useHelpCenter({
    area: helpArea(current, state.classSection !== null),
    community: info?.community.discord,
    // The help layer is drawn inside the workspace, which is inert while the drawer is open, so
    // the drawer has to close first.
    onBegin: () => drawer.setOpen(false),
    onOpenChangelog: settings.onOpenChangelog,
    onOpenTechChat: () => navigation.show('techchat'),
  });

  // A new object on each render does no harm: each screen is handed single values from it, and
  // memo compares those.
  const shared = { state, navigation, settings, launchLearnSpace: learnSpace.launch, reportDayLines, readReportDays };

  const openClass = () => {
    // Without a reference to the page there is nowhere to go, and the request is dropped.
    if (classRefId !== undefined) navigation.openClass(classRefId, classFocus(status.class));
  };

  // The class is a page within Today and no area of its own, so it cannot go through the section
  // like the others.
  const goTo = (destination: Destination) => {
    if (destination === 'class') openClass();
    else navigation.goTo({ section: destination });
  };

  const openNews = async ({ target, section }: NotificationItem) => {
    // The main process turns the target into a request. If it cannot, the section of the news is
    // opened, so a press still leads somewhere.
    const answer = await window.api.openTarget(target);
    navigation.goTo(answer.ok ? answer.data : { section });
  };

  // The settings dialog stays mounted after its first opening and is closed through its open prop.
  // It also counts as closed whenever settings.leaving is not null.
  return (
    <div className="app">
      <Sidebar
        current={current}
        classOpen={state.classSection !== null}
        classAvailable={classRefId !== undefined}
        status={status}
        mailUnread={snapshots?.inbox.data?.unread ?? 0}
        course={className}
        courseTitle={courseTitle}
        drawer={drawer}
        onChoose={navigation.choose}
        onOpenClass={openClass}
      />
      {drawer.open && <div className="drawer-scrim" onClick={() => drawer.setOpen(false)} />}
      <div className="workspace" inert={drawer.open}>
        <TopBar ref={bar} current={current}>
          <WorkspaceSearch classAvailable={classRefId !== undefined} onChoose={goTo} />
          <UpdateChip update={update} onRestart={onRestartForUpdate} />
          {presence?.enabled && <PresenceIndicator online={presence.online} />}
          {backgroundChecks && <NotificationBell area={current} onOpen={(item) => void openNews(item)} />}
          {help.button}
          <AccountEntry account={account} onOpenSettings={() => setSettingsOpen(true)} />
        </TopBar>
        {help.layer}
        <SessionNotice />
        <FirstRunExperience onGoTo={navigation.goTo} onOpenOutlook={navigation.openOutlook} />
        <div className="app-main">
          {areas.map((area) => {
            // This also puts off loading: a screen made with onDemand fetches its code when it is
            // first drawn.
            if (!visited.has(area)) return null;
            const active = area === current;
            const inputs = { ...shared, active };
            return (
              <AreaPane
                key={area}
                area={area}
                active={active}
                bar={bar}
                headingWanted={active && headingFocus === area}
                onHeadingFocused={navigation.headingFocused}
              >
                {areaScreens[area](inputs)}
              </AreaPane>
            );
          })}
        </div>
      </div>
      {settingsOpen !== null && (
        <SettingsDialog
          open={settingsOpen && settings.leaving === null}
          inputs={settings}
          onClose={() => setSettingsOpen(false)}
        />
      )}
      <LearnSpaceLaunchDialog status={learnSpace.status} onDismiss={learnSpace.dismiss} />
      <StudyConflictDialog open={state.studyConflict !== null} onSettle={navigation.settleStudy} />
    </div>
  );
}
