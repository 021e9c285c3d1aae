/*
 * Pins down which requests the exam player may make and what each one means. The helpers build an
 * address from a command class and a query, and `get` and `post` classify it against one fixed
 * origin and attempt. Accepted requests yield the name of an operation, while refused ones throw
 * with the reason, so every refusal is checked by its message. The last tests cover the way back:
 * where a redirect leads, and how an address is taken apart.
 */
import { expect, test } from 'vitest';
import { classifyExamRequest, pressedCommand } from './protocol';
import { hopKindOf, routeOf } from './route';

const origin = 'https://zudirav.test';
const token = 'A'.repeat(32);
const attempt = { refId: '118', activeId: '7' };

type Query = Readonly<Record<string, string>>;
/**
 * The query is spread last, so a `ref_id` in it replaces 118 instead of standing beside it. To
 * repeat a parameter, a test has to append it to the finished string.
 */
const addressOf = (cmdClass: string, query: Query): string =>
  `${origin}/ilias.php?${new URLSearchParams({ ref_id: '118', cmdClass, ...query }).toString()}`;
const player = (query: Query): string => addressOf('ilTestPlayerFixedQuestionSetGUI', query);
/**
 * The token is part of every form address; `fallbackCmd` is left out altogether when none is
 * given.
 */
const form = (fallbackCmd?: string): string =>
  player({ cmd: 'post', rtoken: token, ...(fallbackCmd && { fallbackCmd }) });

const get = (url: string): string => classifyExamRequest({ method: 'GET', url }, origin, attempt);
/**
 * Fields are pairs and not an object, so that a case can send the same field twice and in a chosen
 * order.
 */
const post = (url: string, ...fields: [string, string][]): string =>
  classifyExamRequest({ method: 'POST', url, body: new URLSearchParams(fields).toString() }, origin, attempt);

// The last row names `cmd` twice with the same value and is still accepted, as a redirect.
test.each([
  [addressOf('ilobjtestgui', { cmd: 'infoScreen' }), 'test-read'],
  [player({ cmd: 'showQuestion', active_id: '7' }), 'question-read'],
  [player({ cmd: 'nextQuestion' }), 'navigate'],
  [player({ cmd: 'finishTest' }), 'finish-request'],
  [`${player({ cmd: 'startTest' })}&cmd=startTest`, 'redirect'],
])('asking for %s is %s', (url, operation) => {
  expect(get(url)).toBe(operation);
});

// In the first row the two `cmd` values differ, and that is refused although each of them is
// accepted on its own. The other rows change one thing at a time: the host, the test, the attempt,
// the page, a form parameter or the command.
test.each([
  [`${player({ cmd: 'showQuestion' })}&cmd=finishTest`, 'the request does not go to zUdirav.'],
  ['https://elsewhere.test/ilias.php?ref_id=118', 'the request does not go to zUdirav.'],
  [player({ cmd: 'showQuestion', ref_id: '119' }), 'the request names another test.'],
  [player({ cmd: 'showQuestion', active_id: '8' }), 'the request names another attempt.'],
  [addressOf('ilobjtestgui', { cmd: 'participants' }), 'the request goes to another page than the player.'],
  [player({ cmd: 'showQuestion', rtoken: token }), 'a GET of the player carries a form token.'],
  [player({ cmd: 'showQuestion', fallbackCmd: 'x' }), 'a GET of the player carries a form token.'],
  [player({ cmd: 'discardSolution' }), 'the player command "discardSolution" is not one Tovilo makes.'],
])('%s is never asked for', (url, why) => {
  expect(() => get(url)).toThrow(`Exam player: ${why}`);
});

/**
 * The link carries the attempt's own `active_id`; the refused saves further down differ from it in
 * the command, the attempt, the test, the token or the host.
 */
const link = ['test_player_navigation_url', player({ cmd: 'nextQuestion', active_id: '7' })] as const;
const save: [string, string] = ['cmd[submitSolution]', 'Save'];
const saveForm = form('submitIntermediateSolution');

// The pressed button decides between operations that share an address: `confirmFinish` and
// `backFromFinishing` go to the same form, yet one ends the attempt and the other returns to it.
// The button's value may be empty, since its name carries the command.
test.each([
  ['start', form(), [['cmd[startPlayer]', 'Test starten']]],
  ['resume', form(), [['cmd[resumePlayer]', '']]],
  ['question-read', form('showQuestion'), [['cmd[showQuestion]', '']]],
  ['answer-save', saveForm, [['multiple_choice_result', '1'], link, save]],
  ['answer-save', saveForm, [[link[0], player({ cmd: 'outQuestionSummary' })], save]],
  ['finish-confirm', form('confirmFinish'), [['cmd[confirmFinish]', '']]],
  ['finish-cancel', form('confirmFinish'), [['cmd[backFromFinishing]', '']]],
] as [string, string, [string, string][]][])('a form that means %s', (operation, url, fields) => {
  expect(post(url, ...fields)).toBe(operation);
});

