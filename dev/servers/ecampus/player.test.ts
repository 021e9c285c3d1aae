/*
 * Takes tests over HTTP as one signed-in person, and checks the commands met on the redirects, the
 * page at the end and the attempts stored in the world. ask leaves its last page in shown, and
 * addressWith, press and save read their addresses from there, so each step depends on the page
 * before it. take adds a new test and points refId at it. The world, the sign-in and the person's
 * habits last through the whole run.
 */
import axios, { type AxiosResponse } from 'axios';
import { beforeEach, expect, test } from 'vitest';
import { serversForTests } from '../forTests';
import type { Exams, Question, TestSettings } from '../life/exams';

const servers = await serversForTests();
const { controls, exams, people, repository, signIns } = servers.world;
const person = people.named('azeidler');
const cookie = `PHPSESSID=${signIns.start(person)}`;

/**
 * The ids match the places in the test, so sequence=2 in an address means the question with id 2.
 */
const questions = ['1', '2', '3'].map((id): Question => ({
  id,
  kind: 'single',
  title: id,
  text: id,
  options: ['a', 'b'],
  solution: ['1'],
  points: 1,
}));
let refId: string;
let shown: AxiosResponse<string>;

/**
 * Each call adds another test and moves refId to it, so a test that needs settings of its own
 * calls this again after beforeEach.
 */
function take(settings: Partial<TestSettings> = {}): void {
  const folder = repository.titled('Prüfungen FISI 25-A');
  refId = repository.add({ kind: 'tst', title: 'Kurztest' }, folder.refId).refId;
  exams.add(refId, { questions, ...settings });
}
/**
 * Looks the attempt up on each call, so it gives undefined as soon as the attempt is over.
 */
const running = (): ReturnType<Exams['running']> => exams.running(refId, person);
const attempts = (): number => exams.participation(refId, person).attempts.length;

/** Asks and follows the redirects one by one; gives the commands on the way. */
async function ask(address: string, fields?: Readonly<Record<string, string>>): Promise<readonly string[]> {
  const way: string[] = [];
  // Without fields this is undefined, and the request becomes a GET.
  const post = fields && new URLSearchParams(fields);
  let url = new URL(address, 'https://zudirav.test').href;
  // Only the first request carries the form; the redirects after it are followed with GET.
  for (let data = post; ; data = undefined) {
    // With no redirects followed and every status accepted, axios hands back a 302 instead of
    // following it or throwing.
    const options = { headers: { Cookie: cookie }, maxRedirects: 0, validateStatus: () => true, responseType: 'text' };
    const method = data ? 'POST' : 'GET';
    shown = await axios<string>({ ...options, responseType: 'text', url, method, data });
    // A page that comes without a redirect gives an empty way, which is why some steps below
    // expect [].
    if (shown.status !== 302) return way;
    url = new URL(String(shown.headers['location']), url).href;
    const { pathname, searchParams } = new URL(url);
    // The error page has no command, so it gets a name here. An address without cmd is named by
    // its class, as with iltestevaluationgui.
    way.push(pathname === '/error.php' ? 'error' : (searchParams.get('cmd') ?? searchParams.get('cmdClass') ?? ''));
  }
}

const unescaped = (text: string): string => text.replaceAll('&amp;', '&');
/** The address of a link or form on the page that is shown, by a part of it. */
function addressWith(part: string): string {
  // The attributes hold &amp; for &, so without unescaping a part such as "sequence=1&" would not
  // be found.
  const found = [...shown.data.matchAll(/(?:href|action)="([^"]*)"/g)].map(([, address = '']) => unescaped(address));
  // The first match on the page wins, so the part has to be specific enough.
  const address = found.find((each) => each.includes(part));
  if (!address) throw new Error(`The page has no address with ${part}.`);
  return address;
}
const info = (): Promise<readonly string[]> =>
  ask(controls.address(['ilRepositoryGUI', 'ilObjTestGUI'], { ref_id: refId, cmd: 'infoScreen' }));
/**
 * The player reads the button from the field's name; the value x is not looked at.
 */
const press = (part: string, button: string, more = {}): Promise<readonly string[]> =>
  ask(addressWith(part), { [`cmd[${button}]`]: 'x', ...more });
/**
 * The form with the lock stands on the info page, so that has to be opened first.
 */
async function begin(): Promise<readonly string[]> {
  await info();
  return press('lock=', 'startPlayer');
}

/**
 * Goes up by one with each save that names no timestamp, because the player takes two equal ones
 * in a row for the same form sent twice. The habits outlive a single test, so the counter does
 * too.
 */
