import { expect, test } from 'vitest';
import type { QuestionSolution } from '../../../bridge/review';
import { readPage } from '../page';
import { presentationSolutionPage } from './evaluationPage';
import { parseQuestionSolution } from './solutionPage';

const read = async (content: string, title = 'Netze (1,5 Punkte)'): Promise<QuestionSolution | undefined> =>
  parseQuestionSolution(
    await readPage(
      `<div id="ilc_Page"><h2 class="ilc_PageTitle">${title}</h2>${content}<i id="full-qpl-84"></i></div>`,
    ),
  );

const icon = (name: string): string => `<img src="https://zudirav.test/images/${name}.svg?v=1">`;
const [ok, wrong, partial] = [icon('icon_ok'), icon('icon_not_ok'), icon('icon_mostly_ok')];
const question = (type: string, answers: string, title = 'Welche?'): string =>
  `<div class="ilc_question_Standard"><div class="ilc_question_${type}"><div class="ilc_qtitle_Title">${title}</div>${answers}</div></div>`;
const answers = (rows: string): string => `<div class="ilc_answers">${rows}</div>`;
const option = (mark: string, text: string, more = ''): string =>
  `<div class="ilc_qanswer_Answer"><div>${mark}</div><div><span class="answertext">${text}</span>${more}</div></div>`;
const [picked, open] = [icon('radiobutton_checked'), icon('radiobutton_unchecked')];
const [ticked, empty] = [icon('checkbox_checked'), icon('checkbox_unchecked')];

test.each([
  ['Netze (1,5 Punkte)', { title: 'Netze', maxPoints: 1.5 }],
  ['Netze (Teil 2) ( 1 Pkt. )', { title: 'Netze (Teil 2)', maxPoints: 1 }],
  ['Netze (Teil 2)', { title: 'Netze (Teil 2)' }],
])('the heading %s names title and points', async (heading, expected) => {
  const solution = await read(question('SingleChoice', ''), heading);
  expect(solution).toMatchObject({ questionId: '84', ...expected });
  expect(solution && 'maxPoints' in solution).toBe('maxPoints' in expected);
});

test('a page without a question that has a type gives nothing', async () => {
  expect(await read('<div class="ilc_question_Standard"><p>Text</p></div>')).toBeUndefined();
  expect(parseQuestionSolution(await readPage(question('SingleChoice', '')))).toBeUndefined();
});

const own = question('SingleChoice', answers(option(open, '32') + option(picked, '<b>64</b>', wrong)));
const best = (first = open, second = picked, text = '<b>64</b>', more = ''): string =>
  question('SingleChoice', answers(option(first, '32') + option(second, text, more)), '');
const between = `<div style="clear:both;"></div><div class="il-copg-mob-fullscreen-modal"><p></p></div><hr>
  <h2>Die bestmögliche Lösung lautet:</h2><a id="ilPageShowAdvContent"></a><h1 class="ilc_page_title_PageTitle"></h1>`;

test('a single choice shows what was chosen, and which option is right where the page says so', async () => {
  expect(await read(own + between + best(picked, open))).toMatchObject({
    type: 'single_choice',
    questionHtml: 'Welche?',
    hasImages: false,
    options: [
      { html: '32', selected: false },
      { html: '<strong>64</strong>', selected: true, verdict: 'wrong' },
    ],
    bestSolution: [true, false],
  });
  const radio = (checked = ''): string => `<input type="radio" ${checked}>`;
  expect(await read(own + between + best(radio('checked'), radio()))).toMatchObject({ bestSolution: [true, false] });
});

test.each([
  ['no second block', own],
  ['two marked options', own + between + best(picked, picked)],
  ['no marked option', own + between + best(open, open)],
  ['an option with two marks', own + between + best(open, picked + '<input type="radio">')],
  ['a verdict among the options', own + between + best(open, picked, '<b>64</b>', ok)],
  ['another text', own + between + best(open, picked, '64')],
  ['a heading with words of its own', own + between.replace('></h1>', '>Neu</h1>') + best()],
  ['the heading before the line', own + '<h2>Lösung</h2><hr>' + best()],
  ['another line', own + between + '<hr>' + best()],
  ['something in between', own + between + '<p>Hinweis</p>' + best()],
  ['a third block', own + between + best() + best()],
  ['a block in a box of its own', own + between + `<div>${best()}</div>`],
])('%s leaves open which option is right', async (_, page) => {
  const solution = await read(page);
  expect(solution).toMatchObject({ type: 'single_choice', showsBest: page !== own });
  expect(solution).not.toHaveProperty('bestSolution');
});

