import { expect, test } from 'vitest';
import type { EvaluationRow } from '../../../bridge/review';
import { answerContent } from '../../../dev/servers/ecampus/evaluation';
import { pointsFor, type Answer, type Question, type TestSettings } from '../../../dev/servers/life/exams';
import { readPage } from '../../ecampus/page';
import { parseQuestionSolution } from '../../ecampus/review/solutionPage';
import { evaluationAdapterFor } from './practiceSet';

const pixel =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAQAAAC1HAwCAAAAC0lEQVR42mNk+A8AAQUBAScY42YAAAAASUVORK5CYII=';

const asked = { id: '84', title: 'Netze', text: 'Welche?', points: 2 };
const single: Question = { ...asked, kind: 'single', options: ['32', '64', '128'], solution: ['2'] };
const multiple: Question = { ...asked, kind: 'multiple', options: ['A', 'B', 'C'], solution: ['1', '', '1'] };
const matching: Question = {
  ...asked,
  kind: 'matching',
  definitions: ['SSH', 'DNS', 'HTTPS'],
  terms: ['Port 443', 'Port 53', 'Port 22'],
  solution: ['2', '1', '0'],
};
const cloze: Question = { ...asked, kind: 'cloze', cloze: 'Ein {}.', solution: ['Bit'] };

interface Case {
  readonly answer?: Answer;
  readonly test?: Partial<TestSettings>;
  readonly row?: Partial<EvaluationRow>;
  /** Changes the page on its way. */
  readonly page?: (html: string) => string;
}

/** What practice makes of the platform's page for such an answer: what is right, or why the question is left out. */
async function rightAnswer(question: Question, { answer = [], test: settings, row, page = (html) => html }: Case) {
  const html = answerContent(question, answer, { bestSolution: true, ...settings }).text;
  const solution = parseQuestionSolution(await readPage(page(html)));
  if (!solution) throw new Error('The page holds no question.');
  const { points: maxPoints, id: questionId, title } = question;
  const reachedPoints = pointsFor(question, answer);
  const adapter = evaluationAdapterFor(solution.type);
  const made = adapter?.fromEvaluation(solution, {
    position: 1,
    questionId,
    title,
    maxPoints,
    reachedPoints,
    percent: 0,
    hasSolution: true,
    ...row,
  });
  if (!made || made.kind === 'excluded') return made?.excluded ?? 'type';
  if (made.kind !== 'matching') return made.correct;
  const { sources, targets } = made.question;
  return made.correct.map(({ source, target }) => [
    sources.find(({ id }) => id === source)?.content.html,
    targets.find(({ id }) => id === target)?.label,
  ]);
}

const noBest = { bestSolution: false };
const everyOption = { bestSolution: false, marksEveryOption: true };
/** Another option stands as the best one. */
const bestIs = (best: number) => (html: string) => {
  const [own = '', solution = ''] = html.split('Die bestmögliche');
  let at = 0;
  return `${own}Die bestmögliche${solution.replace(/radiobutton_\w+/g, () => `radiobutton_${at++ === best ? '' : 'un'}checked`)}`;
};
const without = (text: string) => (html: string) => html.replace(text, '');
const icon = /<img src="[^"]*icon_ok.svg"[^>]*>/;

