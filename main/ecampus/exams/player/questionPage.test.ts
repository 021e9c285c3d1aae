/*
 * Checks how a question page's HTML becomes a PlayerPage, a refusal, or a page whose question
 * alone is unsupported. Small builders assemble one complete sample page as a string, and most
 * tests swap a single piece of its text, parse the result and compare the outcome. The two large
 * tables separate the severities: in the first a fault refuses the whole page, in the second the
 * position and links survive and just the question is given up. Since the swaps search for literal
 * text, the builders, the sample page and the table rows have to change together.
 */
import { expect, test } from 'vitest';
import { readPage } from '../../page';
import { isPlayerPage, parsePlayerPage, type PlayerPage } from './questionPage';
import type { Refusal } from './refusal';

const origin = 'https://zudirav.test';
/**
 * The defaults agree with the sample form's own address: test 118, attempt 7, question 2. The
 * parser compares links against these, so a row can break one value and leave the rest valid.
 * `more` lands directly after active_id, which the row that searches for "&active_id=7&fallback"
 * depends on.
 */
const address = (cmd: string, sequence = 2, more = ''): string =>
  `ilias.php?ref_id=118&sequence=${sequence}&active_id=7${more}&cmd=${cmd}&cmdClass=iltestplayerfixedquestionsetgui`;
/**
 * The command stands both in data-nextcmd and in the address because readLinks demands that the
 * two agree. A command without a role there, such as toggleSideList, is passed over.
 */
const link = (cmd: string): string => `<a class="ilTstNavElem btn" data-nextcmd="${cmd}" href="${address(cmd)}">x</a>`;
/**
 * One argument fills both data-nextseq and the address, as readEntry refuses an entry where they
 * differ. These links also carry ilTstNavElem, but showQuestion has no role in readLinks, so they
 * never count as page links.
 */
const entry = (sequence: number, classes: string): string =>
  `<li class="listEntry ${classes}"><a class="ilTstNavElem" data-nextcmd="showQuestion" data-nextseq="${sequence}"
    href="${address('showQuestion', sequence)}"><h3>Frage</h3></a></li>`;
/**
 * The value, the id and the label's `for` share one number. Rows further down break one of these
 * ties at a time.
 */
const option = (id: number, text: string, checked = ''): string =>
  `<div class="ilc_qanswer_Answer"><input type="radio" name="multiple_choice_result" id="answer_${id}" value="${id}"
    ${checked}><label for="answer_${id}">${text}</label></div>`;
/**
 * The sample form holds this field twice, which is accepted while both are hidden and have the
 * same value. A swap changes the first copy alone, so turning 504 into 505 leaves two values that
 * disagree.
 */
const time = '<input type="hidden" name="formtimestamp" value="1798626504">';
/**
 * Written into the page's script with JSON.stringify, so rows must search for its compact form,
 * such as "isAnswered":true without a space. These values describe a saved answer and let the
 * question count as supported.
 */
const control = {
  isAnswered: true,
  isAnswerChanged: false,
  autosaveUrl: '',
  autosaveInterval: 0,
  saveOnTimeReachedUrl: '',
  withFormChangeDetection: true,
  withBackgroundChangeDetection: false,
  forcedInstantFeedback: false,
  nextQuestionLocks: false,
};

/** A question page as the platform makes it, without what nobody reads. */
const page = `<h1 class="ilHeader"><a id="il_mhead_t_focus">Netze  2</a></h1>
<form id="taForm" method="post" action="${address('post', 2, `&fallbackCmd=submitIntermediateSolution&rtoken=${'a'.repeat(32)}`)}">
<div id="tst_left"><ul class="shortlist">
${entry(1, 'answered')}${entry(2, 'answered active')}
<li class="listEntry unanswered"><span class="ilTstNavElem">Frage</span></li></ul></div>
${time}${link('toggleSideList')}${link('outQuestionSummary')}${link('finishTest')}${link('previousQuestion')}
<div id="ilc_Page"><h1 class="ilc_page_title_PageTitle">Masken</h1>
<div class="ilTestQuestionSubtitleBlocks"><div class="pull-left"><div class="small">Frage 2 von 3 (1 Punkt)</div></div></div>
<div class="ilc_question_Standard"><div class="ilc_question_SingleChoice">
<div class="ilc_qtitle_Title">Was ist <b>/24</b>?</div>
<div class="ilc_answers">${option(0, 'Eine Maske', 'checked')}${option(1, '<img src="./plan.png" alt="Plan">')}</div>
</div></div><input type="submit" name="cmd[discardSolution]"></div>${time}</form>
<script>try { il.TestPlayerQuestionEditControl.init(${JSON.stringify(control)}) } catch (e) {}</script>`;