const plan = '<div><figure><img src="/data/netz.png?il_wac_token=1" alt="Plan"></figure></div>';
const note = '<div class="ilc_Paragraph">Der Plan zeigt die <b>Filiale</b>.</div>';
const headline = '<h2 class="ilc_heading2_Headline2">Netz</h2>';
const link = '<a id="ilPageShowAdvContent"><span>Vertiefungswissen anzeigen</span></a>';
const asked = `<h2>Sie haben die folgende Antwort gegeben:</h2>${link}${headline}${plan}`;
const besides = (text = note): string =>
  asked + own + note + between + headline + plan.replace('=1', '=2') + best() + text;

test('what trainers have put beside a question stands around its text', async () => {
  const page = `${besides()}<div class="il-copg-mob-fullscreen-modal"><p>Vollbild</p></div><hr>`;
  expect(await read(page)).toMatchObject({
    questionHtml:
      '<p><strong>Netz</strong></p><div><span data-image="0">Plan</span></div><div>Welche?</div><div>Der Plan zeigt die <strong>Filiale</strong>.</div>',
    questionImages: [{ src: '/data/netz.png?il_wac_token=1' }],
    hasImages: true,
    isWhole: true,
    bestSolution: [false, true],
  });
  // Another text beside the best solution: it may answer another question.
  expect(await read(page.replace(besides(), besides('<p>Neu</p>')))).not.toHaveProperty('bestSolution');
});

test('below the table, the platform’s own lines are no part of the question', async () => {
  const lines = `<p class="questionTitle">1. Netze [ID: 84]</p><p class="questionSolution">${link}</p>`;
  expect(await read(`${lines}${plan}${own}<div class="il-copg-mob-fullscreen-modal"></div><p>Ende</p>`)).toMatchObject({
    questionHtml: '<div><span data-image="0">Plan</span></div><div>Welche?</div>',
  });
});

test('answers that are shown without their questions’ pages', async () => {
  const alone = (content: string): string => content.replace(/^<div class="ilc_question_Standard">|<\/div>$/g, '');
  const page = `<h2>Sie haben die folgende Antwort gegeben:</h2>${alone(own)}<hr><h2>Beste Lösung:</h2>${alone(best())}<hr>`;
  expect(await read(page)).toMatchObject({
    type: 'single_choice',
    questionHtml: 'Welche?',
    options: [{ html: '32' }, { html: '<strong>64</strong>', selected: true, verdict: 'wrong' }],
    bestSolution: [false, true],
    isWhole: false,
  });
});

test('a multiple choice with pictures', async () => {
  const media =
    '<div class="ilc_media_cont_MediaContainer"><img class="ilc_qimg_QuestionImage" src="a.png" alt="A"></div>';
  const row = `<div class="ilc_qanswer_Answer"><div>${ticked}</div><div>${media}<span class="answertext">Eins</span>${ok}</div></div>`;
  expect(await read(question('MultipleChoice', answers(row + option(empty, 'Zwei', partial))))).toMatchObject({
    type: 'multiple_choice',
    hasImages: true,
    exactRows: true,
    options: [
      {
        html: '<span data-image="0">A</span>Eins',
        images: [{ src: 'a.png', alt: 'A' }],
        selected: true,
        verdict: 'correct',
      },
      { html: 'Zwei', selected: false, verdict: 'partial' },
    ],
  });
});

