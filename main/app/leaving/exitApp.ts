import type { LeaveAction } from '../../../bridge';
import type { Log } from '../../log';
import type { QuitCoordinator } from './quitCoordinator';

export type InstallStart =
  | { readonly started: true }
  /** Without an error, the student has got the app back meanwhile. */
  | { readonly started: false; readonly error: string | null };

export interface ExitSteps {
  /** Closes every window but the main one; answers one that refuses. */
  readonly closeOtherWindows: () => Promise<Electron.BrowserWindow | undefined>;
  /** Gives what is being written or wiped a moment to finish. */
  readonly settleLocalData: () => Promise<void>;
  /** Starts the installer of an update. */
  readonly install: () => Promise<InstallStart>;
  readonly quit: () => void;
  readonly log: Log;
}

export type ExitFailure =
  | { readonly kind: 'cancelled' }
  | { readonly kind: 'window-refused' }
  | { readonly kind: 'install-failed'; readonly error: string };

/** Ends the app after the student agreed; answers why it did not end. */
export async function exitApp(
  coordinator: QuitCoordinator,
  action: LeaveAction,
  steps: ExitSteps,
): Promise<ExitFailure | undefined> {
  const agreed = (): boolean => coordinator.quitting;
  if (!agreed()) return { kind: 'cancelled' };
  if (coordinator.installing) return undefined;
  const refusing = await steps.closeOtherWindows();
  if (refusing) {
    coordinator.aborted();
    refusing.show();
    steps.log('A window refused to close; the app runs on.');
    return { kind: 'window-refused' };
  }
  await steps.settleLocalData();
  if (!agreed()) return { kind: 'cancelled' };
  if (action === 'update') {
    // Until the installer runs, nothing else ends the app: its picture would stay on screen.
    const install = await steps.install();
    if (!install.started) {
      if (install.error === null) return { kind: 'cancelled' };
      coordinator.aborted();
      steps.log(`The update's installer did not start: ${install.error}`);
      return { kind: 'install-failed', error: install.error };
    }
    coordinator.commit();
  }
  coordinator.letGo();
  steps.quit();
  return undefined;
}

export type ApplyOutcome =
  { readonly result: 'restarting' | 'kept' } | { readonly result: 'failed'; readonly error: string };

/** Installs an update if the student lets the app go; `prepare` runs once that is agreed. */
export async function applyUpdateWhenAllowed(
  coordinator: QuitCoordinator,
  prepare: () => void,
  steps: ExitSteps,
): Promise<ApplyOutcome> {
  if (!(await coordinator.request('update'))) return { result: 'kept' };
  prepare();
  const failure = await exitApp(coordinator, 'update', steps);
  if (!failure) return { result: 'restarting' };
  if (failure.kind !== 'install-failed') return { result: 'kept' };
  return { result: 'failed', error: failure.error || 'The installer did not start.' };
}
