import type { Shell } from 'electron';
import type { LeavingPages } from '../app/pages/leavingPages';
import type { Presses } from '../app/pages/presses';
import type { MainWindow } from '../app/window/mainWindow';
import type { RequestWrappers } from '../requests/wrappers';
import type { RunningDownloads } from '../services/downloads/runningDownloads';
import type { WorkspaceData } from '../services/workspace/workspaceData';
import type { SessionManager } from '../session';
import type { NewFiles } from '../storage/newFiles';
import type { PersonalFiles } from '../storage/personalFiles';
import type { MainTexts } from '../texts';

/** What several features stand on; each is handed all of it and takes what it needs. */
export interface Ground {
  readonly wrappers: RequestWrappers;
  readonly sessions: SessionManager;
  readonly workspace: WorkspaceData;
  /** What is kept of a person; it goes with the deletion of the local data. */
  readonly files: PersonalFiles;
  readonly texts: MainTexts;
  /** Tells the window. */
  readonly send: MainWindow['send'];
  /** The platform's origin. */
  readonly origin: string;
  readonly shell: Pick<Shell, 'openPath' | 'showItemInFolder'>;
  readonly openExternal: (url: string) => Promise<void>;
  /** Opens a page of the platform in a window of its own, and ends when it is there. */
  readonly openEcampusWindow: (url: string) => Promise<void>;
  /** Pages that hold something unsaved are left only when the person says so. */
  readonly leavingPages: LeavingPages;
  /** Each lets its page open one window. */
  readonly presses: Presses;
  /** The app's folder among the person's downloads; made when it is missing. */
  readonly downloadFolder: () => string;
  readonly newFiles: NewFiles;
  /** Leaving the app waits until these have ended and tidied up. */
  readonly runningDownloads: RunningDownloads;
}
