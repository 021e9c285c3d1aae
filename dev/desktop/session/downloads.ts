import { createWriteStream, rmSync } from 'node:fs';
import path from 'node:path';
import { Transform } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import { app } from '../app/app';
import { browser } from '../chromium/browser';
import type { Protocol } from '../chromium/devtools';
import { preventable } from '../preventable';
import { DownloadItem } from './downloadItem';
import type { Session } from './session';

/** Where files arrive before they come to their place. */
const folder = (): string => path.join(app.getPath('userData'), 'Chromium', 'Arriving');

/** What the page that starts a download is to the app. */
export interface Downloading {
  readonly session: Session;
}

/** Tells the app of a new download; false when it refuses. */
function announce(session: Session, item: DownloadItem, page: Downloading | undefined): boolean {
  const event = preventable();
  session.emit('will-download', event, item, page, null);
  if (event.defaultPrevented) item.cancel();
  return item.getState() === 'progressing';
}

/** What the last part of an address or the server's answer calls the file. */
function nameOf(url: URL, disposition: string): string {
  const whole = /filename\*=UTF-8''([^;]+)/i.exec(disposition)?.[1] ?? '';
  const plain = /filename="?([^";]+)/i.exec(disposition)?.[1];
  // Headers are read letter by letter, and servers write names in UTF-8.
  const read = plain === undefined ? decodeURIComponent(url.pathname) : Buffer.from(plain, 'latin1').toString();
  return path.basename(decodeURIComponent(whole) || read) || 'download';
}

/** The downloads that pages start. */
export class Downloads {
  readonly #items = new Map<string, DownloadItem>();

  watch(pageOf: (frameId: string) => Downloading | undefined): Promise<void> {
    browser.session.on('Browser.downloadWillBegin', ({ frameId, guid, suggestedFilename, url }) => {
      const page = pageOf(frameId);
      if (!page) return;
      const stop = (): void => void this.#cancel(page.session, guid);
      const item = new DownloadItem({ url, filename: suggestedFilename, stop });
      if (!announce(page.session, item, page)) return;
      this.#items.set(guid, item);
      item.begin();
    });
    browser.session.on('Browser.downloadProgress', (progress) => this.#progress(progress));
    return Promise.resolve();
  }

  /** Before a session's first page: its files come to one folder, under names of their own. */
  async prepare(browserContextId: string | undefined): Promise<void> {
    await browser.session.send('Browser.setDownloadBehavior', {
      behavior: 'allowAndName',
      downloadPath: folder(),
      eventsEnabled: true,
      ...(browserContextId ? { browserContextId } : {}),
    });
  }

  #progress({ guid, receivedBytes, totalBytes, state, filePath }: Protocol.Browser.downloadProgressPayload): void {
    const item = this.#items.get(guid);
    if (!item) return;
    item.progress(receivedBytes, totalBytes);
    if (state === 'inProgress') return;
    this.#items.delete(guid);
    if (state === 'completed') void item.finish(filePath ?? path.join(folder(), guid));
    else item.end('interrupted');
  }

  async #cancel(session: Session, guid: string): Promise<void> {
    const browserContextId = await session.context();
    const where = browserContextId ? { browserContextId } : {};
    // It may have ended meanwhile.
    await browser.session.send('Browser.cancelDownload', { guid, ...where }).catch(() => undefined);
  }
}

export const downloads = new Downloads();

/** A download that the app starts, with the session's cookies. */
export async function downloadURL(session: Session, url: string, page?: Downloading): Promise<void> {
  const stopped = new AbortController();
  const answer = await session.fetch(url, { signal: stopped.signal });
  const disposition = answer.headers.get('content-disposition') ?? '';
  const filename = nameOf(new URL(answer.url), disposition);
  const mediaType = answer.headers.get('content-type')?.split(';')[0]?.trim() ?? '';
  const item = new DownloadItem({
    url,
    answeredBy: answer.url,
    mediaType,
    filename,
    disposition,
    stop: () => stopped.abort(),
  });
  if (!announce(session, item, page) || !answer.body) return;

  const total = Number(answer.headers.get('content-length') ?? 0);
  let received = 0;
  const count = new Transform({
    transform(chunk: Buffer, _encoding, done) {
      received += chunk.length;
      item.progress(received, total);
      done(null, chunk);
    },
  });
  const file = item.begin();
  try {
    await pipeline(answer.body, count, createWriteStream(file));
    item.end('completed');
  } catch {
    rmSync(file, { force: true });
    item.end('interrupted');
  }
}
