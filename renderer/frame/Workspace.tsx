import { useState } from 'react';
import { areas } from '../../bridge/navigation';
import type { SettingsInputs } from '../shell/SettingsInputs';
import { SessionNotice } from '../shell/workspace/SessionNotice';
import { AreaPane } from './AreaPane';
import { areaScreens } from './areas';
import { ComingArea } from './ComingArea';
import { Sidebar } from './Sidebar';
import { TopBar } from './TopBar';
import { useNavigation } from './useNavigation';
import { useSnapshots } from './useSnapshots';
import './Workspace.css';

/** The signed-in window: the ways to every area, and the one that is on screen. */
export function Workspace(settings: SettingsInputs) {
  const [navigation, state] = useNavigation();
  const [bar, setBar] = useState<HTMLElement | null>(null);
  const snapshots = useSnapshots();
  const { current, visited, headingFocus } = state;
  const classRefId = snapshots?.account?.classPage?.refId;

  return (
    <div className="app">
      <Sidebar
        current={current}
        classOpen={state.classSection !== null}
        classAvailable={classRefId !== undefined}
        hints={{}}
        mailUnread={snapshots?.inbox.data?.unread ?? 0}
        onChoose={navigation.choose}
        onOpenClass={() => {
          if (classRefId !== undefined) navigation.openClass(classRefId);
        }}
      />
      <div className="workspace">
        <TopBar ref={setBar} current={current} end={null} />
        <SessionNotice />
        <div className="app-main">
          {areas.map((area) => {
            if (!visited.has(area)) return null;
            const active = area === current;
            const screen = areaScreens[area];
            return (
              <AreaPane
                key={area}
                active={active}
                bar={bar}
                area={area}
                headingWanted={active && headingFocus === area}
                onHeadingFocused={navigation.headingFocused}
              >
                {screen ? screen({ active, state, navigation, settings }) : <ComingArea area={area} active={active} />}
              </AreaPane>
            );
          })}
        </div>
      </div>
    </div>
  );
}
