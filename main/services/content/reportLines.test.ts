/*
 * Runs the report lines library with its real file store in a temporary folder, against a content
 * server in memory and a faked clock. Each start of the app is a new library over the same folder,
 * so what it knows without asking comes from the files. The feed notes the requests, which tells
 * kept lines from fetched ones. Files are read and written for real, so a test waits until a
 * request was seen before it moves the timers on.
 */
import { readdir, readFile, rm, writeFile } from 'node:fs/promises';
import path from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ReportLinesLibrary } from './reportLinesLibrary';
import { FileReportLinesStore } from './reportLinesStore';
import { MemoryFeed, temporaryFolder } from './testing/memoryFeed';

const minutes = 60_000;
const name = 'report-lines.json';
const fileOf = (line: string, className = 'FISI 25-A') => ({
  kind: 'tovilo-report-lines',
  schema: 1,
  class: className,
  updatedAt: '2026-08-31T06:00:00Z',
  days: [{ date: '2026-08-31', module: 'Netze', lines: [line] }],
});

let kept: Awaited<ReturnType<typeof temporaryFolder>>;
let feed: MemoryFeed;
let log: string[];
beforeEach(async () => {
  kept = await temporaryFolder();
  feed = new MemoryFeed();
  feed.serve(name, fileOf('old'));
  log = [];
  // What writes files needs its own timers.
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] });
});
afterEach(async () => {
  vi.useRealTimers();
  await kept[Symbol.asyncDispose]();
});

/** The library as it is after a start of the app. */
const start = () =>
  new ReportLinesLibrary({
    source: feed.client,
    store: new FileReportLinesStore(kept.folder, () => rm(kept.folder, { recursive: true, force: true })),
    classes: ['FISI 25-A'],
    log: (text) => void log.push(text),
  });
const lineOf = async (library: ReportLinesLibrary) => (await library.lines())?.days[0]?.lines[0];
const patient = { timeout: 60_000 };
const looked = (times: number) => vi.waitFor(() => expect(feed.asked).toHaveLength(times), patient);
/**
 * Moves only the date: pending timers do not fire, however far it goes, and a negative number
 * turns the clock back.
 */
const pass = (ms: number) => vi.setSystemTime(Date.now() + ms);

test('lines are asked for when they may be out of date, and only for a newer file', async () => {
  const library = start();
  expect(await lineOf(library)).toBe('old');
  pass(9 * minutes);
  expect([await lineOf(library), feed.asked.length]).toEqual(['old', 1]);
  // The last check is now exactly ten minutes old, which no longer counts as fresh. The request
  // names the known version, gets 304 and renews the time of the check.
  pass(minutes);
  expect([await lineOf(library), feed.asked]).toEqual(['old', [name, expect.stringContaining(`${name} unless`)]]);
  pass(10 * minutes);
  feed.serve(name, fileOf('new'));
  expect(await lineOf(library)).toBe('new');

  // The next start has them without the server, and a clock that had been wrong holds nothing up.
  feed.files.clear();
  expect([await lineOf(start()), feed.asked.length]).toEqual(['new', 3]);
  // The kept check now lies an hour in the future. That must not count as fresh, or nothing would
  // be asked for until the clock had caught up.
  pass(-60 * minutes);
  expect([await lineOf(start()), feed.asked.length]).toEqual(['new', 4]);
});

test.each([
  ['a file that was changed by hand', () => fileOf('by hand'), undefined],
  ['a file of another class', () => fileOf('theirs', 'FIAE 25-B'), 'index'],
])('%s is never shown and is read anew', async (_what, content, index) => {
  await lineOf(start());
  const bytes = Buffer.from(JSON.stringify(content()));
  await writeFile(path.join(kept.folder, name), bytes);
  // With the hash of the changed bytes in the index, only the class is left to give the file away.
  // In the other case the hash no longer fits.
  if (index) {
    const { sha256Of } = await import('./feed/files');
    const file = path.join(kept.folder, 'index.json');
    const known = JSON.parse(await readFile(file, 'utf8')) as object;
    await writeFile(file, JSON.stringify({ ...known, sha256: sha256Of(bytes) }));
  }
  const library = start();
  expect(await library.cachedLines()).toBeUndefined();
  // The second request carries no version either: an index whose lines were refused is not used,
  // or a 304 would leave the library without lines.
  expect([await lineOf(library), feed.asked]).toEqual(['old', [name, name]]);
});

