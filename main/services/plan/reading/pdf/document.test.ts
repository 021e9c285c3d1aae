import '../../../../workers/withoutCanvas';
import 'pdfjs-dist/legacy/build/pdf.worker.mjs';
import { expect, test } from 'vitest';
import { pdfOf, pdfOfDrawings } from '../../../../../dev/files/pdf';
import { tablePdf, type BorderStyle } from '../../../../../dev/files/tablePdf';
import { readDocument } from './document';

const header = ['Von', 'Bis', 'Kürzel', 'Titel', 'Tage', 'Modul-\nprüfung'];
const rows = Array.from({ length: 45 }, (_, at) => [
  '03.03.2025',
  '21.03.2025',
  `LF${at}`,
  at % 9 === 0 ? 'Datenschutz und Datensicherheit in Unternehmen und öffentlichen Einrichtungen' : `Modul ${at}`,
  '15',
  at % 2 === 0 ? '21.03.2025' : '--',
]);
// So narrow that the reader takes the texts of neighbours for one.
const widths = [54, 54, 34, 230, 26, 60];

test.each<readonly [BorderStyle, boolean, boolean]>([
  ['lines', false, false],
  ['cells', false, true],
  ['bars', false, true],
  ['lines', true, true],
  ['bars', true, false],
])('a table drawn with %s, its header shaded: %s, repeated: %s', async (borders, shadedHeader, repeatHeader) => {
  const pdf = tablePdf({ above: ['Kursablaufplan'], widths, header, rows, borders, shadedHeader, repeatHeader });
  const { tables, text } = await readDocument(pdf);
  expect(tables.map((page) => page.length)).toEqual([1, 1]);
  const [first = [], second = []] = tables.flat();
  const all = [...first, ...(repeatHeader ? second.slice(1) : second)];
  expect(all.map((row) => row.map((cell) => cell.replace(/(?<!-)\n/g, ' ')))).toEqual([header, ...rows]);
  expect(text).toMatch(/^Kursablaufplan\nVon Bis Kürzel/);
  // The last row of the page and the first of the next one.
  expect(text).toContain(`\n03.03.2025 21.03.2025 LF${first.length - 1} Modul`);
});

test.each<BorderStyle>(['lines', 'cells', 'bars'])('a cell over several rows counts for each: %s', async (borders) => {
  const days = ['03.03.2025', '21.03.2025'];
  const merged = [
    [...days, 'LF1', 'Daten', '15', '20.03.2025'],
    [null, null, 'LF2', 'Netze', null, '21.03.2025'],
    ['24.03.2025', '28.03.2025', 'LF3', 'Recht', '5', '--'],
  ];
  const pdf = tablePdf({ above: [], widths, header, rows: merged, borders });
  const [, ...read] = (await readDocument(pdf)).tables.flat()[0] ?? [];
  expect(read).toEqual([merged[0], [...days, 'LF2', 'Netze', '15', '21.03.2025'], merged[2]]);
});

test.each([
  { texts: ['Klasse FISI', 'Stand: 01.02.2025'], borders: [280] },
  // Within a column of the plan, left of all its texts.
  { texts: ['Klasse FISI', 'Stand: 01.02.2025'], borders: [435] },
  { texts: ['Klasse FISI', '01.02.2025', '31.01.2027'], borders: [280, 435] },
  { texts: ['01.02.2025'], borders: [435], examAlone: false },
])('the heading $texts, divided at $borders, leaves the plan its columns on each page', async (heading) => {
  const { texts, borders, examAlone = true } = heading;
  const draw = (y: number, cells: readonly string[], places: readonly number[]) =>
    places
      .slice(1)
      .map((end, at) => {
        const x = places[at] ?? 0;
        return `${x} ${y} ${end - x} 20 re S BT /F1 9 Tf ${x + 8} ${y + 6} Td (${cells[at] ?? ''}) Tj ET`;
      })
      .join('\n');
  const columns = [40, 100, 160, 200, 430, 460, 520];
  const pages = [
    [['Von', 'Bis', 'Code', 'Titel', 'Tage', 'Klausur'], ...rows.slice(1, 2)],
    rows.slice(2, 3),
    // An exam in a row of its own.
    ...(examAlone ? [[['', '', '', '', '', '21.03.2025']]] : []),
  ];
  const drawn = pages.map((page) => {
    const table = page.map((cells, at) => draw(700 - 20 * at, cells, columns));
    return [draw(720, texts, [40, ...borders, 520]), ...table].join('\n');
  });
  const { tables } = await readDocument(pdfOfDrawings(drawn));
  expect(tables.flat().map(([, ...below]) => below)).toEqual(pages);
  for (const [above] of tables.flat()) expect(above?.filter((text) => text !== '')).toEqual(texts);
});

