import { beforeEach, expect, test, vi } from 'vitest';
import type {
  ExamLaunchResult,
  ExamPlayerState,
  LiveAnswer,
  NavigationTarget,
  QuestionState,
} from '../../../bridge/player';
import { signedInClient } from '../../../dev/servers/client';
import { serversForTests } from '../../../dev/servers/forTests';
import { redirect } from '../../../dev/servers/html';
import type { Question, TestSettings } from '../../../dev/servers/life/exams';
import type { IliasClient } from '../../ecampus/client';
import { findInfoUrl } from '../../ecampus/exams/findInfoUrl';
import { examPlayerTransport } from '../../ecampus/exams/player/examSend';
import { AppError, errorCode } from '../../errors';
import { SessionManager } from '../../session';
import { ExamPlayerService, type ExamPlace } from './examPlayerService';

const servers = await serversForTests();
const { controls, exams, people, repository } = servers.world;
const person = people.named('azeidler');
const folderRefId = repository.titled('Prüfungen FISI 25-A').refId;

const questions = ['a', 'b', 'c'].map((id, at): Question => ({
  id,
  kind: 'single',
  title: `Titel ${id}`,
  text: `Welche Antwort ist ${id}?`,
  options: ['eins', 'zwei', 'drei'],
  solution: [String(at)],
  points: 1,
}));

let refId: string;
let infoUrl: string;
let client: IliasClient;
let sessions: SessionManager;
let player: ExamPlayerService;
let held: number;
const closeEcampusWindows = vi.fn();
const examsChanged = vi.fn();
/** How long ago everything seems to have been, in milliseconds. */
let passed: number;
/** Where the clock stands still, however long a busy machine takes. */
let stoppedAt: number | undefined;
/** How much later it is on the platform's own clock. */
let servedLater: number;
/** How the next requests go wrong, by their number; set anew for each test. */
let beforeEachSend: (number: number) => void;

function offer(settings: Partial<TestSettings> = {}): void {
  refId = repository.add({ kind: 'tst', title: 'Kurztest' }, folderRefId).refId;
  infoUrl = new URL(
    controls.address(['ilRepositoryGUI', 'ilObjTestGUI'], { ref_id: refId, cmd: 'infoScreen' }),
    'https://zudirav.test',
  ).href;
  exams.add(refId, { questions, allowedAttempts: 1, ...settings });
}

beforeEach(async () => {
  servers.faults.clear();
  [held, passed, servedLater, stoppedAt, beforeEachSend] = [0, 0, 0, undefined, () => undefined];
  Object.assign(exams.habits(person), { showsEarlierAnswers: false, lastTimestamp: '' });
  let sent = 0;
  player = new ExamPlayerService({
    transportOf: (of) => {
      const transport = examPlayerTransport(of);
      return {
        ...transport,
        send: async (request, options) => {
          beforeEachSend(sent++);
          const answer = await transport.send(request, options);
          return { ...answer, servedAt: answer.servedAt + servedLater };
        },
      };
    },
    holdBackground: () => {
      held++;
      let holds = true;
      return () => {
        if (holds) held--;
        holds = false;
      };
    },
    closeEcampusWindows,
    mayCloseEcampusWindows: () => Promise.resolve(true),
    examsChanged,
    log: () => undefined,
    clock: () => (stoppedAt ?? performance.now()) + passed,
  });
  sessions = new SessionManager({ onChange: ({ generation }) => player.follow(generation), accountOf: () => 'amira' });
  client = await signedInClient(servers);
  await sessions.signIn(() => Promise.resolve(client));
  offer();
  servers.arrivals.length = 0;
});

const place = (): Promise<ExamPlace> => {
  const exam = { refId, folderRefId, infoUrl, title: 'Kurztest', status: 'open' } as const;
  return Promise.resolve({ infoUrl, findInfoUrl: () => findInfoUrl(client, exam) });
};
const open = (): Promise<ExamLaunchResult> => player.open(sessions.lease(), refId, place);

function start(launchToken: string): Promise<ExamLaunchResult> {
  // Two starts within a second would have one lock.
  exams.participation(refId, person).usedLock = '';
  return player.startAttempt(sessions.lease(), launchToken);
}

async function enter(): Promise<ExamPlayerState> {
  const offered = await open();
  const result = offered.kind === 'ready-to-start' ? await start(offered.launchToken) : offered;
  if (result.kind !== 'player') throw new Error(`The exam did not open: ${JSON.stringify(result)}`);
  return result.state;
}

function question(state: ExamPlayerState): QuestionState {
  if (state.kind !== 'question') throw new Error(`No question is shown: ${JSON.stringify(state)}`);
  return state;
}
/** The choice of the option at this place. */
function choice(state: ExamPlayerState, at: number): LiveAnswer {
  const { view } = question(state).question;
  const option = view.kind === 'single-choice' ? view.options[at] : undefined;
  return { kind: 'single-choice', optionKey: option?.key ?? null };
}
const go = (state: ExamPlayerState, target: NavigationTarget, answer: LiveAnswer): Promise<ExamPlayerState> =>
  player.navigate(sessions.lease(), state.attemptId, { token: question(state).question.token, target, answer });
const finish = (state: ExamPlayerState, answer: LiveAnswer): Promise<ExamPlayerState> =>
  player.requestFinish(sessions.lease(), state.attemptId, { token: question(state).question.token, answer });

const next = { kind: 'next' } as const;
const here = { kind: 'position', position: 1 } as const;
const saved = (): Readonly<Record<string, readonly string[]>> =>
  Object.fromEntries(exams.participation(refId, person).attempts.at(-1)?.answers ?? []);
const solutions = Object.fromEntries(questions.map(({ id, solution }) => [id, solution]));

