import { mkdirSync, readdirSync, readFileSync, renameSync, rmSync, watch, writeFileSync } from 'node:fs';
import path from 'node:path';

/** What a second start tells the first. */
export interface SecondStart {
  readonly argv: string[];
  readonly folder: string;
  readonly data: unknown;
}

/** Whether this process is one of ours: after a crash its number may belong to another program. */
function isRunning(pid: number): boolean {
  try {
    process.kill(pid, 0);
    return process.platform !== 'linux' || readFileSync(`/proc/${pid}/cmdline`, 'utf8').includes(__filename);
  } catch {
    return false;
  }
}

/** Lets one start at a time use a data folder; later starts leave a note there and end. */
export class InstanceLock {
  readonly #folder: string;
  readonly #owner: string;
  #stop: (() => void) | undefined;

  constructor(
    dataFolder: string,
    private readonly onSecondStart: (start: SecondStart) => void,
  ) {
    this.#folder = path.join(dataFolder, 'instance');
    this.#owner = path.join(this.#folder, 'owner');
  }

  get held(): boolean {
    return this.#stop !== undefined;
  }

  take(data: unknown): boolean {
    if (this.held) return true;
    mkdirSync(this.#folder, { recursive: true });
    if (!this.#claim()) {
      this.#leaveNote({ argv: process.argv, folder: process.cwd(), data });
      return false;
    }
    const watcher = watch(this.#folder, () => this.#readNotes());
    watcher.unref();
    const release = (): void => {
      watcher.close();
      rmSync(this.#folder, { recursive: true, force: true });
    };
    process.on('exit', release);
    this.#stop = () => {
      process.off('exit', release);
      release();
    };
    return true;
  }

  release(): void {
    this.#stop?.();
    this.#stop = undefined;
  }

  #claim(): boolean {
    const write = (): boolean => {
      try {
        writeFileSync(this.#owner, String(process.pid), { flag: 'wx' });
        return true;
      } catch {
        return false;
      }
    };
    if (write()) return true;
    if (isRunning(Number(readFileSync(this.#owner, 'utf8')))) return false;
    rmSync(this.#owner, { force: true });
    return write();
  }

  #leaveNote(start: SecondStart): void {
    const file = path.join(this.#folder, `start-${process.pid}`);
    // The first start must not see a half-written note.
    writeFileSync(`${file}.new`, JSON.stringify(start));
    renameSync(`${file}.new`, `${file}.json`);
  }

  #readNotes(): void {
    const notes = readdirSync(this.#folder).filter((name) => name.endsWith('.json'));
    for (const name of notes) {
      const file = path.join(this.#folder, name);
      const start = JSON.parse(readFileSync(file, 'utf8')) as SecondStart;
      rmSync(file);
      this.onSecondStart(start);
    }
  }
}
