import type { SessionStatus } from '../../../bridge';
import { idleUpdate, type UpdateState } from '../../../bridge/updates';
import { errorDetail } from '../../errors';
import type { Log } from '../../log';
import type { ApplyOutcome } from '../leaving/exitApp';
import type { Tried } from './triedVersion';

export type UpdateCheck =
  { readonly status: 'available'; readonly version: string } | { readonly status: 'none' | 'inactive' };

/** What decides whether an update may go on by itself. */
export interface UpdateMoment {
  readonly session: SessionStatus;
  readonly windowVisible: boolean;
  /** How long nobody has touched the computer. */
  readonly idleSeconds: number;
  /** Why nothing may be interrupted now. */
  readonly busy: string | undefined;
}

interface Options {
  /** Asks the maker for a newer version. */
  readonly check: () => Promise<UpdateCheck>;
  /** Ends when the version that was found is here and proven to be the maker's. */
  readonly download: () => Promise<unknown>;
  readonly moment: () => UpdateMoment;
  /** Lets the app go and starts the installer; `allowed` is called once the student agreed. */
  readonly apply: (version: string, allowed: () => void) => Promise<ApplyOutcome>;
  /** The student wants the version that could not be installed once more. */
  readonly retried: () => void;
  readonly publish: (state: UpdateState) => void;
  readonly log: Log;
}

const checkEveryMs = 4 * 60 * 60_000;
const failedCheckAgainMs = 10 * 60_000;
const considerEveryMs = 60_000;
const soonMs = 1000;
const keptForMs = 10 * 60_000;
const idleIsAwaySeconds = 600;

/**
 * Keeps the app current without being in the way: what is found is downloaded in the background and installed when
 * nobody is disturbed, or as soon as the student asks.
 */
export class UpdateFlow {
  #state = idleUpdate;
  /** Could not be installed: only a check that the student asks for brings it back. */
  #declined: string | undefined;
  /** When an installation may next begin by itself. */
  #notBefore = 0;
  /** The student wants to sign in first. */
  #deferred = false;
  #installing = false;
  #downloads = 0;
  #started = false;
  #lastLook = 0;
  #awakeSince = 0;
  #timers: readonly NodeJS.Timeout[] = [];
  #soon: NodeJS.Timeout | undefined;

  constructor(private readonly options: Options) {}

  get current(): UpdateState {
    return this.#state;
  }

  /** From now on versions are looked for, and may show and install themselves. */
  start(): void {
    if (this.#started) return;
    this.#started = true;
    this.#lastLook = Date.now();
    let failed = false;
    const check = async (): Promise<void> => {
      failed = await this.check(false).then(
        () => false,
        () => true,
      );
    };
    this.consider();
    void check();
    this.#timers = [
      setInterval(() => void check(), checkEveryMs),
      // What comes due while the computer sleeps runs as it wakes, before there is a network again.
      setInterval(() => failed && void check(), failedCheckAgainMs),
      setInterval(() => {
        this.#noteSleep();
        this.consider();
      }, considerEveryMs),
    ];
  }