test('an exam from its offer to its end, with as few requests as it takes', async () => {
  const asked = async <Result>(step: Promise<Result>): Promise<[Result, number]> => {
    servers.arrivals.length = 0;
    const result = await step;
    return [result, servers.arrivals.length];
  };
  const [offered, toOffer] = await asked(open());
  expect([offered, toOffer, held]).toMatchObject([{ kind: 'ready-to-start', testTitle: 'Kurztest' }, 1, 0]);
  expect(exams.running(refId, person)).toBeUndefined();

  const first = await enter();
  expect(first).toMatchObject({
    kind: 'question',
    position: 1,
    total: 3,
    question: { answered: false, changePending: false, view: { kind: 'single-choice' } },
    canPrevious: false,
    canNext: true,
  });
  expect(held).toBe(1);

  const [second, toSave] = await asked(go(first, next, choice(first, 0)));
  expect([second, toSave]).toMatchObject([{ position: 2, navigation: [{ status: 'answered' }, {}, {}] }, 3]);
  const [back, toMove] = await asked(go(second, { kind: 'position', position: 1 }, choice(second, -1)));
  expect(toMove).toBe(1);
  expect(question(back).question.selectedKey).toBe((choice(first, 0) as { optionKey: string }).optionKey);
  const [again, toNext] = await asked(go(back, next, choice(back, 0)));
  expect(toNext).toBe(2);
  // Three answers within a second: the platform would take the forms of one second for the same one.
  const third = await go(again, { kind: 'position', position: 3 }, choice(again, 1));
  const confirm = await finish(third, choice(third, 2));
  expect(confirm).toMatchObject({
    kind: 'finish-confirm',
    ecampusNotice: expect.stringContaining('beenden') as string,
  });
  expect(exams.running(refId, person)).toBeDefined();
  const cancelled = await player.cancelFinish(sessions.lease(), confirm.attemptId);
  expect(cancelled).toMatchObject({ kind: 'question', position: 3, notice: 'finish-cancelled' });
  await finish(cancelled, choice(cancelled, 2));
  expect(await player.confirmFinish(sessions.lease(), confirm.attemptId)).toMatchObject({ kind: 'finished' });
  expect([exams.running(refId, person), saved(), held]).toEqual([undefined, solutions, 0]);
  expect(player.isOpen).toBe(true);
  player.close(confirm.attemptId);
  expect(player.isOpen).toBe(false);
});

/** The next thing that somebody does who knows the answers. */
async function goOn(shown: ExamLaunchResult | undefined): Promise<ExamLaunchResult> {
  if (shown?.kind === 'ready-to-start') return start(shown.launchToken);
  if (shown?.kind !== 'player') return open();
  const { state } = shown;
  if (state.kind === 'finish-confirm') {
    return { kind: 'player', state: await player.confirmFinish(sessions.lease(), state.attemptId) };
  }
  if (state.kind !== 'question') return open();
  const answer = choice(state, state.position - 1);
  return { kind: 'player', state: await (state.canNext ? go(state, next, answer) : finish(state, answer)) };
}

/** Takes the whole exam, trying again whatever fails. Answers what the trainee was told on the way. */
async function takeWhole(): Promise<readonly string[]> {
  const told: string[] = [];
  let shown: ExamLaunchResult | undefined;
  for (let steps = 0; steps < 25; steps++) {
    const before = servers.arrivals.length;
    try {
      shown = await goOn(shown);
    } catch (failure) {
      if (!(failure instanceof AppError)) throw failure;
      told.push(failure.reason ?? failure.code);
      if (shown?.kind === 'ready-to-start') shown = undefined;
    }
    const changing = servers.arrivals
      .slice(before)
      .filter(({ method, url }) => method === 'POST' || /=finish/.test(url));
    const addresses = changing.map(({ method, url }) => `${method} ${url}`);
    expect(addresses).toEqual([...new Set(addresses)]);
    if (shown?.kind !== 'player') continue;

    const { state } = shown;
    if (state.kind === 'finished') return told;
    if (state.kind === 'fallback') told.push(state.reason);
    if (state.kind === 'fallback' && state.reason === 'attempt-ended') return told;
    if (state.kind !== 'question') continue;
    if (state.notice) told.push(state.notice);
    const answered = state.navigation?.flatMap(({ position, status }) => (status === 'answered' ? position : []));
    if (answered) expect(answered).toEqual(Object.values(saved()).map(([choice]) => Number(choice) + 1));
  }
  throw new Error(`The exam found no end: ${told.join(', ')}`);
}

const [taken, lost] = ['recovered-saved', 'recovered-not-saved'] as const;
const afterwards = [taken, taken, taken, taken, taken, taken, taken];
const unasked = [lost, taken, taken, lost, taken, taken, lost];

/** For each request that is cut off in turn what the trainee is told; the start is looked for without a word. */
test.each([
  ['before the platform acts', { allowedAttempts: 1 }, [...unasked, 'finish-interrupted', 'finish-interrupted']],
  ['after it has acted', { allowedAttempts: 1 }, [...afterwards, 'finish-interrupted', 'attempt-ended']],
  ['before the platform acts', { allowedAttempts: 3 }, [...unasked, 'finish-interrupted']],
  ['after it has acted', { allowedAttempts: 3 }, [...afterwards, 'attempt-ended']],
  ['before the platform acts', { allowedAttempts: 3, list: 'hidden' }, [...unasked, 'finish-interrupted']],
  ['after it has acted', { allowedAttempts: 3, list: 'hidden' }, [...afterwards, 'attempt-ended']],
] as [string, Partial<TestSettings>, string[]][])(
  'an exam that is cut off once, %s, ends as one attempt with every answer: %j',
  async (when, settings, expected) => {
    const hasActed = when === 'after it has acted';
    const told: string[] = [];
    for (let cut = 0, sent = 0; cut <= sent; cut++) {
      offer(settings);
      sent = 0;
      beforeEachSend = () => {
        if (sent++ === cut) servers.faults.add(/./, { kind: 'break-off', ...(hasActed && { after: 0 }) });
      };
      told.push((await takeWhole()).join());
      const { attempts } = exams.participation(refId, person);
      expect([cut, attempts.length, attempts[0]?.finishedAt !== undefined, saved()]).toEqual([cut, 1, true, solutions]);
      player.leave();
    }
    expect(told).toEqual([hasActed ? 'ecampus-unavailable' : 'offline', '', '', '', '', ...expected, '']);
  },
);

