/*
 * Holds the checks of lesson data to their exact answers: paths, the catalog, day packs and the
 * manifest of original pages. The tests start from valid samples that the helpers publish into a
 * feed in memory, then change a few fields and compare the whole list of problems. A problem that
 * is missing, extra, reworded or in another place therefore fails a test. The small builders
 * between the tests make the packs that sit just on or just past a limit.
 */
import { expect, test } from 'vitest';
import { contentProblemOf } from '../feed/contentFetchError';
import { sha256Of } from '../feed/files';
import { contentModuleCode, contentPathOf, dayPackPath, originalViewPathOf } from '../feed/paths';
import { packOf, publish, publishViews, viewOf } from '../testing/lessons';
import { MemoryFeed } from '../testing/memoryFeed';
import { validateCatalog } from './catalog';
import { validateDayPack, verifyPackBytes, type DayPack } from './dayPack';
import type { Block } from './summary';
import { validateOriginalViewManifest } from './viewManifest';

test('lessons lie where their module and day say, and nowhere else', () => {
  expect([dayPackPath('AB', 7), dayPackPath('AB', 250)]).toEqual(['modules/AB/day-07.json', 'modules/AB/day-250.json']);
  // A path is built only from a code that is already in capitals; `contentModuleCode` is the one
  // that trims and raises what somebody wrote.
  expect(() => dayPackPath('ab', 7)).toThrow('No day pack can be named for module "ab", day 7');
  // `CON` is a device name on Windows and can name no folder there, in either case of letters.
  // `COM10` passes, because the reserved names end at `COM9`.
  expect(['con', 'CON', 'COM10', ' net_1 ', '1A'].map(contentModuleCode)).toEqual([
    undefined,
    undefined,
    'COM10',
    'NET_1',
    undefined,
  ]);
  // A path needs more than the right folder: a PDF is taken for the summary but not for the
  // trainer, a script may lie in deeper folders, and a step upwards is refused.
  const views = ['day-07/summary.pdf', 'day-07/trainer.pdf', 'day-07/a/b.min.js', 'day-07/../x.css', 'day-07/x.html'];
  expect(views.map((path) => originalViewPathOf(`modules/AB/${path}`) !== undefined)).toEqual([
    true,
    false,
    true,
    false,
    false,
  ]);
  // The day has at least two digits, so that one day has one path: `day-07` is taken and `day-7`
  // is not.
  expect(['modules/AB/day-07.json', 'modules/AB/day-7.json'].map(contentPathOf)).toEqual([
    'modules/AB/day-07.json',
    undefined,
  ]);
});

test('the catalog: order, dates and paths of its days', () => {
  const catalog = publish(new MemoryFeed(), [packOf(1), packOf(2)]);
  const [module] = catalog.modules;
  const [first, second] = module?.days ?? [];
  expect(validateCatalog(catalog)).toEqual([]);
  // Only the days are exchanged. The rest of the module stays valid, so the expected problems come
  // from the second day, to which `at` points.
  const withDays = (...days: readonly unknown[]) => ({ ...catalog, modules: [{ ...module, days }] });
  const at = 'catalog.modules[0].days[1]';
  // Each case lists its problems in full and in the order in which they are found. A day that is
  // wrong in several ways gets one line for each, and `2026-02-30` shows that a date must exist in
  // the calendar, not just have the right form.
  const cases: readonly (readonly [unknown, readonly string[]])[] = [
    [{ ...catalog, modules: [] }, ['catalog.modules: 0 entries, not 1 to 500']],
    [{ ...catalog, modules: [{ ...module, code: 'con' }] }, ['catalog.modules[0].code: not a module code']],
    [{ ...catalog, modules: [module, module] }, ['catalog.modules[1].code: not after the module before it']],
    [{ ...catalog, more: 1 }, ['catalog: has an unknown field "more"']],
    [
      withDays(first, { ...first, updatedAt: '2026-03-02T06:00:00.001Z' }),
      [
        `${at}.day: not after the day before it`,
        `${at}.date: another day of the module has the same date`,
        `${at}.updatedAt: later than the catalog's`,
      ],
    ],
    [
      withDays(first, { ...second, contentUrl: 'modules/NET1/day-01.json', date: '2026-02-30', size: 0 }),
      [
        `${at}.date: not a date (YYYY-MM-DD)`,
        `${at}.contentUrl: not "modules/NET1/day-02.json"`,
        `${at}.size: not a size from 1 to 8388608 bytes`,
      ],
    ],
  ];
  for (const [value, problems] of cases) expect(validateCatalog(value)).toEqual(problems);
});

