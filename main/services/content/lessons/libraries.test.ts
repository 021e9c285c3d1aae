/*
 * Runs the lesson library and the library of original pages against a feed in memory and a real
 * temporary folder. A new library on the same folder plays a restart of the app, since it shares
 * nothing with the one before except the files. The list of requests in `feed.asked` shows what
 * came from the server and what from the folder. The clock stands still unless a test moves it.
 */
import { existsSync } from 'node:fs';
import { readdir, rm, writeFile } from 'node:fs/promises';
import path from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { sha256Of } from '../feed/files';
import { packOf, publish, publishViews, viewOf } from '../testing/lessons';
import { MemoryFeed, temporaryFolder } from '../testing/memoryFeed';
import { FileContentCache } from './contentCache';
import { ContentLibrary } from './contentLibrary';
import { planModuleIs } from './knownCatalog';
import { LessonFiles } from './lessonFiles';
import { FileOriginalViewCache } from './originalViewCache';
import { slotOf } from './originalViewIndex';
import { originOf, OriginalViewLibrary } from './originalViews';

let kept: Awaited<ReturnType<typeof temporaryFolder>>;
let feed: MemoryFeed;
let clock: number;
let log: string[];
/**
 * Collects each cache that a test opens, so that the clean-up can wait for their writes.
 */
let caches: (FileContentCache | FileOriginalViewCache)[];
beforeEach(async () => {
  kept = await temporaryFolder();
  feed = new MemoryFeed();
  clock = Date.parse('2026-03-20');
  log = [];
  caches = [];
});
afterEach(async () => {
  // The index is written behind the answers, and would bring the folder back.
  await Promise.all(caches.map((cache) => cache.settle()));
  await kept[Symbol.asyncDispose]();
});

const optionsOf = (folder: string) => ({
  source: new LessonFiles(feed.client),
  log: (text: string) => void log.push(text),
  now: () => clock,
  // `force` lets a deletion succeed when the folder is not there.
  remove: () => rm(folder, { recursive: true, force: true }),
});
/** The libraries as they are after a start of the app. */
function startLessons(maxCacheBytes?: number): ContentLibrary {
  // `remove` goes to the cache and the other options to the library.
  const { remove, ...options } = optionsOf(kept.folder);
  const cache = new FileContentCache(kept.folder, remove);
  caches.push(cache);
  // Without a size the option is left out altogether, not passed as `undefined`.
  return new ContentLibrary({ ...options, cache, ...(maxCacheBytes && { maxCacheBytes }) });
}
function startViews(): OriginalViewLibrary {
  // The pages lie inside the lessons' folder, so a deletion of the lessons takes them along.
  const folder = path.join(kept.folder, 'original-views');
  const { remove, ...options } = optionsOf(folder);
  const cache = new FileOriginalViewCache(folder, remove);
  caches.push(cache);
  return new OriginalViewLibrary({ ...options, cache });
}
/**
 * The date is one day ahead of the number: day 1 has the key `2026-03-02|NET1|1`.
 */
const keyOf = (day: number, code = 'NET1') => `2026-03-${String(day + 1).padStart(2, '0')}|${code}|${day}`;
const packs = () => readdir(path.join(kept.folder, 'packs'));

test('a lesson is fetched once, kept, and read without the server after a restart', async () => {
  publish(feed, [packOf(1), packOf(2)]);
  const library = startLessons();
  await library.sync();
  // Both are asked for at once and need the same pack; the list of requests below has it a single
  // time.
  const asked = await Promise.all([library.summary(keyOf(1)), library.nativeTrainer(keyOf(1))]);
  expect(asked).toMatchObject([
    { summary: { title: 'Tag 1', reportState: 'found' } },
    { trainer: { counts: { playable: 1 } } },
  ]);
  expect(feed.asked).toEqual(['catalog.json', 'modules/NET1/day-01.json']);
  expect(library.status()).toMatchObject({ catalog: true, revision: expect.stringMatching(/^[\da-f]{16}$/) as string });
  // The report lines of day 2 are `null` and not empty, because its pack has not been fetched.
  expect(library.days().map(({ cached, reportLines }) => [cached, reportLines])).toEqual([
    [true, ['Subnetze berechnet']],
    [false, null],
  ]);
  expect(await library.refresh()).toEqual({ refreshed: false, reason: 'recent' });
  await library.whenIdle();

  // With no file left on the server, the answers after the restart can only come from the folder.
  feed.files.clear();
  const next = startLessons();
  await next.load();
  expect([next.baseline()?.keys, (await next.trainerInfo(keyOf(1))).kind]).toEqual([[keyOf(1), keyOf(2)], 'trainer']);
  expect(await next.summary(keyOf(3))).toEqual({ kind: 'unavailable', problem: 'missing' });
  // Still the two requests from before the restart: day 3 is not in the catalog, so nothing was
  // asked for it.
  expect(feed.asked).toHaveLength(2);
});