const elsewhere = (cmdClass: string, cmd: string): string =>
  `https://zudirav.test/ilias.php?ref_id=${refId}&cmdClass=${cmdClass}&cmd=${cmd}`;
const answers = {
  page: () => new Response('<html><body>Hoppla</body></html>', { headers: { 'Content-Type': 'text/html' } }),
  trouble: () => new Response('', { status: 500 }),
  'one sentence': () => new Response('Fatal Error', { headers: { 'Content-Type': 'text/html' } }),
  nothing: () => new Response(null, { status: 204 }),
  'no address': () => new Response(null, { status: 302 }),
  info: () => redirect(elsewhere('ilObjTestGUI', 'redirectToInfoScreen')),
  results: () => redirect(elsewhere('ilTestEvaluationGUI', '')),
  'an error page': () => redirect('https://zudirav.test/error.php'),
  'the top of the repository': () => redirect('https://zudirav.test/ilias.php?ref_id=1&baseClass=ilRepositoryGUI'),
  'another command': () => redirect(elsewhere('ilTestPlayerFixedQuestionSetGUI', 'suspendTest')),
} satisfies Record<string, () => Response>;

type StepName = 'save' | 'move' | 'finish' | 'confirm' | 'cancel';
const addressOf: Readonly<Record<StepName, string>> = {
  save: 'submitIntermediateSolution',
  move: 'cmd=nextQuestion',
  finish: 'cmd=finishTest',
  confirm: 'fallbackCmd=confirmFinish',
  cancel: 'fallbackCmd=confirmFinish',
};
async function take(step: StepName, state: ExamPlayerState): Promise<ExamPlayerState> {
  if (step === 'save') return go(state, next, choice(state, 0));
  if (step === 'move') return go(state, next, choice(state, -1));
  if (step === 'finish') return finish(state, choice(state, -1));
  const { attemptId } = state;
  return step === 'confirm'
    ? player.confirmFinish(sessions.lease(), attemptId)
    : player.cancelFinish(sessions.lease(), attemptId);
}
/** What the window shows, in a word. */
const shownAs = (state: ExamPlayerState): string =>
  state.kind === 'question' ? (state.notice ?? 'question') : state.kind === 'fallback' ? state.reason : state.kind;

test.each([
  ['save', 'page', 'recovered-not-saved', 1],
  ['save', 'trouble', 'recovered-not-saved', 1],
  ['save', 'info', 'recovered-not-saved', 1],
  ['save', 'another command', 'recovered-not-saved', 1],
  ['save', 'nothing', 'forbidden', 1],
  ['move', 'page', 'unsupported-page', 0],
  ['move', 'trouble', 'ecampus-unavailable', 0],
  ['move', 'info', 'attempt-ended', 0],
  ['move', 'results', 'attempt-ended', 0],
  ['move', 'an error page', 'unsupported-page', 0],
  ['move', 'another command', 'unsupported-page', 0],
  ['finish', 'page', 'unsupported-page', 0],
  ['finish', 'trouble', 'finish-interrupted', 0],
  ['finish', 'nothing', 'finish-interrupted', 0],
  ['finish', 'no address', 'finish-interrupted', 0],
  ['finish', 'info', 'attempt-ended', 0],
  ['finish', 'results', 'attempt-ended', 0],
  ['finish', 'another command', 'unsupported-page', 0],
  ['confirm', 'page', 'finish-interrupted', 1],
  ['confirm', 'trouble', 'finish-interrupted', 1],
  ['confirm', 'no address', 'finish-interrupted', 1],
  ['confirm', 'info', 'finish-interrupted', 1],
  ['cancel', 'trouble', 'finish-cancelled', 1],
  ['cancel', 'no address', 'finish-interrupted', 1],
  ['cancel', 'info', 'attempt-ended', 1],
] as [StepName, keyof typeof answers, string, number][])(
  'a %s that is answered with %s ends as %s',
  async (step, answer, expected, posts) => {
    let state = await enter();
    if (step === 'confirm' || step === 'cancel') state = await take('finish', state);
    servers.arrivals.length = 0;
    servers.faults.add(addressOf[step], { kind: 'answer', answer: answers[answer] });
    const outcome = await take(step, state).then(shownAs, (failure: unknown) => errorCode(failure));
    expect([outcome, servers.arrivals.filter(({ method }) => method === 'POST').length]).toEqual([expected, posts]);
    expect(exams.running(refId, person)?.answers.size).toBe(0);
  },
);

/** Where the window would go on in the platform. */
async function wayOn(attemptId: string): Promise<string> {
  const show = vi.fn(() => Promise.resolve());
  await player.continueInEcampus(sessions.lease(), attemptId, show);
  const { searchParams } = new URL(String(show.mock.lastCall));
  return searchParams.get('cmd') ?? searchParams.get('cmdClass') ?? '';
}

test('a window of the platform that does not open leaves the question where it is', async () => {
  const first = await enter();
  const offline = new AppError('offline', 'zUdirav could not be reached.');
  const opening = player.continueInEcampus(sessions.lease(), first.attemptId, () => Promise.reject(offline));
  await expect(opening).rejects.toBe(offline);
  expect(await go(first, next, choice(first, 0))).toMatchObject({ position: 2 });
});

test.each([
  ['a list of questions in place of the end', { list: 'before-end' }, 1, 'unsupported-finish', 'outQuestionSummary'],
  ['answers that are shown once more', { submissionReview: true }, 1, 'unsupported-finish', 'show'],
  [
    'an obligatory question that is open',
    { questions: questions.map((each) => ({ ...each, obligatory: true })) },
    1,
    'unsupported-finish',
    'outQuestionSummaryWithObligationsInfo',
  ],
  ['a save that the platform refuses', { refusedSaves: 1 }, 1, 'save-rejected', 'showQuestion'],
  ['the last attempt', { allowedAttempts: 1 }, 1, 'finish-confirm', 'showQuestion'],
  ['attempts that are left', { allowedAttempts: 2 }, 1, 'finished', 'infoScreen'],
] as [string, Partial<TestSettings>, number, string, string][])(
  'handing in with %s',
  async (_what, settings, posts, expected, onwards) => {
    offer(settings);
    const first = await enter();
    expect(first).toMatchObject({ canFinish: true });
    servers.arrivals.length = 0;
    const state = await finish(first, choice(first, 0));
    expect(shownAs(state)).toBe(expected);
    expect(servers.arrivals.filter(({ method }) => method === 'POST')).toHaveLength(posts);
    expect(exams.participation(refId, person).attempts[0]?.answers.size).toBe(expected === 'save-rejected' ? 0 : 1);
    expect(await wayOn(state.attemptId)).toBe(onwards);
  },
);