/**
 * Makes one section of each list. The result replaces the whole summary of a pack when it is
 * spread over one.
 */
const withBlocks = (...lists: readonly (readonly Block[])[]): Partial<DayPack> => ({
  summary: {
    topic: null,
    lead: null,
    omittedFigures: 0,
    sections: lists.map((blocks) => ({ kicker: null, title: null, blocks })),
  },
});
/**
 * Puts `depth` groups around one heading: `nested(2)` is a group in a group with the heading
 * inside. The heading's text is a single space because an empty text would be a problem of its
 * own.
 */
const nested = (depth: number): Block =>
  depth === 0 ? { type: 'heading', text: [{ text: ' ' }] } : { type: 'group', blocks: [nested(depth - 1)] };
const many = (count: number) => Array.from({ length: count }, () => nested(0));
const place = 'pack.summary.sections[0].blocks[0]';
const withData = (data: DayPack['trainer']['data']) => ({ trainer: { ...packOf(1).trainer, data } });

// The limits are tried on both sides. Blocks are counted over the sections together, so 1500 and
// 1501 are too many although neither list is. With 41 groups the path has 40 further steps after
// the first block and ends at the list inside the innermost group. In the questions, `{}` and `[]`
// bring no problem, while an empty glossary entry does.
test.each<readonly [string, object, readonly string[]]>([
  ['a valid pack', {}, []],
  ['3000 blocks', withBlocks(many(1500), many(1500)), []],
  ['3001 blocks', withBlocks(many(1500), many(1501)), ['pack.summary.sections: more than 3000 blocks']],
  ['40 nested groups', withBlocks([nested(40)]), []],
  ['41 nested groups', withBlocks([nested(41)]), [`${place}${'.blocks[0]'.repeat(40)}.blocks: nested deeper than 40`]],
  [
    'blocks that are none',
    withBlocks([{ type: 'constructor' }, { type: 'heading', text: [{ text: '' }] }] as unknown as Block[]),
    [`${place}: not a block`, 'pack.summary.sections[0].blocks[1].text[0].text: not a text'],
  ],
  [
    'an update before its publication',
    { updatedAt: '2026-03-01T06:00:00.000Z' },
    ['pack.updatedAt: before publishedAt'],
  ],
  [
    'an area that nobody knows',
    { trainer: { ...packOf(1).trainer, groups: [{ title: 'A', areas: ['x'] }] } },
    ['pack.trainer.groups[0].areas[0]: not an area of the trainer'],
  ],
  [
    'a name that every object has',
    withData({ choice: JSON.parse('{"constructor":{},"a b":{}}') }),
    [
      'pack.trainer.data.choice: "constructor" is not a usable name',
      'pack.trainer.data.choice: "a b" is not a usable name',
    ],
  ],
  [
    'questions in which something is wrong',
    withData({
      mc: [{}, [], { correct: 100 }, { figure: null, prompt: 'A', correct: 1 }],
      recall: [[], ['a']],
      glossary: [[]],
    }),
    [
      'pack.trainer.data.mc[2].correct: not a whole number from 0 to 99',
      'pack.trainer.data.recall[1]: 1 entries, not 2 to 3',
      'pack.trainer.data.glossary[0]: 0 entries, not 2 to 2',
      'pack.trainer.data.mc[3]: a question whose graphic was left out has "correct"',
    ],
  ],
])('a day pack: %s', (_what, change, problems) => {
  // The change replaces whole top-level fields, which is why the builders above return a complete
  // `summary` or `trainer`.
  expect(validateDayPack({ ...packOf(1), ...change })).toEqual(problems);
});

