import { app, powerMonitor, type BrowserWindow } from 'electron';
import type { VersionPolicyDecision } from '../../bridge';
import { addresses } from '../addresses';
import { applyUpdateWhenAllowed, type ExitSteps } from '../app/leaving/exitApp';
import type { QuitCoordinator } from '../app/leaving/quitCoordinator';
import { fileMarker } from '../app/marker';
import { followBrowserDownloads } from '../app/updates/browserDownloads';
import { HandOver } from '../app/updates/handOver';
import { Releases } from '../app/updates/releases';
import { TriedVersion } from '../app/updates/triedVersion';
import { updateBlocker, type UpdateHold } from '../app/updates/updateBlocker';
import { UpdateFlow } from '../app/updates/updateFlow';
import type { MainWindow } from '../app/window/mainWindow';
import { logAs } from '../log';
import { updateAnswers } from '../requests/updates';
import type { Ground } from './ground';

interface Needs {
  readonly mainWindow: MainWindow;
  readonly quit: QuitCoordinator;
  readonly exitSteps: ExitSteps;
  readonly deletion: { readonly running: boolean };
  readonly allOtherWindows: () => readonly BrowserWindow[];
  /** What else the student must not be torn out of. */
  readonly occupied: readonly UpdateHold[];
  /** The portable app is replaced by hand: an installer would put another one beside it. */
  readonly portable: boolean;
}

/** Brings the installed app up to date. */
export function updatesFeature({ files, send, sessions, wrappers }: Ground, needs: Needs) {
  const { allOtherWindows, deletion, exitSteps, mainWindow, occupied, portable, quit } = needs;
  const log = logAs('[Update]');
  const installed = app.isPackaged && !portable;
  const releases = new Releases({
    installed,
    resources: process.resourcesPath,
    keys: addresses.updateKeys,
    onProgress: (percent, total) => flow.progress(percent, total),
    log: logAs('[AutoUpdater]'),
  });
  const tried = new TriedVersion({ marker: fileMarker(files.path('update-tried')), running: app.getVersion(), log });
  const handOver = new HandOver({
    mainWindow,
    noteFile: files.path('update-handoff.json'),
    tried,
    leaving: () => quit.exitAction === 'update',
    startInstaller: () => releases.startInstaller(),
    log,
  });
  const holds: readonly UpdateHold[] = [
    ['the app is ending', () => quit.checking || quit.quitting],
    ['there is no window', () => mainWindow.window === undefined],
    ['the window is loading', () => mainWindow.page?.isLoading() === true],
    ['something is unsaved', () => mainWindow.unsavedWork],
    ['the local data are being deleted', () => deletion.running],
    ...occupied,
    ['something is being downloaded', followBrowserDownloads()],
    ['another window is open', () => allOtherWindows().length > 0],
    ['the window waits for an answer', () => wrappers.inFlight > 0],
  ];
  const flow: UpdateFlow = new UpdateFlow({
    check: () => releases.check(),
    download: () => releases.download(log),
    moment: () => ({
      session: sessions.state.status,
      windowVisible: mainWindow.window?.isVisible() === true,
      idleSeconds: powerMonitor.getSystemIdleTime(),
      busy: updateBlocker(holds),
    }),
    apply: (version, allowed) =>
      applyUpdateWhenAllowed(
        quit,
        () => {
          handOver.record(version);
          allowed();
        },
        exitSteps,
      ),
    retried: () => tried.forget(),
    publish: (state) => send('updateState', state),
    log,
  });

  const reconsider = (): void => void setImmediate(() => flow.consider());
  wrappers.answered = () => flow.considerSoon();
  app.on('browser-window-created', (_event, window) => {
    window.on('show', reconsider);
    window.on('hide', reconsider);
    window.on('closed', reconsider);
    window.webContents.on('did-stop-loading', () => flow.considerSoon());
  });

  return {
    flow,
    /** The window stands before the person: soon updates may, too. What the page asks for first is not held up. */
    start(): void {
      if (!app.isPackaged) return;
      handOver.tidy();
      setTimeout(() => flow.start(), 500);
    },
    /** How the window comes back when this is the start after an update. */
    arrive: () => {
      const failed = installed ? tried.find() : undefined;
      if (failed) {
        flow.cameToNothing(failed);
        tried.told(failed.version);
      }
      return handOver.arrive();
    },
    /** The last step of leaving for an update. */
    install: () => handOver.install(),
    /** Something that held an update back may have ended. */
    reconsider,
    /** Nobody can sign in with a version that is too old, so the new one is looked for at once. */
    followPolicy({ status }: VersionPolicyDecision): void {
      if (app.isPackaged && status === 'update-required') flow.check(false).catch(() => undefined);
    },
    answers: updateAnswers(wrappers, { flow, installed: app.isPackaged, version: app.getVersion() }),
  };
}