test.each([
  ['handed in', false, 'finished'],
  ['handed in without a word', true, 'attempt-ended'],
])('an exam that is %s leaves no window of the platform that could hand in the next attempt', async (_, lost, end) => {
  offer({ allowedAttempts: 2 });
  const first = await enter();
  closeEcampusWindows.mockClear();
  if (lost) servers.faults.add('cmd=finishTest', { kind: 'break-off', after: 0 });
  expect(shownAs(await finish(first, choice(first, 0)))).toBe(end);
  expect(closeEcampusWindows).toHaveBeenCalledExactlyOnceWith(refId);
});

test('what Tovilo cannot show goes on in the platform', async () => {
  const matching = { ...questions[0], kind: 'matching', definitions: ['x'], terms: ['y'], solution: ['0'] } as Question;
  offer({ questions: [matching, ...questions.slice(1)] });
  const first = await enter();
  expect(first).toMatchObject({ question: { view: { kind: 'unsupported', detectedType: 'MatchingQuestion' } } });
  await expect(go(first, next, { kind: 'single-choice', optionKey: null })).rejects.toThrow('takes no answer');
  expect(await go(first, next, null)).toMatchObject({ position: 2 });

  offer({ feedback: 'forced' });
  const state = await enter();
  expect(state).toMatchObject({ kind: 'fallback', reason: 'unsupported-page', testTitle: 'Kurztest' });
  expect(await wayOn(state.attemptId)).toBe('showQuestion');
});

test('a test that shows its list of questions first begins with the question', async () => {
  offer({ list: 'first' });
  expect(await enter()).toMatchObject({ kind: 'question', position: 1 });
});

test('the choice of an earlier attempt is no answer until it is made again', async () => {
  offer({ earlierAnswers: true, allowedAttempts: 3 });
  exams.start(refId, person).answers.set('a', ['0']);
  exams.finish(refId, person);
  exams.habits(person).showsEarlierAnswers = true;
  const first = question(await enter());
  expect(first.question).toMatchObject({ answered: false });
  expect(first.question.selectedKey).toBeUndefined();
  const second = await go(first, next, { kind: 'single-choice', optionKey: null });
  expect(saved()).toEqual({});
  await go(await go(second, { kind: 'previous' }, choice(second, -1)), next, choice(first, 0));
  expect(saved()).toEqual({ a: ['0'] });
  // The trainee's setting stays as the page shows it.
  player.leave();
  await enter();
  expect(exams.habits(person).showsEarlierAnswers).toBe(true);
});

test('one step at a time, and a step that names what is no longer on screen sends nothing', async () => {
  const first = await enter();
  const held = servers.faults.hold('submitIntermediateSolution');
  const saving = go(first, next, choice(first, 0));
  await held.arrived;
  servers.arrivals.length = 0;
  const busy = { code: 'refused', reason: 'exam-busy' };
  await expect(go(first, next, choice(first, 1))).rejects.toMatchObject(busy);
  await expect(open()).rejects.toMatchObject(busy);
  await expect(player.continueInEcampus(sessions.lease(), first.attemptId, vi.fn())).rejects.toMatchObject(busy);
  held.release();
  const second = await saving;
  const stale = { code: 'invalid-input', reason: 'exam-stale' };
  await expect(go(first, next, choice(first, 1))).rejects.toMatchObject(stale);
  await expect(player.confirmFinish(sessions.lease(), first.attemptId)).rejects.toMatchObject(stale);
  expect(servers.arrivals.filter(({ method }) => method === 'POST')).toEqual([]);
  // What is shown already is not saved again, and cannot be taken back.
  const back = await go(second, { kind: 'position', position: 1 }, choice(second, -1));
  expect(player.state(sessions.lease(), first.attemptId)).toEqual(back);
  await expect(go(back, next, choice(back, -1))).rejects.toThrow('An answer cannot be taken back here.');
  await expect(go(back, next, { kind: 'single-choice', optionKey: 'o0' })).rejects.toThrow('No such option');
  await expect(go(back, { kind: 'previous' }, null)).rejects.toThrow('no such way');
  expect(await go(back, { kind: 'position', position: 1 }, choice(back, 1))).toEqual(back);
  expect(saved()).toEqual({ a: ['0'] });
});

test('whoever leaves a running step leaves nothing behind, and comes back when it has ended', async () => {
  const first = await enter();
  const saving = servers.faults.hold('submitIntermediateSolution');
  const step = go(first, next, choice(first, 0));
  await saving.arrived;
  player.close(first.attemptId);
  expect([player.isOpen, held]).toEqual([true, 1]);
  const again = open();
  saving.release();
  await expect(step).rejects.toMatchObject({ code: 'session-changed' });
  expect(await again).toMatchObject({ state: { position: 2, navigation: [{ status: 'answered' }, {}, {}] } });
  expect([player.isOpen, held]).toEqual([true, 1]);
});

test('an opening that was overtaken holds nothing back', async () => {
  exams.start(refId, person);
  const opening = servers.faults.hold('cmd=infoScreen');
  const first = open();
  await opening.arrived;
  const second = open();
  expect(await second).toMatchObject({ kind: 'player' });
  opening.release();
  await expect(first).rejects.toMatchObject({ code: 'cancelled' });
  expect(held).toBe(1);

  const reloaded = servers.faults.hold('cmd=infoScreen');
  const third = open();
  await reloaded.arrived;
  player.leave();
  reloaded.release();
  await expect(third).rejects.toMatchObject({ code: 'cancelled' });
  expect([player.isOpen, held]).toEqual([false, 0]);
});