const read = async (html: string): Promise<PlayerPage | Refusal> =>
  parsePlayerPage(await readPage(html), origin, '118');

/**
 * Swaps the first occurrence of `from` and parses the result. In the sample page the form's action
 * comes before the links, so replacing ref_id=118 alters the action and leaves the links as they
 * were.
 */
async function changed(from: string, into: string): Promise<PlayerPage | Refusal> {
  // Without this check, a row whose text is no longer in the page would parse the unchanged page
  // and give a misleading result.
  if (!page.includes(from)) throw new Error(`The page has no ${from}.`);
  // A function as the replacement keeps any $ sequence in `into` literal; a plain string would
  // have it read as a replacement pattern.
  return read(page.replace(from, () => into));
}

test('a question page with all that the player needs of it', async () => {
  // toMatchObject ignores properties that are not named here, but arrays must match in length, so
  // a fourth list entry would fail. The third entry has a span instead of a link and therefore an
  // empty sequence. An image in an option turns into a span whose data-image is its index in
  // `images`.
  expect(await read(page)).toMatchObject({
    refId: '118',
    activeId: '7',
    sequence: '2',
    testTitle: 'Netze 2',
    questionTitle: 'Masken',
    formTimestamp: '1798626504',
    links: {
      finish: address('finishTest'),
      previous: address('previousQuestion'),
      summary: address('outQuestionSummary'),
    },
    list: [
      { position: 1, sequence: '1', answered: true, active: false, href: address('showQuestion', 1) },
      { position: 2, sequence: '2', answered: true, active: true },
      { position: 3, sequence: '', answered: false, active: false },
    ],
    position: 2,
    total: 3,
    question: {
      kind: 'supported',
      live: {
        shown: '0',
        question: {
          prompt: { html: 'Was ist <strong>/24</strong>?' },
          options: [
            { id: '0', content: { html: 'Eine Maske' } },
            {
              id: '1',
              content: { html: '<span data-image="0">Plan</span>', images: [{ src: './plan.png', alt: 'Plan' }] },
            },
          ],
        },
      },
    },
  });
});

test('in the exam view the title stands elsewhere, or nowhere', async () => {
  const heading = '<h1 class="ilHeader"><a id="il_mhead_t_focus">Netze  2</a></h1>';
  expect(await changed(heading, '<div id="kioskTestTitle">Netze</div>')).toMatchObject({ testTitle: 'Netze' });
  expect(await changed(heading, '')).toMatchObject({ testTitle: '' });
});

test('the question is found in its own container where the page has one', async () => {
  const own = page.replace('id="ilc_Page"', 'class="tst_question-container"');
  expect(await read(own)).toMatchObject({ questionTitle: 'Masken', question: { kind: 'supported' } });
  // A heading that merely states the position is no title, so the property is left out altogether.
  // The position itself still comes from the subtitle block.
  const title = '<h1 class="ilc_page_title_PageTitle">Frage 2 von 3</h1>';
  const headed = await changed('<h1 class="ilc_page_title_PageTitle">Masken</h1>', title);
  expect(headed).not.toHaveProperty('questionTitle');
});

// The page marks option 0 as checked in all three rows. It is reported as shown if isAnswered or
// isAnswerChanged is true; with both false the choice belongs to an earlier attempt and is
// dropped.
test.each([
  ['saved', {}, '0'],
  ['kept as a change', { isAnswered: false, isAnswerChanged: true }, '0'],
  ['left from an earlier attempt', { isAnswered: false }, undefined],
])('a choice that was %s', async (_how, settings, shown) => {
  const found = await changed(JSON.stringify(control), JSON.stringify({ ...control, ...settings }));
  // A refused page or an unsupported question yields false here, not undefined, so the last row
  // cannot pass by way of a refusal.
  expect(isPlayerPage(found) && found.question.kind === 'supported' && found.question.live.shown).toBe(shown);
});

