import { expect, test, vi } from 'vitest';
import { PREVIEW_MAX_BYTES, type PreviewItem } from '../../../bridge/preview';
import { MaterialPreviews, type FetchMaterial } from './materialPreviews';

const item = (id: string, more: Partial<PreviewItem> = {}): PreviewItem => ({
  id,
  type: 'file',
  title: `Datei ${id}.txt`,
  ...more,
});

/**
 * Plays the session lease: ending it aborts the signal, and isCurrent follows from that same
 * signal.
 */
function signIn(generation: number) {
  const controller = new AbortController();
  const { signal } = controller;
  return { generation, signal, isCurrent: () => !signal.aborted, end: () => controller.abort(new Error('Ended.')) };
}

/** A fetch that waits to be answered, or for its signal. */
function heldFetch() {
  const answers = new EventTarget();
  const fetch = vi.fn<FetchMaterial>(
    ({ signal }) =>
      new Promise((resolve, reject) => {
        signal.addEventListener('abort', () => reject(signal.reason as Error));
        answers.addEventListener('answer', () => resolve({ kind: 'file', data: Buffer.from('Hallo') }));
      }),
  );
  return { fetch, answer: () => answers.dispatchEvent(new Event('answer')) };
}

const textFetch = (text = 'Hallo') =>
  vi.fn<FetchMaterial>(() => Promise.resolve({ kind: 'file', data: Buffer.from(text) }));

test('one fetch serves everybody who waits, and goes on while one of them does', async () => {
  const previews = new MaterialPreviews({ log: () => undefined });
  const lease = signIn(1);
  const { fetch, answer } = heldFetch();
  const first = previews.preview(lease, item('7'), 'a', fetch);
  const second = previews.preview(lease, item('7'), 'b', fetch);
  previews.cancel('a');
  // Neither an unknown id nor a value that is no string may disturb the waiter that is left.
  previews.cancel('unknown');
  previews.cancel(7);
  await expect(first).rejects.toMatchObject({ code: 'cancelled' });
  answer();
  expect(await second).toMatchObject({ kind: 'text', text: 'Hallo' });
  expect(fetch).toHaveBeenCalledOnce();
  // This operation already has its answer, so its cancel must not touch the kept preview that the
  // next request gets.
  previews.cancel('b');
  expect(await previews.preview(lease, item('7'), 'c', fetch)).toMatchObject({ text: 'Hallo' });
  expect(fetch).toHaveBeenCalledOnce();
});

test('a file that nobody waits for any more is no longer fetched, and can be asked for again', async () => {
  const previews = new MaterialPreviews({ log: () => undefined });
  const lease = signIn(1);
  const { fetch } = heldFetch();
  const waiting = ['a', 'b'].map((id) => previews.preview(lease, item('7'), id, fetch));
  // Handles both rejections before the cancels cause them, so that none counts as unhandled.
  const outcome = Promise.allSettled(waiting);
  previews.cancel('a');
  expect(fetch.mock.lastCall?.[0].signal.aborted).toBe(false);
  previews.cancel('b');
  expect(fetch.mock.lastCall?.[0].signal.aborted).toBe(true);
  expect(await outcome).toMatchObject([{ reason: { code: 'cancelled' } }, { reason: { code: 'cancelled' } }]);
  // The stopped flight no longer stands under its key, so the same id and file start a new fetch.
  expect(await previews.preview(lease, item('7'), 'a', textFetch())).toMatchObject({ text: 'Hallo' });
});

test('what the listing already rules out is not fetched', async () => {
  const previews = new MaterialPreviews({ log: () => undefined });
  const fetch = textFetch();
  const ask = (more: Partial<PreviewItem>) => previews.preview(signIn(1), item('7', more), 'a', fetch);
  expect(await ask({ title: 'Labor.pka' })).toEqual({ kind: 'unsupported', reason: 'type' });
  expect(await ask({ mimeType: 'pdf', fileSizeBytes: 50 * 1024 * 1024 })).toMatchObject({ reason: 'too-large' });
  expect(fetch).not.toHaveBeenCalled();
  // Without a listed size the file is fetched after all, and the five bytes of the text are no
  // PDF.
  expect(await ask({ mimeType: 'pdf' })).toMatchObject({ reason: 'malformed' });
  expect(fetch.mock.lastCall?.[0].maxBytes).toBe(PREVIEW_MAX_BYTES.pdf);
});

test('a file without a preview is remembered and logged without its name; a failure is not remembered', async () => {
  const log = vi.fn();
  const previews = new MaterialPreviews({ log });
  const lease = signIn(1);
  const failing: FetchMaterial = () => Promise.reject(new Error('Offline.'));
  await expect(previews.preview(lease, item('7'), 'a', failing)).rejects.toThrow('Offline.');
  const large = vi.fn<FetchMaterial>(() => Promise.resolve({ kind: 'too-large' }));
  for (const id of ['b', 'c']) {
    expect(await previews.preview(lease, item('7'), id, large)).toEqual({ kind: 'unsupported', reason: 'too-large' });
  }
  // The failure left nothing behind, so 'b' fetches; 'c' gets the kept answer, which is also why
  // there is a single log line.
  expect(large).toHaveBeenCalledOnce();
  expect(log.mock.calls).toEqual([['A text file got no preview (too-large).']]);
});

test('the previews asked for last are kept, within their limits', async () => {
  const previews = new MaterialPreviews({ limits: { previews: 2, bytes: 20 }, log: () => undefined });
  const lease = signIn(1);
  const fetch = textFetch('abcd');
  const ask = async (...ids: readonly string[]) => {
    for (const id of ids) await previews.preview(lease, item(id), id, fetch);
    return fetch.mock.calls.length;
  };
  // 2 is the one that was asked for longest ago when 3 comes.
  expect(await ask('1', '2', '1', '3', '1')).toBe(3);
  // 3 pushed out 2, so 2 is fetched again and pushes out 3, since 1 was read later. Four
  // characters count as 8 bytes, so two entries make 16.
  expect(await ask('2')).toBe(4);
  expect(previews.size).toEqual({ previews: 2, bytes: 16 });

  // 19 characters count as 38 bytes, more than the limit of 20, so both entries stay as they are.
  await previews.preview(lease, item('9'), '9', textFetch('more than the limit'));
  expect(previews.size).toEqual({ previews: 2, bytes: 16 });
});

test('nothing of one sign-in is answered to another', async () => {
  const previews = new MaterialPreviews({ log: () => undefined });
  const before = signIn(1);
  await previews.preview(before, item('7'), 'a', textFetch('alt'));
  const { fetch } = heldFetch();
  const late = previews.preview(before, item('8'), 'b', fetch);
  const outcome = expect(late).rejects.toThrow();
  before.end();
  // Ending the sign-in aborts only what is on its way; the finished preview of 7 is dropped here.
  previews.keepOnly(2);
  await outcome;
  expect(previews.size.previews).toBe(0);
  // The same file under another generation has another key, so the text of the first sign-in
  // cannot come back.
  expect(await previews.preview(signIn(2), item('7'), 'c', textFetch('neu'))).toMatchObject({ text: 'neu' });
});