test('weekdays have columns of their own, though one heading stands over each and its day', async () => {
  const draw = (y: number, cells: readonly string[], places: readonly number[]) =>
    cells
      .map((text, at) => {
        const [x = 0, end = 0] = places.slice(at);
        return `${x} ${y} ${end - x} 20 re S BT /F1 9 Tf ${x + 4} ${y + 6} Td (${text}) Tj ET`;
      })
      .join('\n');
  const row = ['03.03.2025', 'Mo', '21.03.2025', 'Fr', 'LF1', 'Daten'];
  const drawing = [
    draw(700, ['Von', 'Bis', 'Code', 'Titel'], [40, 130, 220, 270, 400]),
    draw(680, row, [40, 100, 130, 190, 220, 270, 400]),
  ].join('\n');
  const { tables } = await readDocument(pdfOfDrawings([drawing]));
  expect(tables.flat()).toEqual([[['Von', '', 'Bis', '', 'Code', 'Titel'], row]]);
});

type Fill = readonly [x: number, width: number];
const twice = (x: number, width: number): readonly Fill[] => [
  [x, width],
  [x + 5, width - 10],
];

type Lines = 'all' | 'thick' | 'some' | 'most' | 'upright' | 'none';

test.each<readonly [string, Lines, (x: number, width: number) => readonly Fill[]]>([
  ['texts marked in colour', 'all', (x) => [[x + 9, 30]]],
  ['single letters marked in colour', 'all', (x) => [[x + 9, 2.5]]],
  ['texts marked in colour between thick lines', 'thick', (x) => [[x + 9, 30]]],
  ['cells shaded with and without their margins', 'all', twice],
  ['cells shaded where a line between them is missing', 'some', (x, width) => [[x, width]]],
  ['cells shaded so, two columns without a line between them', 'most', twice],
  ['cells shaded so, rows without lines between them', 'upright', twice],
  ['cells shaded so, without any lines', 'none', twice],
])('%s leave each row its cells', async (_, lines, fills) => {
  const columns = [40, 100, 160, 200, 340, 400];
  const texts = [
    ['Von', 'Bis', 'Kurzel', 'Titel', 'Klausur'],
    ['03.03.2025', '21.03.2025', 'LF1', 'Daten', '21.03.2025'],
    ['24.03.2025', '28.03.2025', 'LF2', 'Netze', '--'],
    ['31.03.2025', '11.04.2025', 'LF3', 'Recht', '11.04.2025'],
  ];
  const drawing = texts.flatMap((row, at) =>
    row.map((text, column) => {
      const [x = 0, end = 0] = columns.slice(column);
      const y = 700 - 20 * at;
      const colour = at % 2 === 0 ? '1 1 0' : '0 1 1';
      const isShaded = !['all', 'thick'].includes(lines) || (at === 1 && column > 1);
      const shades = isShaded ? fills(x, end - x).map(([left, width]) => `${left} ${y} ${width} 20 re f`) : [];
      const sides = `${x} ${y} m ${x} ${y + 20} l ${end} ${y} m ${end} ${y + 20} l S`;
      const border = {
        all: `${x} ${y} ${end - x} 20 re S`,
        thick: `${x} ${y} 2.25 20 re ${end} ${y} 2.25 20 re ${x} ${y} ${end - x} 2.25 re ${x} ${y + 20} ${end - x} 2.25 re f`,
        some: column === 3 && (at === 1 || at === 2) ? sides : `${x} ${y} ${end - x} 20 re S`,
        most: column === 1 ? '' : `${x} ${y} ${column === 0 ? 120 : end - x} 20 re S`,
        upright: sides,
        none: '',
      }[lines];
      return `q ${colour} rg ${shades.join(' ')} Q ${border} BT /F1 9 Tf ${x + 9} ${y + 6} Td (${text}) Tj ET`;
    }),
  );
  expect((await readDocument(pdfOfDrawings([drawing.join('\n')]))).tables.flat()).toEqual([texts]);
});