test('a start goes out once, and who opens the exam meanwhile waits for it', async () => {
  const offered = await open();
  const launchToken = offered.kind === 'ready-to-start' ? offered.launchToken : '';
  const starting = servers.faults.hold('cmd=startTest');
  const first = start(launchToken);
  await starting.arrived;
  await expect(start(launchToken)).rejects.toMatchObject({ reason: 'exam-busy' });
  player.leave();
  servers.arrivals.length = 0;
  const reopened = open();
  starting.release();
  await expect(first).rejects.toMatchObject({ code: 'cancelled' });
  expect(await reopened).toMatchObject({ kind: 'player', state: { position: 1 } });
  await expect(start(launchToken)).rejects.toMatchObject({ reason: 'exam-stale' });
  expect([exams.participation(refId, person).attempts.length, held]).toEqual([1, 1]);
});

test('a start whose trace is lost is not called unsent', async () => {
  const offered = await open();
  servers.faults.add('cmd=startTest', { kind: 'break-off', after: 0 });
  servers.faults.status('cmd=infoScreen', 500);
  const failure = { code: 'ecampus-unavailable', reason: 'unconfirmed' };
  const launchToken = offered.kind === 'ready-to-start' ? offered.launchToken : '';
  examsChanged.mockClear();
  await expect(start(launchToken)).rejects.toMatchObject(failure);
  // Nor do the exams stand as they were read before it.
  expect(examsChanged).toHaveBeenCalledWith(client);
  expect(await open()).toMatchObject({ kind: 'player' });
});

test('nothing of an exam outlives its sign-in', async () => {
  const offered = await open();
  const state = await enter();
  const old = sessions.lease();
  const again = await signedInClient(servers);
  await sessions.signIn(() => Promise.resolve(again));
  expect([player.isOpen, held]).toEqual([false, 0]);
  servers.arrivals.length = 0;
  expect(() => player.state(sessions.lease(), state.attemptId)).toThrow('not open in the player');
  await expect(start(offered.kind === 'ready-to-start' ? offered.launchToken : '')).rejects.toThrow('not known');
  await expect(player.open(old, refId, place)).rejects.toMatchObject({ code: 'session-changed' });
  expect(servers.arrivals).toEqual([]);
});

test('an ended sign-in ends the step, and says that it may have arrived', async () => {
  const first = await enter();
  servers.faults.add('submitIntermediateSolution', { kind: 'break-off', after: 0 });
  servers.faults.add('cmd=showQuestion', { kind: 'answer', answer: () => redirect('https://zudirav.test/login.php') });
  await expect(go(first, next, choice(first, 0))).rejects.toMatchObject({
    code: 'session-expired',
    reason: 'unconfirmed',
  });
});

test('when the time is up nothing is sent but the way back from the last question', async () => {
  offer({ workingMinutes: 10, allowedAttempts: 1 });
  const first = await enter();
  const left = first.kind === 'question' ? first.timing?.remainingMs : undefined;
  // However long a busy machine took to get here.
  expect(left).toBeGreaterThan(300_000);
  const confirm = await finish(first, choice(first, 0));
  servers.arrivals.length = 0;
  passed = 600_000;
  expect(player.state(sessions.lease(), first.attemptId)).toMatchObject({ timing: { remainingMs: 0 } });
  await player.cancelFinish(sessions.lease(), confirm.attemptId);
  expect(servers.arrivals.length).toBeGreaterThan(0);

  passed = 0;
  player.leave();
  const again = await enter();
  passed = 600_000;
  servers.arrivals.length = 0;
  expect(await go(again, next, choice(again, 1))).toMatchObject({ kind: 'fallback', reason: 'time-expired' });
  expect(servers.arrivals).toEqual([]);
  expect(await wayOn(again.attemptId)).toBe('infoScreen');
});

test('the time runs out over a lost save: nothing is asked that could begin the next attempt', async () => {
  offer({ workingMinutes: 10, ownTimeEach: true, allowedAttempts: 3 });
  const first = await enter();
  servers.arrivals.length = 0;
  servers.faults.add('submitIntermediateSolution', { kind: 'break-off' });
  beforeEachSend = () => (passed = 600_000);
  expect(await go(first, next, choice(first, 0))).toMatchObject({ kind: 'fallback', reason: 'uncertain' });
  expect(servers.arrivals).toHaveLength(1);
  expect(await wayOn(first.attemptId)).toBe('infoScreen');
});

test('a save that comes after the test has closed tells that it is over', async () => {
  const first = await enter();
  exams.test(refId).end = new Date(exams.now().getTime() - 1000);
  expect(await go(first, next, choice(first, 0))).toMatchObject({ kind: 'fallback', reason: 'attempt-ended' });
});

const inMinutes = (minutes: number): Date => new Date(exams.now().getTime() + minutes * 60_000);
function closesJustBefore(): Partial<TestSettings> {
  const until = new Date(Math.floor(inMinutes(40).getTime() / 60_000) * 60_000);
  const workingMinutes = (until.getTime() - exams.now().getTime()) / 60_000 + 0.5;
  return { workingMinutes, access: { from: inMinutes(-5), until } };
}

test.each([
  ['closes at a fixed time', () => ({ end: inMinutes(40) }), 40, true],
  ['is open for days', () => ({ access: { from: inMinutes(-10), until: inMinutes(3000) } }), 3000, true],
  [
    'closes before its time is up',
    () => ({ workingMinutes: 90, access: { from: inMinutes(-5), until: inMinutes(40) } }),
    40,
    true,
  ],
  ['closes within the minute in which its time is up', closesJustBefore, 40, true],
  ['has a working time that the end cuts short', () => ({ workingMinutes: 90, end: inMinutes(40) }), 40, undefined],
  ['has a working time', () => ({ workingMinutes: 20, end: inMinutes(40) }), 20, undefined],
] as [string, () => Partial<TestSettings>, number, true | undefined][])(
  'the time left of a test that %s',
  async (_which, settings, minutes, isRough) => {
    offer(settings());
    const { timing } = question(await enter());
    expect(timing?.isRough).toBe(isRough);
    expect(timing?.remainingMs).toBeLessThanOrEqual(minutes * 60_000);
    // The page names whole minutes, and a busy machine takes its time.
    expect(timing?.remainingMs).toBeGreaterThan((minutes - 4) * 60_000);
  },
);

