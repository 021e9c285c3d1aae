import { powerMonitor } from 'electron';
import type { MainWindow } from '../app/window/mainWindow';
import { logAs } from '../log';
import { learningTimeAnswers } from '../requests/learningTime';
import { readStoredLearningTime, unitedLearningTime } from '../services/learningTime/learningTimeFile';
import { LearningTimeTracker } from '../services/learningTime/learningTimeTracker';
import type { Ground } from './ground';

/** The time in which the trainee learns in the app; it stays on this computer. */
export function learningTimeFeature(
  { files, send, sessions, wrappers }: Ground,
  mainWindow: Pick<MainWindow, 'window'>,
  sites: { readonly simpleclubPlays: boolean },
) {
  const log = logAs('[LearningTime]');
  const announce = async (): Promise<void> => {
    const lease = sessions.lease();
    const account = lease.account();
    try {
      const totals = await tracker.totals(account);
      const now = sessions.lease();
      if (now.workspace === lease.workspace && now.account() === account) send('learningTimeChanged', totals);
    } catch {
      // The window keeps what it knows, and the next change tells it more.
    }
  };
  const tracker = new LearningTimeTracker({
    file: files.open('learning-time.json', {
      parse: (data) => readStoredLearningTime(data, log),
      unite: unitedLearningTime,
      log,
    }),
    // Who watches a video learns, without touching the computer.
    idleSeconds: () => (sites.simpleclubPlays ? 0 : powerMonitor.getSystemIdleTime()),
    windowActive: () => mainWindow.window?.isFocused() === true && !mainWindow.window.isMinimized(),
    onChange: () => void announce(),
    log,
  });
  return {
    tracker,
    /** Now that it is known whose time it is, the window may show what was stored. */
    identify(account: string | undefined): void {
      tracker.identify(account);
      void announce();
    },
    answers: learningTimeAnswers(wrappers, { sessions, tracker, announce }),
  };
}