interface Look {
  readonly titles?: readonly [string, string];
  readonly exam?: string;
  /** What is filled: from the left of the table and from the foot of its first row. */
  readonly fill?: readonly [left: number, up: number, width: number, height: number];
  /** There is no line below the exam. */
  readonly open?: boolean;
}

test.each<readonly [string, Look]>([
  ['an exam after its module', { exam: '24.03.2025' }],
  ['an exam that names its time, which is shaded', { exam: '21.03.2025\n8:00 Uhr', fill: [300, 0, 80, 14] }],
  ['an exam that is shaded where a line below it is missing', { fill: [300, 0, 80, 30], open: true }],
  ['a title shaded once more without the room above and below it', { fill: [190, 8, 110, 14] }],
  [
    'titles that are alike, a word of one marked in colour',
    { titles: ['Daten und Netze', 'Daten und Netze'], fill: [194, 0, 24, 30] },
  ],
  [
    'titles that are alike and of two lines, one of them shaded',
    { titles: ['Daten\nund Netze', 'Daten\nund Netze'], fill: [0, 0, 380, 14] },
  ],
])('a table without lines at its sides is read with %s', async (_, look) => {
  const { titles = ['Daten', 'Netze'], exam = '21.03.2025', fill = [0, 0, 0, 0], open = false } = look;
  const columns = [40, 70, 130, 190, 230, 340];
  const texts = [
    ['KW', 'Von', 'Bis', 'Kurzel', 'Titel', 'Klausur'],
    ['10', '03.03.2025', '21.03.2025', 'LF1', titles[0], exam],
    ['13', '24.03.2025', '28.03.2025', 'LF2', titles[1], '--'],
  ];
  const [left, up, width, height] = fill;
  const drawing = [
    `0.9 g ${40 + left} ${670 + up} ${width} ${height} re f 0 g`,
    // The line above the table reaches over the whole page.
    '20 730 m 560 730 l 40 700 m 420 700 l 40 640 m 420 640 l S',
    `40 670 m ${open ? 340 : 420} 670 l S`,
    ...columns.slice(1).map((x) => `${x} 640 m ${x} 730 l S`),
    ...texts.flatMap((row, at) =>
      row.flatMap((text, column) =>
        text
          .split('\n')
          .map(
            (line, below) =>
              `BT /F1 9 Tf ${(columns[column] ?? 0) + 4} ${718 - 30 * at - 12 * below} Td (${line}) Tj ET`,
          ),
      ),
    ),
  ];
  expect((await readDocument(pdfOfDrawings([drawing.join('\n')]))).tables.flat()).toEqual([texts]);
});

interface Drawn {
  /** Each page's rows; null goes on from the cell above. */
  readonly pages: readonly (readonly (readonly (string | null)[])[])[];
  readonly columns: readonly number[];
  /** What is filled on each page. */
  readonly fill?: string;
  /** Where no line stands at the right of a column. */
  readonly open?: number;
}

