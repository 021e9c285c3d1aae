/*
 * Runs the practice and correction requests against the development servers. What the app would
 * keep on disk lives in the two variables details and listing, and startApp builds sessions,
 * services and listeners anew around them, so calling it twice in one test acts as a restart.
 * Before each test they are emptied, injected faults are cleared and the exam gets its settings
 * back. The tests look at servers.arrivals to tell whether an answer came from what is kept or
 * from the platform, and at the log and the progress to see how much a preparation read.
 */
import type { IpcMainInvokeEvent } from 'electron';
import { beforeEach, expect, test } from 'vitest';
import type { IpcResult, RequestName } from '../../bridge';
import type { PracticeProgress, PracticeRecord } from '../../bridge/practice';
import { signedInClient } from '../../dev/servers/client';
import { serversForTests } from '../../dev/servers/forTests';
import { redirect } from '../../dev/servers/html';
import type { Question, TestSettings } from '../../dev/servers/life/exams';
import { addFinishedExam } from '../../dev/servers/life/finishedExam';
import { getAccountId, knownAccountId } from '../ecampus/account/accountId';
import { getExam } from '../ecampus/exams/exams';
import type { KeptExams } from '../ecampus/exams/knownExams';
import { ExamDetailsCache, type ExamDetailsDocument } from '../services/exams/examDetailsCache';
import { ExamReadings } from '../services/exams/examReadings';
import { PracticeService } from '../services/practice/practiceService';
import type { WorkspaceData } from '../services/workspace/workspaceData';
import { clientOf, SessionManager } from '../session';
import { practiceAnswers } from './practice';
import { reviewAnswers } from './review';
import { RequestWrappers } from './wrappers';

const servers = await serversForTests();
const { exams, people, repository } = servers.world;
const refId =
  repository.inside(repository.titled('Prüfungen FISI 25-A').refId).find(({ title }) => title.includes('LF09'))
    ?.refId ?? '';
/**
 * A copy made before any test changes the exam; beforeEach writes it back.
 */
const settings = { ...exams.test(refId) };

/** What is kept on the computer between two starts of the app. */
let details: ExamDetailsDocument | undefined;
let listing: KeptExams | undefined;
beforeEach(() => {
  servers.faults.clear();
  // 'pages' is named because a test sets answers to 'none', and assigning settings would not undo
  // that if they lack the key. As settings come later, a value of their own wins.
  Object.assign(exams.test(refId), { answers: 'pages', ...settings });
  [details, listing] = [undefined, undefined];
});

/** The practice's requests after a start of the app, with a person signed in. */
async function startApp() {
  const sessions = new SessionManager({ onChange: () => undefined, accountOf: knownAccountId });
  const wrappers = new RequestWrappers({
    sessions,
    isAppUrl: () => true,
    readAccount: getAccountId,
    log: () => undefined,
  });
  // The listing is read from and written to the module variable, so it outlives this start of the
  // app. The assignment inside Boolean both stores the value and reports that something is kept.
  const readings = new ExamReadings({
    memory: { get: () => Promise.resolve(listing), set: (_, kept) => Promise.resolve(Boolean((listing = kept))) },
    workspace: { isCurrent: () => false } as unknown as WorkspaceData,
  });
  const log: string[] = [];
  const keeper = new ExamDetailsCache({
    read: () => Promise.resolve(details),
    // When the change returns undefined, the present document stays; the result is false only
    // while there is no document at all.
    update: (change) => Promise.resolve(Boolean((details = change(details) ?? details))),
  });
  const practice = new PracticeService({ readings, details: keeper, log: (line) => log.push(line) });
  const answers = {
    ...practiceAnswers(wrappers, practice),
    ...reviewAnswers(wrappers, { readings, details: keeper }),
  };
  const progress: (PracticeProgress & { readonly operationId: string })[] = [];
  // Stands in for the window: each progress message is collected in order and its channel name
  // dropped.
  const sender = {
    isDestroyed: () => false,
    send: (_: string, each: (typeof progress)[number]) => progress.push(each),
  };
  const event = { senderFrame: { url: 'file:///app' }, sender } as unknown as IpcMainInvokeEvent;
  const ask = (name: keyof typeof answers & RequestName, ...args: unknown[]): Promise<IpcResult<unknown>> =>
    answers[name].listener(name)(event, ...args);
  const open = async (exam = refId) => (await ask('openPractice', exam)) as { readonly data: PracticeRecord };
  await sessions.signIn((signal) => signedInClient(servers, 'azeidler', { signal }));
  // Asked for now so that its requests are over before the arrivals are emptied. The emptying has
  // to come last, or later checks would count the sign-in too.
  await getAccountId(clientOf(sessions.lease()));
  servers.arrivals.length = 0;
  return { ask, open, log, progress, readings, sessions };
}