const offer = 'a save names a navigation link the player does not offer.';
// A save needs its button once, its own form and one navigation link. Pressing the same button
// twice counts as pressing none, and two links are refused even when they are equal.
test.each([
  [player({ cmd: 'post' }), [save], 'a POST goes to a player form with its request token only.'],
  [saveForm, [save, save, link], 'the POST presses no button Tovilo presses.'],
  [form('showQuestion'), [['cmd[finishTest]', '']], 'the POST presses no button Tovilo presses.'],
  [form('autosave'), [save, link], 'the POST of cmd[submitSolution] goes to another form.'],
  [saveForm, [save], 'a save names exactly one navigation link.'],
  [saveForm, [save, link, link], 'a save names exactly one navigation link.'],
  [saveForm, [save, [link[0], player({ cmd: 'startTest' })]], offer],
  [saveForm, [save, [link[0], player({ cmd: 'showQuestion', active_id: '8' })]], offer],
  [saveForm, [save, [link[0], player({ cmd: 'showQuestion', ref_id: '9' })]], offer],
  [saveForm, [save, [link[0], player({ cmd: 'showQuestion', rtoken: token })]], offer],
  [saveForm, [save, [link[0], 'https://elsewhere.test/']], offer],
] as [string, [string, string][], string][])('the form %s with %j is never posted', (url, fields, why) => {
  expect(() => post(url, ...fields)).toThrow(`Exam player: ${why}`);
});

// %5B and %5D are the encoded brackets of `cmd[...]`. The command comes from the field's name, so
// the label "Ja" plays no part, and two different buttons give undefined instead of the first one.
test('only one button at a time is pressed', () => {
  expect(pressedCommand('a=1&cmd%5BconfirmFinish%5D=Ja')).toBe('confirmFinish');
  expect(pressedCommand('cmd%5Ba%5D=1&cmd%5Bb%5D=1')).toBeUndefined();
  expect(pressedCommand('')).toBeUndefined();
});

// The same command means "finished" for test 118 but "away" for test 9, so the test's number has
// to be compared before the command is believed.
test.each([
  [player({ cmd: 'showQuestion' }), { kind: 'player', cmd: 'showQuestion' }],
  [player({ cmd: 'afterTestPassFinished' }), { kind: 'finished' }],
  [player({ cmd: 'afterTestPassFinished', ref_id: '9' }), { kind: 'away' }],
  [player({ cmd: 'outObligationsOnlySummary' }), { kind: 'unsupported-finish' }],
  [addressOf('ilTestSubmissionReviewGUI', { cmd: 'show' }), { kind: 'unsupported-finish' }],
  [addressOf('ilObjTestGUI', {}), { kind: 'overview' }],
  [addressOf('ilObjTestGUI', { cmd: 'redirectToInfoScreen' }), { kind: 'overview' }],
  [addressOf('ilObjTestGUI', { cmd: 'participants' }), { kind: 'other' }],
  [addressOf('ilTestEvaluationGUI', { cmd: 'x' }), { kind: 'results' }],
  [`${origin}/error.php`, { kind: 'away' }],
  [`${origin}/ilias.php?ref_id=1&cmdClass=ilrepositorygui`, { kind: 'away' }],
])('being sent on to %s means %j', (url, kind) => {
  expect(hopKindOf(url, `${origin}/`, '118')).toEqual(kind);
});

// A relative address is resolved against the origin, and a `ref_id` that is repeated with the same
// value still counts. One that is not a number gives no route at all, and neither does the
// `goto.php` address.
test('an address is read from the place of the page that names it', () => {
  expect(routeOf('ilias.php?ref_id=118&cmd=infoScreen&cmdClass=ilobjtestgui&ref_id=118', origin)).toMatchObject({
    cmd: 'infoScreen',
    refId: '118',
    activeId: undefined,
  });
  expect(routeOf('ilias.php?ref_id=a1', origin)).toBeUndefined();
  expect(routeOf('goto.php?target=tst_118', origin)).toBeUndefined();
});
