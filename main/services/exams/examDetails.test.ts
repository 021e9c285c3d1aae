import { beforeEach, expect, test } from 'vitest';
import type { ExamAttemptKey } from '../../../bridge/review';
import { signedInClient } from '../../../dev/servers/client';
import { serversForTests } from '../../../dev/servers/forTests';
import { redirect } from '../../../dev/servers/html';
import type { Question } from '../../../dev/servers/life/exams';
import { ExamDetailsCache, type ExamDetailsDocument } from './examDetailsCache';
import type { IliasClient } from '../../ecampus/client';
import { getExam, getExams } from '../../ecampus/exams/exams';
import {
  getExamEvaluationTable,
  getKnownExamDetails,
  getQuestionSolution,
  getStoredQuestionSolutions,
} from '../../ecampus/review/examDetails';

const servers = await serversForTests();
const { exams, people, repository } = servers.world;
const amira = people.named('azeidler');
const examCalled = (name: string): string =>
  repository.inside(repository.titled('Prüfungen FISI 25-A').refId).find(({ title }) => title.includes(name))?.refId ??
  '';
const passed = examCalled('LF09');
const attemptAt = (refId: string, pass: number): ExamAttemptKey => ({
  refId,
  activeId: exams.participation(refId, amira).activeId,
  pass,
});

const { questions } = exams.test(passed);

let client: IliasClient;
let stored: ExamDetailsDocument | undefined;
let keeper: ExamDetailsCache;

/** Signs in and lists the exams; what follows counts from there. */
async function signIn(): Promise<void> {
  client = await signedInClient(servers);
  await getExams(client, { keeper: { get: () => Promise.resolve(undefined), set: () => Promise.resolve(true) } });
  servers.arrivals.length = 0;
}

beforeEach(async () => {
  servers.faults.clear();
  Object.assign(exams.test(passed), { answers: 'pages', answersOnly: false, questions });
  stored = undefined;
  keeper = new ExamDetailsCache({
    read: () => Promise.resolve(stored),
    update: (change) => {
      const value = change(stored);
      stored = value ?? stored;
      return Promise.resolve(value !== undefined);
    },
  });
  await signIn();
});

test('each question of an attempt, and nothing more asked of the platform after a restart', async () => {
  const attempt = attemptAt(passed, 0);
  const evaluation = await getExamEvaluationTable(client, attempt, { keeper });
  expect(evaluation.rows.map(({ reachedPoints, hasSolution }) => [reachedPoints, hasSolution])).toEqual([
    [0, true],
    [3, true],
    [0, true],
    [0, true],
    [0, true],
  ]);
  const solutions = [];
  for (const { questionId } of evaluation.rows)
    solutions.push(await getQuestionSolution(client, attempt, questionId, { keeper }));
  expect(solutions).toMatchObject([
    { type: 'single_choice', bestSolution: [false, false, true, false], reachedPoints: 0, maxPoints: 2 },
    { type: 'multiple_choice', exactRows: true, questionImages: [{ src: './data/zuz50/mobs/switch.png' }] },
    { type: 'matching', exactRows: true, pairs: [{ verdict: 'wrong' }, { verdict: 'wrong' }, { verdict: 'wrong' }] },
    { type: 'other', typeName: 'OrderingQuestion' },
    { type: 'cloze', gaps: [{ value: '14', verdict: 'wrong' }, {}, {}] },
  ]);
  expect(servers.arrivals).toHaveLength(6);
  expect(JSON.stringify([evaluation, stored])).not.toMatch(/ilias\.php|solutionHtml|ilc_/);

  await signIn();
  expect(await getExamEvaluationTable(client, attempt, { keeper })).toEqual(evaluation);
  expect(await getQuestionSolution(client, attempt, '70211', { keeper })).toEqual(solutions[0]);
  expect(Object.keys((await getKnownExamDetails(client, attempt, { keeper }))?.solutions ?? {})).toHaveLength(5);
  expect(servers.arrivals).toEqual([]);

  const keptAfterRefresh = async (): Promise<number> => {
    await getExamEvaluationTable(client, attempt, { keeper, refresh: true });
    return Object.keys((await keeper.get(attempt))?.solutions ?? {}).length;
  };
  exams.test(passed).answers = 'none';
  expect(await keptAfterRefresh()).toBe(5);
  exams.test(passed).answers = 'pages';
  expect(await keptAfterRefresh()).toBe(0);
});