/**
 * as const keeps this a tuple, which TypeScript needs to spread it into ask with its fixed first
 * parameter.
 */
const prepare = (operation: string) => ['preparePractice', refId, operation] as const;

test('an exam is prepared once, and then practised without the platform, also after a restart', async () => {
  const { ask, open, log, progress } = await startApp();
  expect(await ask('getPracticeInfo', refId)).toEqual({ ok: true, data: { kind: 'prepare' } });
  expect(await ask('openPractice', refId)).toMatchObject({ code: 'not-found', reason: 'practice-unprepared' });
  // Neither asking nor the refused opening sent a request to the platform.
  expect(servers.arrivals).toEqual([]);

  // The parts add up to the five questions: 2 usable, 2 of an unsupported type, 0 without a
  // solution and 1 with unsafe content.
  const summary = { questionCount: 5, usable: 2, unsupportedType: 2, noSolution: 0, unsafeContent: 1 };
  const ready = { ok: true, data: { kind: 'ready', summary: { ...summary, originalDurationSeconds: 3600 } } };
  expect(await ask(...prepare('one'))).toEqual(ready);
  expect(progress.map(({ phase, done, total }) => `${phase} ${done}/${total}`)).toEqual([
    'table 0/0',
    ...[0, 1, 2, 3, 4, 5].map((done) => `questions ${done}/5`),
  ]);
  // Six reads fit one table of results and five answer pages.
  expect(log).toEqual(['prepared questions=5 supported=2 reads=6']);
  const { data } = await open();
  // Three questions appear as unsupported, although the summary counts two: the one with unsafe
  // content is listed that way as well.
  expect(data.questions.map(({ kind, originalPosition }) => `${originalPosition} ${kind}`)).toEqual([
    '1 single-choice',
    '2 unsupported',
    '3 matching',
    '4 unsupported',
    '5 unsupported',
  ]);
  expect((await open()).data).toEqual(data);
  // None of the platform's numbers.
  expect(JSON.stringify(data)).not.toMatch(/"[\d:]{4,}"/);

  // Nobody has read the exams yet; those that are kept can be practised.
  const again = await startApp();
  expect(await again.ask('getPracticeInfo', refId)).toEqual(ready);
  const reopened = (await again.open()).data;
  expect(reopened.questions).toHaveLength(5);
  // Two openings within one start gave equal records, id included; after a restart the content is
  // kept but the id is new.
  expect(reopened.id).not.toBe(data.id);
  expect(servers.arrivals).toEqual([]);
});

test('whoever stops is answered at once; the page under way is kept, and the next preparation goes on from there', async () => {
  const { ask, log, progress } = await startApp();
  await ask('getPracticeInfo', refId);
  // Holds the second answer page, so the table and the page of 70211 have been read when the
  // cancelling begins.
  const held = servers.faults.hold('evaluation=70212');
  const [first, second] = [ask(...prepare('one')), ask(...prepare('two'))];
  await held.arrived;
  // An id that belongs to no preparation is answered like any other and stops nothing.
  expect(await ask('cancelPracticePreparation', 'nobody')).toEqual({ ok: true, data: null });
  // Cancelling 'two' ends 'one' as well, and both are answered while the page is still held, since
  // its release comes only further down.
  expect(await ask('cancelPracticePreparation', 'two')).toEqual({ ok: true, data: null });
  expect(await Promise.all([first, second])).toMatchObject([{ code: 'cancelled' }, { code: 'cancelled' }]);
  expect(new Set(progress.map(({ operationId }) => operationId))).toEqual(new Set(['one', 'two']));

  // Set before the first page is released, so that the third preparation cannot get past 70213
  // unnoticed.
  const next = servers.faults.hold('evaluation=70213');
  const third = ask(...prepare('three'));
  held.release();
  await next.arrived;
  next.release();
  expect(await third).toMatchObject({ data: { kind: 'ready' } });
  // Two lines for three requests: the first two shared one preparation. Its three reads are the
  // table, 70211 and the page that was under way.
  expect(log).toEqual(['preparation cancelled reads=3', expect.stringMatching(/^prepared/)]);
});

