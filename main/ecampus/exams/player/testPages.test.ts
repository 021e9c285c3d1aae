import { expect, test } from 'vitest';
import { readPage } from '../../page';
import {
  parseFinishConfirmPage,
  parseLaunchPage,
  parseSummaryPage,
  type FinishConfirmation,
  type LaunchOffer,
} from './testPages';

const origin = 'https://zudirav.test';
const hex = 'c'.repeat(32);
const action = (more = '', refId = '118'): string =>
  `ilias.php?ref_id=${refId}&cmd=post&cmdClass=iltestplayerfixedquestionsetgui&rtoken=${hex}${more}`.replaceAll(
    '&',
    '&amp;',
  );

const start = '<input type="submit" name="cmd[startPlayer]" value="Test starten">';
const startForm = (inside = start, address = action(`&lock=${hex}`), method = 'POST'): string =>
  `<div><form id="ilToolbar" method="${method}" action="${address}"><div>${inside}</div></div>`;
const earlier = (checked: string): string =>
  `<div><input type="checkbox" name="chb_use_previous_answers" value="1" ${checked}></div></form>`;

const launch = async (html: string): Promise<LaunchOffer> => parseLaunchPage(await readPage(html), origin, '118');

test('a start is offered, with the box for earlier answers as the page shows it', async () => {
  const press = (await launch(startForm() + earlier(''))).press;
  expect(press).toEqual({
    actionUrl: `${origin}/${action(`&lock=${hex}`).replaceAll('&amp;', '&')}`,
    fields: [['cmd[startPlayer]', 'Test starten']],
  });
  const resume = start.replace('startPlayer', 'resumePlayer');
  expect(await launch(startForm(resume) + earlier('checked'))).toMatchObject({
    offer: 'resume',
    press: {
      fields: [
        ['chb_use_previous_answers', '1'],
        ['cmd[resumePlayer]', 'Test starten'],
      ],
    },
  });
});

test('without an offer the page may say why', async () => {
  const notice = '<div class="alert"><h5 class="ilAccHeadingHidden">Info</h5> Der Test ist  offline. </div>';
  expect(await launch(notice)).toEqual({ message: 'Der Test ist offline.' });
});

test.each([
  ['more than one way', startForm(start + start), undefined, 'the info screen offers more than one way into the test'],
  ['no form', start, 'start', 'the offer has no form'],
  ['a form that is asked for', startForm(start, action(), 'get'), 'start', 'the offer has no form'],
  ['another test', startForm(start, action('', '9')), 'start', 'the offer does not lead to the player Tovilo knows'],
  ['another form', startForm(start, action('&fallbackCmd=x')), 'start', 'the offer’s form is not the one known'],
  ['no lock', startForm(start, action()), 'start', 'the offer’s form carries no start lock'],
  [
    'a password',
    startForm(`${start}<input name="password">`),
    'start',
    'the offer’s form asks for more than the button',
  ],
])('a start with %s is not pressed', async (_what, html, offer, unsupported) => {
  const read = await launch(html);
  expect(read.press).toBeUndefined();
  expect([read.offer, read.unsupported]).toEqual([offer, unsupported]);
});

const toQuestion = '<input type="submit" name="cmd[showQuestion]" value="Test fortsetzen">';
const list = (inside: string, address = action('&fallbackCmd=showQuestion')): string =>
  `<form id="listofquestions" method="post" action="${address}">${inside}</form>`;

test.each([
  [true, list(`${toQuestion}<input type="submit" name="cmd[finishTest]">${toQuestion}`)],
  [false, list(toQuestion + toQuestion.replace('fortsetzen', 'beenden'))],
  [false, list(`${toQuestion}<input type="hidden" name="more">`)],
  [false, list(toQuestion, action('&fallbackCmd=finishTest'))],
  [false, list(toQuestion) + list(toQuestion)],
  [false, list('')],
])('whether a list of questions leads to the question: %s', async (leads, html) => {
  const press = parseSummaryPage(await readPage(html), origin, '118');
  expect(press?.fields).toEqual(leads ? [['cmd[showQuestion]', 'Test fortsetzen']] : undefined);
});

const yes = '<input type="submit" name="cmd[confirmFinish]" value="Ja">';
const no = '<button name="cmd[backFromFinishing]">Nein,  zurück</button>';
const question = (inside: string, address = action('&fallbackCmd=confirmFinish')): string =>
  `<div class="alert">Wirklich?</div><form method="post" action="${address}">${inside}</form>`;
const confirmation = async (html: string): Promise<FinishConfirmation | undefined> =>
  parseFinishConfirmPage(await readPage(html), origin, '118');

test('the question whether to hand in has two answers', async () => {
  expect(await confirmation(question(yes + no))).toMatchObject({
    confirm: { fields: [['cmd[confirmFinish]', 'Ja']] },
    cancel: { fields: [['cmd[backFromFinishing]', 'Nein, zurück']] },
    notice: 'Wirklich?',
  });
});

test.each([
  question(yes),
  question(yes + yes + no),
  question(yes) + question(no),
  question(`${yes}${no}<input type="hidden" name="more">`),
  question(yes + no, action('&fallbackCmd=finishTest')),
  question(yes + no, action('&fallbackCmd=confirmFinish', '9')),
])('a page that is nearly this question is none: %s', async (html) => {
  expect(await confirmation(html)).toBeUndefined();
});