test('a computer whose clock is a day off knows the end of a test all the same', async () => {
  offer({ end: inMinutes(10) });
  const tomorrow = new Date(exams.now());
  // A day may have 23 hours, or 25.
  tomorrow.setDate(tomorrow.getDate() + 1);
  servedLater = Number(tomorrow) - Number(exams.now());
  const { timing } = question(await enter());
  expect(timing?.remainingMs).toBeGreaterThan(5 * 60_000);
});

test('an end that only the info page names has the last choice saved, and ends nothing', async () => {
  offer({ end: inMinutes(10) });
  const entered = await enter();
  stoppedAt = performance.now();
  const first = question(player.state(sessions.lease(), entered.attemptId));
  passed = (first.timing?.remainingMs ?? 0) - 10_000;
  await go(first, here, choice(first, 1));
  expect(saved()).toEqual({ a: ['1'] });
  passed += 50_000;
  expect(player.state(sessions.lease(), first.attemptId)).toMatchObject({ timing: { remainingMs: 0, isRough: true } });
  const changed = question(await go(first, here, choice(first, 2)));
  const second = await go(changed, next, choice(changed, 2));
  expect([question(second).position, saved()]).toEqual([2, { a: ['2'] }]);
  await finish(second, choice(second, 0));
  expect(await player.confirmFinish(sessions.lease(), second.attemptId)).toMatchObject({ kind: 'finished' });
});

test('an end that the trainer has moved is not counted down to, and each choice is saved in case the new one comes', async () => {
  offer({ end: inMinutes(10) });
  const first = question(await enter());
  // The info page names the end to the minute: a question that comes within the next proves nothing.
  servedLater = (first.timing?.remainingMs ?? 0) + 30_000;
  const second = question(await go(first, next, choice(first, 0)));
  expect([second.timing, second.endMoved]).toEqual([{ remainingMs: 0, isRough: true }, undefined]);
  servedLater += 60_000;
  const third = question(await go(second, next, choice(second, 1)));
  expect([third.timing, third.endMoved]).toEqual([undefined, true]);
  for (const at of [1, 2]) await go(third, { kind: 'position', position: 3 }, choice(third, at));
  expect(saved()).toEqual(solutions);
  expect(await finish(third, choice(third, 2))).not.toHaveProperty('timing');

  // Whoever opens the exam again has the new end from the info page.
  exams.test(refId).end = inMinutes(40);
  player.leave();
  const again = question(await enter());
  expect([again.timing?.isRough, again.endMoved]).toEqual([true, undefined]);
  expect(again.timing?.remainingMs).toBeGreaterThan(20 * 60_000);
});

test.each([
  ['is counted down to', {}, 40, undefined],
  [
    'counts for nothing where the period ends before',
    { access: { from: inMinutes(-5), until: inMinutes(10) } },
    10,
    true,
  ],
] as const)(
  'with a working time, an end that the trainer moves later %s',
  async (_what, settings, minutes, isRough) => {
    for (const isEarly of [true, false]) {
      offer({ workingMinutes: 90, end: inMinutes(10), ...settings });
      const offered = await open();
      const move = (): Date => (exams.test(refId).end = inMinutes(40));
      if (isEarly) move();
      const started = await start(offered.kind === 'ready-to-start' ? offered.launchToken : '');
      let shown = question(started.kind === 'player' ? started.state : expect.fail());
      if (!isEarly) {
        move();
        shown = question(await go(shown, next, choice(shown, 0)));
      }
      const left = (shown.timing?.remainingMs ?? 0) / 60_000;
      expect([isEarly, shown.timing?.isRough, left > minutes - 4, left <= minutes]).toEqual([
        isEarly,
        isRough,
        true,
        true,
      ]);
    }
  },
);

test('with a working time, an end that the trainer takes away is counted down to no longer', async () => {
  offer({ workingMinutes: 90, end: inMinutes(10) });
  const first = question(await enter());
  delete exams.test(refId).end;
  const { timing } = question(await go(first, next, choice(first, 0)));
  expect(timing?.isRough).toBeUndefined();
  expect(timing?.remainingMs).toBeGreaterThan(80 * 60_000);
});

test('a working time goes on being counted past an end that the trainer has moved', async () => {
  offer({ workingMinutes: 90, access: { from: inMinutes(-5), until: inMinutes(10) } });
  const first = question(await enter());
  servedLater = 12 * 60_000;
  const { timing, endMoved } = question(await go(first, next, choice(first, 0)));
  expect([first.timing?.isRough, timing?.isRough, endMoved]).toEqual([true, undefined, true]);
  expect(timing?.remainingMs).toBeGreaterThan(80 * 60_000);
});

/** The period is over for which the trainer had opened the test; so much later it is on the platform's clock. */
function close(later = 11): void {
  exams.test(refId).access = { from: inMinutes(-60), until: inMinutes(-1) };
  servedLater = later * 60_000;
}
const openForTenMinutes = (): Partial<TestSettings> => ({ access: { from: inMinutes(-5), until: inMinutes(10) } });

test.each(['save', 'move', 'finish', 'confirm', 'cancel'] as const)(
  'a %s that comes after the period for which the test was open tells that it is over',
  async (step) => {
    offer(openForTenMinutes());
    let state = await enter();
    if (step === 'confirm' || step === 'cancel') state = await take('finish', state);
    close();
    expect(shownAs(await take(step, state))).toBe('attempt-ended');
    player.leave();
    expect(await open()).toEqual({ kind: 'unavailable' });
  },
);

