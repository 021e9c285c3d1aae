import type { BuildingKey } from '../../../bridge/buildings';
import { learnSpaceClosed, type LearnSpaceStatus } from '../../../bridge/learnSpace';
import { errorDetail } from '../../errors';
import type { Log } from '../../log';
import { backendHost, buildingsByServer, clientDetails, clientPid, serverHost, serverLabel } from './readings';

interface Options {
  /** The list of the running programs, as the system writes it. */
  readonly processes: () => Promise<string>;
  /** When a process started and how it was called; null when it is gone. */
  readonly details: (pid: number) => Promise<string | null>;
  readonly onChange: (status: LearnSpaceStatus) => void;
  readonly log: Log;
  readonly now?: () => number;
}

/** The classroom's process as it was looked at; the system uses its id again once it is gone. */
interface Seen {
  readonly pid: number;
  readonly host: string | null;
  readonly since: number | null;
}

const regularMs = 20_000;
/** A program that was just started is looked for sooner, each time after the look before. */
const afterLaunchMs: readonly number[] = [3000, 5000, 7000];
/** How far the system's clock may be ahead. */
const latestStartMs = 60_000;

/** Knows whether the classroom's program runs on this computer, on which server and since when. */
export class LearnSpaceWatch {
  #status = learnSpaceClosed;
  #active = false;
  #timer: NodeJS.Timeout | undefined;
  #looking: Promise<void> | undefined;
  #seen: Seen | null = null;
  #soon: readonly number[] = [];
  #failed = false;
  readonly #learned = new Map<string, BuildingKey>();

  constructor(private readonly options: Options) {}

  get status(): LearnSpaceStatus {
    return this.#status;
  }

  run(active: boolean): void {
    if (active === this.#active) return;
    this.#active = active;
    this.#stopTimer();
    this.#soon = [];
    if (active) {
      void this.check();
    } else {
      this.#seen = null;
      this.#set(learnSpaceClosed);
    }
  }

  /** The program was started from here, for this server and room. */
  launched(backend: string | undefined, building: BuildingKey | null): void {
    const host = serverHost(backend ?? '');
    if (host !== null && building !== null) {
      this.#learned.set(host, building);
      if (this.#seen?.host === host) this.#describe(this.#seen);
    }
    if (!this.#active) return;
    this.#stopTimer();
    this.#soon = afterLaunchMs;
    this.#schedule();
  }

  /** Looks now; a look that is under way is shared. */
  check(): Promise<void> {
    this.#looking ??= this.#look().finally(() => {
      this.#looking = undefined;
      this.#schedule();
    });
    return this.#looking;
  }

  #schedule(): void {
    if (!this.#active || this.#timer !== undefined) return;
    const [delay = regularMs, ...later] = this.#soon;
    this.#soon = later;
    this.#timer = setTimeout(() => {
      this.#timer = undefined;
      void this.check();
    }, delay);
  }

  #stopTimer(): void {
    clearTimeout(this.#timer);
    this.#timer = undefined;
  }

  async #look(): Promise<void> {
    const pid = await this.#findClient();
    if (pid === undefined) return;
    if (pid === null) this.#take(null);
    else this.#take(this.#seen?.pid === pid ? this.#seen : await this.#read(pid));
  }

  /** The client's process id, null when it does not run, and undefined when the list cannot be read. */
  async #findClient(): Promise<number | null | undefined> {
    try {
      const pid = clientPid(await this.options.processes());
      this.#failed = false;
      return pid;
    } catch (failure) {
      if (!this.#failed) this.options.log(`The running programs could not be read: ${errorDetail(failure)}`);
      this.#failed = true;
      return undefined;
    }
  }

  #take(seen: Seen | null): void {
    // The sign-in may have ended meanwhile.
    if (!this.#active) return;
    this.#seen = seen;
    if (seen) this.#describe(seen);
    else this.#set(learnSpaceClosed);
  }

  async #read(pid: number): Promise<Seen> {
    try {
      const { commandLine, startedAt } = clientDetails((await this.options.details(pid)) ?? '');
      const now = this.options.now?.() ?? Date.now();
      return {
        pid,
        host: commandLine === null ? null : backendHost(commandLine),
        since: startedAt !== null && startedAt <= now + latestStartMs ? startedAt : null,
      };
    } catch (failure) {
      this.options.log(`The client's details could not be read: ${errorDetail(failure)}`);
      return { pid, host: null, since: null };
    }
  }

  #describe({ host, since }: Seen): void {
    const server = host === null ? null : serverLabel(host);
    const learned = host === null ? undefined : this.#learned.get(host);
    this.#set({ running: true, server, building: learned ?? buildingsByServer.get(server ?? '') ?? null, since });
  }

  #set(status: LearnSpaceStatus): void {
    const { running, server, building, since } = this.#status;
    const same =
      status.running === running && status.server === server && status.building === building && status.since === since;
    if (same) return;
    this.#status = status;
    this.options.onChange(status);
  }
}
