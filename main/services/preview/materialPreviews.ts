/*
 * Turns a listed file into a preview by fetching and converting it, and lets simultaneous requests
 * share one run. A request is first judged by the listing, then looked up among the kept previews,
 * then attached to a running flight, and only then starts a new one. A cancelled operation is
 * rejected alone, and the last one to leave aborts the flight. Unsupported results are kept like
 * other previews, while failures are not.
 */
import {
  listedExtension,
  listedTooLarge,
  PREVIEW_MAX_BYTES,
  previewFormatOf,
  versionOf,
  type FilePreview,
  type PreviewFormat,
  type PreviewItem,
} from '../../../bridge/preview';
import type { SessionLease } from '../../session';
import { AppError } from '../../errors';
import type { Log } from '../../log';
import { unsupported } from '../../preview/problem';
import { KeptPreviews, type KeptLimits } from './keptPreviews';

/**
 * A file over the limit is an answer and not an error, so its result can be kept and need not be
 * fetched again.
 */
type FetchedBytes = { readonly kind: 'file'; readonly data: Uint8Array } | { readonly kind: 'too-large' };

/** Fetches the file that is to be previewed, up to a limit. */
export type FetchMaterial = (options: {
  readonly maxBytes: number;
  readonly signal: AbortSignal;
}) => Promise<FetchedBytes>;

interface Options {
  readonly limits?: KeptLimits;
  readonly convertDocx?: (bytes: Uint8Array, signal: AbortSignal) => Promise<FilePreview>;
  readonly log: Log;
}

/** One file on its way to its preview, for everybody who waits for it. */
interface Flight {
  readonly key: string;
  readonly generation: number;
  readonly controller: AbortController;
  readonly preview: Promise<FilePreview>;
  /** The operations that wait. */
  readonly waiting: Set<string>;
}

/**
 * Lets a cancel end one wait while the flight goes on for the others.
 */
interface Waiter {
  readonly flight: Flight;
  readonly reject: (failure: AppError) => void;
}

type Lease = Pick<SessionLease, 'generation' | 'signal' | 'isCurrent'>;

/** Previews of course files: each is fetched once, however often it is asked for at the same time. */
export class MaterialPreviews {
  readonly #kept: KeptPreviews;
  readonly #flights = new Map<string, Flight>();
  readonly #waiters = new Map<string, Waiter>();

  constructor(private readonly options: Options) {
    this.#kept = new KeptPreviews(options.limits ?? { previews: 8, bytes: 64 * 1024 * 1024 });
  }

  get size(): KeptLimits {
    return this.#kept.size;
  }

  async preview(lease: Lease, item: PreviewItem, operationId: string, fetch: FetchMaterial): Promise<FilePreview> {
    const extension = listedExtension(item);
    const format = previewFormatOf(extension);
    if (!extension || !format) return unsupported('type');
    if (listedTooLarge(format, item.fileSizeBytes)) return unsupported('too-large');

    // The generation keeps one sign-in from getting the previews of another. No await stands
    // between this lookup and the new flight, so two requests in a row cannot both start one.
    const key = `${lease.generation}:${versionOf(item)}`;
    const kept = this.#kept.get(key);
    if (kept) return kept;
    const flight =
      this.#flights.get(key) ?? this.#start(lease, key, (signal) => this.#make(extension, format, fetch, signal));
    return this.#wait(flight, operationId);
  }

  /** The operation no longer wants its preview; a file that nobody waits for is no longer fetched. */
  cancel(operationId: unknown): void {
    const waiter = typeof operationId === 'string' ? this.#waiters.get(operationId) : undefined;
    if (typeof operationId !== 'string' || !waiter) return;
    const { flight, reject } = waiter;
    const unwanted = new AppError('cancelled', 'The preview was no longer wanted.');
    this.#waiters.delete(operationId);
    flight.waiting.delete(operationId);
    if (flight.waiting.size === 0) this.#stop(flight, unwanted);
    reject(unwanted);
  }

  /** Forgets what belongs to other sign-ins. */
  keepOnly(generation: number): void {
    this.#kept.keepOnly(generation);
    // Unlike in cancel, the waiters are not rejected directly; they learn of the stop through the
    // outcome of the flight.
    for (const flight of this.#flights.values()) {
      if (flight.generation !== generation) this.#stop(flight, new AppError('cancelled', 'The sign-in has ended.'));
    }
  }

  #start(lease: Lease, key: string, make: (signal: AbortSignal) => Promise<FilePreview>): Flight {
    const controller = new AbortController();
    // Either the flight's own controller or the end of the sign-in aborts the work. The callbacks
    // may use flight although it is declared below, because they run only after this method has
    // returned.
    const preview = make(AbortSignal.any([controller.signal, lease.signal])).then(
      (made) => {
        this.#end(flight);
        // The sign-in may end while the file is converted; keeping the preview then would put it
        // back after keepOnly has cleared the map.
        if (lease.isCurrent()) this.#kept.keep(key, lease.generation, made);
        return made;
      },
      (failure: unknown) => {
        this.#end(flight);
        throw failure;
      },
    );
    const flight: Flight = { key, generation: lease.generation, controller, preview, waiting: new Set() };
    this.#flights.set(key, flight);
    return flight;
  }

  #end(flight: Flight): void {
    // A stopped flight settles later, when a new one may already stand under its key; that one
    // must stay.
    if (this.#flights.get(flight.key) === flight) this.#flights.delete(flight.key);
  }

  #stop(flight: Flight, reason: AppError): void {
    flight.controller.abort(reason);
    // Does not wait for the aborted work to settle, so that the next request for the file starts
    // afresh instead of joining it.
    this.#end(flight);
  }

  async #make(
    extension: string,
    format: PreviewFormat,
    fetch: FetchMaterial,
    signal: AbortSignal,
  ): Promise<FilePreview> {
    const { convertDocx, log } = this.options;
    const fetched = await fetch({ maxBytes: PREVIEW_MAX_BYTES[format], signal });
    // If a fetch ignores its signal and still brings the file, it is not converted.
    signal.throwIfAborted();
    const { buildPreview } = await import('../../preview/build');
    const preview =
      fetched.kind === 'too-large'
        ? unsupported('too-large')
        : await buildPreview(extension, fetched.data, {
            convertDocx: convertDocx && ((bytes) => convertDocx(bytes, signal)),
          });
    if (preview.kind === 'unsupported') log(`A ${format} file got no preview (${preview.reason}).`);
    return preview;
  }

  #wait(flight: Flight, operationId: string): Promise<FilePreview> {
    return new Promise((resolve, reject) => {
      const waiter: Waiter = { flight, reject };
      this.#waiters.set(operationId, waiter);
      flight.waiting.add(operationId);
      const leave = (): void => {
        flight.waiting.delete(operationId);
        // An id that was used again belongs to a newer waiter, which this one must not remove.
        if (this.#waiters.get(operationId) === waiter) this.#waiters.delete(operationId);
      };
      // The waiter is removed before the caller gets its answer, so a cancel after that finds
      // nothing to do.
      flight.preview.finally(leave).then(resolve, reject);
    });
  }
}
