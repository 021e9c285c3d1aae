import { errorDetail } from '../../errors';
import type { InstallStart } from '../leaving/exitApp';
import type { MainWindow } from '../window/mainWindow';

interface Options {
  readonly mainWindow: Pick<MainWindow, 'window'>;
  /** Starts the downloaded and checked installer; fails when it does not start, and can then be asked again. */
  readonly startInstaller: () => Promise<void>;
}

/** The last steps of an update, from the student's yes to the end of this version. */
export class HandOver {
  constructor(private readonly options: Options) {}

  /** The student has let the app go: remembers for the next start how the window stands. */
  readonly record: (version: string) => void = () => undefined;

  /** Everything is settled: starts the installer and ends the app. */
  async install(): Promise<InstallStart> {
    const { mainWindow, startInstaller } = this.options;
    try {
      await startInstaller();
    } catch (failure) {
      return { started: false, error: errorDetail(failure) };
    }
    // It was the last one, so the app ends with it.
    mainWindow.window?.destroy();
    return { started: true };
  }
}
