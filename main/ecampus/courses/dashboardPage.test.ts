/*
 * Runs small pieces of HTML through readPage and parseDashboardCourses and compares the courses
 * that come out, their order and their fields. The builders write single entries in the row and
 * card forms, and a test joins them into a page. Nothing is fetched, so an address in a result
 * comes from the markup and the fixed origin alone.
 */
import { expect, test } from 'vitest';
import type { DashboardCourse } from '../../../bridge/courses';
import { readPage } from '../page';
import { parseDashboardCourses } from './dashboardPage';

const read = async (html: string): Promise<readonly DashboardCourse[]> =>
  parseDashboardCourses(await readPage(html), 'https://zudirav.test');

/**
 * What is passed as more lands inside the entry but outside its title, which is where a button for
 * leaving the favourites is looked for.
 */
const item = (id: string, title: string, more = ''): string =>
  `<div class="il-item il-std-item"><div class="media-left"><img class="icon" src="./images/icon_crs.svg" alt="Kurs"></div>
   <div class="il-item-title"><a href="goto.php?target=crs_${id}&amp;client_id=zuz50">${title}</a></div>${more}</div>`;
/**
 * Without a button for joining the favourites, a card counts as one; without an icon, it has no
 * type.
 */
const card = (id: string, title: string): string =>
  `<div class="il-card thumbnail"><div class="caption card-title"><a href="goto.php?target=crs_${id}">${title}</a></div></div>`;
const leave = '<button data-action="ilias.php?cmd=removeFromDesk">Von Favoriten entfernen</button>';

test('lists a course once, as a favourite when it is one', async () => {
  // The favourite copy of 5 comes last on purpose: merging keeps the place and fields of the first
  // copy and joins the marks, so false and true give true, and 5 stays before 6.
  const page = `${item('5', 'Netze')}${item('6', 'Recht')}${item('5', 'Netze', leave)}`;
  expect((await read(page)).map(({ id, isFavorite }) => [id, isFavorite])).toEqual([
    ['5', true],
    ['6', false],
  ]);
  expect((await read(page))[0]).toEqual({
    id: '5',
    title: 'Netze',
    type: 'crs',
    iliasUrl: 'https://zudirav.test/goto.php?target=crs_5&client_id=zuz50',
    iconUrl: 'https://zudirav.test/./images/icon_crs.svg',
    instructors: [],
    isFavorite: true,
  });
});

// Cards are read before rows, so 5 leads although 6 is the first row. The old list counts only
// where neither form finds a course.
test.each([
  ['cards beside rows', card('5', 'Netze') + item('6', 'Recht') + item('5', 'Netze'), ['5', '6']],
  ['the old list', '<div class="ilContainerListItem"><a href="?ref_id=9">Alt</a></div>', ['9']],
  ['nothing', '<p>Sie haben noch keine Einträge.</p>', []],
  [
    'no tasks',
    `<div class="panel"><h2>Aufgaben</h2>${item('8', 'Abgabe')}</div><div class="panel"><h2>Kurse</h2>${item('5', 'Netze')}</div>`,
    ['5'],
  ],
  ['no news', `<div id="il_center_col">${item('5', 'Netze')}</div><div>${item('8', 'Neue Datei')}</div>`, ['5']],
])('reads %s', async (_what, html, ids) => {
  expect((await read(html)).map(({ id }) => id)).toEqual(ids);
});

test.each([
  ['./images/icon_grp.svg', '', 'grp'],
  ['./images/icon_crsr.svg', '', 'crs'],
  ['./data/zuz50/container_data/obj_383/icon_custom.svg', 'Symbol Gruppe', 'grp'],
  ['./data/zuz50/container_data/obj_126/icon_custom.svg', 'Symbol Kurs', 'crs'],
  ['./images/icon_cat.svg', 'Symbol Kategorie', undefined],
])('an entry with the icon %s and the label %j is of the type %s', async (src, alt, type) => {
  // The link is the same for all cases and names no kind of object, so the picture's address and
  // label have to make the difference.
  const entry = `<div class="il-item"><img class="icon custom" src="${src}" alt="${alt}">
    <div class="il-item-title"><a href="ilias.php?baseClass=ilRepositoryGUI&amp;ref_id=7">Mathe</a></div></div>`;
  expect((await read(entry))[0]?.type).toBe(type);
});

test('a course that has ended has its own title, not that of its certificate', async () => {
  // The title holds no link, so the certificate's link supplies the id 5 while its text must not
  // become the title.
  const ended = `<div class="il-item"><img class="icon" src="./images/icon_crs.svg" alt="Kurs">
    <div class="il-item-title">Netze 2025</div>
    <a href="ilias.php?baseClass=ilRepositoryGUI&amp;ref_id=5&amp;cmd=deliverCertificate">Zertifikat herunterladen</a></div>`;
  expect(await read(ended)).toMatchObject([{ id: '5', title: 'Netze 2025', type: 'crs' }]);
});

test('a favourite that holds nothing says so, and a folder does not', async () => {
  const favourite = (word: string): string =>
    `<div class="il-item"><img class="icon" src="./images/icon_${word}.svg" alt="">
     <div class="il-item-title"><a href="goto.php?target=${word}_9">Ablage</a></div></div>`;
  expect((await read(favourite('file')))[0]?.isLeaf).toBe(true);
  expect((await read(favourite('fold')))[0]).not.toHaveProperty('isLeaf');
});