test.each<readonly [string, Drawn]>([
  [
    'months beside several rows, the last one alone on its page',
    {
      columns: [40, 80, 140, 200, 240, 340],
      pages: [
        [
          ['Monat', 'Von', 'Bis', 'Kurzel', 'Titel'],
          ['03', '03.03.2025', '07.03.2025', 'LF1', 'Daten'],
          [null, '10.03.2025', '14.03.2025', 'LF2', 'Netze'],
          [null, '17.03.2025', '21.03.2025', 'LF3', 'Recht'],
          [null, '24.03.2025', '28.03.2025', 'LF4', 'Linux'],
        ],
        [['04', '31.03.2025', '04.04.2025', 'LF5', 'Englisch']],
      ],
    },
  ],
  [
    'a month that goes on over the page, without its text there',
    {
      columns: [40, 80, 140, 200, 240, 340],
      pages: [
        [
          ['Monat', 'Von', 'Bis', 'Kurzel', 'Titel'],
          ['03', '03.03.2025', '07.03.2025', 'LF1', 'Daten'],
        ],
        [
          ['', '10.03.2025', '14.03.2025', 'LF2', 'Netze'],
          [null, '17.03.2025', '21.03.2025', 'LF3', 'Recht'],
        ],
      ],
    },
  ],
  [
    'two modules on the same days, a word of the second one marked in colour',
    {
      columns: [40, 100, 160, 200, 300, 330, 400],
      pages: [
        [
          ['Von', 'Bis', 'Kurzel', 'Titel', 'Tage', 'Klausur'],
          ['03.03.2025', '14.03.2025', 'LF1', 'Linux', '10', '14.03.2025'],
          [null, null, null, 'Windows Server', null, ''],
          ['17.03.2025', '21.03.2025', 'LF2', 'Netze', '5', '21.03.2025'],
        ],
      ],
      fill: '204 643 34 10',
    },
  ],
  [
    'only a thick line between an exam and its time',
    {
      columns: [40, 100, 160, 200, 300, 360, 420],
      pages: [
        [
          ['Von', 'Bis', 'Kurzel', 'Titel', 'Klausur', ''],
          ['03.03.2025', '07.03.2025', 'LF1', 'Daten', '07.03.2025', '8:00 Uhr'],
        ],
      ],
      fill: '359 660 2.25 40',
      open: 4,
    },
  ],
])('a table without a line at its left is read with %s', async (_, { pages, columns, fill = '0 0 0 0', open }) => {
  const drawings = pages.map((rows) => {
    const cells = rows.flatMap((row, at) =>
      row.map((text, column) => {
        const [x = 0, end = 0] = columns.slice(column);
        const y = 680 - 20 * at;
        const above = text === null ? '' : `${x} ${y + 20} m ${end} ${y + 20} l`;
        const right = column === open ? '' : `${end} ${y} m ${end} ${y + 20} l`;
        return `${above} ${right} S BT /F1 9 Tf ${x + 4} ${y + 6} Td (${text ?? ''}) Tj ET`;
      }),
    );
    const foot = 700 - 20 * rows.length;
    return [`1 1 0 rg ${fill} re f 0 g`, ...cells, `40 ${foot} m ${columns.at(-1)} ${foot} l S`].join('\n');
  });
  const expected = pages.map((rows) =>
    rows.map((row, at) =>
      row.map((_text, column) => rows.slice(0, at + 1).findLast((cells) => cells[column] !== null)?.[column]),
    ),
  );
  expect((await readDocument(pdfOfDrawings(drawings))).tables.flat()).toEqual(expected);
});

const planHeader = ['Von', 'Bis', 'Kurzel', 'Titel', 'Klausur'];
/** Rows without a line at their right. Where the last text is null, the cell above goes on. */
function openRows(rows: readonly (readonly (string | null)[])[], sideAtLeft = true): string {
  const columns = [40, 100, 160, 200, 300, 360];
  const drawn = rows.flatMap((row, at) => {
    const y = 700 - 20 * at;
    const end = rows[at + 1]?.at(-1) === null ? 300 : 360;
    const lines = columns.slice(sideAtLeft ? 0 : 1, -1).map((x) => `${x} ${y} m ${x} ${y + 20} l S`);
    const cells = row.map(
      (text, column) => `BT /F1 9 Tf ${(columns[column] ?? 0) + 4} ${y + 6} Td (${text ?? ''}) Tj ET`,
    );
    return [`40 ${y} m ${end} ${y} l S`, ...lines, ...cells];
  });
  return drawn.join('\n');
}

test.each([
  ['lines over the whole page above and below it', '40 720 m 575 720 l 40 640 m 575 640 l S'],
  ['a title above it that is wider', '40 720 535 20 re S'],
])('a table without a line at its right keeps its exams with %s', async (_, beside) => {
  const texts = [
    planHeader,
    ['03.03.2025', '07.03.2025', 'LF1', 'Daten', ''],
    ['10.03.2025', '14.03.2025', 'LF2', 'Netze', '14.03.2025'],
    ['17.03.2025', '21.03.2025', 'LF3', 'Recht', ''],
  ];
  const { tables } = await readDocument(pdfOfDrawings([`${beside}\n${openRows(texts)}`]));
  const rows = tables.flat().flat();
  expect(rows.slice(-4).map((row) => row.slice(0, 5))).toEqual(texts);
});