test('a failed page ends the preparation; what was read before it stays', async () => {
  const { ask, log } = await startApp();
  servers.faults.status('evaluation=70213', 503, 9);
  expect(await ask(...prepare('one'))).toMatchObject({ code: 'ecampus-unavailable' });
  // The table, 70211 and 70212 make three reads; the failed page is not counted. Two of the five
  // questions are kept, hence 3 missing below.
  expect(log).toEqual(['preparation failed category=ecampus-unavailable reads=3']);
  expect(await ask('getPracticeInfo', refId)).toMatchObject({ data: { questionCount: 5, missing: 3 } });
});

test('answers that the platform no longer shows can still be practised', async () => {
  const { ask, readings, sessions } = await startApp();
  await ask(...prepare('one'));
  // From here on the platform shows no answers, so the two usable questions can only come from
  // what was kept.
  exams.test(refId).answers = 'none';
  await readings.readExams(sessions.lease());
  expect(await ask('getPracticeInfo', refId)).toMatchObject({ data: { kind: 'ready', summary: { usable: 2 } } });
});

test('what an earlier version has kept is read again, or left out where zUdirav no longer shows it', async () => {
  const { ask, progress, readings, sessions } = await startApp();
  await ask(...prepare('one'));
  // Removes two fields from the kept document to give it the older form. A field that stood last
  // leaves a comma behind: {"a":1,"isWhole":true} becomes {"a":1,}, and the next line turns that
  // into {"a":1}.
  const old = JSON.stringify(details).replace(/"(?:isWhole|exactRows)":(?:true|false),?/g, '');
  details = JSON.parse(old.replaceAll(',}', '}')) as ExamDetailsDocument;
  expect(await ask('getPracticeInfo', refId)).toMatchObject({ data: { kind: 'prepare', missing: 3 } });
  expect(await ask(...prepare('two'))).toMatchObject({ data: { kind: 'ready' } });
  // Only the three that count as missing are fetched again, not all five.
  expect(progress.at(-1)).toMatchObject({ done: 3, total: 3 });

  // old was made before the second preparation, so parsing it again brings back the document
  // without the two fields.
  details = JSON.parse(old.replaceAll(',}', '}')) as ExamDetailsDocument;
  exams.test(refId).answers = 'none';
  await readings.readExams(sessions.lease());
  // Alters the kept rows in place so that they promise no solution. With no answers shown either,
  // three questions end up under noSolution and nothing is left to practise.
  details.attempts[Object.keys(details.attempts)[0] ?? '']?.evaluation.rows.forEach((row) =>
    Object.assign(row, { hasSolution: false }),
  );
  expect(await ask(...prepare('three'))).toMatchObject({ data: { kind: 'none', summary: { noSolution: 3 } } });
});

test('after a correction, what is right is read anew', async () => {
  const { ask, open, readings, sessions } = await startApp();
  await ask(...prepare('one'));
  // The test world names a solution by the option's index, a practice record by its key. Finding
  // the index of the key makes the two comparable; -1 would mean that no option carries it.
  const right = async () => {
    const [question] = (await open()).data.questions;
    if (question?.kind !== 'single-choice') throw new Error('The first question is a single choice.');
    return question.view.options.findIndex(({ key }) => key === question.correctKey);
  };
  expect(await right()).toBe(2);
  // What Amira answered was right after all.
  const [answer = ''] =
    exams.participation(refId, people.named('azeidler')).attempts.at(-1)?.answers.get('70211') ?? [];
  // Registers the exam again under the same ref_id, with a new solution for 70211 and everything
  // else as before.
  exams.add(refId, {
    ...exams.test(refId),
    questions: settings.questions.map((each) => (each.id === '70211' ? { ...each, solution: [answer] } : each)),
  });
  await readings.readExams(sessions.lease(), { fresh: true });
  // The same answer as for an exam that was never prepared, so what was kept before the correction
  // no longer counts as ready.
  expect(await ask('getPracticeInfo', refId)).toEqual({ ok: true, data: { kind: 'prepare' } });
  expect(await ask(...prepare('two'))).toMatchObject({ data: { kind: 'ready' } });
  expect(await right()).toBe(Number(answer));
});

const options = ['A', 'B', 'C'];
const singleChoice = (id: string, solution: string): Question => ({
  id,
  kind: 'single',
  title: `Frage ${id}`,
  text: `Was ist richtig (${id})?`,
  options,
  solution: [solution],
  points: 1,
});