test('nobody waits long for a slow server, and what it brings is there the next time', async () => {
  await lineOf(start());
  pass(20 * minutes);
  let answer: (answer: { body: Uint8Array }) => void = () => undefined;
  feed.next.push(new Promise((resolve) => (answer = resolve)));
  const library = start();
  const waiting = lineOf(library);
  // The wait of four seconds is set just before the request goes out. Moving the timers earlier
  // would miss it, and the answer would never come.
  await looked(2);
  await vi.advanceTimersByTimeAsync(4000);
  expect(await waiting).toBe('old');
  answer({ body: Buffer.from(JSON.stringify(fileOf('new'))) });
  await library.check();
  expect([await lineOf(library), feed.asked.length]).toEqual(['new', 2]);
});

test('whoever asks while the first lines are on their way gets them, too', async () => {
  let answer: (answer: { body: Uint8Array }) => void = () => undefined;
  feed.next.push(new Promise((resolve) => (answer = resolve)));
  const library = start();
  const first = lineOf(library);
  // From here the attempt is noted, so the shortest gap alone would turn the second caller away
  // with nothing.
  await looked(1);
  const second = lineOf(library);
  answer({ body: Buffer.from(JSON.stringify(fileOf('new'))) });
  expect([await first, await second, feed.asked.length]).toEqual(['new', 'new', 1]);
});

test('what cannot be used keeps what is there, and is not asked for again at once', async () => {
  const library = start();
  await lineOf(library);
  const problems = [
    [fileOf('theirs', 'FIAE 25-B'), 'malformed'],
    [{ ...fileOf('x'), schema: 2 }, 'unsupported-schema'],
  ] as const;
  for (const [file, problem] of problems) {
    feed.serve(name, file);
    expect([await library.check(), (await library.cachedLines())?.days[0]?.lines]).toEqual([problem, ['old']]);
  }
  feed.files.clear();
  pass(10 * minutes);
  expect(await lineOf(library)).toBe('old');
  // One second short of the shortest gap of a minute since the failed fourth request, so the kept
  // lines are answered without a fifth.
  pass(59_000);
  expect([await lineOf(library), feed.asked.length]).toEqual(['old', 4]);
  expect(log).toHaveLength(3);
});

test('a deletion takes also what is on its way, and what is just being written', async () => {
  const library = start();
  // This answer never comes, so the check can end only by the signal that the deletion aborts.
  feed.next.push(new Promise(() => undefined));
  const checking = library.check();
  await looked(1);
  await library.clear();
  expect([await checking, log]).toEqual([null, []]);
  expect([await lineOf(library), feed.asked]).toEqual(['old', [name, name]]);

  let write: () => void = () => undefined;
  // Holds one write of the index open. The deletion has to wait for it, or the write could finish
  // after the folder was removed.
  const held = new Promise<void>((resolve) => (write = resolve));
  const begun = vi.spyOn(FileReportLinesStore.prototype, 'writeIndex').mockReturnValueOnce(held);
  const again = library.check();
  await vi.waitFor(() => expect(begun).toHaveBeenCalled(), patient);
  const clearing = library.clear();
  const first = await Promise.race([
    clearing.then(() => 'deleted'),
    new Promise((resolve) => setImmediate(resolve, 'waits')),
  ]);
  write();
  await Promise.all([clearing, again]);
  expect(first).toBe('waits');
  await expect(readdir(kept.folder)).rejects.toThrow('ENOENT');
});

test('a class that is signed in is looked after by itself', async () => {
  const library = start();
  /** The next time is set. */
  const waits = () => vi.waitFor(() => expect(vi.getTimerCount()).toBe(1), patient);
  const state = (workspace: number, status: 'signed-in' | 'expired' | 'signed-out' = 'signed-in') =>
    library.follow({ workspace, status });
  state(1);
  await vi.advanceTimersByTimeAsync(30_000);
  // An expired sign-in in the same workspace must not start the wait anew: 30 and 15 seconds
  // together make the 45 of the first look.
  state(1, 'expired');
  await vi.advanceTimersByTimeAsync(15_000);
  await looked(1);
  feed.next.push(new Error('net::ERR_FAILED'));
  // The next timer is set only after the look has ended. Moved earlier, the clock would have
  // nothing to fire.
  await waits();
  await vi.advanceTimersByTimeAsync(180 * minutes);
  await looked(2);
  // It failed, so the next time comes sooner.
  await waits();
  await vi.advanceTimersByTimeAsync(30 * minutes);
  await looked(3);
  await waits();
  state(1, 'signed-out');
  expect(vi.getTimerCount()).toBe(0);
});
