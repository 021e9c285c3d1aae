import { memo, type ComponentType, type ReactNode } from 'react';
import type { Area } from '../../bridge/navigation';
import { onDemand } from '../kit/onDemand';
import type { LaunchLearnSpace } from '../learnSpace/useLearnSpaceLaunch';
import type { SettingsInputs } from '../workspace/SettingsInputs';
import { TodayView } from '../today/TodayView';
import { areaRows } from '../workspace/areaRows';
import type { Navigation } from './Navigation';
import type { NavigationState } from './navigationState';
import type { ReportDay, ReportDayLines } from './reportDayLines';

/** What the frame has for the screens of its areas; README.md says how they use it. */
export interface AreaInputs {
  /** The area is the one on screen. */
  readonly active: boolean;
  readonly state: NavigationState;
  /** Its functions stay the same for the life of the workspace. */
  readonly navigation: Navigation;
  readonly settings: SettingsInputs;
  readonly launchLearnSpace: LaunchLearnSpace;
  /** What the Berichtsheft says of each day that was read, for Today. */
  readonly reportDayLines: ReportDayLines;
  readonly readReportDays: (days: readonly ReportDay[]) => void;
}

/** Loads an area's code when it is first shown, and draws it again only when its own inputs change. */
const screen = <Props extends object>(load: () => Promise<ComponentType<Props>>) => memo(onDemand(load));

const CoursesView = screen(async () => (await import('../courses/CoursesView')).CoursesView);
const BerichtsheftView = screen(async () => (await import('../berichtsheft/BerichtsheftView')).BerichtsheftView);
const ChatGptView = screen(async () => (await import('../chat/ChatGptView')).ChatGptView);
const EmbeddedSection = screen(async () => (await import('../sites/EmbeddedSection')).EmbeddedSection);
const ExamsView = screen(async () => (await import('../exams/ExamsView')).ExamsView);
const MailboxView = screen(async () => (await import('../mail/MailboxView')).MailboxView);
const SettingsPage = screen(async () => (await import('../settings/SettingsPage')).SettingsPage);
// The workspace begins here, so it comes with its code.
const TodayScreen = memo(TodayView);

/** The settings above the area on screen. */
export const SettingsDialog = screen(async () => (await import('../settings/SettingsDialog')).SettingsDialog);

/** Each area's screen with the inputs it takes. */
export const areaScreens: Readonly<Record<Area, (inputs: AreaInputs) => ReactNode>> = {
  today: ({ active, state, navigation, settings, launchLearnSpace, reportDayLines }) => (
    <TodayScreen
      active={active}
      openRequest={state.open.today}
      homeRequest={state.homeRequest}
      backgroundChecks={settings.info?.backgroundChecks ?? true}
      reportDayLines={reportDayLines}
      onGoTo={navigation.goTo}
      onWriteTo={navigation.writeTo}
      onShow={navigation.show}
      onStudy={navigation.studyInChat}
      onLaunchLearnSpace={launchLearnSpace}
      onClassSectionChange={navigation.classSectionChanged}
    />
  ),
  courses: ({ active, state, navigation, launchLearnSpace }) => (
    <CoursesView
      active={active}
      openRequest={state.open.courses}
      onLaunchLearnSpace={launchLearnSpace}
      onDiscuss={navigation.discussInChat}
      onWriteTo={navigation.writeTo}
      onWriteToRoles={navigation.writeToRoles}
    />
  ),
  chatgpt: ({ active, state, navigation }) => (
    <ChatGptView
      active={active}
      attachRequest={state.attach}
      attachComing={state.attachComing}
      studyRequest={state.study}
      onDraft={navigation.followChatDraft}
      onShow={navigation.show}
    />
  ),
  learn: ({ active }) => (
    <EmbeddedSection
      site="simpleclub"
      section="learn"
      icon={areaRows.learn.icon}
      active={active}
      learning="simpleclub"
    />
  ),
  exams: ({ active, state }) => <ExamsView active={active} openRequest={state.open.exams} />,
  berichtsheft: ({ active, state, readReportDays }) => (
    <BerichtsheftView active={active} openRequest={state.open.berichtsheft} onReadDays={readReportDays} />
  ),
  lernzeitkonto: ({ active }) => (
    <EmbeddedSection site="lernzeitkonto" section="lernzeitkonto" icon={areaRows.lernzeitkonto.icon} active={active} />
  ),
  mail: ({ active, state }) => (
    <MailboxView
      active={active}
      composeRequest={state.compose}
      openRequest={state.open.mail}
      refreshRequest={state.mailRefresh}
      openOutlookRequest={state.outlookRequest}
    />
  ),
  techchat: ({ active }) => (
    <EmbeddedSection site="techchat" section="techchat" icon={areaRows.techchat.icon} active={active} />
  ),
  settings: ({ active, settings }) => <SettingsPage active={active} {...settings} />,
};
