/*
 * Drives the downloads with a browser that is a plain event emitter. ask() queues a request,
 * begin() announces a download as the browser would, and end() on the item finishes it;
 * downloadURL does nothing by itself, so a test decides which downloads start and in what order.
 * Files are written to one temporary folder, emptied after each test so that names start from
 * Plan.pdf again. Timeouts are faked, since the limit for a start is 30 seconds.
 */
import { EventEmitter } from 'node:events';
import { mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import type { DownloadItem, Session } from 'electron';
import { afterAll, afterEach, beforeEach, expect, test, vi } from 'vitest';
import { NewFiles } from '../../storage/newFiles';
import { BrowserDownloads } from './browserDownloads';

const origin = 'https://zudirav.test';
const folder = mkdtempSync(path.join(tmpdir(), 'tovilo-downloads-'));
afterAll(() => rmSync(folder, { recursive: true }));

/** A download as the browser announces it. */
class Item extends EventEmitter {
  path = '';
  readonly refused = vi.fn();
  constructor(
    private readonly chain: readonly string[],
    private readonly mimeType = 'application/pdf',
    private readonly disposition = '',
  ) {
    super();
  }
  getURLChain = (): readonly string[] => this.chain;
  getURL = (): string => this.chain.at(-1) ?? '';
  getMimeType = (): string => this.mimeType;
  getContentDisposition = (): string => this.disposition;
  getFilename = (): string => 'Plan.pdf';
  /** As the browser does, it writes there from the start. */
  setSavePath = (file: string): void => {
    this.path = file;
    writeFileSync(file, 'half');
  };
  cancel = (): void => this.end('cancelled');
  end = (state: string): void => void this.emit('done', {}, state);
}

let browser: EventEmitter & { readonly downloadURL: (url: string) => void };
let downloads: BrowserDownloads;
let signIn: AbortController;

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  browser = Object.assign(new EventEmitter(), { downloadURL: vi.fn() });
  signIn = new AbortController();
  downloads = new BrowserDownloads({
    browser: () => browser as unknown as Session,
    folder: () => folder,
    newFiles: new NewFiles(),
    origin,
  });
});
afterEach(() => {
  vi.useRealTimers();
  for (const file of readdirSync(folder)) rmSync(path.join(folder, file));
});

const ask = (place = '/plan'): Promise<string> => downloads.download(origin + place, signIn.signal);
/** The browser begins a download; by itself, or in a window where a person asked for it. */
function begin(item: Item, page: object | null = null): Item {
  // Listeners run before emit returns, so the item has its path, or was refused, as soon as
  // begin() is done.
  browser.emit('will-download', { preventDefault: item.refused }, item as unknown as DownloadItem, page);
  return item;
}
const plan = (): Item => new Item([`${origin}/plan`]);

test('two requests for one file each get a download and a path of their own', async () => {
  const asked = [ask(), ask()];
  const [first, second] = [begin(plan()), begin(plan())];
  // What a crash leaves behind now passes for no whole file.
  expect(readdirSync(folder).filter((name) => name.endsWith('.pdf'))).toEqual([]);
  // The second ends first and still gets Plan (1).pdf: names are given out when downloads start.
  second.end('completed');
  first.end('completed');
  expect(await Promise.all(asked)).toEqual([path.join(folder, 'Plan.pdf'), path.join(folder, 'Plan (1).pdf')]);
  expect(readdirSync(folder).sort()).toEqual(['Plan (1).pdf', 'Plan.pdf']);
});

test('twenty files named alike never share a path', () => {
  const items = Array.from({ length: 20 }, (_, number) => {
    void ask(`/${number}`);
    return begin(new Item([`${origin}/${number}`]));
  });
  expect(new Set(items.map((item) => item.path)).size).toBe(20);
});

test('a download that comes too late ends, unless somebody asked again', async () => {
  const given = ask();
  // Reaches the limit. The address is now noted as given up, and one late download for it will be
  // refused.
  vi.advanceTimersByTime(30_000);
  await expect(given).rejects.toMatchObject({
    code: 'offline',
    message: 'The download did not start. Please try again.',
  });
  const again = ask();
  // The waiter comes before the note: the first download is saved, the second uses the note up and
  // is refused, and the third, which nobody knows of, is left alone.
  const [first, second, third] = [begin(plan()), begin(plan()), begin(plan())];
  first.end('completed');
  expect(await again).toBe(path.join(folder, 'Plan.pdf'));
  expect([first, second, third].map(({ refused }) => refused.mock.calls.length)).toEqual([0, 1, 0]);
});

test('what a person downloads in a window of the platform is left alone', async () => {
  const asked = ask();
  // The address is the one asked for, but the window makes it the person's own; the request goes
  // on waiting and gets the later download.
  const theirs = begin(plan(), {});
  const other = begin(new Item([`${origin}/other`]));
  expect([theirs, other].map(({ path: place, refused }) => [place, refused.mock.calls.length])).toEqual([
    ['', 0],
    ['', 0],
  ]);
  begin(plan()).end('completed');
  await asked;
});

test('a web page that somebody has stored is saved as a file', async () => {
  const asked = ask();
  // Without the attachment, the type text/html would count as a page sent in place of the file.
  begin(new Item([`${origin}/plan`], 'text/html', 'attachment; filename="Startseite.html"')).end('completed');
  expect(await asked).toContain('Plan.pdf');
});

test.each([
  ['its sign-in page', new Item([`${origin}/plan`, `${origin}/login.php`], 'text/html'), 'session-expired'],
  ['another page', new Item([`${origin}/plan`, `${origin}/error.php`], 'text/html'), 'ecampus-unavailable'],
])('%s is not saved in place of the file', async (_what, item, code) => {
  const asked = ask();
  // The first address finds the request, the last one decides which failure it gets.
  begin(item);
  await expect(asked).rejects.toMatchObject({ code });
  expect([item.path, item.refused.mock.calls.length]).toEqual(['', 1]);
});

test('a broken connection and the end of the sign-in end a download, and free its name', async () => {
  const [broken, ended] = [ask(), ask()];
  const [first, second] = [begin(plan()), begin(plan())];
  const cancelled = vi.spyOn(first, 'cancel');
  // Cancelling also ends the item as cancelled, but the promise has already been rejected as
  // offline, and the first rejection counts.
  first.emit('updated', {}, 'interrupted');
  await expect(broken).rejects.toMatchObject({ code: 'offline', message: 'The download was interrupted.' });
  expect(cancelled).toHaveBeenCalledOnce();
  const waiting = ask();
  // A download under way is cancelled and reports that; a request still waiting for its start gets
  // the signal's own reason.
  signIn.abort(new Error('Signed out.'));
  expect(await Promise.allSettled([ended, waiting])).toMatchObject([
    { reason: { code: 'cancelled', message: 'The download was cancelled.' } },
    { reason: { message: 'Signed out.' } },
  ]);
  await expect(ask()).rejects.toThrow('Signed out.');
  expect(second.path).toContain('Plan (1).pdf');
  expect(readdirSync(folder)).toEqual([]);
  signIn = new AbortController();
  // Asking again works although the address was given up before, and Plan.pdf is free since the
  // broken download's file was discarded.
  const last = ask();
  begin(plan()).end('completed');
  expect(await last).toBe(path.join(folder, 'Plan.pdf'));
});
