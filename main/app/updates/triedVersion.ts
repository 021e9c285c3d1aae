import gte from 'semver/functions/gte';
import valid from 'semver/functions/valid';
import { errorDetail } from '../../errors';
import type { Log } from '../../log';
import type { NotedMarker } from '../marker';

export interface Tried {
  readonly version: string;
  /** Whether the student knows that it was not installed. */
  readonly told: boolean;
}

interface Options {
  readonly marker: NotedMarker;
  readonly running: string;
  readonly log: Log;
}

/**
 * The version whose installer was started last, on disk. An installer that starts can still come to nothing; without
 * this, the app would make way for it again at every start, and nobody could sign in.
 */
export class TriedVersion {
  constructor(private readonly options: Options) {}

  /** Belongs right before the installer's start, which must not follow where this fails. */
  starts(version: string): void {
    this.options.marker.set(version);
  }

  told(version: string): void {
    this.#try(() => this.options.marker.set(`${version} told`));
  }

  /** What was tried and is still not installed. */
  find(): Tried | undefined {
    const { marker, running } = this.options;
    return this.#try(() => {
      if (!marker.exists()) return undefined;
      const [version = '', told] = marker.note().split(' ');
      if (valid(version) && !gte(running, version)) return { version, told: told !== undefined };
      marker.clear();
      return undefined;
    });
  }

  forget(): void {
    this.#try(() => this.options.marker.clear());
  }

  /** No file is worth a start that fails. */
  #try<Result>(act: () => Result): Result | undefined {
    try {
      return act();
    } catch (failure) {
      this.options.log(`The version tried last could not be noted or read: ${errorDetail(failure)}`);
      return undefined;
    }
  }
}