test.each([
  ['two verdicts', option(ticked, 'A', ok + wrong)],
  ['a field beside the box', option(ticked, 'A<input>', ok)],
  ['words behind the text', option(ticked, 'A', '<span>B</span>')],
  ['something before the text', option(ticked, 'A').replace('<span', '<p></p><span')],
  ['no box', option('', 'A')],
  ['a third column', option(ticked, 'A').replace(/<\/div>$/, '<div></div></div>')],
  ['a row of another kind', option(ticked, 'A') + '<p></p>'],
])('%s: the verdicts of a multiple choice are not sure', async (_, rows) => {
  expect(await read(question('MultipleChoice', answers(rows)))).toMatchObject({ exactRows: false });
  expect(await read(question('MultipleChoice', answers(option(ticked, 'A', '<em>1 Punkt</em>'))))).toMatchObject({
    exactRows: true,
  });
});

const side = (text: string): string =>
  `<td class="matching"><div class="ilc_qanswer_Answer solutionbox">${text}</div></td>`;
const pair = ({ link = '<span>passt zu</span>', mark = ok, term = side('IP') } = {}): string =>
  `<tr>${side('Vermittlung')}<td> ${link} </td>${term}<td>${mark}</td></tr>`;
const matching = (rows: string): string =>
  question('MatchingQuestion', answers(`<table class="solutiontable"><tbody>${rows}</tbody></table>`));

test('pairs with their verdicts', async () => {
  expect(await read(matching(pair() + pair({ mark: '' })))).toMatchObject({
    type: 'matching',
    exactRows: true,
    pairs: [
      { definitionHtml: 'Vermittlung', termHtml: 'IP', verdict: 'correct' },
      { definitionHtml: 'Vermittlung', termHtml: 'IP' },
    ],
  });
});

test('the best solution of a matching question has pairs of its own', async () => {
  const own = matching(pair() + pair({ term: side('TCP') }));
  expect(await read(own)).not.toHaveProperty('bestPairs');
  expect(await read(own + between + matching(pair({ mark: '' }) + pair({ mark: '' })))).toMatchObject({
    pairs: [{ termHtml: 'IP' }, { termHtml: 'TCP' }],
    bestPairs: [
      { definitionHtml: 'Vermittlung', termHtml: 'IP' },
      { definitionHtml: 'Vermittlung', termHtml: 'IP' },
    ],
  });
});

test.each([
  ['a partial verdict', pair({ mark: partial })],
  ['a stray text', pair({ link: 'und <span>passt zu</span>' })],
  ['a term with two boxes', pair({ term: side('IP</div><div>TCP') })],
  ['a field', pair({ link: '<span>passt zu<input></span>' })],
  ['a row that is no pair', `${pair()}<tr><td>Summe</td></tr>`],
  ['no pair', ''],
])('%s: the verdicts of the pairs are not sure', async (_, rows) => {
  expect(await read(matching(rows))).toMatchObject({ type: 'matching', exactRows: false });
});

test('gaps take the verdict that follows them, and only that', async () => {
  const text = `<p>Ein <span class="solutionbox">64</span> ${ok} und <input type="text" value=" 30 "> nutzbar ${wrong}
    <select><option>a</option><option selected>b</option></select>${partial}<input type="hidden" value="x"></p>`;
  expect(await read(question('ClozeTest', `<div class="ilAssClozeTest">${text}</div>`))).toMatchObject({
    type: 'cloze',
    textHtml:
      '<p>Ein <span data-gap="0"></span>  und <span data-gap="1"></span> nutzbar <span data-verdict="wrong"></span> <span data-gap="2"></span></p>',
    gaps: [{ value: '64', verdict: 'correct' }, { value: '30' }, { value: 'b', verdict: 'partial' }],
  });
});

test('other kinds show their content, also from a row that unfolds', async () => {
  const content = question('OrderingQuestion', '<ul><li>Bit</li></ul><img src="javascript:x" alt="Plan">');
  const page = presentationSolutionPage('Schichten & <b>', 1.5, content);
  expect(parseQuestionSolution(await readPage(page))).toMatchObject({
    type: 'other',
    typeName: 'OrderingQuestion',
    title: 'Schichten & <b>',
    maxPoints: 1.5,
    questionId: '',
    answerHtml: '<ul><li>Bit</li></ul><span data-image="">Plan</span>',
    hasImages: true,
  });
});
