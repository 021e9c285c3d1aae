/*
 * Runs the course search over small in-memory trees and checks what it proposes, in which order it
 * reads folders, and which issues it reports. Each test describes listings by folder id, and the
 * search helper serves them in place of the platform while noting every read. The order of reads
 * is thus as much a result as the candidates are.
 */
import { expect, test } from 'vitest';
import type { RepositoryItem } from '../../../bridge/courses';
import { AppError } from '../../errors';
import { searchCourse } from './searchCourse';
import { courseFolder } from './searchFolders';

const origin = 'https://platform.test';

/** What a listing shows, by the id of the course or folder; a failure takes its place where it cannot be read. */
type Tree = Readonly<Record<string, readonly Partial<RepositoryItem>[] | Error>>;

const folder = (id: string, title = id, more: Partial<RepositoryItem> = {}): Partial<RepositoryItem> => ({
  id,
  type: 'fold',
  title,
  url: `${origin}/goto.php?target=fold_${id}`,
  ...more,
});
const file = (id: string, title: string, more: Partial<RepositoryItem> = {}): Partial<RepositoryItem> => ({
  id,
  type: 'file',
  title,
  mimeType: 'pdf',
  url: `${origin}/goto.php?target=file_${id}`,
  downloadUrl: `${origin}/goto.php?target=file_${id}_download`,
  ...more,
});

/**
 * Course "1" is the root of each tree. By default neither the folder limit nor the time gets in
 * the way of a small tree.
 */
async function search(tree: Tree, { extended = false, mostFolders = 80, lateAfter = Infinity } = {}) {
  const read: string[] = [];
  const findings = await searchCourse(courseFolder({ id: '1', title: 'Klasse' }, `${origin}/goto.php?target=grp_1`), {
    origin,
    extended,
    mostFolders,
    isOtherCourse: (id) => id === '99',
    // Time is counted in reads instead of milliseconds, so the cut-off falls at the same place in
    // every run.
    isTimeUp: () => read.length >= lateAfter,
    read: ({ id }) => {
      read.push(id);
      // An id that the tree leaves out reads as an empty folder, so tests list only what matters
      // to them.
      const listing = tree[id] ?? [];
      if (listing instanceof Error) return Promise.reject(listing);
      // The item is spread last, so a test can override the parent; with a foreign parentId the
      // search passes the item over.
      return Promise.resolve(
        listing.map((item) => ({ parentId: id, downloadAdvertised: false, ...item }) as RepositoryItem),
      );
    },
  });
  return { ...findings, read, found: findings.candidates.map(({ candidate }) => candidate) };
}

test('the likeliest folders are read first, and after a plan only what lies beside it', async () => {
  const tree: Tree = {
    '1': [folder('2', 'Allgemein'), folder('3', 'Kursinformationen'), folder('4', 'Kursablaufplan 2025')],
    '4': [folder('5', 'Alt'), file('6', 'Handout')],
    '5': [file('7', 'Kursablaufplan 2024', { description: 'Der Stundenplan', updatedAt: '03.02.2024 14:10' })],
  };
  const quick = await search(tree);
  // Folder 4 has priority 60 and its child 5 inherits 55, ahead of 3 with 30 and 2 with 0. The
  // handout in 4 sets the focus on that branch, so 3 and 2 are dropped unread and skipped becomes
  // true.
  expect(quick.read).toEqual(['1', '4', '5']);
  expect(quick).toMatchObject({ issues: [], pages: 3, skipped: true });
  expect(quick.found).toEqual([
    {
      id: '7',
      courseId: '1',
      title: 'Kursablaufplan 2024',
      path: ['Klasse', 'Kursablaufplan 2025', 'Alt'],
      updatedAt: '03.02.2024 14:10',
      format: 'pdf',
      hints: ['name', 'description', 'context'],
      score: 60,
    },
    expect.objectContaining({ id: '6', hints: ['context'], score: 10 }),
  ]);
  const whole = await search(tree, { extended: true });
  expect(whole).toMatchObject({ read: ['1', '4', '5', '3', '2'], skipped: false });
});

test('what is no PDF, or leads elsewhere, is never proposed', async () => {
  const tree: Tree = {
    '1': [
      file('2', 'Handout'),
      file('3', 'Kursplan', { mimeType: 'docx' }),
      // A title that ends in a date seems to have an extension.
      file('4', 'Kursplan 01.2026', { mimeType: '2026' }),
      file('5', 'Kursplan', { downloadUrl: `${origin}/goto.php?target=file_6_download` }),
      file('7', 'Kursplan', { parentId: '8' }),
      file('9', 'Kursplan', { type: 'webr' }),
    ],
  };
  expect((await search(tree)).found).toMatchObject([{ id: '4', format: 'unknown' }]);
  // The handout has no hint in its favour, so only the extended search proposes it, behind the
  // file whose name speaks for it.
  expect((await search(tree, { extended: true })).found.map(({ id }) => id)).toEqual(['4', '2']);
});

test('of equal candidates the newest comes first, and one without a date last', async () => {
  const dates = ['07.03.2024', undefined, '01.02.2025 08:00', '31.02.2026'];
  const plans = dates.map((updatedAt, at) => file(`${at + 2}`, `Kursplan ${at}`, updatedAt ? { updatedAt } : {}));
  // Compared as text, "07.03.2024" would beat "01.02.2025". The impossible 31 February counts as
  // no date, so 5 stands with 3 at the end.
  expect((await search({ '1': plans })).found.map(({ id }) => id)).toEqual(['4', '2', '3', '5']);
});

test('a folder that cannot be read is named, and costs nothing else', async () => {
  const tree: Tree = {
    '1': [
      folder('2'),
      folder('3'),
      folder('4', 'Geschlossen', { locked: true, url: origin }),
      folder('5'),
      folder('99'),
    ],
    '2': new AppError('not-found', ''),
    '3': new AppError('offline', ''),
    '5': [file('6', 'Kursplan')],
  };
  const { found, issues, read } = await search(tree);
  // Folder 4 is locked and 99 is another course, so neither is read. Folders 2 and 4 both give
  // "restricted", which is reported once.
  expect({ issues, read }).toEqual({ issues: ['restricted', 'unavailable'], read: ['1', '2', '3', '5'] });
  expect(found).toHaveLength(1);
  // A lost session would fail every further read, so it rejects the whole search instead of
  // becoming an issue.
  await expect(search({ '1': new AppError('session-expired', 'Over.') })).rejects.toThrow('Over.');
});

test('a search ends at its limits, and says so', async () => {
  const limited = { issues: ['limit'] };
  const three = { '1': [folder('2'), folder('3')] };
  expect(await search(three, { mostFolders: 2 })).toMatchObject({ ...limited, read: ['1', '2'] });
  expect(await search(three, { lateAfter: 1 })).toMatchObject({ ...limited, read: ['1'] });
  const deep: Tree = Object.fromEntries(Array.from({ length: 20 }, (_, at) => [`${at + 1}`, [folder(`${at + 2}`)]]));
  // The course is at depth 0 and folders down to depth 12 are read, which makes 13 pages; the one
  // below is not queued.
  expect(await search(deep)).toMatchObject({ ...limited, pages: 13 });
  const many = Array.from({ length: 200 }, (_, at) => file(`${at + 2}`, 'Kursplan'));
  const { candidates, issues } = await search({ '1': many });
  expect({ count: candidates.length, issues }).toEqual({ count: 150, ...limited });
});