/** A trainer finds that the first question was judged wrongly. */
function correctFirst(wasRight: boolean): void {
  const answer = exams.participation(passed, amira).attempts[1]?.answers.get('70211') ?? [];
  const corrected = { ...questions[0], solution: wasRight ? ['3'] : answer } as Question;
  Object.assign(exams.test(passed), { questions: [corrected, ...questions.slice(1)] });
}

test('an evaluation that a trainer has corrected is read anew, once for each listing', async () => {
  const attempt = attemptAt(passed, 1);
  const pointsOf = async (): Promise<readonly number[]> =>
    (await getExamEvaluationTable(client, attempt, { keeper })).rows.map(({ reachedPoints }) => reachedPoints);
  const before = await pointsOf();
  await getQuestionSolution(client, attempt, '70211', { keeper });
  const isRight = before[0] === 2;
  correctFirst(isRight);
  await signIn();
  const after = await pointsOf();
  expect(after).toEqual([isRight ? 0 : 2, ...before.slice(1)]);
  expect(await keeper.get(attempt)).toMatchObject({ solutions: {} });
  await pointsOf();
  expect(servers.arrivals).toHaveLength(1);
});

test('an answer that was judged before a correction is not kept beside new points, also where the total stays', async () => {
  const attempt = attemptAt(passed, 1);
  const { rows } = await getExamEvaluationTable(client, attempt, { keeper });
  await getQuestionSolution(client, attempt, '70211', { keeper });
  correctFirst(rows[0]?.reachedPoints === 2);
  await signIn();
  const points = rows.reduce((sum, { reachedPoints }) => sum + reachedPoints, 0);
  Object.assign(getExam(client, passed)?.result?.attempts[1] ?? {}, { points });
  expect((await getExamEvaluationTable(client, attempt, { keeper })).rows).toEqual(rows);
  await getQuestionSolution(client, attempt, '70212', { keeper });
  expect(Object.keys(await getStoredQuestionSolutions(client, attempt, { keeper }))).toEqual(['70212']);
  expect(await getQuestionSolution(client, attempt, '70211', { keeper })).not.toMatchObject({
    reachedPoints: rows[0]?.reachedPoints,
  });
});

test('where the points never add up, kept answers stay, also while the platform does not answer', async () => {
  const attempt = attemptAt(passed, 1);
  const kept = await getExamEvaluationTable(client, attempt, { keeper });
  await getQuestionSolution(client, attempt, '70211', { keeper });
  for (const status of [200, 503]) {
    await signIn();
    Object.assign(getExam(client, passed)?.result?.attempts[1] ?? {}, { points: 99 });
    if (status !== 200) servers.faults.status('outUserPassDetails', status, 9);
    for (let times = 0; times < 2; times++)
      expect(await getExamEvaluationTable(client, attempt, { keeper })).toEqual(kept);
    expect(servers.arrivals).toHaveLength(1);
    expect(Object.keys((await keeper.get(attempt))?.solutions ?? {})).toEqual(['70211']);
  }
});

test.each(['rows', 'below'] as const)(
  'answers that came with the evaluation (%s) need no page of their own',
  async (answers) => {
    exams.test(passed).answers = answers;
    const attempt = attemptAt(passed, 1);
    await getExamEvaluationTable(client, attempt, { keeper });
    expect(await getQuestionSolution(client, attempt, '70213', { keeper })).toMatchObject({
      type: 'matching',
      title: 'Dienste und Ports',
      maxPoints: 3,
      reachedPoints: 3,
    });
    expect(servers.arrivals).toHaveLength(1);
  },
);

test.each(['pages', 'below', 'rows'] as const)('a test that shows its answers alone (%s)', async (answers) => {
  Object.assign(exams.test(passed), { answers, answersOnly: true });
  expect(await getQuestionSolution(client, attemptAt(passed, 1), '70213', { keeper })).toMatchObject({
    type: 'matching',
    questionHtml: 'Welcher Dienst hört auf welchem Port?',
    isWhole: false,
  });
});

