import { expect, test } from 'vitest';
import { entryKind, entryOf, joinLines, type WrittenRow } from './rows';
import { classHoursOf, courseTitleOf, scheduleReviewFromPages } from './schedule';

const written: WrittenRow = {
  from: '03.03.2025',
  to: '21.03.2025',
  code: 'LF05',
  title: 'Daten',
  days: '15',
  exam: '21.03.2025',
};
const entry = { from: '2025-03-03', to: '2025-03-21', code: 'LF05', title: 'Daten', days: 15, kind: 'module' };

test.each<readonly [Partial<WrittenRow>, object | undefined]>([
  [{}, { ...entry, examDate: '2025-03-21' }],
  [
    { exam: '--', code: ' LF  05 ' },
    { ...entry, code: 'LF 05' },
  ],
  [
    { exam: '', days: '5 Tage' },
    { ...entry, days: undefined },
  ],
  [
    { exam: '', days: '450' },
    { ...entry, days: undefined },
  ],
  [
    { exam: '', title: ' ' },
    { ...entry, title: 'LF05' },
  ],
  [{ exam: '29.02.2025' }, entry],
  [{ from: '32.01.2025' }, undefined],
  [{ to: '02.03.2025' }, undefined],
  [{ to: '08.04.2026' }, undefined],
  [{ code: 'x'.repeat(41) }, undefined],
  [{ code: '03.03.2025' }, undefined],
])('a row with %j is an entry or none', (change, expected) => {
  expect(entryOf({ ...written, ...change })).toEqual(expected);
});

test.each([
  ['F', '', 'holiday'],
  ['f 2', '', 'holiday'],
  ['F / U', '', 'vacation'],
  ['U', '', 'vacation'],
  ['PRAK1', '', 'internship'],
  ['B1', 'praktikum im Betrieb', 'internship'],
  ['B1', 'Praktikumsphase', 'module'],
  ['IHK2', '', 'exam'],
  ['IHK AP1', '', 'module'],
  ['FB1', '', 'module'],
  ['Ferien', 'Weihnachten', 'vacation'],
  ['URLAUB', '', 'vacation'],
  ['FT', 'Karfreitag', 'holiday'],
  ['Feiertag', 'Ostermontag', 'holiday'],
  ['unterrichtsfrei', '', 'vacation'],
  ['WF', 'Weihnachtsferien 2025/26', 'vacation'],
  ['--', 'Osterferien Berlin', 'vacation'],
  ['X', 'Gesetzlicher Feiertag (1. Mai)', 'holiday'],
  ['WISO4', 'Urlaub und Arbeitszeit', 'module'],
  ['PRJ', 'Ferienwohnungen verwalten', 'module'],
])('the code "%s" with the title "%s" is a %s', (code, title, kind) => {
  expect(entryKind(code, title)).toBe(kind);
});

test('a title that wraps is one line again', () => {
  expect(joinLines('Anwendungs- \r\n entwicklung\n\nund  Projekt\nmanagement')).toBe(
    'Anwendungs-entwicklung und Projekt management',
  );
});

test.each([
  ['Unterrichtszeiten: 8.00 Uhr bis 16.15', { start: '08:00', end: '16:15' }],
  ['UNTERRICHTSZEITEN 07:30 – 15:00 Uhr', { start: '07:30', end: '15:00' }],
  ['Unterrichtszeiten: 16:15 - 08:00', undefined],
  ['Unterrichtszeiten: 8:00 - 24:15', undefined],
])('%s', (text, hours) => {
  expect(classHoursOf(text)).toEqual(hours);
});

test.each([
  ['Kursablaufplan \n Fachinformatik  25-A', 'Fachinformatik 25-A'],
  ['KURSABLAUFPLAN\nStand:', undefined],
  ['Kursablaufplan\n01.02.2025', undefined],
  ['Der Kursablaufplan\nFISI', undefined],
])('the title in %j', (text, title) => {
  expect(courseTitleOf(text)).toBe(title);
});

const header = ['Von', 'Bis', 'Kürzel', 'Titel', 'Tage', 'Modul-\nprüfung'];
const review = (rows: readonly (readonly string[])[], text = 'Stand: 1.2.2025') =>
  scheduleReviewFromPages({ tables: [[rows.slice(0, 2)], [rows.slice(2)]], text });