let time = 1_800_000_000;
/** Saves a choice on the way to where a link of the page leads. */
const save = (choice: string, command: string, timestamp = String((time += 1))): Promise<readonly string[]> =>
  press('fallbackCmd=submitIntermediateSolution', 'submitSolution', {
    multiple_choice_result: choice,
    formtimestamp: timestamp,
    test_player_navigation_url: addressWith(`cmd=${command}`),
  });

beforeEach(() => take());

test('an attempt from its start to its results, and what every step stores', async () => {
  // With two attempts the first is handed in at once, while the second, being the last, gets a
  // page that asks for confirmation.
  take({ allowedAttempts: 2 });
  expect(await begin()).toEqual(['initTest', 'startTest', 'showQuestion']);
  expect(await save('1', 'nextQuestion')).toEqual(['nextQuestion', 'showQuestion']);
  expect(shown.data).toContain('Frage 2 von 3');
  expect(running()?.answers.get('1')).toEqual(['1']);
  // The same form once more: nothing is stored, and the question stays.
  expect(await save('0', 'nextQuestion', String(time))).toEqual(['showQuestion']);
  expect(running()?.answers.has('2')).toBe(false);
  expect(await ask(addressWith('sequence=1&'))).toEqual([]);
  expect(shown.data).toMatch(/"isAnswered":true,"isAnswerChanged":false/);
  // The empty choice removes the answer stored before, and the form then leads on to finishTest.
  expect(await save('', 'finishTest')).toEqual(['finishTest', 'afterTestPassFinished', 'iltestevaluationgui']);
  expect(running()).toBeUndefined();
  expect(shown.data).toContain('0 von 3');

  expect(await begin()).toEqual(['initTest', 'startTest', 'showQuestion']);
  expect(await ask(addressWith('cmd=finishTest'))).toEqual([]);
  expect(await press('fallbackCmd=confirmFinish', 'backFromFinishing')).toEqual(['showQuestion']);
  await ask(addressWith('cmd=finishTest'));
  // Kept because the pages that follow no longer hold this form, which is sent twice below.
  const confirm = addressWith('fallbackCmd=confirmFinish');
  expect(await ask(confirm, { 'cmd[confirmFinish]': 'x' })).toEqual(['afterTestPassFinished', 'iltestevaluationgui']);
  expect(await ask(confirm, { 'cmd[confirmFinish]': 'x' })).toEqual(['redirectToInfoScreen']);
  expect(shown.data).toContain('maximale Anzahl von Testdurchläufen');
});

test('a lock begins one attempt only, and the page that says so repeats it', async () => {
  await info();
  const start = addressWith('lock=');
  await ask(start, { 'cmd[startPlayer]': 'x' });
  // Ends the attempt directly in the world, so that only the used lock can keep the second press
  // from beginning another.
  exams.finish(refId, person);
  expect(await ask(start, { 'cmd[startPlayer]': 'x' })).toEqual(['redirectToInfoScreen']);
  expect(attempts()).toBe(1);
  expect(new URL(addressWith('lock='), 'https://zudirav.test').searchParams.get('lock')).toBe(
    new URL(start, 'https://zudirav.test').searchParams.get('lock'),
  );
});

test('a page whose attempt is over works on the next one', async () => {
  await begin();
  const [question, finish] = [addressWith('cmd=showQuestion'), addressWith('cmd=finishTest')];
  const old = shown;
  await ask(finish);
  // No attempt runs any more, so finishing leads to the results again and begins nothing.
  expect(await ask(finish)).toEqual(['afterTestPassFinished', 'iltestevaluationgui']);
  expect(attempts()).toBe(1);
  // Showing a question does begin the next attempt, but that one counts as unseen and the page
  // fails.
  expect(await ask(question)).toEqual(['error']);
  expect(attempts()).toBe(2);
  exams.finish(refId, person);
  // Brings the old page back, so that save sends its form. The answer lands in a third attempt,
  // begun by storing it, before the redirect fails.
  shown = old;
  expect(await save('1', 'showQuestion')).toEqual(['showQuestion', 'error']);
  expect(running()?.answers.get('1')).toEqual(['1']);
  await info();
  // Resuming marks the attempt as seen; from then on its questions can be shown.
  expect(await press('lock=', 'resumePlayer')).toEqual(['showQuestion']);
  expect(await ask(finish)).toContain('afterTestPassFinished');
  expect(running()).toBeUndefined();
});

