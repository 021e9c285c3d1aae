import type { Session } from 'electron';
import { errorDetail } from '../../errors';
import type { Log } from '../../log';
import type { Marker } from '../marker';
import { runSteps } from '../steps';
import { within } from '../within';

export interface WipeResult {
  /** No sign-in is left. */
  readonly clean: boolean;
  readonly failures: readonly string[];
}

interface Options {
  readonly session: () => Session;
  /** Ends when the pages that were closed for this are gone: until then they may write. */
  readonly pagesGone: () => Promise<unknown>;
  readonly marker: Marker;
  /** Whose sign-in it is, as the log and the failures name it. */
  readonly label: string;
  readonly log: Log;
}

const wipedWithinMs = 15_000;

/** Removes a browser session's sign-in. A marker file stays until it is gone, so that the next start can finish. */
export class SignInWipe {
  #latest: Promise<WipeResult> = Promise.resolve({ clean: true, failures: [] });
  #newest = 0;

  constructor(private readonly options: Options) {}

  /** Notes that the sign-in has to go: should the app end before the wipe begins, the next start does it. */
  announce(): void {
    try {
      this.options.marker.set();
    } catch (failure) {
      this.options.log(`The sign-out marker could not be written: ${errorDetail(failure)}`);
    }
  }

  start(): Promise<WipeResult> {
    const number = ++this.#newest;
    this.#latest = this.#wipe(() => number === this.#newest);
    return this.#latest;
  }

  /** Finishes a wipe that the last run of the app did not. */
  resume(): void {
    if (this.options.marker.exists()) void this.start();
  }

  /** Whether the last sign-in is gone; tries once more when it is not. */
  async ready(): Promise<boolean> {
    const { clean } = await this.#settled();
    return clean || (await this.start()).clean;
  }

  async settle(ms: number): Promise<void> {
    await within(ms, this.#latest, () => undefined);
  }

  async #settled(): Promise<WipeResult> {
    for (;;) {
      const latest = this.#latest;
      const result = await latest;
      if (latest === this.#latest) return result;
    }
  }

  async #wipe(isNewest: () => boolean): Promise<WipeResult> {
    const { label, log, marker, pagesGone, session } = this.options;
    this.announce();
    const result = await within(wipedWithinMs, wipeSignIn({ session: session(), label, pagesGone }, isNewest), () => ({
      clean: false,
      failures: [`not done after ${wipedWithinMs} ms`],
    }));
    // A newer wipe does the same work from the start, so what it finds is this one's result too.
    if (!isNewest()) return this.#settled();
    if (result.clean) {
      try {
        marker.clear();
      } catch (failure) {
        log(`The sign-out marker could not be removed: ${errorDetail(failure)}`);
      }
    } else {
      log(`The ${label} sign-in was not wiped: ${result.failures.join('; ')}`);
    }
    return result;
  }
}

/** Stops before its next step once `goOn` says no: by then somebody may have signed in again. */
async function wipeSignIn(
  { label, pagesGone, session }: Pick<Options, 'label' | 'pagesGone'> & { readonly session: Session },
  goOn: () => boolean,
): Promise<WipeResult> {
  let stored = false;
  let left: number | undefined;
  const failures = await runSteps(
    [
      { name: 'open pages', run: pagesGone },
      { name: 'open connections', run: () => session.closeAllConnections() },
      { name: 'data', run: () => session.clearData() },
      { name: 'storage', run: () => session.clearStorageData() },
      { name: 'cache', run: () => session.clearCache() },
      { name: 'auth cache', run: () => session.clearAuthCache() },
      {
        name: 'cookie store',
        run: async () => {
          await session.cookies.flushStore();
          stored = true;
        },
      },
      {
        name: 'cookie check',
        run: async () => {
          left = (await session.cookies.get({})).length;
        },
      },
    ],
    goOn,
  );
  return {
    clean: left === 0 && stored,
    failures: left ? [...failures, `${left} ${label} cookie(s) left`] : failures,
  };
}