test('what is unclear in a table is told with its row, over all pages', () => {
  const { schedule, warnings } = review([
    ['01.01.2025', '02.01.2025', 'ALT', 'Über dem Kopf', '', ''],
    header,
    ['03.03.2025', '10.03.2025', 'A', 'Erstes', '6', '—'],
    ['Summe', '', '', '', '', ''],
    ['32.03.2025', '33.03.2025', 'B', 'Nie', '', ''],
    header,
    ['10.03.2025', '20.03.2025', 'C', '', '9', 'tbd'],
    ['24.03.2025', '28.03.2025', 'D', 'Spät geprüft', '5', '01.04.2025'],
  ]);
  expect(schedule.entries.map(({ code, examDate }) => [code, examDate])).toEqual([
    ['A', undefined],
    ['C', undefined],
    ['D', '2025-04-01'],
  ]);
  expect(warnings.map(({ kind, row, source }) => [kind, row, kind === 'overlap' ? source : source?.[2]])).toEqual([
    ['invalid-row', 2, 'B'],
    ['missing-title', 3, 'C'],
    ['ambiguous-date', 3, 'C'],
    ['ambiguous-date', 4, 'D'],
    ['overlap', undefined, ['A', 'C', '2025-03-10']],
  ]);
});

test('a plan without exams and date says so', () => {
  const rows = [header.slice(0, 4), ['03.03.2025', '10.03.2025', 'A', 'Erstes']];
  expect(review(rows, '').warnings).toEqual([{ kind: 'missing-issued' }, { kind: 'no-exams' }]);
  const withIhk = [...rows, ['11.03.2025', '11.03.2025', 'IHK1', 'Abschlussprüfung']];
  expect(review(withIhk).warnings).toEqual([{ kind: 'no-exams' }]);
});

test('without tables the lines are read, and a short row swallows none', () => {
  const text = [
    '03.03.2025 03.03.2025 F Rosenmontag',
    '04.03.2025 14.03.2025 LF05 Daten',
    'verwalten 9 14.03.2025',
    '17.03.2025 21.03.2025 F / U2 Ferien 5 --',
    'Stand: 01.02.2025',
  ].join('\r\n');
  const { schedule, warnings } = scheduleReviewFromPages({ tables: [[]], text });
  expect(schedule.entries).toMatchObject([
    { code: 'LF05', title: 'Daten verwalten', days: 9, examDate: '2025-03-14' },
    { code: 'F / U2', title: 'Ferien', days: 5, kind: 'vacation' },
  ]);
  expect(warnings).toEqual([{ kind: 'invalid-row', source: ['03.03.2025 03.03.2025 F Rosenmontag'] }]);
});

const module = ['03.03.2025', '14.03.2025', 'A', 'Erstes', '10', '--'];
const next = ['17.03.2025', '28.03.2025', 'B', 'Zweites', '10', '28.03.2025'];
const withExam = (day: string) => ['', '', '', '', '', day];

interface Rows {
  readonly rows: readonly (readonly string[])[];
  readonly exams: Readonly<Record<string, string | null>>;
  /** What the trainee is told, each with a cell that it is about. */
  readonly told?: readonly (readonly [kind: string, cell: string])[];
}

test.each<readonly [string, Rows]>([
  [
    'in a row of its own',
    { rows: [module, withExam('13.03.2025'), next], exams: { A: '2025-03-13', B: '2025-03-28' } },
  ],
  [
    'below the days off in its module',
    {
      rows: [module, ['07.03.2025', '07.03.2025', 'F', 'Feiertag', '1', '--'], withExam('14.03.2025')],
      exams: { A: '2025-03-14', F: null },
      told: [['overlap', 'F']],
    },
  ],
  [
    'the second of one module',
    { rows: [next, withExam('31.03.2025')], exams: { B: '2025-03-28' }, told: [['invalid-row', '31.03.2025']] },
  ],
  [
    'below a row that cannot be read',
    {
      rows: [next, module.with(1, '31.02.2025'), withExam('14.03.2025')],
      exams: { B: '2025-03-28' },
      told: [
        ['invalid-row', '31.02.2025'],
        ['invalid-row', '14.03.2025'],
      ],
    },
  ],
  [
    'long after its module',
    { rows: [module, withExam('30.04.2025')], exams: { A: '2025-04-30' }, told: [['ambiguous-date', '30.04.2025']] },
  ],
  [
    'of a module without days',
    { rows: [next, ['', '', 'C', 'Klausur', '', '']], exams: { B: '2025-03-28' }, told: [['invalid-row', 'C']] },
  ],
  ['in a row divided for two teachers', { rows: [next, next.with(5, '')], exams: { B: '2025-03-28' } }],
  [
    'above days off without a code, and a sum',
    {
      rows: [next, ['31.03.2025', '04.04.2025', '', 'Osterferien', '5', '--'], ['', '', '', 'Summe', '15', '']],
      exams: { B: '2025-03-28', Osterferien: null },
    },
  ],
])('no exam is lost or goes to another module: one %s', (_, { rows, exams, told = [] }) => {
  const { schedule, warnings } = review([header, ...rows]);
  expect(Object.fromEntries(schedule.entries.map(({ code, examDate }) => [code, examDate ?? null]))).toEqual(exams);
  expect(warnings.map(({ kind }) => kind)).toEqual(told.map(([kind]) => kind));
  told.forEach(([, cell], at) => expect(warnings[at]?.source).toContain(cell));
});

