/*
 * Checks how parseRepositoryContents turns a folder's HTML into items: their type, title, address,
 * file properties and order. The builders row and properties imitate the platform's list markup,
 * and read parses it with a fixed origin, parent id and day, which keeps results independent of
 * the clock. The last cases call parseFileSizeToBytes directly.
 */
import { describe, expect, test } from 'vitest';
import type { RepositoryItem } from '../../../bridge/courses';
import { readPage } from '../page';
import { parseFileSizeToBytes } from './fileProperties';
import { parseRepositoryContents } from './folderPage';

const origin = 'https://zudirav.test';
/**
 * The 7 comes back as parentId. The day is the first of March in a leap year, so "Gestern" must
 * give 29.02.2024.
 */
const read = async (html: string): Promise<readonly RepositoryItem[]> =>
  parseRepositoryContents(await readPage(html), origin, '7', '2024-03-01');

/** An object as the platform's lists write it. */
const row = (title: string, { icon = 'file', id = '12', inside = '', alt = '' } = {}): string => `
  <div class="ilContainerListItemOuter" data-list-item-id="lg_div_${id}_pref_7">
    <div class="ilContainerListItemIcon"><img class="ilListItemIcon" src="./templates/default/images/icon_${icon}.svg" alt="${alt}">
    </div><div class="ilContainerListItemContent"><div class="il_ContainerListItem">
      <h4 class="il_ContainerItemTitle">${title}</h4>${inside}
      <ul class="dropdown-menu"><li><a href="ilias.php?ref_id=${id}&amp;cmd=infoScreen">Info</a></ul>
    </div></div></div>`;

/**
 * The non-breaking spaces after a text have to be trimmed, because the pattern for the kind of
 * file covers the whole text and would miss "PDF" followed by them.
 */
const properties = (...texts: string[]): string =>
  `<div class="il_ItemProperties">${texts.map((text) => `<span class="il_ItemProperty"> ${text}&nbsp;&nbsp;</span>`).join('')}</div>`;