test('a test that closes at another time than its info page had named is over all the same', async () => {
  offer(openForTenMinutes());
  const early = await enter();
  close(0);
  expect(shownAs(await take('save', early))).toBe('attempt-ended');

  offer(openForTenMinutes());
  const first = await enter();
  servedLater = 15 * 60_000;
  const late = await take('move', first);
  expect(late).toMatchObject({ endMoved: true });
  // An error says nothing of the end while the test is open, whether or not anything else has told that it was moved.
  const fail = (): void => servers.faults.add(addressOf.move, { kind: 'answer', answer: answers['an error page'] });
  fail();
  expect(shownAs(await take('move', late))).toBe('unsupported-page');
  servedLater = 0;
  const unaware = await enter();
  servedLater = 15 * 60_000;
  fail();
  expect(shownAs(await take('move', unaware))).toBe('unsupported-page');
  const again = await enter();
  close(30);
  expect(shownAs(await take('save', again))).toBe('attempt-ended');

  // Its info page can still be there.
  offer();
  const shown = await enter();
  exams.test(refId).offline = true;
  fail();
  expect(shownAs(await take('move', shown))).toBe('attempt-ended');
});

const steps = ['save', 'move', 'finish', 'confirm', 'cancel'] as const;
/** An exam in which this is the next step. */
async function enterFor(step: StepName): Promise<ExamPlayerState> {
  const state = await enter();
  return step === 'confirm' || step === 'cancel' ? take('finish', state) : state;
}

test.each(steps)(
  'a %s tells that the exam is over also where a closed test leads back to the page before',
  async (step) => {
    const state = await enterFor(step);
    exams.test(refId).access = { from: inMinutes(-60), until: inMinutes(-1) };
    let isSecond = true;
    const answer = ({ headers }: Request): Response => {
      isSecond = !isSecond;
      return isSecond ? answers['one sentence']() : redirect(headers.get('referer') ?? 'https://zudirav.test/');
    };
    servers.faults.add(`ref_id=${refId}`, { kind: 'answer', answer }, Infinity);
    expect(shownAs(await take(step, state))).toBe('attempt-ended');
  },
);

const inTrouble = ['an error page', 'one sentence', 'the top of the repository'] as const;
/** Answers whatever has to do with the exam like this, so many times. */
const answerAll = (answer: keyof typeof answers, times: number): void =>
  servers.faults.add(
    new RegExp(`ref_id=(${refId}|${folderRefId})\\b`),
    { kind: 'answer', answer: answers[answer] },
    times,
  );

test.each(inTrouble)('while zUdirav answers with %s, nobody claims to know how the exam stands', async (answer) => {
  const outcomes: string[] = [];
  for (const step of steps) {
    offer(openForTenMinutes());
    const state = await enterFor(step);
    answerAll(answer, Infinity);
    outcomes.push(await take(step, state).then(shownAs, errorCode));
    if (step === 'move') {
      const now = player.state(sessions.lease(), state.attemptId);
      expect(question(now).question).toEqual(question(state).question);
    }
    servers.faults.clear();
  }
  expect(outcomes).toEqual(['uncertain', 'ecampus-unavailable', 'uncertain', 'uncertain', 'uncertain']);

  answerAll(answer, Infinity);
  await expect(open()).rejects.toMatchObject({ code: 'ecampus-unavailable' });
  servers.faults.clear();
  expect(await open()).toMatchObject({ kind: 'player' });
});

test.each([...inTrouble, 'page'] as const)(
  'an exam that runs is never called over after a few answers like %s',
  async (answer) => {
    for (const step of steps) {
      for (let times = 1; times < 5; times++) {
        offer();
        const state = await enterFor(step);
        answerAll(answer, times);
        const outcome = await take(step, state).then(shownAs, errorCode);
        expect([step, times, outcome]).not.toContain('attempt-ended');
        servers.faults.clear();
      }
    }
  },
);

test('an exam that was handed in before zUdirav got into trouble does not go on, though it can be taken again', async () => {
  offer({ allowedAttempts: 2 });
  const first = await enter();
  const answer = (): Response => {
    exams.finish(refId, person);
    return answers['an error page']();
  };
  servers.faults.add(addressOf.finish, { kind: 'answer', answer });
  expect(shownAs(await take('finish', first))).toBe('attempt-ended');
});

test.each(inTrouble)(
  'an attempt that has begun opens although its first question was answered with %s',
  async (answer) => {
    const offered = await open();
    const launchToken = offered.kind === 'ready-to-start' ? offered.launchToken : '';
    servers.faults.add('cmd=showQuestion', { kind: 'answer', answer: answers[answer] });
    expect(await start(launchToken)).toMatchObject({ kind: 'player', state: { kind: 'question' } });
    expect(exams.participation(refId, person).attempts).toHaveLength(1);
  },
);

test('a test whose start always leads elsewhere is one for zUdirav', async () => {
  const offered = await open();
  const launchToken = offered.kind === 'ready-to-start' ? offered.launchToken : '';
  servers.faults.add('cmd=post', { kind: 'answer', answer: answers['an error page'] }, Infinity);
  expect(await start(launchToken)).toEqual({ kind: 'unsupported' });
});

test('a start that comes after the period for which the test was open finds nothing to take', async () => {
  offer(openForTenMinutes());
  const offered = await open();
  close();
  const launchToken = offered.kind === 'ready-to-start' ? offered.launchToken : '';
  expect(await start(launchToken)).toEqual({ kind: 'unavailable' });
});

test.each([next, here])(
  'whether a lost answer came before the test had closed, nobody claims to know (%o)',
  async (target) => {
    for (const settings of [openForTenMinutes(), { end: inMinutes(10) }]) {
      offer(settings);
      const first = question(await enter());
      passed = first.timing?.remainingMs ?? 0;
      beforeEachSend = () => {
        if (settings.access) close();
        else exams.test(refId).end = inMinutes(-1);
      };
      cutOff(saving);
      expect(shownAs(await go(first, target, choice(first, 1)))).toBe('uncertain');
      player.leave();
      [passed, servedLater, beforeEachSend] = [0, 0, () => undefined];
    }
  },
);