test('what does not match the index is not trusted, and what it does not know goes', async () => {
  publish(feed, [packOf(1)]);
  const library = startLessons();
  await library.sync();
  await library.pack(keyOf(1));
  await library.whenIdle();
  // The name has the form of a kept pack, but the index does not know it.
  await writeFile(path.join(kept.folder, 'packs', `${'0'.repeat(64)}.json`), '{}');
  await writeFile(path.join(kept.folder, 'catalog.json.1-2.tmp'), '{');
  const [name = ''] = (await packs()).filter((file) => !file.startsWith('0000'));
  // The name still promises the old hash, and the content no longer has it.
  await writeFile(path.join(kept.folder, 'packs', name), 'by hand');
  const next = startLessons();
  await next.load();
  // `load` compares names with the index and does not open the packs, so the changed file is still
  // there.
  expect([await packs(), existsSync(path.join(kept.folder, 'catalog.json.1-2.tmp'))]).toEqual([[name], false]);
  // Reading finds the wrong content and fetches the pack anew: the catalog, the pack and the pack
  // again make three requests.
  expect([(await next.summary(keyOf(1))).kind, feed.asked.length]).toEqual(['summary', 3]);

  await next.whenIdle();
  // The index holds the hash of the catalog it was written for. Other bytes are not used, and the
  // time of the last check goes with them.
  await writeFile(path.join(kept.folder, 'catalog.json'), '{}');
  const last = startLessons();
  await last.load();
  expect(last.status()).toMatchObject({ catalog: false, checkedAt: null });
});

test('a pack that is newer than the catalog leads to one new look at the catalog', async () => {
  const catalog = publish(feed, [packOf(1), packOf(2)]);
  const library = startLessons();
  await library.sync();
  // The server moves on while the library still holds the first catalog, whose hash for day 1 no
  // longer fits the pack.
  publish(feed, [packOf(1, { title: 'Neu' }), packOf(3)]);
  expect(await library.summary(keyOf(1))).toMatchObject({ summary: { title: 'Neu' } });
  // The second pair of requests is the new look: first the catalog, then the pack by its new
  // entry.
  expect(feed.asked).toEqual(['catalog.json', 'modules/NET1/day-01.json', 'catalog.json', 'modules/NET1/day-01.json']);

  // Brings back the first catalog, which names day 2, under a later time.
  feed.serve('catalog.json', { ...catalog, updatedAt: '2026-03-03T06:00:00.000Z' });
  const other = startLessons();
  await other.sync();
  // Day 2 now differs from its entry, and the catalog published next has no such day. The new look
  // therefore ends in `missing`, not in a mismatch.
  feed.serve('modules/NET1/day-02.json', packOf(2, { title: 'Fort' }));
  publish(feed, [packOf(1)]);
  expect(await other.summary(keyOf(2))).toEqual({ kind: 'unavailable', problem: 'missing' });
});

test('the lessons that were not used for longest go first', async () => {
  publish(feed, [packOf(1), packOf(2), packOf(3)]);
  const size = feed.files.get('modules/NET1/day-01.json')?.byteLength ?? 0;
  // There is room for two packs and a half, so the third one pushes one out.
  const library = startLessons(2.5 * size);
  await library.sync();
  // Day 1 is used a second time before day 3 comes. The last uses are then 2, 3 and 4 seconds
  // after the start for days 2, 1 and 3, and day 2 goes although it was fetched later than day 1.
  for (const day of [1, 2, 1, 3]) {
    clock += 1000;
    await library.pack(keyOf(day));
  }
  expect(library.days().map(({ cached }) => cached)).toEqual([true, false, true]);
  expect(await packs()).toHaveLength(2);
});

test('the days of a week are filled from their lessons, and the course plan chooses the module', async () => {
  const other = { code: 'DB1', name: 'Datenbanken', area: 'Daten' };
  const days = Array.from({ length: 15 }, (_, at) => at + 1);
  // Two modules have a lesson on the first date, so the plan has something to choose from.
  publish(feed, [packOf(1, { module: other }), ...days.map((day) => packOf(day))]);
  const library = startLessons();
  await library.sync();
  const dates = days.map((day) => keyOf(day).slice(0, 10));
  // The plan's text ends in `_NET1`, which leaves out `DB1`. Of the fifteen dates, the last is
  // reported as failed although its pack was published like the others.
  const { summaries, failed } = await library.fillSummaries(dates, () => 'FISI_NET1');
  expect([summaries.get(dates[0] ?? '')?.map(({ moduleCode }) => moduleCode), [...failed]]).toEqual([
    ['NET1'],
    [dates[14]],
  ]);
  // Blanks and small letters do not matter, but only the part behind the last underscore counts:
  // `NET1_A` stands for `A`.
  expect(['NET1', 'a_net1 ', 'NET1_A'].map((text) => planModuleIs(text, 'NET1'))).toEqual([true, true, false]);
});

