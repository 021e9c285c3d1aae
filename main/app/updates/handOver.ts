import { existsSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { errorDetail } from '../../errors';
import type { Log } from '../../log';
import type { InstallStart } from '../leaving/exitApp';
import type { FirstShowing, MainWindow } from '../window/mainWindow';
import type { HandoffNote } from './handOver/note';
import { bridgeFolder } from './handOver/places';
import type { TriedVersion } from './triedVersion';

interface Options {
  readonly mainWindow: Pick<MainWindow, 'window'>;
  /** Where one version leaves word for the next. */
  readonly noteFile: string;
  readonly tried: Pick<TriedVersion, 'starts' | 'told'>;
  /** Whether the app is still on its way out for the update: the student gets it back when that takes too long. */
  readonly leaving: () => boolean;
  /** Starts the downloaded and checked installer; fails when it does not start, and can then be asked again. */
  readonly startInstaller: () => Promise<void>;
  readonly log: Log;
}

const bridgeIsGoneAfterMs = 30_000;

/**
 * The last steps of one version and the first of the next: in between the student sees a picture of the update screen,
 * and then finds the window where it was. Only a start after an update reads more than this file.
 */
export class HandOver {
  #note: HandoffNote | undefined;
  #arrived = false;
  #tidying: NodeJS.Timeout | undefined;

  constructor(private readonly options: Options) {}

  /** The student has let the app go: remembers for the next start how the window stands. */
  record(version: string): void {
    const { window } = this.options.mainWindow;
    this.#note = {
      schema: 1,
      at: Date.now(),
      version,
      hidden: window?.isVisible() !== true,
      minimized: window?.isMinimized() === true,
      focused: window?.isFocused() === true,
      bounds: window?.getNormalBounds() ?? null,
      maximized: window?.isMaximized() === true,
      marker: null,
    };
  }

  /** Everything is settled: puts the picture in the window's place and starts the installer. */
  async install(): Promise<InstallStart> {
    const { leaving, log, noteFile, startInstaller, tried } = this.options;
    clearTimeout(this.#tidying);
    const note = this.#note;
    this.#note = undefined;
    const marker = note && !note.hidden && !note.minimized ? await this.#putUpBridge() : undefined;
    if (note) {
      const { writeHandoff } = await import('./handOver/note');
      await writeHandoff(noteFile, { ...note, marker: marker ?? null }).catch((failure: unknown) =>
        log(`The hand-over note could not be written: ${errorDetail(failure)}`),
      );
    }
    const stay = async (error: string | null): Promise<InstallStart> => {
      const left = marker === undefined ? [noteFile] : [marker, noteFile];
      await Promise.all(left.map((file) => rm(file, { force: true }).catch(() => undefined)));
      return { started: false, error };
    };
    if (!leaving()) return stay(null);
    try {
      if (note) tried.starts(note.version);
      await startInstaller();
    } catch (failure) {
      if (note) tried.told(note.version);
      return stay(errorDetail(failure));
    }
    return { started: true };
  }

  async #putUpBridge(): Promise<string | undefined> {
    const { log, mainWindow } = this.options;
    const { putUpUpdateBridge } = await import('./handOver/capture');
    return mainWindow.window && putUpUpdateBridge(mainWindow.window, log);
  }

  /** How the window comes back when this is the start after an update. */
  async arrive(): Promise<FirstShowing | undefined> {
    const { log, noteFile } = this.options;
    if (!existsSync(noteFile)) return undefined;
    try {
      const { readArrival } = await import('./handOver/arrival');
      const arrival = await readArrival(noteFile, log);
      this.#arrived = arrival !== undefined;
      return arrival;
    } catch (failure) {
      log(`The hand-over note could not be read: ${errorDetail(failure)}`);
      return undefined;
    }
  }

  /** The window is there: removes what the bridge needed, once it has left. */
  tidy(): void {
    clearTimeout(this.#tidying);
    this.#tidying = setTimeout(
      () => {
        void import('./handOver/bridge').then(({ tidyBridgeDir }) => tidyBridgeDir(bridgeFolder()));
      },
      this.#arrived ? bridgeIsGoneAfterMs : 0,
    );
  }
}