test('when the time is up nothing goes on but what the page sends by itself', async () => {
  take({ workingMinutes: 60, allowedAttempts: 2 });
  const start = new Date(Date.now() - 50_000);
  exams.start(refId, person, start);
  await info();
  await press('lock=', 'resumePlayer');
  expect(shown.data).toMatch(/test_time_min = 60,\s+test_time_sec = 0/);
  // This address stands in the page's script, not in an href or action, so addressWith can't find
  // it.
  const [page, onSave] = [shown, unescaped(/saveOnTimeReachedUrl":"([^"]+)/.exec(shown.data)?.[1] ?? '')];
  // Half a minute is less than the 50 seconds since the start, so the time is up without waiting.
  exams.test(refId).workingMinutes = 0.5;
  for (const command of ['showQuestion', 'nextQuestion', 'finishTest']) {
    shown = page;
    expect(await ask(addressWith(`cmd=${command}`))).toEqual(['redirectToInfoScreen']);
  }
  shown = page;
  expect(await save('1', 'nextQuestion')).toEqual(['redirectToInfoScreen']);
  expect(running()?.answers.size).toBe(0);
  // The autosave is answered before the player checks whether the test can still be taken, so this
  // answer is stored where the one above was not.
  expect(await ask(onSave, { multiple_choice_result: '1' })).toEqual(['redirectAfterAutosave']);
  expect(shown.data).toContain('maximale Bearbeitungszeit');
  expect(running()).toBeUndefined();
  expect(exams.participation(refId, person).attempts[0]?.answers.get('1')).toEqual(['1']);
});

test('what can stand between the last question and the end', async () => {
  const [first, ...others] = questions as [Question, ...Question[]];
  // Each pair holds the settings and the command that finishTest leads to instead of the end.
  const ways: readonly [Partial<TestSettings>, readonly string[]][] = [
    [{ questions: [{ ...first, obligatory: true }, ...others] }, ['outQuestionSummaryWithObligationsInfo']],
    [{ questions: [{ ...first, obligatory: true }], list: 'none' }, ['outObligationsOnlySummary']],
    [{ submissionReview: true }, ['show']],
  ];
  for (const [settings, way] of ways) {
    take(settings);
    await begin();
    expect(await ask(addressWith('cmd=finishTest'))).toEqual(way);
    expect(running()).toBeDefined();
  }
  // Works on the page left by the last round, the review; reviewed=1 keeps finishTest from leading
  // there again.
  expect(await ask(addressWith('reviewed=1'))).toEqual(['afterTestPassFinished', 'iltestevaluationgui']);

  take({ list: 'before-end' });
  await begin();
  expect(shown.data).not.toContain('cmd=finishTest');
  await ask(addressWith('cmd=outQuestionSummary'));
  await press('fallbackCmd=showQuestion', 'finishTest');
  expect(running()).toBeUndefined();
  take({ list: 'first' });
  expect(await begin()).toEqual(['initTest', 'startTest', 'outQuestionSummary']);
  expect(await press('fallbackCmd=showQuestion', 'showQuestion')).toEqual([]);
  expect(shown.data).toContain('Frage 1 von 3');
});

test('after the period for which a test is open, each of its pages leads to the top of the repository', async () => {
  await begin();
  // Closes the test one second before the world's own time, while a question is still on the page.
  exams.test(refId).access = { from: new Date(0), until: new Date(exams.now().getTime() - 1000) };
  const finish = addressWith('cmd=finishTest');
  // The order matters: save needs the question page in shown and replaces it, so the finish
  // address is read beforehand.
  const ways = [await save('1', 'nextQuestion'), await ask(finish), await info()];
  expect(ways).toEqual([['ilrepositorygui'], ['ilrepositorygui'], ['ilrepositorygui']]);
  expect(running()?.answers.size).toBe(0);
});

test('an earlier answer is shown again where its box was ticked, and is no answer yet', async () => {
  take({ earlierAnswers: true });
  exams.start(refId, person).answers.set('1', ['1']);
  exams.finish(refId, person);
  await info();
  // The ticked box is remembered for the person, so the info page below shows it ticked again.
  await press('lock=', 'startPlayer', { chb_use_previous_answers: '1' });
  expect(shown.data).toMatch(/value="1"\s+checked="checked"/);
  expect(shown.data).toContain('"isAnswered":false,"isAnswerChanged":false');
  await info();
  expect(shown.data).toMatch(/name="chb_use_previous_answers"\s+value="1"\s+checked="checked"/);
  // Sent without the box, which turns the wish off again: the earlier answer is no longer ticked.
  await press('lock=', 'resumePlayer');
  expect(shown.data).not.toContain('checked="checked"');
});