test('a deletion takes the whole folder, whatever is under way', async () => {
  // A deletion before anything was fetched has to go through as well.
  await startLessons().clear();
  publish(feed, [packOf(1)]);
  const [library, views] = [startLessons(), startViews()];
  await library.sync();
  publishViews(feed, [viewOf(feed, 1)]);
  await views.sync();
  // The next request gets an answer that never comes, so the deletion cannot wait for it to end.
  feed.next.push(new Promise(() => undefined));
  const asked = library.pack(keyOf(1));
  // The request must have gone out first; otherwise the deletion would not meet anything under
  // way.
  await vi.waitFor(() => expect(feed.asked).toContain('modules/NET1/day-01.json'), { timeout: 60_000 });
  // The expectation is attached before `clear` starts, so that the rejection of `asked` finds
  // somebody waiting for it.
  await Promise.all([expect(asked).rejects.toThrow('The learning content was deleted.'), library.clear()]);
  expect([existsSync(kept.folder), library.status().catalog]).toEqual([false, false]);
});

test('an original page opens with what it loads, and its last version stands in for one that fails', async () => {
  publishViews(feed, [viewOf(feed, 1), viewOf(feed, 2)]);
  const library = startViews();
  const host = originOf(keyOf(1));
  const page = { kind: 'original', format: 'html', url: `tovilo-view://${host}/summary.html` };
  // Nothing was synced before; `open` gets the manifest by itself.
  expect(await library.open(keyOf(1), 'summary')).toEqual({ ...page, stale: false, problem: null });
  expect(await library.open(keyOf(1), 'trainer')).toEqual({ kind: 'fallback', reason: 'missing', problem: null });
  const text = async (name: string) => (await library.readProtocol(host, name))?.bytes.toString();
  // A query is ignored. `%70` is an encoded `p`, but the name is not decoded to find the file, and
  // the library's own `views.json` is not served as part of a page.
  expect(
    await Promise.all(['/summary.html?x', '/assets/css/page.css', '/assets/css/%70age.css', '/views.json'].map(text)),
  ).toEqual(['Tag 1', 'p {}', undefined, undefined]);

  // Page and stylesheet both get new content, but only the page will be gone from the server.
  const changed = viewOf(feed, 1, 'neu', 'b {}');
  publishViews(feed, [changed, viewOf(feed, 2)]);
  await library.sync();
  feed.files.delete('modules/NET1/day-01/summary.html');
  expect(await library.open(keyOf(1), 'summary')).toEqual({ ...page, stale: true, problem: 'missing' });
  // The old page comes with its old stylesheet, although the new one could be fetched: a version
  // is shown whole or not at all.
  expect(await Promise.all(['/summary.html', '/assets/css/page.css'].map(text))).toEqual(['Tag 1', 'p {}']);
  expect(await library.open(keyOf(2), 'summary')).toMatchObject({ stale: false });
});

test('the pages of a deletion are those of the manifest and of every last version', async () => {
  expect(await startViews().storageHosts()).toEqual([]);
  publishViews(feed, [viewOf(feed, 1), viewOf(feed, 2)]);
  const library = startViews();
  await library.open(keyOf(1), 'summary');
  const both = [originOf(keyOf(1)), originOf(keyOf(2))].toSorted();
  // Day 2 was never opened and is known from the kept manifest alone.
  expect(await startViews().storageHosts()).toEqual(both);
  expect(both[0]).toMatch(/^day-[\da-f]{32}$/);

  const folder = path.join(kept.folder, 'original-views');
  // Without a usable manifest only the index of last versions is left, and that knows day 1.
  await writeFile(path.join(folder, 'views.json'), '{}');
  expect(await startViews().storageHosts()).toEqual([originOf(keyOf(1))]);
  // Key and slot fit each other, but the artifact has nothing except a hash. Such an entry is
  // dropped and yields no host.
  const entry = { key: keyOf(1), part: 'summary', artifact: { sha256: sha256Of('') } };
  await writeFile(
    path.join(folder, 'index.json'),
    JSON.stringify({ format: 1, lastGood: { [slotOf(keyOf(1), 'summary')]: entry } }),
  );
  expect(await startViews().storageHosts()).toEqual([]);
});
