import { AppError } from '../../errors';

/** The downloads that are on their way, so that the app leaves no half files behind when it goes. */
export class RunningDownloads {
  readonly #running = new Map<Promise<unknown>, AbortController>();

  /** Runs a download. Its signal fires with the sign-in's end, or when the app goes. */
  async run<Result>(signIn: AbortSignal, download: (signal: AbortSignal) => Promise<Result>): Promise<Result> {
    const leaving = new AbortController();
    const running = download(AbortSignal.any([signIn, leaving.signal]));
    this.#running.set(running, leaving);
    try {
      return await running;
    } finally {
      this.#running.delete(running);
    }
  }

  /** Ends them all, and is done when nothing of them is left. */
  async end(): Promise<void> {
    const all = [...this.#running];
    for (const [, leaving] of all) leaving.abort(new AppError('cancelled', 'The app is closing.'));
    await Promise.allSettled(all.map(([running]) => running));
  }
}
