/*
 * Watches for the virtual classroom's program and answers the requests about it. The watch looks
 * at the system's processes and sends its changes of status to the window; `follow` runs it while
 * someone is signed in on Windows and halts it otherwise. The handlers use the same watch, and
 * `buildingOf` to tell which room a refId means.
 */
import type { BuildingKey } from '../../bridge/buildings';
import { logAs } from '../log';
import { learnSpaceAnswers } from '../requests/learnSpace';
import { LearnSpaceWatch } from '../services/learnSpace/learnSpaceWatch';
import { listProcesses, processDetails, waitForWindow } from '../services/learnSpace/systemTool';
import { classBuildings } from '../services/workspace/byFeature/classPage';
import type { SessionStatus } from '../../bridge';
import type { Ground } from './ground';

/** The virtual classroom, which runs in a program of its own. */
export function learnSpaceFeature({ openExternal, send, workspace, wrappers }: Ground) {
  const watch = new LearnSpaceWatch({
    processes: listProcesses,
    details: processDetails,
    onChange: (status) => send('learnSpaceStatus', status),
    log: logAs('[LearnSpace]'),
  });
  const buildingOf = (refId: string): BuildingKey | null => {
    // When the class's buildings are not known, both names are undefined, which equals no refId,
    // so the answer is null.
    const { classroom, tutor } = classBuildings(workspace) ?? {};
    if (refId === classroom) return 'classroom';
    return refId === tutor ? 'tutor' : null;
  };
  return {
    /** The program exists for Windows only. */
    follow: (status: SessionStatus): void => watch.run(process.platform === 'win32' && status !== 'signed-out'),
    answers: learnSpaceAnswers(wrappers, { watch, buildingOf, openLaunchUrl: openExternal, waitForWindow }),
  };
}