test('pictures and texts beside a question come with it, and a small picture without its sign', async () => {
  const beside = { picture: 'filiale.png', text: 'Der Plan zeigt die Filiale.' };
  const pictures = ['ssh.png', 'dns.png', 'https.png'];
  Object.assign(exams.test(passed), { questions: questions.map((each) => ({ ...each, beside, pictures })) });
  expect(await getQuestionSolution(client, attemptAt(passed, 1), '70213', { keeper })).toMatchObject({
    questionHtml: expect.stringMatching(/data-image="0".*Welcher Dienst.*Der Plan zeigt die Filiale\./s) as string,
    pairs: [{ definitionHtml: '<span data-image="0">22</span>' }, {}, {}],
    bestPairs: [{ termHtml: 'SSH' }, { termHtml: 'DNS' }, { termHtml: 'HTTPS' }],
  });
});

test('two answers at the same time read their evaluation once', async () => {
  const attempt = attemptAt(passed, 1);
  await Promise.all(['70211', '70212'].map((id) => getQuestionSolution(client, attempt, id, { keeper })));
  expect(servers.arrivals).toHaveLength(3);
});

test('who asks for an answer that is on its way waits for the same page', async () => {
  const attempt = attemptAt(passed, 0);
  await getExamEvaluationTable(client, attempt, { keeper });
  servers.arrivals.length = 0;
  const all = ['70211', '70212', '70213'];
  const readAll = async () => {
    for (const questionId of all) await getQuestionSolution(client, attempt, questionId, { keeper });
  };
  await Promise.all([readAll(), readAll()]);
  expect(servers.arrivals).toHaveLength(all.length);
});

test('a page of another attempt or question is refused and not kept', async () => {
  const [attempt, other] = [attemptAt(passed, 0), attemptAt(passed, 1)];
  const addressed: string[] = [];
  await getExamEvaluationTable(client, other, { keeper });
  addressed.push(...servers.arrivals.map(({ url }) => url));
  const swap = (where: string, url: string): void =>
    servers.faults.add(where, { kind: 'answer', answer: () => redirect(url) });

  swap('pass=0', addressed[0] ?? '');
  await expect(getExamEvaluationTable(client, attempt, { keeper })).rejects.toThrow(
    'zUdirav opened the results of another attempt than Durchlauf 1 of LF09.',
  );
  expect(await keeper.get(attempt)).toBeUndefined();

  await getQuestionSolution(client, other, '70211', { keeper });
  swap('evaluation=70212', servers.arrivals.at(-1)?.url ?? '');
  await expect(getQuestionSolution(client, other, '70212', { keeper })).rejects.toThrow(
    'zUdirav opened another question than "Aufgaben eines Switches".',
  );
  expect(Object.keys((await keeper.get(other))?.solutions ?? {})).toEqual(['70211']);
});

test('what was not listed, or has no answers, asks for nothing', async () => {
  const attempt = attemptAt(passed, 0);
  const unknown = 'Unknown exam attempt.';
  await expect(getExamEvaluationTable(client, { ...attempt, activeId: '1' }, { keeper })).rejects.toThrow(unknown);
  await expect(getKnownExamDetails(client, { ...attempt, pass: 2 }, { keeper })).rejects.toThrow(unknown);
  expect(servers.arrivals).toEqual([]);
  exams.test(passed).answers = 'none';
  await expect(getQuestionSolution(client, attempt, '1', { keeper })).rejects.toThrow(
    'Question 1 is not part of this attempt.',
  );
  await expect(getQuestionSolution(client, attempt, '70211', { keeper })).rejects.toThrow(
    'zUdirav shows no answers for LF09.',
  );
  expect(servers.arrivals).toHaveLength(1);
});

test('an attempt that still runs is shown as it stands, and never kept', async () => {
  const running = examCalled('LF11');
  Object.assign(exams.test(running), { results: 'from-start', details: true });
  exams.start(running, amira);
  await signIn();
  const attempt = attemptAt(running, 0);
  const before = await getExamEvaluationTable(client, attempt, { keeper });
  await getQuestionSolution(client, attempt, before.rows[0]?.questionId ?? '', { keeper });
  expect(stored).toBeUndefined();

  for (const { id, solution } of exams.test(running).questions) exams.start(running, amira).answers.set(id, solution);
  exams.finish(running, amira);
  await signIn();
  const after = await getExamEvaluationTable(client, attempt, { keeper });
  expect(after.rows.every(({ reachedPoints, maxPoints }) => reachedPoints === maxPoints)).toBe(true);
  expect(await keeper.get(attempt)).toMatchObject({ evaluation: after });
});