test('a pack is taken only when it is the one that the catalog names', () => {
  const feed = new MemoryFeed();
  const [day] = publish(feed, [packOf(1)]).modules[0]?.days ?? [];
  if (!day) throw new Error('The catalog has no day.');
  // Size and hash are taken from the bytes at hand, so a changed pack passes both and reaches the
  // later checks. `change` is spread last and can make one of them wrong again.
  const problemOf = (change: Partial<typeof day>, pack: object = packOf(1), code = 'NET1') => {
    const bytes = Buffer.from(JSON.stringify(pack));
    try {
      verifyPackBytes(bytes, code, { ...day, sha256: sha256Of(bytes), size: bytes.byteLength, ...change });
      return 'none';
    } catch (failure) {
      return `${contentProblemOf(failure)}: ${(failure as Error).message}`;
    }
  };
  expect(problemOf({})).toBe('none');
  expect(problemOf({ size: 1 })).toMatch(/^size-mismatch: The day pack has \d+ bytes; the catalog names 1\.$/);
  expect(problemOf({ sha256: '0' })).toMatch(/^hash-mismatch/);
  // The code asked for and the title both differ, and one failure names the two together.
  expect(problemOf({ title: 'Anders' }, packOf(1), 'DB1')).toBe(
    'metadata-mismatch: The day pack differs from the catalog in: module, title.',
  );
  // All 30 lines are wrong, 25 are counted, and three are told.
  const lines = Array.from({ length: 12 }, () => 7);
  // These fields give 16 wrong places: twelve lines, the title, two times and the day.
  const broken = { ...packOf(1), reportLines: lines, title: 1, publishedAt: 1, updatedAt: 1, day: 0 };
  // Five more are wrong here, which makes 21. The nine entries below, which are lists where blocks
  // belong, bring it to 30.
  const modules = { module: { code: 1, name: 1, area: 1 }, schema: 1, date: 1 };
  expect(
    validateDayPack({ ...broken, ...modules, ...withBlocks(many(9).map(() => [{ type: 'x' }] as never)) }),
  ).toHaveLength(25);
  expect(problemOf({}, broken).split('; ')).toHaveLength(3);
});

test('the manifest of the original pages: keys, files and what they load', () => {
  const feed = new MemoryFeed();
  const manifest = publishViews(feed, [viewOf(feed, 1), viewOf(feed, 2)]);
  const [first, second] = manifest.views;
  expect(validateOriginalViewManifest(manifest)).toEqual([]);
  const at = 'manifest.views[0].summary';
  const [asset] = first?.summary?.assets ?? [];
  // Leaves one view in the manifest, with these assets in its summary, so the expected paths start
  // at `views[0]`.
  const withAssets = (...assets: readonly unknown[]) => [{ ...first, summary: { ...first?.summary, assets } }];
  // Where two entries clash, the later one is blamed. The second case turns the order round and
  // then repeats a key, and the third gives the first day the second day's summary as its trainer,
  // so that both the day and the part are wrong.
  const cases: readonly (readonly [object, readonly string[]])[] = [
    [{ schema: 1, views: [first] }, [`${at}.assets: not permitted on schema 1 manifest`]],
    [
      { views: [second, first, { key: first?.key, more: 1 }] },
      [
        'manifest.views[1].key: not sorted',
        'manifest.views[2].key: duplicate',
        'manifest.views[2]: has no artifacts',
        'manifest.views[2].more: unknown field',
      ],
    ],
    [
      { views: [{ key: first?.key, trainer: second?.summary }] },
      [
        "manifest.views[0].trainer.contentUrl: not the entry's day",
        "manifest.views[0].trainer.contentUrl: not the entry's trainer",
      ],
    ],
    [
      { views: withAssets(asset, asset, { ...asset, relPath: 'a/../b', contentUrl: '/x' }) },
      [
        `${at}.assets[1].relPath: duplicate within artifact`,
        `${at}.assets[2].relPath: contains traversal or empty segment`,
        `${at}.assets[2].contentUrl: not a safe relative content path`,
      ],
    ],
  ];
  for (const [change, problems] of cases)
    expect(validateOriginalViewManifest({ ...manifest, ...change })).toEqual(problems);
});