  stop(): void {
    this.#started = false;
    clearTimeout(this.#soon);
    this.#soon = undefined;
    for (const timer of this.#timers) clearInterval(timer);
    this.#timers = [];
  }

  /** An earlier run made way for this version's installer, and it came to nothing. */
  cameToNothing({ told, version }: Tried): void {
    this.#declined = version;
    if (!told) this.#become({ ...idleUpdate, phase: 'failed', version });
  }

  async check(asked: boolean): Promise<UpdateCheck> {
    const { phase, version } = this.#state;
    if (phase !== 'idle' && phase !== 'failed' && version !== null) {
      if (asked) {
        this.#deferred = false;
        this.#notBefore = 0;
        this.consider();
      }
      return { status: 'available', version };
    }
    const { check, log } = this.options;
    const answer = await check().catch((failure: unknown) => {
      log(`The update check failed: ${errorDetail(failure)}`);
      throw failure;
    });
    if (answer.status === 'available') this.#found(answer.version, asked);
    return answer;
  }

  #found(version: string, asked: boolean): void {
    if (asked && version === this.#declined) {
      this.#declined = undefined;
      this.options.retried();
    }
    const { phase, version: known } = this.#state;
    if (version === this.#declined || phase === 'applying' || phase === 'failed' || this.#installing) return;
    if (version === known) this.consider();
    else void this.#download(version);
  }

  async #download(version: string): Promise<void> {
    const { download, log } = this.options;
    const number = ++this.#downloads;
    this.#deferred = false;
    this.#become({ ...idleUpdate, phase: 'downloading', version });
    log(`Version ${version} is being downloaded.`);
    this.consider();
    const failure = await download().then(
      () => undefined,
      (reason: unknown) => ({ reason }),
    );
    // A later download has taken its place.
    if (number !== this.#downloads) return;
    const shown = this.#state.phase === 'applying';
    if (failure) {
      log(`The download of version ${version} failed: ${errorDetail(failure.reason)}`);
      this.#become(shown ? { ...idleUpdate, phase: 'failed', version } : idleUpdate);
      return;
    }
    log(`Version ${version} is ready to install.`);
    const ready: UpdateState = { ...idleUpdate, phase: 'ready', version };
    if (shown) {
      // The window goes from the download straight on to the installation.
      this.#state = ready;
      await this.#go();
    } else {
      this.#become(ready);
      this.consider();
    }
  }

  progress(percent: number, total: number): void {
    const { phase, step } = this.#state;
    if (phase !== 'downloading' && !(phase === 'applying' && step === 'download')) return;
    if (!Number.isFinite(percent)) return;
    const next: UpdateState = {
      ...this.#state,
      percent: Math.min(100, Math.max(0, Math.floor(percent))),
      total: Number.isFinite(total) && total > 0 ? total : null,
    };
    if (next.percent !== this.#state.percent || next.total !== this.#state.total) this.#become(next);
  }

  /** Whether an update waits for a good moment. */
  get #waits(): boolean {
    const { phase } = this.#state;
    return this.#started && !this.#installing && (phase === 'downloading' || phase === 'ready');
  }

  #noteSleep(): void {
    const now = Date.now();
    if (now - this.#lastLook > 3 * considerEveryMs) this.#awakeSince = now;
    this.#lastLook = now;
  }

  /** Something has changed: perhaps this is a good moment. */
  consider(): void {
    if (!this.#waits) return;
    const { busy, idleSeconds, session, windowVisible } = this.options.moment();
    if (busy !== undefined) return;
    const atSignIn = session === 'signed-out' && windowVisible && !this.#deferred;
    if (this.#state.phase === 'downloading') {
      if (atSignIn) this.#become({ ...this.#state, phase: 'applying', step: 'download' });
      return;
    }
    this.#noteSleep();
    // Who wakes the computer has not touched it for hours, but is there.
    const awaySeconds = Math.min(idleSeconds, (Date.now() - this.#awakeSince) / 1000);
    const nobodyIsThere = session === 'expired' || !windowVisible || awaySeconds >= idleIsAwaySeconds;
    if (Date.now() >= this.#notBefore && (atSignIn || nobodyIsThere)) void this.#go();
  }

  /** The same, once the window shows what has changed: a sign-in, or the answer that it waited for. */
  considerSoon(): void {
    if (!this.#waits) return;
    this.#soon ??= setTimeout(() => {
      this.#soon = undefined;
      this.consider();
    }, soonMs);
  }

  /** The student wants the restart now; answers whether it comes. */
  async applyNow(): Promise<boolean> {
    return (await this.#go()) === 'restarting';
  }

  /** The student wants to sign in first; the download goes on. */
  defer(): void {
    const { phase, step } = this.#state;
    if (phase !== 'applying' || step !== 'download') return;
    this.#deferred = true;
    this.#become({ ...this.#state, phase: 'downloading', step: null });
  }

  dismissFailure(): void {
    if (this.#state.phase === 'failed') this.#become(idleUpdate);
  }

  async #go(): Promise<ApplyOutcome['result']> {
    const { phase, version } = this.#state;
    if (this.#installing || phase !== 'ready' || version === null) return 'kept';
    const { apply, log } = this.options;
    this.#installing = true;
    const outcome = await apply(version, () =>
      this.#become({ ...idleUpdate, phase: 'applying', version, step: 'install' }),
    ).catch((failure: unknown) => ({ result: 'failed', error: errorDetail(failure) }) as const);
    this.#installing = false;
    if (outcome.result === 'kept') {
      this.#notBefore = Date.now() + keptForMs;
      this.#become({ ...idleUpdate, phase: 'ready', version });
    } else if (outcome.result === 'failed') {
      this.#declined = version;
      log(`Version ${version} could not be installed: ${outcome.error}`);
      this.#become({ ...idleUpdate, phase: 'failed', version });
    }
    return outcome.result;
  }

  #become(state: UpdateState): void {
    this.#state = state;
    this.options.publish(state);
  }
}