const active = 'answered active';
// The checks run in a fixed order: form, edit control, links, list, position, working time. A row
// has to pass the checks before the one it names, otherwise an earlier refusal would be reported.
test.each([
  ['id="taForm"', 'id="other"', 'no single question form'],
  ['method="post"', 'method="get"', 'the question form does not post'],
  ['submitIntermediateSolution', 'other', 'the question form does not post to the player'],
  ['ref_id=118', 'ref_id=119', 'the question form does not post to the player'],
  ['&active_id=7&fallback', '&fallback', 'the question form names no attempt or question'],
  [time, `${time}<input type="file" name="a">`, 'the question form holds a file input'],
  [time, time.replace('504', '505'), 'the question form has no single form timestamp'],
  [time, time.replace('hidden', 'text'), 'the question form has no single form timestamp'],
  ['"isAnswered":true', '"isAnswered":1', 'the edit control cannot be read'],
  ['"nextQuestionLocks":false', '"nextQuestionLocks":true', 'the test locks or checks answers as they are saved'],
  [
    '"forcedInstantFeedback":false',
    '"forcedInstantFeedback":true',
    'the test locks or checks answers as they are saved',
  ],
  [address('finishTest'), address('showQuestion'), 'the finishTest link is not the player’s'],
  [address('finishTest'), address('finishTest', 3), 'the finishTest link is not the player’s'],
  [
    address('finishTest'),
    address('finishTest').replace('active_id=7', 'active_id=8'),
    'the finishTest link is not the player’s',
  ],
  [link('toggleSideList'), link('finishTest').replace('&cmd=', '&pmode=edit&cmd='), 'two finishTest links differ'],
  ['<ul', '<ul class="shortlist"></ul><ul', 'more than one question list'],
  ['listEntry unanswered', 'unanswered', 'a question list entry is not one'],
  ['listEntry unanswered', 'listEntry unanswered answered', 'a question list entry has no single status'],
  ['<span class="ilTstNavElem">', '<span>', 'a question list entry has no single link'],
  ['data-nextseq="1"', 'data-nextseq="3"', 'a question list link is not the player’s'],
  [entry(1, 'answered'), entry(2, 'answered'), 'two question list entries name the same question'],
  [active, 'answered', 'the question list does not mark the question on screen'],
  [entry(1, 'answered'), entry(1, active), 'the question list does not mark the question on screen'],
  [
    entry(2, active),
    '<li class="listEntry answered active"><span class="ilTstNavElem"></span></li>',
    'the question list does not mark the question on screen',
  ],
  ['Frage 2 von 3', 'Frage 2 von 4', 'the question list and the header disagree'],
  ['<script>', '<p id="timeleft"></p><script>', 'the working time cannot be read'],
])('a page is refused: $2', async (from, into, refusal) => {
  // toEqual makes sure that the refusal is the whole result and no half-read page comes with it.
  expect(await changed(from, into)).toEqual({ refusal });
});

test('without a list the header says where the question is', async () => {
  // Without its class the list no longer matches the selector, so readList returns undefined and
  // the header alone gives the position.
  const without = page.replace('class="shortlist"', '');
  const bare = await read(without);
  expect(bare).toMatchObject({ position: 2, total: 3 });
  expect(bare).not.toHaveProperty('list');
  // The header now reads "Question 4 of 3": the English wording is understood, but 4 lies beyond
  // the total of 3.
  expect(await read(without.replace('Frage 2 von', 'Question 4 of'))).toEqual({
    refusal: 'the position is outside the test',
  });
  expect(await read(without.replace('Frage 2 von', 'Nummer'))).toEqual({
    refusal: 'the page says neither the question list nor the question’s position',
  });
});

test('the picture of an option belongs to it, though it stands beside the label', async () => {
  const image = '<div class="ilc_qimg_QuestionImage"><img src="./netz.png" alt="Netz"></div>';
  const images = [{ src: './netz.png', alt: 'Netz' }];
  const html = '<span data-image="0">Netz</span>Eine Maske';
  // The empty object accepts any second option, yet it must be there because the array lengths are
  // compared.
  expect(await changed('<label for="answer_0">', `${image}<label for="answer_0">`)).toMatchObject({
    question: { live: { question: { options: [{ content: { html, images } }, {}] } } },
  });
});