// Each row holds a name, the settings that decide what the platform shows, and the expected right
// option per question after the correction. In the last row a wrong answer does not tell which
// option is right, hence undefined for the first and third; the second and fourth were answered
// rightly, so the own answer is the solution.
test.each<readonly [string, Partial<TestSettings>, readonly (string | undefined)[]]>([
  ['the best solution', {}, ['2', '0', '1', '2']],
  ['marks at every option', { bestSolution: false, marksEveryOption: true }, ['2', '0', '1', '2']],
  ['only whether the own answer was right', { bestSolution: false }, [undefined, '0', undefined, '2']],
])(
  'after corrections that leave the points as they were, no right answer is called wrong: %s',
  async (_, shown, right) => {
    // Answered were 0, 0, 0 and 2. Against these solutions that gives 0 + 0 + 1 + 1 = 2 points,
    // and against the corrected ones 0 + 1 + 0 + 1 = 2, so the total does not betray that anything
    // changed.
    const questions = ['1', '2', '0', '2'].map((solution, at) => singleChoice(`9200${at}`, solution));
    const exam = addFinishedExam(servers.world, {
      title: 'Korrigiert',
      questions,
      mistakes: { '92000': ['0'], '92001': ['0'] },
      ...shown,
    });
    const { ask, open, readings, sessions } = await startApp();
    await readings.readExams(sessions.lease());
    await ask('preparePractice', exam, 'one');
    // Gives option indexes as strings, like the solutions above, and undefined for a question that
    // cannot be practised as a single choice.
    const rightIn = async () =>
      (await open(exam)).data.questions.map((question) =>
        question.kind === 'single-choice'
          ? String(question.view.options.findIndex(({ key }) => key === question.correctKey))
          : undefined,
      );

    // The first answer stays wrong; the second is right after all, and the third no longer.
    const corrected = ['2', '0', '1', '2'].map((solution, at) => singleChoice(`9200${at}`, solution));
    exams.add(exam, { ...exams.test(exam), questions: corrected });
    await readings.readExams(sessions.lease(), { fresh: true });
    const attempt = [exam, exams.participation(exam, people.named('azeidler')).activeId, 0];
    servers.arrivals.length = 0;
    expect(await ask('getExamCorrections', ...attempt)).toMatchObject({
      data: { evaluation: { rows: [0, 1, 0, 1].map((reachedPoints) => ({ reachedPoints })) } },
    });
    // The fourth question keeps its solution and its point, and its page is not fetched again.
    expect(servers.arrivals.filter(({ url }) => url.includes('92003'))).toEqual([]);

    servers.arrivals.length = 0;
    // The first request for corrections has already brought the kept answers up to date: practice
    // is right without a read, and a second request finds nothing more to report.
    expect(await rightIn()).toEqual(right);
    expect(await ask('getExamCorrections', ...attempt)).toEqual({ ok: true, data: null });
    expect(servers.arrivals).toEqual([]);
  },
);

test('while another attempt runs nothing is kept, so that the answers on screen stay as they are', async () => {
  const exam = addFinishedExam(servers.world, {
    title: 'Zweiter Versuch',
    questions: [singleChoice('93000', '1')],
    allowedAttempts: 2,
    ownTimeEach: true,
    scored: 'best',
  });
  // Begins the second attempt while the first is finished; index 0 in the requests below names the
  // finished one.
  exams.start(exam, people.named('azeidler'));
  const { ask, readings, sessions } = await startApp();
  await readings.readExams(sessions.lease());
  const attempt = [exam, exams.participation(exam, people.named('azeidler')).activeId, 0];
  expect(await ask('getExamEvaluation', ...attempt, false)).toMatchObject({ ok: true });
  expect(await ask('getQuestionSolution', ...attempt, '93000')).toMatchObject({ ok: true });
  // Evaluation and solution were both delivered just before, yet there is nothing kept that
  // corrections could be compared with.
  expect(await ask('getExamCorrections', ...attempt)).toEqual({ ok: true, data: null });
  // The world is shared by the tests of this file, and beforeEach does not take added exams away.
  repository.remove(exam);
});

// The answers are functions so that each request gets a Response of its own; a body can be read
// only once.
test.each([
  ['leads to the platform’s error page', () => redirect('/error.php')],
  ['breaks the platform’s script', () => new Response('', { status: 500 })],
])('an answer page that %s leaves out its question alone, until it can be read', async (_, answer) => {
  const { ask, readings, sessions } = await startApp();
  servers.faults.add('evaluation=70211', { kind: 'answer', answer }, 99);
  // The unreadable question moves from usable to unsafeContent: 1 and 2 where the undisturbed exam
  // has 2 and 1. With the two unsupported ones the sum stays five.
  const without = { data: { kind: 'ready', summary: { usable: 1, unsafeContent: 2 } } };
  expect(await ask(...prepare('one'))).toMatchObject(without);
  expect(await ask('getPracticeInfo', refId)).toMatchObject(without);

  servers.faults.clear();
  await readings.readExams(sessions.lease());
  const attempt = exams.participation(refId, people.named('azeidler'));
  // Looking for corrections fetches the page that failed before, and with its solution the usable
  // count goes back from 1 to 2.
  expect(await ask('getExamCorrections', refId, attempt.activeId, attempt.attempts.length - 1)).toMatchObject({
    data: { solutions: { '70211': {} } },
  });
  expect(await ask('getPracticeInfo', refId)).toMatchObject({ data: { kind: 'ready', summary: { usable: 2 } } });
});