/** The first question with ten seconds left. */
async function lastMoments(settings: Partial<TestSettings> = {}, showsList = true): Promise<QuestionState> {
  offer({ workingMinutes: 10, ownTimeEach: true, allowedAttempts: 3, ...settings });
  exams.participation(refId, person).showsList = showsList;
  const entered = await enter();
  stoppedAt = performance.now();
  const first = question(player.state(sessions.lease(), entered.attemptId));
  passed = (first.timing?.remainingMs ?? 0) - 10_000;
  servers.arrivals.length = 0;
  return first;
}
test.each(['shown', 'hidden', 'shown first'] as const)(
  'shortly before the end a choice is saved where it is, and so is the next one (list %s)',
  async (list) => {
    const first = await lastMoments(
      list === 'shown' ? {} : { list: list === 'hidden' ? list : 'first' },
      list === 'shown',
    );
    for (const at of [1, 2]) {
      const kept = question(await go(first, here, choice(first, at)));
      expect(kept).toMatchObject({ position: 1, question: { token: first.question.token, answered: true } });
      expect([kept.question.selectedKey, kept.notice]).toEqual([
        (choice(first, at) as { optionKey: string }).optionKey,
        undefined,
      ]);
      expect(saved()).toEqual({ a: [String(at)] });
    }
    expect(servers.arrivals).toHaveLength(4);
    await go(first, here, choice(first, 2));
    expect(servers.arrivals).toHaveLength(4);
  },
);

test('what is said above the question stays while its answer is saved: nothing moves under the pointer', async () => {
  const first = await lastMoments({ allowedAttempts: 1 });
  await finish(first, choice(first, -1));
  const back = question(await player.cancelFinish(sessions.lease(), first.attemptId));
  const kept = question(await go(back, here, choice(back, 1)));
  expect([back.notice, kept.notice, kept.question.answered]).toEqual(['finish-cancelled', 'finish-cancelled', true]);
});

const cutOff = (where: string, fault: { readonly after?: 0 } = {}): void =>
  servers.faults.add(where, { kind: 'break-off', ...fault });
const saving = 'submitIntermediateSolution';

test('what is said of a broken connection tells whether the last answer was saved, not an earlier one', async () => {
  const first = await lastMoments();
  cutOff(saving);
  const back = question(await go(first, next, choice(first, 1)));
  const kept = question(await go(back, here, choice(back, 1)));
  exams.test(refId).refusedSaves = 1;
  const refused = question(await go(kept, here, choice(kept, 2)));
  const said = [back, kept, refused].map(({ notice }) => notice);
  expect(said).toEqual(['recovered-not-saved', 'recovered-saved', 'recovered-not-saved']);
});

test('a last choice stays on screen while zUdirav is in trouble, and can be saved again', async () => {
  const first = await lastMoments();
  servers.faults.add('active_id', { kind: 'answer', answer: answers['an error page'] }, 2);
  const kept = question(await go(first, here, choice(first, 1)));
  expect(kept.question).toEqual({ ...first.question, changePending: true });
  expect(question(await go(first, here, choice(first, 1))).question).toMatchObject({
    answered: true,
    changePending: false,
  });
});

test('whoever goes back to the earlier choice after a last save that left no trace has that one saved', async () => {
  const first = await lastMoments();
  const kept = question(await go(first, here, choice(first, 1)));
  cutOff(saving, { after: 0 });
  cutOff('cmd=showQuestion');
  const unsure = question(await go(kept, here, choice(kept, 2)));
  expect(saved()).toEqual({ a: ['2'] });
  await go(unsure, next, choice(unsure, 1));
  expect(saved()).toEqual({ a: ['1'] });
});

test('that an answer was not saved is said no longer once it is', async () => {
  const first = await lastMoments({ refusedSaves: 1 });
  const back = question(await go(first, next, choice(first, 1)));
  const kept = question(await go(back, here, choice(back, 1)));
  expect([back.notice, kept.notice, saved()]).toEqual(['save-rejected', undefined, { a: ['1'] }]);
});

const wrong: readonly (readonly [string, () => unknown, boolean, boolean])[] = [
  ['is refused', () => (exams.test(refId).refusedSaves = 1), false, false],
  ['is cut off before the platform acts', () => cutOff(saving), false, false],
  ['is cut off after it has acted', () => cutOff(saving, { after: 0 }), true, true],
  ['is followed by no page', () => cutOff('cmd=showQuestion'), true, false],
];
test.each([{}, { list: 'hidden' }] as const)(
  'a last save that goes wrong leaves the question as it is: %j',
  async (settings) => {
    for (const [what, goWrong, isStored, isShown] of wrong) {
      const first = await lastMoments(settings, !('list' in settings));
      goWrong();
      const kept = question(await go(first, here, choice(first, 1)));
      const { token, answered } = kept.question;
      expect([what, token, answered, 'a' in saved()]).toEqual([what, first.question.token, isShown, isStored]);
      await go(kept, here, choice(kept, 1));
      expect(saved()).toEqual({ a: ['1'] });
      player.leave();
      [passed, stoppedAt] = [0, undefined];
    }
  },
);

test.each([here, next])('the time runs out over a save (%o): nothing more goes out', async (target) => {
  const first = await lastMoments();
  const post = servers.faults.hold(saving);
  const step = go(first, target, choice(first, 1));
  await post.arrived;
  passed += 11_000;
  post.release();
  expect(await step).toMatchObject({ kind: 'fallback', reason: 'time-expired' });
  expect(servers.arrivals).toHaveLength(1);
  expect(saved()).toEqual({ a: ['1'] });
});

test('a test is found in its folder where its address leads elsewhere', async () => {
  controls.renumber();
  expect(await open()).toMatchObject({ kind: 'ready-to-start' });
  expect(servers.arrivals).toHaveLength(3);
  infoUrl = `https://zudirav.test/goto.php?target=tst_${refId}`;
  servers.arrivals.length = 0;
  expect(await enter()).toMatchObject({ kind: 'question' });
  expect(servers.arrivals.filter(({ url }) => url.includes('goto.php'))).toEqual([]);
  player.leave();
  repository.remove(refId);
  expect(await open()).toEqual({ kind: 'unavailable' });
});