test.each<readonly [string, Question, Case, unknown]>([
  ['a right choice', single, { answer: ['2'] }, '2'],
  ['… without the best solution', single, { answer: ['2'], test: noBest }, '2'],
  ['… that did not get all points', single, { answer: ['2'], row: { reachedPoints: 1 } }, 'no-solution'],
  ['… for which there were none to get', { ...single, points: 0 }, { answer: ['1'], test: noBest }, 'no-solution'],
  [
    '… beside another one that is best',
    { ...single, solution: ['1'] },
    {
      answer: ['1'],
      page: bestIs(0),
    },
    'no-solution',
  ],
  ['a wrong choice beside the best one', single, { answer: ['0'] }, '2'],
  ['… alone', single, { answer: ['0'], test: noBest }, 'no-solution'],
  ['… with all points all the same', single, { answer: ['0'], row: { reachedPoints: 2 } }, 'no-solution'],
  ['no choice, every option marked as wrong', single, {}, '2'],
  ['… and no best solution', single, { test: noBest }, 'no-solution'],
  ['every option judged, the chosen one right', single, { answer: ['2'], test: everyOption }, '2'],
  ['… the chosen one wrong, and the one that should have been', single, { answer: ['0'], test: everyOption }, '2'],
  ['… but for one', single, { answer: ['2'], test: everyOption, page: (html) => html.replace(icon, '') }, 'content'],
  [
    '… one of them in part',
    single,
    {
      answer: ['0'],
      test: everyOption,
      page: (html) => html.replace('icon_ok', 'icon_mostly_ok'),
    },
    'no-solution',
  ],

  ['all ticks right', multiple, { answer: ['1', '', '1'] }, ['0', '2']],
  ['… one missing', multiple, { answer: ['1', '', ''] }, 'no-solution'],
  [
    '… on a page that is not laid out as known',
    multiple,
    {
      answer: ['1', '', '1'],
      page: (html) => html.replace('>A</span>', '>A</span><p>Hinweis</p>'),
    },
    'content',
  ],
  ['nothing ticked, and rightly so', { ...multiple, solution: ['', '', ''] }, { answer: ['', '', ''] }, 'content'],
  [
    'two options that look the same, both ticked',
    { ...multiple, options: ['A', 'B', 'A'] },
    { answer: ['1', '', '1'] },
    ['0', '2'],
  ],
  ['… one of them ticked', { ...multiple, options: ['A', 'A', 'C'] }, { answer: ['1', '', '1'] }, 'content'],

  [
    'all pairs right',
    matching,
    { answer: ['2', '1', '0'] },
    [
      ['SSH', 'Port 22'],
      ['DNS', 'Port 53'],
      ['HTTPS', 'Port 443'],
    ],
  ],
  ['… one missing', matching, { answer: ['2', '1', ''] }, 'no-solution'],
  [
    '… of which two may be swapped',
    { ...matching, interchangeable: ['2', '1'] },
    { answer: ['1', '2', '0'] },
    'no-solution',
  ],
  [
    '… with the same term twice',
    { ...matching, terms: ['Port 443', 'Port 53', 'Port 53'] },
    { answer: ['2', '1', '0'] },
    'content',
  ],
  [
    '… with a term in bold',
    matching,
    {
      answer: ['2', '1', '0'],
      page: (html) => html.replaceAll('Port 53', '<b>Port 53</b>'),
    },
    'content',
  ],
  [
    '… whose points the table rounds',
    { ...matching, points: 0.333 },
    {
      answer: ['2', '1', '0'],
      row: { maxPoints: 0.33, reachedPoints: 0.33 },
    },
    [
      ['SSH', 'Port 22'],
      ['DNS', 'Port 53'],
      ['HTTPS', 'Port 443'],
    ],
  ],
  [
    '… whose points are others on the page',
    matching,
    { answer: ['2', '1', '0'], row: { maxPoints: 1 } },
    'no-solution',
  ],

  ['a picture in the page itself', { ...single, picture: pixel }, { answer: ['2'] }, '2'],
  ['… on the platform', { ...single, picture: 'netz.png' }, { answer: ['2'] }, 'content'],
  ['… beside the question', { ...single, beside: { picture: 'netz.png' } }, { answer: ['2'] }, 'content'],
  ['a text beside the question', { ...single, beside: { text: 'Der Plan.' } }, { answer: ['2'] }, '2'],
  [
    'a plan beside the question that is no plain picture',
    { ...single, beside: { text: 'Der Plan.' } },
    { answer: ['2'], page: (html) => html.replaceAll('Der Plan.', 'Der Plan. <embed src="netz.svg">') },
    'content',
  ],
  ...(['section', 'columns', 'table'] as const).map(
    (layout) =>
      [
        `a text beside the question, both in a layout of the kind ${layout}`,
        { ...single, beside: { text: 'Der Plan.', layout } },
        { answer: ['2'] },
        'content',
      ] as const,
  ),
  ['a layout around nothing but the question', { ...single, beside: { layout: 'section' } }, { answer: ['2'] }, '2'],
  [
    'a file to download beside the question',
    { ...single, beside: { text: 'Der Plan:', file: 'netz.pdf' } },
    { answer: ['2'] },
    'content',
  ],
  ['answers without what stands beside them', single, { answer: ['2'], test: { answersOnly: true } }, 'content'],
  ['options that look the same', { ...single, options: ['32', '32', '128'] }, { answer: ['2'] }, 'content'],
  ['an option without a text', { ...single, options: ['32', ' ', '128'] }, { answer: ['2'] }, 'content'],
  ['a single option', { ...single, options: ['32'], solution: ['0'] }, { answer: ['0'] }, 'content'],
  ['no text', single, { answer: ['2'], page: without('Welche?') }, 'content'],
  ['another kind', cloze, { answer: ['Bit'] }, 'type'],
])('%s', async (_, question, given, expected) => expect(await rightAnswer(question, given)).toEqual(expected));
