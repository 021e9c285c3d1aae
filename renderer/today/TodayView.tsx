/*
 * Switches between the page of the day and the class's page behind it. The day's page stays
 * mounted and is merely hidden, so its state outlives a visit to the class; the class's page joins
 * once `classMounted` says so. `useTodayViews` holds which of the two is shown, and from that
 * follow the path in the top bar, its action, the back navigation and the section reported to the
 * parent. The notices are looked at again whenever this area comes on screen, the page changes
 * within it, or the window gets the focus.
 */
import { useContext, useEffect, useEffectEvent, useRef } from 'react';
import { sources } from '../../bridge/workspace';
import { ClassView } from '../class/ClassView';
import { useLastingNotices } from '../class/useLastingNotices';
import type { PathEntry } from '../kit/path';
import { RefreshButton } from '../kit/RefreshButton';
import { ResumesContext } from '../kit/session/sessionContexts';
import { useTexts } from '../kit/texts/texts';
import { TopBarContent } from '../kit/TopBarContent';
import { useBackNavigation } from '../kit/page/useBackNavigation';
import type { Person } from '../workspace/handovers';
import type { ClassSection, OpenRequests } from '../workspace/openRequests';
import { SignInNoticeContext } from '../workspace/signInNotice';
import { useClassData } from '../workspace/useClassData';
import { useSnapshots } from '../workspace/useSnapshots';
import { CheckNowButton } from './CheckNowButton';
import { TodayHome, type TodayHomeProps } from './TodayHome';
import { useTodayViews } from './useTodayViews';

/** What only the page of the day itself takes. */
type HomeInputs = Pick<
  TodayHomeProps,
  'backgroundChecks' | 'reportDayLines' | 'onGoTo' | 'onShow' | 'onStudy' | 'onLaunchLearnSpace'
>;

/**
 * Adds to the inputs of the home page what the switch between the two pages needs. The home inputs
 * pass through unchanged as `home`.
 */
export interface TodayViewProps extends HomeInputs {
  readonly active: boolean;
  readonly openRequest: OpenRequests['today'];
  /** Rises when someone wants to be back on Today itself. */
  readonly homeRequest: number;
  /** Missing where nothing can be written. */
  readonly onWriteTo?: (recipient: Person) => void;
  /** Told which part of the class's page is on screen. */
  readonly onClassSectionChange: (section: ClassSection | null) => void;
}

/** The start page of the workspace, and the class's page behind it. */
export function TodayView({
  active,
  openRequest,
  homeRequest,
  onWriteTo,
  onClassSectionChange,
  ...home
}: TodayViewProps) {
  const t = useTexts();
  const classData = useClassData();
  const snapshots = useSnapshots();
  const storedRefId = snapshots?.account?.classPage?.refId;
  const expired = useContext(SignInNoticeContext) !== null;
  // The live class data wins; the id from the stored snapshot fills in until it is known, so that
  // the class can be opened earlier. Null remains when neither knows a class.
  const classRefId = classData.classRefId ?? storedRefId ?? null;
  const heading = useRef<HTMLHeadingElement>(null);
  const views = useTodayViews({ openRequest, homeRequest, classRefId }, heading);
  const inClass = views.view === 'class';
  // Null while the day's page is shown, so the parent also hears that the class's page was left.
  const section = inClass ? views.classTab : null;

  useEffect(() => onClassSectionChange(section), [onClassSectionChange, section]);
  // Both conditions are needed: the home page stays mounted behind the class's page and must not
  // act as the active one there.
  const isHome = active && !inClass;
  // An effect event calls the latest `lookAgain` without being a dependency. As a dependency, a
  // new function identity would run the effect again and cause another look.
  const lookAgain = useEffectEvent(classData.lookAgain);
  const resumes = useContext(ResumesContext);
  useEffect(() => {
    // The class's page shows the same notices.
    if (!active) return;
    const look = () => lookAgain();
    // Looks at once, not just on the next focus. `inClass` and `resumes` are dependencies for this
    // line: a change in either one brings a fresh look.
    look();
    // Somebody comes back to a window that was left open.
    window.addEventListener('focus', look);
    // Without this, each rerun would leave another listener behind, and one focus would cause
    // several looks.
    return () => window.removeEventListener('focus', look);
  }, [active, inClass, resumes]);
  // Claimed only while the class's page is on screen; back then leads to the day's page.
  useBackNavigation(active && inClass, () => {
    views.showHome();
    return true;
  });

  // Sources that nothing checks by itself can't be checked by hand either.
  const canCheck = home.backgroundChecks && sources.some((source) => snapshots && snapshots[source].mode !== 'off');
  // Null notices mean that a reading is under way, which makes the refresh button both busy and
  // disabled. The title below comes from `useLastingNotices` instead and falls back to a general
  // word when that has no good result.
  const { notices, reload } = classData;
  const lasting = useLastingNotices();
  const today: PathEntry = { key: 'today', label: t('nav.today'), icon: 'today' };
  const classTitle = lasting?.ok ? lasting.data.group.title : t('today.class');
  return (
    <>
      {inClass ? (
        <TopBarContent
          path={[
            { ...today, onSelect: views.showHome },
            { key: 'class', label: classTitle, icon: 'users' },
          ]}
          actions={<RefreshButton disabled={notices === null} busy={notices === null} onClick={reload} />}
        />
      ) : (
        <TopBarContent path={[today]} actions={canCheck && <CheckNowButton disabled={expired} />} />
      )}
      <TodayHome
        {...home}
        active={isHome}
        hidden={inClass}
        headingRef={heading}
        classRefId={classRefId}
        rememberHome={views.rememberHome}
      />
      {views.classMounted && (
        <ClassView
          active={active && inClass}
          hidden={!inClass}
          tab={views.classTab}
          focusRequest={views.focusRequest}
          onTabChange={views.chooseClassTab}
          onWriteTo={onWriteTo}
          onOpenMaterials={(refId, title) =>
            home.onGoTo({
              section: 'courses',
              target: { kind: 'folder', refId, path: [{ refId, title, type: 'grp' }] },
            })
          }
        />
      )}
    </>
  );
}