test('a kept answer whose page fails once, while corrections are looked for, is practised all the same', async () => {
  const { ask, readings, sessions } = await startApp();
  await ask(...prepare('one'));
  await readings.readExams(sessions.lease());
  // Added after the preparation, so the answer is already kept when its page fails.
  servers.faults.add('evaluation=70211', { kind: 'answer', answer: () => redirect('/error.php') });
  const attempt = exams.participation(refId, people.named('azeidler'));
  servers.arrivals.length = 0;
  await ask('getExamCorrections', refId, attempt.activeId, attempt.attempts.length - 1);
  // Without this the next check would prove little, as the failing page might not have been asked
  // for at all.
  expect(servers.arrivals.some(({ url }) => url.includes('evaluation=70211'))).toBe(true);
  expect(await ask('getPracticeInfo', refId)).toMatchObject({ data: { kind: 'ready', summary: { usable: 2 } } });
});

test('without the table of results no answer page is to blame', async () => {
  const { ask, readings, sessions } = await startApp();
  // Breaks the first preparation off at the third question, so that the second one still has
  // something to read.
  servers.faults.status('evaluation=70213', 503, 9);
  await ask(...prepare('one'));
  servers.faults.clear();
  await readings.readExams(sessions.lease());
  servers.faults.add('outUserPassDetails', { kind: 'answer', answer: () => redirect('/error.php') });
  expect(await ask(...prepare('two'))).toMatchObject({ ok: false, code: 'unknown' });
  // Both usable questions are there: the failure of the table was not put down to any single
  // question as unreadable content.
  expect(await ask(...prepare('three'))).toMatchObject({ data: { kind: 'ready', summary: { usable: 2 } } });
});

test('where no answer page can be read, the preparation fails, and the next one tries again', async () => {
  const { ask } = await startApp();
  // Matches the command that answer pages share instead of the number of one question, so none of
  // them can be read.
  servers.faults.add('outCorrectSolution', { kind: 'answer', answer: () => redirect('/error.php') }, 99);
  expect(await ask(...prepare('one'))).toMatchObject({ ok: false, code: 'unknown' });
  servers.faults.clear();
  // The failed run left no question marked as unreadable, otherwise fewer than two would be usable
  // here.
  expect(await ask(...prepare('two'))).toMatchObject({ data: { kind: 'ready', summary: { usable: 2 } } });
});

test('an exam whose points never add up is prepared once, not for each listing', async () => {
  const { ask, readings, sessions } = await startApp();
  // Reads the listing and then overwrites the points of the known attempts in place. With 99
  // points listed, the sum of the rows cannot match.
  const list = async () => {
    await readings.readExams(sessions.lease());
    const exam = getExam(clientOf(sessions.lease()), refId);
    for (const attempt of exam?.result?.attempts ?? []) Object.assign(attempt, { points: 99 });
  };
  await list();
  await ask(...prepare('one'));
  await list();
  // After the second listing the mismatch is still there, but the exam stays ready instead of
  // asking for another preparation.
  expect(await ask('getPracticeInfo', refId)).toMatchObject({ data: { kind: 'ready' } });
});

test('what is no exam, or cannot be practised, is refused', async () => {
  const { ask, readings, sessions } = await startApp();
  expect(await ask('getPracticeInfo', '1234567890123')).toMatchObject({ code: 'invalid-input' });
  expect(await ask('preparePractice', refId, 'no id!')).toMatchObject({ code: 'invalid-input' });
  await readings.readExams(sessions.lease());
  // Asking about something that is no exam is a success with the kind unavailable; opening or
  // preparing it is refused with a reason.
  expect(await ask('getPracticeInfo', '1')).toEqual({ ok: true, data: { kind: 'unavailable' } });
  expect(await ask('openPractice', '1')).toMatchObject({ reason: 'practice-unavailable' });
  expect(await ask('preparePractice', '1', 'one')).toMatchObject({ reason: 'practice-unavailable' });
});
