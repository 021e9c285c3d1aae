/** Gives the work a signal that fires when the time is up, with that reason, or when the caller's own does. */
export async function inTime<Result>(
  { ms, late, signal }: { readonly ms: number; readonly late: Error; readonly signal?: AbortSignal | undefined },
  work: (signal: AbortSignal) => Promise<Result>,
): Promise<Result> {
  signal?.throwIfAborted();
  const ending = new AbortController();
  const end = (): void => ending.abort(signal?.reason);
  const overdue = setTimeout(() => ending.abort(late), ms);
  signal?.addEventListener('abort', end);
  try {
    return await work(ending.signal);
  } catch (failure) {
    ending.signal.throwIfAborted();
    throw failure;
  } finally {
    clearTimeout(overdue);
    signal?.removeEventListener('abort', end);
  }
}
