import { existsSync } from 'node:fs';
import { NsisUpdater } from 'electron-updater';

/** Looks for newer versions, downloads them and starts their installer. */
export class Installer extends NsisUpdater {
  #start: Promise<unknown> = Promise.resolve();

  constructor() {
    super();
    this.autoDownload = false;
    this.autoInstallOnAppQuit = false;
    this.disableWebInstaller = true;
    // By itself it writes whole paths into the log, and tells the server a lasting id of this installation.
    this.logger = null;
    this.requestHeaders = { 'x-user-staging-id': 'none' };
  }

  /** Ends when the installer runs; fails when it did not start, and can then be asked again. */
  async run(): Promise<void> {
    this.quitAndInstallCalled = false;
    if (this.installerPath === null || !existsSync(this.installerPath)) throw new Error('The installer is gone.');
    if (!this.install(true, true)) throw new Error('The installer did not start.');
    // A start that was refused is followed by one with more rights, which fails too: what it needs is not packed.
    for (let tried: unknown; tried !== this.#start; await this.#start.catch(() => undefined)) tried = this.#start;
    await this.#start;
  }

  protected override spawnLog(command: string, args?: string[]): Promise<boolean> {
    const start = super.spawnLog(command, args);
    this.#start = start;
    return start;
  }
}