test.each(['Prüfung', 'Prüfungs-\ntermin', 'Modulprüfung am', 'Modulprüfungen', 'Klausur'])(
  'the exams stand below "%s"',
  (heading) => {
    const { schedule, warnings } = review([header.with(5, heading), next]);
    expect([schedule.entries[0]?.examDate, warnings]).toEqual(['2025-03-28', []]);
  },
);

test('a table of something else is not taken for the plan, and the plan goes on below it', () => {
  const others = [
    ['Beginn', 'Ende', 'Trainer', 'Raum'],
    ['17.03.2025', '21.03.2025', 'Wolf', 'B 204'],
  ];
  const { schedule, warnings } = scheduleReviewFromPages({
    tables: [[[header, module], others], [[next]]],
    text: `Stand: 1.2.2025\n${[module, others[1], next].map((row) => row?.join(' ')).join('\n')}`,
  });
  expect(schedule.entries.map(({ code }) => code)).toEqual(['A', 'B']);
  expect(warnings).toEqual([{ kind: 'invalid-row', source: others[1] }]);
});

test.each([
  { width: 6, words: ['Klasse', 'FISI'] },
  { width: 6, words: ['Klasse FISI', '', '', 'Trainer Wolf'] },
  { width: 5, words: ['Klasse', 'FISI', 'Trainer', 'Wolf'] },
  { width: 4, words: ['Klasse', 'FISI', 'Wolf'] },
  { width: 6, words: ['Zeitraum 2025/26', '', 'Klasse FISI'] },
  { width: 6, words: ['Von', 'Bis', '', 'Titel'] },
  { width: 6, words: ['Kursbeginn', '', '', 'Klasse FISI'] },
  { width: 4, words: ['Kursbeginn', '', '', 'Februar 2025'] },
  { width: 4, words: ['Prüfungswoche'] },
])('a page of a plan with $width columns may begin with $words', ({ width, words }) => {
  const page = [header.map((_, at) => words[at] ?? ''), next].map((row) => row.slice(0, width));
  const { schedule, warnings } = scheduleReviewFromPages({
    tables: [[[header, module].map((row) => row.slice(0, width))], [page]],
    text: 'Stand: 1.2.2025',
  });
  expect(schedule.entries.map(({ code }) => code)).toEqual(['A', 'B']);
  expect(warnings.flatMap(({ source }) => source ?? [])).not.toContain(next[0]);
});

const week = ['17.03.2025', '21.03.2025', 'Wolf', 'B 204'];
test.each([
  { width: 4, other: [['Zeitraum', '', 'Trainer', 'Raum'], week] },
  { width: 4, other: [['Beginn', 'Ende', '', 'Raum'], week] },
  { width: 4, other: [['Von', 'Bis', '', 'Raum'], week] },
  { width: 4, other: [['', 'Kursende', 'Trainer', ''], week] },
  { width: 6, other: [['Zeitraum', '', 'Trainer', 'Raum'], week] },
  {
    width: 6,
    other: [
      ['Beginn', 'Ende', 'Trainer', 'Raum', 'Plätze', 'Anmeldung'],
      [...week, '12', '10.03.2025'],
    ],
  },
])('beside a plan with $width columns, $other.0 are headings of something else', ({ width, other }) => {
  const plan = [header, module].map((row) => row.slice(0, width));
  const { schedule, warnings } = scheduleReviewFromPages({ tables: [[plan, other]], text: 'Stand: 1.2.2025' });
  expect(schedule.entries.map(({ code }) => code)).toEqual(['A']);
  expect(warnings).toContainEqual({ kind: 'invalid-row', source: other[1] });
});

test('rows without any headings whose columns are not those of the plan are named', () => {
  const { schedule, warnings } = scheduleReviewFromPages({
    tables: [[[header, next], [week]], [[module]]],
    text: 'Stand: 1.2.2025',
  });
  expect(schedule.entries.map(({ code }) => code)).toEqual(['B', 'Wolf', 'A']);
  expect(warnings.filter(({ kind }) => kind === 'invalid-row')).toEqual([
    { kind: 'invalid-row', row: 2, source: week },
  ]);
});

