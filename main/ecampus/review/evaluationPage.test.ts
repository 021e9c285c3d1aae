/*
 * Feeds small pages to parseEvaluationTable, in both layouts that it reads: a table with one row
 * for each question, and a list whose rows unfold. Builders fill in a valid page by default, and
 * each test changes only the part it is about. The expected values cover the fallbacks for
 * position, percentage and answer, and the rule that one unreadable row voids the result.
 */
import { expect, test } from 'vitest';
import { readPage } from '../page';
import { parseEvaluationTable, type EvaluationAsRead } from './evaluationPage';

/**
 * The day is fixed, so that reading a date cannot depend on when the tests run.
 */
const read = async (html: string): Promise<EvaluationAsRead | undefined> =>
  parseEvaluationTable(await readPage(`<body>${html}</body>`), {
    origin: 'https://zudirav.test',
    today: '2026-03-04',
  });

interface Cells {
  readonly position?: string;
  readonly max?: string;
  readonly reached?: string;
  readonly id?: string;
  readonly link?: string;
}

const answerLink = 'ilias.php?ref_id=7&active_id=12&pass=1&evaluation=84&cmd=outCorrectSolution';
/**
 * The title is broken over two lines on purpose: it has to come out as "Private Netze".
 */
const row = ({ position = '2', max = '2', reached = '1,5', id = '12_qst_84', link = answerLink }: Cells = {}): string =>
  `<tr id="pass_details_tbl_row_act_${id}"><td>${position}</td><td><a href="${link}"> Private
   Netze</a></td><td>${max}</td><td>${reached}</td></tr>`;
/**
 * The action names ref_id twice, and the last one, 7, is expected.
 */
const table = (rows: string, { above = '', action = 'ilias.php?ref_id=1&ref_id=7&pass=1', below = '' } = {}): string =>
  `<div id="il_center_col"><div>${above}</div><form action="${action}"><table id="tst_pdo_1"><thead><tr>
   <th>Reihenfolge</th><th>Fragentitel</th><th>Maximale Punktezahl</th><th>Erreichte Punkte</th></tr></thead>
   <tbody>${rows}</tbody></table></form>${below}</div>`;

test('a table of results names its attempt, its end and each question', async () => {
  // The table has no percent column, so 75 comes from 1.5 / 2. The end is Berlin time: 10:15 in
  // March, before summer time, is 09:15 in UTC.
  expect(await read(table(row(), { above: 'Testdurchlauf beendet am: 12.03.2024 10:15' }))).toEqual({
    activeId: '12',
    refId: '7',
    pass: 1,
    finishedLabel: '12.03.2024 10:15',
    finishedAt: '2024-03-12T09:15:00.000Z',
    rows: [
      {
        position: 2,
        questionId: '84',
        title: 'Private Netze',
        maxPoints: 2,
        reachedPoints: 1.5,
        percent: 75,
        hasSolution: true,
        solutionUrl: `https://zudirav.test/${answerLink}`,
      },
    ],
  });
});

test.each<readonly [string, Cells, object]>([
  ['thirds are rounded', { max: '3', reached: '1' }, { percent: 33.33 }],
  ['a question without points', { max: '0', reached: '0' }, { percent: 0 }],
  ['a row without a position counts by its place', { position: '' }, { position: 1 }],
  ['a link to somewhere else is no answer', { link: 'ilias.php?cmd=show' }, { hasSolution: false }],
])('%s', async (_, cells, expected) => {
  expect((await read(table(row(cells))))?.rows[0]).toMatchObject(expected);
});

test('one row that cannot be read leaves no evaluation at all', async () => {
  // The broken row follows a good one, which must not be returned alone. The id ending in x still
  // matches the selector for rows but not the pattern for their ids.
  for (const broken of [{ reached: '' }, { max: '–' }, { id: '12_qst_x' }])
    expect(await read(table(row() + row(broken)))).toBeUndefined();
  // A results table without rows is an evaluation with no questions, unlike a page without such a
  // table.
  expect(await read(table(''))).toMatchObject({ rows: [] });
  expect(await read('<p>Keine Ergebnisse</p>')).toBeUndefined();
});

test('answers may stand below the table; one without a question is none', async () => {
  // This link does not lead to an answer page, so the block below the table is looked up by the
  // row's id.
  const anchored = row({ link: '#detailed_answer_block_act_12_qst_84' });
  const below = (content: string): string =>
    table(anchored, { below: `<div id="detailed_answer_block_act_12_qst_84">${content}</div>` });
  expect((await read(below('<div class="ilc_question_Standard">Welche?</div>')))?.rows[0]).toMatchObject({
    hasSolution: true,
    solutionHtml: '<div class="ilc_question_Standard">Welche?</div>',
  });
  expect((await read(below('<p>leer</p>')))?.rows[0]).toMatchObject({ hasSolution: false });
});

/**
 * The answer is the second value in the unfolded part, so it has to be found by what it contains
 * and not by its place.
 */
const unfolding = (points: string, { id = '84', answer = '' } = {}): string =>
  `<div class="il-table-presentation-row"><h4 class="il-table-presentation-row-header-headline"><img alt="x">Netze</h4>
   <div class="il-table-presentation-row-header-fields"><dl><dt>Fragen-ID</dt><dd>${id}</dd><dt>Punkte</dt><dd>${points}</dd></dl></div>
   <div class="il-table-presentation-row-expanded"><dl><dt>Art</dt><dd>x</dd><dt>Antwort</dt><dd>${answer}</dd></dl></div></div>`;
const presentation = (rows: string, above = ''): string =>
  `<div>${above}<div class="il-table-presentation">${rows}</div></div>`;

test('rows that unfold hold the answers themselves', async () => {
  const answer = '<div class="ilc_question_Standard"></div>';
  // The first row states 74 %, although 1.5 / 2 would give 75: what the page says wins. The second
  // states none, so 1 / 3 becomes 33.33.
  const rows = unfolding('1,5 / 2 (74 %)', { answer }) + unfolding('1 / 3', { id: '85' });
  expect(await read(presentation(rows, '<p>Test beendet am: 12. März 2024, 10:15 Uhr</p>'))).toEqual({
    finishedLabel: '12. März 2024, 10:15',
    finishedAt: '2024-03-12T09:15:00.000Z',
    rows: [
      {
        position: 1,
        questionId: '84',
        title: 'Netze',
        maxPoints: 2,
        reachedPoints: 1.5,
        percent: 74,
        hasSolution: true,
        solutionHtml: answer,
      },
      {
        position: 2,
        questionId: '85',
        title: 'Netze',
        maxPoints: 3,
        reachedPoints: 1,
        percent: 33.33,
        hasSolution: false,
      },
    ],
  });
  // In the list layout an end is only read with the month as a word, so this date in digits gives
  // no label.
  expect(await read(presentation(rows, 'Beendet am 12.03.2024 10:15'))).not.toHaveProperty('finishedLabel');
  // Points without a slash and a missing question id each make a row unreadable.
  for (const broken of [unfolding('2 Punkte'), unfolding('1 / 2', { id: '' })])
    expect(await read(presentation(rows + broken))).toBeUndefined();
});