describe('a folder as a list', () => {
  test('tells all about a file', async () => {
    const link = '<a href="goto.php?target=file_12_download&amp;client_id=zuz50">Übung 3</a>';
    // The comma stands last and so marks the fraction: 1234.5 times 1024 gives 1,264,128 bytes.
    const inside = `<div class="il_Description">Für Dienstag</div>${properties('PDF', '1.234,5 KB', 'Heute, 07:58')}`;
    expect(await read(row(link, { inside }))).toEqual([
      {
        id: '12',
        parentId: '7',
        type: 'file',
        title: 'Übung 3',
        description: 'Für Dienstag',
        url: `${origin}/goto.php?target=file_12_download&client_id=zuz50`,
        downloadUrl: `${origin}/goto.php?target=file_12_download&client_id=zuz50`,
        downloadAdvertised: true,
        fileSizeHuman: '1.234,5 KB',
        fileSizeBytes: 1_264_128,
        mimeType: 'pdf',
        updatedAt: '01.03.2024 07:58',
      },
    ]);
  });

  test('the kind of a file stands before its tags, and bytes have no fractions', async () => {
    // The first short word stays, so the later tag "SQL" does not replace "PDF". For bytes the
    // point can only part thousands, which makes "1.020" 1020 and not 1.
    const [item] = await read(
      row('<a href="?ref_id=12">Abfragen</a>', { inside: properties('PDF', '1.020 Bytes', 'SQL') }),
    );
    expect(item).toMatchObject({ mimeType: 'pdf', fileSizeBytes: 1020 });
  });

  test('a module that opens its own window by a script has its permanent link', async () => {
    // The script link holds no address to open, so the expected one is put together from the
    // icon's word and the list id: sahs and 12.
    const title = '<a href="javascript:void(0);" onclick="startSAHS()">Grundlagen</a>';
    expect((await read(row(title, { icon: 'sahs' })))[0]?.url).toBe(`${origin}/goto.php?target=sahs_12`);
  });

  // White space within a numbered date, here a line break, becomes one space. The last text holds
  // two dates but also says more, so it must not pass for the time of a change.
  test.each([
    ['12. Mär 2023, 10:15', '12.03.2023 10:15'],
    ['Gestern, 16:40', '29.02.2024 16:40'],
    ['05.03.2024\n09:10', '05.03.2024 09:10'],
    ['Verfügbar: 1. Jan 2024, 00:00 - 31. Dez 2024, 23:55', undefined],
  ])('reads the date "%s"', async (shown, updatedAt) => {
    // No property names the kind of file here, so the ending of the title has to supply "docx".
    const [item] = await read(row('<a href="?ref_id=12">Plan.docx</a>', { inside: properties(shown) }));
    expect([item?.updatedAt, item?.mimeType]).toEqual([updatedAt, 'docx']);
  });

  test('a title shows how its file ends, whatever signs turn its writing around', async () => {
    // The sign U+202E makes what follows display from right to left, so this name would look as if
    // it ended in "pdf". The title must lose the sign, and the kind must come from the real
    // ending.
    const [item] = await read(row('<a href="?ref_id=12">Rechnung\u202efdp.exe</a>'));
    expect(item).toMatchObject({ title: 'Rechnungfdp.exe', mimeType: 'exe' });
  });

  test('knows a locked object by its own title and id, and offers nothing to open', async () => {
    // The condition for opening the object links to another one, tst_99. Neither that id nor its
    // title may be taken for those of the locked object.
    const first = 'Erst: <a href="goto.php?target=tst_99">Lernkontrolle</a>';
    const [item] = await read(row('Musterlösungen', { inside: properties(first) }));
    expect(item).toMatchObject({ id: '12', title: 'Musterlösungen', type: 'file', locked: true, url: origin });
    expect(item).not.toHaveProperty('downloadUrl');
  });

  test('a meeting keeps its day also when that has passed', async () => {
    // Relative days go stale once a title is kept, so "Morgen" before a time becomes 02.03.2024.
    // In "Heute und morgen" the words belong to the name and stay.
    const meeting = (title: string): string => row(`<a href="?ref_id=30">${title}</a>`, { icon: 'sess', id: '30' });
    const titleOf = async (title: string) => (await read(meeting(title)))[0]?.title;
    expect(await titleOf('Morgen, 08:00 - 09:30: Routing')).toBe('02.03.2024, 08:00 - 09:30: Routing');
    expect(await titleOf('Heute und morgen: Labor')).toBe('Heute und morgen: Labor');
  });

  test('puts the materials of a meeting after it, and reads nothing else within an object', async () => {
    const materials = row('<a href="goto.php?target=file_31_download">Ablauf.pdf</a>', { id: '31' });
    // The same nested row is used twice: within a meeting it becomes an item of its own right
    // after it, within a folder it is left out.
    const html =
      row('<a href="?ref_id=30">Praxistag</a>', { icon: 'sess', id: '30', inside: materials }) +
      row('<a href="?ref_id=40">Ordner</a>', { icon: 'fold', id: '40', inside: materials.replaceAll('31', '41') });
    const items = await read(html);
    expect(items.map(({ id, type, title }) => [id, type, title])).toEqual([
      ['30', 'sess', 'Praxistag'],
      ['31', 'file', 'Ablauf.pdf'],
      ['40', 'fold', 'Ordner'],
    ]);
  });

  // A custom icon says nothing by its address, so its label decides. The building is told by its
  // title, here with "ä" written as a letter and a combining mark, but that title does not
  // override the icon of a test.
  test.each([
    ['catr', '', 'Alles', 'fold'],
    ['custom1', 'Datei', 'Alles', 'file'],
    ['custom1', 'Sitzung', 'Alles', 'sess'],
    ['bibl', 'Literatur', 'Alles', 'webr'],
    ['webr', '', 'Unterrichtsgeba\u0308ude FISI', '3dspace'],
    ['tst', '', 'Test zum Unterrichtsgebäude', 'tst'],
  ])(
    'tells by the icon "%s" with the label "%s" and the title "%s" what an object is',
    async (icon, alt, title, type) => {
      expect(await read(row(`<a href="?ref_id=12">${title}</a>`, { icon, alt }))).toMatchObject([{ type }]);
    },
  );

  test('lists an object once, and one without an id all the same', async () => {
    // The repeated row falls away by its id 12. The nameless entry has none to compare and gets a
    // made-up one instead of being dropped.
    const named = row('<a href="?ref_id=12">Eins</a>');
    const nameless = '<div class="il-item"><h4><a href="x.html">Zwei</a></h4></div>';
    expect((await read(named + named + nameless)).map(({ id }) => id)).toEqual(['12', 'gen_1']);
  });
});

test('reads only what the page is about', async () => {
  // The news entry has a valid title and ref id, so its place outside the centre column is what
  // must keep it out.
  const news = '<div class="il-item"><div class="il-item-title"><a href="?ref_id=5">Neue Datei</a></div></div>';
  const page = `<div id="il_center_col">${row('<a href="?ref_id=12">Eins</a>')}</div><div id="il_right_col">${news}</div>`;
  expect((await read(page)).map(({ title }) => title)).toEqual(['Eins']);
});

test('takes titles in their order, also from a page whose tags were left open', async () => {
  // The first link holds nothing but a space, so the next one gives the title, and the id must
  // come from that same link: 2, not 1.
  const html =
    '<ul><li class="il-item"><div class="il-item-title"><a href="?ref_id=1"> </a></div><h4><a href="?ref_id=2">Zwei</a>';
  expect(await read(html)).toMatchObject([{ id: '2', title: 'Zwei' }]);
});

test.each([
  ['1,5', 'MB', 1_572_864],
  ['0,5', 'kb', 512],
  ['12', 'Bytes', 12],
  ['1.234,5', 'KB', 1_264_128],
  ['1,234.5', 'KB', 1_264_128],
])('%s %s are so many bytes', (number, unit, bytes) => {
  // Where both signs occur, the later one marks the fraction, so "1.234,5" and "1,234.5" give the
  // same size. The unit may be in small letters: 0.5 times 1024 is 512.
  expect(parseFileSizeToBytes(number, unit)).toBe(bytes);
});