const first = option(0, 'Eine Maske', 'checked');
const picture = '<img src="./plan.png" alt="Plan">';
// These faults leave the form, links and position readable. A fourth column gives the detected
// type where it is not SingleChoice. An absent edit control belongs here, whereas one that cannot
// be read refuses the whole page.
test.each([
  ['ilc_question_Standard', 'other', 'no single question block'],
  ['class="ilc_question_SingleChoice"', 'class="x"', 'no single question of a type'],
  ['ilc_question_SingleChoice', 'ilc_question_ClozeTest', 'a type Tovilo does not answer', 'ClozeTest'],
  ['il.TestPlayerQuestion', 'il.Other', 'the question is not open for answers'],
  ['"withFormChangeDetection":true', '"withFormChangeDetection":false', 'the question saves in the background'],
  [
    '<div class="ilTestQuestionSubtitleBlocks">',
    '<p class="ilc_text_block_Standard">Sieh dir den Plan an.</p><div class="ilTestQuestionSubtitleBlocks">',
    'the page shows more than the question',
  ],
  [
    '<div class="ilc_question_Standard">',
    '<figure class="ilc_media_cont_MediaContainer"><img src="./plan.png"></figure><div class="ilc_question_Standard">',
    'the page shows more than the question',
  ],
  [
    '<div class="ilc_question_Standard">',
    '<figure class="ilc_media_cont_MediaContainer"><embed src="./plan.svg"></figure><div class="ilc_question_Standard">',
    'the page shows more than the question',
  ],
  ['<b>/24</b>', '<video></video>', 'the question holds media, a script or another control'],
  ['class="ilc_qtitle_Title"', '', 'the question is not laid out as known'],
  [
    '<div class="ilc_qtitle_Title"',
    '<p>Hinweis</p><div class="ilc_qtitle_Title"',
    'the question has more parts than known',
  ],
  [first, '', 'fewer than two options'],
  ['Was ist <b>/24</b>?', '', 'the question text is empty'],
  ['ilc_qanswer_Answer', 'other', 'an answer row is not an option'],
  ['<label', '<input type="hidden"><label', 'an option has more or fewer than one control'],
  ['type="radio"', 'type="checkbox"', 'an option is no radio of the answer field'],
  ['id="answer_0"', 'id="answer_1"', 'an option’s value is not an answer index'],
  [first, option(1, 'Eine Maske'), 'two options share a value'],
  ['checked>', 'disabled>', 'an option is locked'],
  ['for="answer_0"', 'for="answer_1"', 'an option has no single label of its own'],
  [picture, '<img src="./radiobutton_checked.png">', 'an option holds a control'],
  [picture, '<img src="" alt="Plan">', 'an option shows an image without a source Tovilo can draw'],
  [picture, '<img src="">', 'an option is empty'],
  [first, first + option(2, 'Ein Netz', 'checked'), 'two options are checked'],
  [time, `${time}<input type="radio" name="multiple_choice_result">`, 'the answer field appears elsewhere in the form'],
  [time, `${time}<input type="hidden" name="more">`, 'the question form sends more than the answer'],
])('a question is left to zUdirav while the page stays usable: $2', async (...row) => {
  const [from, into, reason, type = 'SingleChoice'] = row;
  const found = await changed(from, into);
  // The finish link must survive, so that the attempt can still be ended from a page whose
  // question is not supported.
  expect(found).toMatchObject({ position: 2, links: { finish: address('finishTest') }, question: { reason } });
  // In the two rows whose reason begins with "no single", no type could be read, so there is none
  // to compare.
  if (!reason.startsWith('no single')) expect(found).toMatchObject({ question: { detectedType: type } });
});

test('an answer becomes the form’s field, and only an option is one', async () => {
  const found = await read(page);
  // Besides failing early, the throw narrows the union type, so that `adapter` and `live` can be
  // taken from the question below.
  if (!isPlayerPage(found) || found.question.kind !== 'supported') throw new Error('The question was refused.');
  const { adapter, live } = found.question;
  expect(adapter.serializeLiveAnswer(live.question, '1')).toEqual([['multiple_choice_result', '1']]);
  expect(adapter.serializeLiveAnswer(live.question, undefined)).toEqual([]);
  expect(adapter.validate(live.question, '2')).toBe(false);
  // The options are 0 and 1, so 2 is rejected by validate and makes serializing throw, while
  // undefined means no answer and gives no fields. The call is wrapped in a function so that
  // expect can catch the error.
  expect(() => adapter.serializeLiveAnswer(live.question, '2')).toThrow('no such option');
  // The view names options by what the callback returns for their id: option 1 appears as key-1.
  expect(adapter.toView(live.question, (id) => `key-${id}`)).toMatchObject({
    options: [{ key: 'key-0' }, { key: 'key-1', content: { images: [{ src: './plan.png' }] } }],
  });
});
