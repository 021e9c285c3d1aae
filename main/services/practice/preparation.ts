import type { PracticeInfo, PracticeProgress } from '../../../bridge/practice';
import { AppError } from '../../errors';

type Follower = (progress: PracticeProgress) => void;

const cancelled = (): AppError => new AppError('cancelled', 'The practice preparation was cancelled.');

/** One exam that is being prepared, for everybody who waits for it. */
export class Preparation {
  readonly #followers = new Map<string, Follower>();
  readonly #stop = new AbortController();
  #progress: PracticeProgress | undefined;
  #done: Promise<PracticeInfo> | undefined;

  /** Whoever joins waits for the reading that runs. */
  join(operationId: string, follower: Follower, read: () => Promise<PracticeInfo>): Promise<PracticeInfo> {
    this.#followers.set(operationId, follower);
    if (this.#progress) follower(this.#progress);
    return (this.#done ??= new Promise((resolve, reject) => {
      // Whoever stops is answered at once; the page that is under way still comes and is kept.
      this.#stop.signal.addEventListener('abort', () => reject(cancelled()));
      read().then(resolve, reject);
    }));
  }

  isWantedBy(operationId: unknown): boolean {
    return this.#followers.has(operationId as string);
  }

  tell(progress: PracticeProgress): void {
    this.#progress = progress;
    for (const follow of this.#followers.values()) follow(progress);
  }

  stop(): void {
    this.#stop.abort();
  }

  assertWanted(): void {
    if (this.#stop.signal.aborted) throw cancelled();
  }
}