test('a table without a line at its right keeps an exam that stands beside most of its rows', async () => {
  const modules = [3, 4, 5, 6, 7].map((month) => [`03.0${month}.2025`, `07.0${month}.2025`, `LF${month}`, 'Daten']);
  const texts = [planHeader, ...modules.map((row, at) => [...row, at === 0 ? '07.07.2025' : null])];
  const { tables } = await readDocument(pdfOfDrawings([`40 720 m 360 720 l S\n${openRows(texts)}`]));
  expect(tables.flat()).toEqual([[planHeader, ...modules.map((row) => [...row, '07.07.2025'])]]);
});

test.each([
  ['begins further left', '25 720 275 20 re S'],
  ['is a little wider', '34 720 332 20 re S'],
])('a table without lines at its sides keeps its rows on both pages below a title that %s', async (_, title) => {
  const pages = [
    [
      planHeader,
      ['03.03.2025', '07.03.2025', 'LF1', 'Daten', '07.03.2025'],
      ['10.03.2025', '14.03.2025', 'LF2', 'Netze', '14.03.2025'],
    ],
    [
      ['17.03.2025', '21.03.2025', 'LF3', 'Recht', '21.03.2025'],
      ['24.03.2025', '28.03.2025', 'LF4', 'Linux', '28.03.2025'],
    ],
  ];
  const tops = [title, '40 720 m 360 720 l S'];
  const drawings = pages.map((rows, page) => `${tops[page]}\n${openRows(rows, false)}`);
  const [[first = []] = [], [second] = []] = (await readDocument(pdfOfDrawings(drawings))).tables;
  expect([first.slice(-3), second]).toEqual(pages);
});

test('lines over the whole page, above and below its headings, make a table no wider', async () => {
  const columns = [40, 100, 160, 200, 340, 400];
  const pages = [
    [
      ['Von', 'Bis', 'Kurzel', 'Titel', 'Klausur'],
      ['03.03.2025', '21.03.2025', 'LF1', 'Daten', '21.03.2025'],
    ],
    [['24.03.2025', '28.03.2025', 'LF2', 'Netze', '28.03.2025']],
  ];
  const drawings = pages.map((rows, page) => {
    const cells = rows.flatMap((row, at) =>
      row.map((text, column) => {
        const [x = 0, end = 0] = columns.slice(column);
        const y = 700 - 20 * at;
        return `${x} ${y} ${end - x} 20 re S BT /F1 9 Tf ${x + 4} ${y + 6} Td (${text}) Tj ET`;
      }),
    );
    return [...(page === 0 ? ['20 720 m 575 720 l 20 700 m 575 700 l S'] : []), ...cells].join('\n');
  });
  expect((await readDocument(pdfOfDrawings(drawings))).tables.flat()).toEqual(pages);
});

test('tables side by side or within a frame of their own stay apart, and a wide cell has its text once', async () => {
  const cell = (x: number, y: number, width: number, text: string) =>
    `${x} ${y} ${width} 20 re S BT /F1 9 Tf ${x + 4} ${y + 6} Td (${text}) Tj ET`;
  const drawing = [
    cell(50, 700, 200, 'Uber beide'),
    cell(50, 680, 100, 'links'),
    cell(150, 680, 100, 'rechts'),
    cell(300, 700, 60, 'A'),
    cell(300, 680, 60, 'B'),
    // A row that goes on over the page has no lower border.
    cell(400, 700, 60, 'C'),
    '400 700 m 400 660 l 460 700 m 460 660 l S BT /F1 9 Tf 404 680 Td (D) Tj ET',
    // A frame around the page.
    '20 20 555 802 re S',
  ].join('\n');
  const { tables } = await readDocument(pdfOfDrawings([drawing]));
  expect(tables.flat().filter((table) => table.flat().length > 1)).toEqual([
    [
      ['Uber beide', ''],
      ['links', 'rechts'],
    ],
    [['A'], ['B']],
    [['C'], ['D']],
  ]);
});

test('a document of more than 30 pages or with a password is not read', async () => {
  await expect(readDocument(pdfOf({ pages: 31 }))).rejects.toMatchObject({ reason: 'schedule-unreadable' });
  await expect(readDocument(pdfOf({ pages: 1, locked: true }))).rejects.toThrow(/password/i);
});