test('a page of the plan may lack its last column, or have one more', () => {
  const first = [
    [...header, 'Bemerkung'],
    [...module, ''],
  ];
  const last = ['31.03.2025', '04.04.2025', 'C', 'Drittes', '5', '--', '', ''];
  const tables = [[first], [[next]], [[last]]];
  const { schedule, warnings } = scheduleReviewFromPages({ tables, text: 'Stand: 1.2.2025' });
  expect(schedule.entries.map(({ code }) => code)).toEqual(['A', 'B', 'C']);
  expect(warnings).toEqual([]);
});

const spring = ['03.03.2025', '07.03.2025', 'A', 'Erstes', '5', '07.03.2025'];
const holiday = ['10.03.2025', '10.03.2025', 'F', 'Feiertag'];
const summer = ['02.06.2025', '06.06.2025', 'B', 'Zweites', '5', '--'];
const twoRows = [
  ['Zeitraum', '', 'Kürzel', 'Titel', 'Tage', 'Modul-\nprüfung'],
  ['Von', 'Bis', '', '', '', ''],
];

interface Layout {
  /** Drawn tables; the document's text has their rows as well. */
  readonly drawn?: readonly (readonly string[])[];
  readonly text?: readonly (readonly string[])[];
  readonly codes: readonly string[];
  /** The rows or lines that the trainee is told of. */
  readonly told?: readonly (number | string)[];
}

test.each<readonly [string, Layout]>([
  ['a header in two rows', { drawn: [...twoRows, spring, holiday, summer], codes: ['A', 'F', 'B'] }],
  [
    'a header in two rows on each page, above a module called Titel',
    { drawn: [...twoRows, spring, ...twoRows, summer.with(3, 'Titel')], codes: ['A', 'B'] },
  ],
  [
    'a header whose upper row has the further columns',
    { drawn: [['', '', 'Modul', '', 'Tage', 'Modulprüfung'], header.slice(0, 4), spring], codes: ['A'] },
  ],
  [
    'two halves in one table',
    {
      drawn: [
        [...header, ...header],
        [...spring, ...summer],
      ],
      codes: ['A'],
      told: [[...spring, ...summer].join(' ')],
    },
  ],
  [
    'two classes on the same days',
    {
      drawn: [
        [...header, ...header],
        [...spring, ...spring.with(2, 'B')],
      ],
      codes: ['A'],
      told: [[...spring, ...spring.with(2, 'B')].join(' ')],
    },
  ],
  [
    'a second table without a header beside the first',
    {
      drawn: [header, spring],
      text: [[...holiday, ...summer]],
      codes: ['A'],
      told: [[...holiday, ...summer].join(' ')],
    },
  ],
  [
    'further columns with days in a table',
    {
      drawn: [
        ['Anmeldung', ...header, 'Nachprüfung'],
        ['03.02.2025', ...spring, '14.03.2025'],
      ],
      codes: ['A'],
    },
  ],
  [
    'a further column with days in front of the text',
    { text: [['03.02.2025', ...spring], summer], codes: ['B'], told: [`03.02.2025 ${spring.join(' ')}`] },
  ],
  [
    'a holiday without days above a module written shortly',
    {
      text: [spring, holiday, ['2.6.2025', '6.6.2025', ...summer.slice(2)]],
      codes: ['A'],
      told: [holiday.join(' '), '2.6.2025 6.6.2025 B Zweites 5 --'],
    },
  ],
  [
    'days that there are not',
    { text: [spring, summer.with(1, '31.06.2025')], codes: ['A'], told: ['02.06.2025 31.06.2025 B Zweites 5 --'] },
  ],
  [
    'a row that its table names already',
    { drawn: [header, spring, summer.with(1, '31.06.2025')], codes: ['A'], told: [2] },
  ],
])('no row vanishes unseen: %s', (_, { drawn = [], text = [], codes, told = [] }) => {
  const lines = [['Stand: 01.02.2025'], ...drawn, ...text].map((row) => row.join(' '));
  const { schedule, warnings } = scheduleReviewFromPages({ tables: [[drawn]], text: lines.join('\n') });
  expect(schedule.entries.map(({ code }) => code)).toEqual(codes);
  expect(schedule.entries.at(-1)?.days).toBe(5);
  const rows = warnings.filter(({ kind }) => kind !== 'no-exams');
  expect(rows.map(({ kind, row, source }) => [kind, row ?? source?.[0]])).toEqual(
    told.map((row) => ['invalid-row', row]),
  );
});

test.each([
  ['Kein Plan', 'schedule-not-a-plan'],
  ['03.03.2025 03.03.2025 A b 1 --\n'.repeat(1001), 'schedule-unreadable'],
])('%.20s is refused', (text, reason) => {
  expect(() => scheduleReviewFromPages({ tables: [], text })).toThrow(expect.objectContaining({ reason }));
});
