import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import type { ExamRecord, ExamsProgress } from '../../../bridge/exams';
import { signedInClient } from '../../../dev/servers/client';
import { serversForTests } from '../../../dev/servers/forTests';
import { html, pageResponse, redirect } from '../../../dev/servers/html';
import type { TestSettings } from '../../../dev/servers/life/exams';
import type { NewObject, RepositoryObject } from '../../../dev/servers/life/repository';
import { todayInBerlin } from '../berlin';
import type { IliasClient } from '../client';
import { getCourses } from '../courses/dashboard';
import {
  examsListed,
  getExam,
  getExams,
  getExamsReading,
  outdateExamReadings,
  recentExams,
  whenExamListed,
} from './exams';
import type { ExamsKeeper, KeptExams } from './knownExams';
import type { ExamsReading } from './readExams';

const servers = await serversForTests();
const { exams, people, repository } = servers.world;
const folder = repository.titled('Prüfungen FISI 25-A');

let client: IliasClient;
let keeper: ExamsKeeper & { readonly kept: Map<string, KeptExams> };

function makeKeeper(): typeof keeper {
  const kept = new Map<string, KeptExams>();
  const set = (account: string, listing: KeptExams): Promise<boolean> => {
    kept.set(account, listing);
    return Promise.resolve(true);
  };
  return { kept, get: (account) => Promise.resolve(kept.get(account)), set };
}

beforeEach(async () => {
  vi.useRealTimers();
  keeper = makeKeeper();
  client = await signedInClient(servers);
  // Whose exams these are is asked for when the sign-in begins.
  await getExamsAccount();
  // The tests take this one, and each finds it untaken.
  exams.participation(refIdOf('Fachenglisch'), people.named('azeidler')).attempts.length = 0;
  servers.faults.clear();
  servers.arrivals.length = 0;
});

const getExamsAccount = async (): Promise<string> => (await import('../account/accountId')).getAccountId(client);

const refIdOf = (name: string): string => {
  const found = repository.inside(folder.refId).find(({ title }) => title.includes(name));
  if (!found) throw new Error(`There is no exam ${name}.`);
  return found.refId;
};
const statusesOf = (listed: readonly ExamRecord[]): unknown =>
  Object.fromEntries(listed.map(({ title, moduleCode, status }) => [moduleCode ?? title, status]));

/** How often the pages of each test and folder were asked for. */
function askedFor(): Readonly<Record<string, number>> {
  const counts: Record<string, number> = {};
  for (const { url } of servers.arrivals) {
    const object = repository.get(new URL(url).searchParams.get('ref_id') ?? '');
    const name = object ? (/LF\d+/.exec(object.title)?.[0] ?? object.title) : 'dashboard';
    counts[name] = (counts[name] ?? 0) + 1;
  }
  return counts;
}

test('lists the exams of their folder with what their pages say, and asks for no more than that', async () => {
  const progress: ExamsProgress[] = [];
  const reading = await getExamsReading(client, { keeper, onProgress: (next) => progress.push(next) });
  expect(statusesOf(reading.exams)).toEqual({
    LF04: 'failed',
    LF05: 'closed',
    LF09: 'passed',
    LF10: 'upcoming',
    LF11: 'open',
    LF12: 'upcoming',
    'Fachenglisch: Probeprüfung': 'open',
    'Nachprüfung Datenbanken': 'unknown',
  });
  expect(askedFor()).toEqual({
    dashboard: 1,
    [folder.title]: 1,
    LF04: 2,
    LF05: 2,
    LF09: 2,
    LF10: 1,
    LF11: 2,
    'Fachenglisch: Probeprüfung': 2,
    'Nachprüfung Datenbanken': 1,
  });
  expect(reading.exams.find(({ moduleCode }) => moduleCode === 'LF09')).toMatchObject({
    moduleName: 'Netzwerke und Dienste',
    folderTitle: folder.title,
    info: { durationMinutes: 60, maxAttempts: 2, availability: 'ended' },
    result: { passed: true, grade: 'gut', percent: 85.71, points: 12, maxPoints: 14 },
  });
  expect(progress.map(({ phase, current, total }) => `${phase} ${current}/${total}`)).toEqual([
    'discovering 0/0',
    'listing 1/8',
    ...Array.from({ length: 7 }, (_, at) => `details ${at + 2}/8`),
  ]);
});

test('reads passed exams again only for who wants them fresh, also after a new sign-in', async () => {
  await getExams(client, { keeper });
  client = await signedInClient(servers);
  await getExamsAccount();
  servers.arrivals.length = 0;
  const again = await getExams(client, { keeper });
  expect(askedFor()).toMatchObject({ [folder.title]: 1, LF04: 2 });
  expect(askedFor()).not.toHaveProperty('LF09');
  expect(askedFor()).not.toHaveProperty('dashboard');
  expect(again.find(({ moduleCode }) => moduleCode === 'LF09')?.status).toBe('passed');

  servers.arrivals.length = 0;
  await getExams(client, { keeper, fresh: true });
  expect(askedFor()).toMatchObject({ LF09: 2 });
  expect(Object.keys(askedFor()).at(-1)).toBe('LF09');

  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 25 * 3_600_000 });
  servers.arrivals.length = 0;
  await getExams(client, { keeper });
  expect(askedFor()).toMatchObject({ dashboard: 1, LF09: 2 });
});

test('keeps what is known of an exam whose page fails or that is closed meanwhile', async () => {
  const [passed, failed] = [refIdOf('LF09'), refIdOf('LF04')];
  await getExams(client, { keeper });
  const closed = repository.get(passed);
  if (closed) closed.locked = true;
  servers.faults.status(`ref_id=${failed}`, 503);
  const listed = await getExams(client, { keeper });
  if (closed) closed.locked = false;
  expect(listed.find(({ refId }) => refId === passed)).toMatchObject({
    status: 'passed',
    infoUrl: `https://zudirav.test/goto.php?target=tst_${passed}`,
    result: { percent: 85.71 },
  });
  expect(listed.find(({ refId }) => refId === passed)?.info).not.toHaveProperty('availability');
  expect(listed.find(({ refId }) => refId === failed)).toMatchObject({
    status: 'failed',
    error: 'zUdirav answered with HTTP 503.',
  });
  // What could not be read takes no place in the memory.
  const [kept] = keeper.kept.values();
  expect(kept?.exams.find(({ refId }) => refId === failed)).toMatchObject({
    status: 'failed',
    result: { percent: 25 },
  });
  expect(kept?.exams.some(({ error }) => error !== undefined)).toBe(false);
});

test('years of old exams keep out neither the next one nor one without a day', async () => {
  const old = Array.from({ length: 60 }, (_, at) =>
    repository.add({ kind: 'tst', title: `AE${at} - Prüfung am 05.03.2024 - Alt`, locked: true }, folder.refId),
  );
  const listed = await getExams(client, { keeper });
  for (const { refId } of old) repository.remove(refId);
  expect(listed).toHaveLength(60);
  expect(
    listed
      .filter(({ examDate }) => examDate !== '2024-03-05')
      .map(({ refId }) => refId)
      .sort(),
  ).toEqual(
    repository
      .inside(folder.refId)
      .map(({ refId }) => refId)
      .sort(),
  );
  const [kept] = keeper.kept.values();
  expect(kept?.exams.map(({ refId }) => refId)).toContain(refIdOf('LF10'));
});

test('a test that is gone is no open exam', async () => {
  const refId = refIdOf('Fachenglisch');
  const object = repository.get(refId);
  const held = servers.faults.hold(`ref_id=${refId}`);
  const reading = getExams(client, { keeper });
  await held.arrived;
  repository.remove(refId);
  held.release();
  expect((await reading).find((exam) => exam.refId === refId)).toMatchObject({
    status: 'unknown',
    error: `zUdirav no longer knows ref_id ${refId}.`,
  });
  if (object) repository.add(object, folder.refId);
});

test('an attempt that runs is neither judged nor over, whatever the results call it', async () => {
  const refId = refIdOf('Fachenglisch');
  const { questions } = exams.test(refId);
  exams.test(refId).results = 'from-start';
  const attempt = exams.start(refId, people.named('azeidler'));
  const read = async () => (await getExams(client, { keeper })).find((each) => each.refId === refId);
  for (const answered of [[], questions]) {
    for (const { id, solution } of answered) attempt.answers.set(id, solution);
    const exam = await read();
    expect(exam).toMatchObject({ status: 'open', info: { player: 'resume' }, result: { attempts: [{ number: 1 }] } });
    for (const verdict of ['passed', 'grade', 'message']) expect(exam?.result).not.toHaveProperty(verdict);
  }
  attempt.answers.clear();
  exams.finish(refId, people.named('azeidler'));
  expect((await read())?.status).toBe('failed');
});

test('a single attempt counts as made while its results are hidden, also once the exam has ended', async () => {
  const { refId } = repository.add({ kind: 'tst', title: 'Kurztest' }, folder.refId);
  const test = exams.add(refId, { questions: [], allowedAttempts: 1, results: 'never' });
  const read = async () => (await getExams(client, { keeper })).find((each) => each.refId === refId);
  expect((await read())?.info).not.toHaveProperty('attemptsMade');
  exams.start(refId, people.named('azeidler'));
  exams.finish(refId, people.named('azeidler'));
  const handedIn = { status: 'closed', info: { attemptsMade: 1 } };
  expect(await read()).toMatchObject(handedIn);
  test.end = new Date(exams.now().getTime() - 1000);
  expect(await read()).toMatchObject(handedIn);
  repository.remove(refId);
});

function titleIn(days: number): string {
  const [year, month, day] = todayInBerlin(inDays(days)).split('-');
  return `LF20 - Prüfung am ${day}.${month}.${year} - Skripte`;
}
/** A test whose title names the day so far from now. */
function addExamIn(days: number, settings: Partial<TestSettings>): RepositoryObject {
  const object = repository.add({ kind: 'tst', title: titleIn(days) }, folder.refId);
  exams.add(object.refId, { questions: [], ...settings });
  return object;
}
/** Days by the calendar: some have 23 hours, or 25. */
function inDays(days: number): Date {
  const then = new Date(exams.now());
  then.setDate(then.getDate() + days);
  return then;
}

/** An exam of today with hidden results, and how it stands at each look. */
function todaysExam(settings: Partial<TestSettings> = {}) {
  const object = addExamIn(0, { results: 'never', allowedAttempts: 1, ...settings });
  const { refId } = object;
  const person = people.named('azeidler');
  const look = async () => {
    const exam = (await getExams(client, { keeper })).find((each) => each.refId === refId);
    return [exam?.status, exam?.info?.attemptsMade, exam?.info?.player];
  };
  return {
    refId,
    object,
    look,
    begin: (startedAt?: Date) => {
      exams.start(refId, person, startedAt);
      outdateExamReadings(client, { refId, step: 'begun' });
    },
    handIn: () => {
      exams.finish(refId, person);
      outdateExamReadings(client, { refId, step: 'handed-in' });
    },
    end: () => (exams.test(refId).end = new Date(exams.now().getTime() - 1000)),
    [Symbol.dispose]: () => repository.remove(refId),
  };
}
const restart = async (): Promise<void> => {
  client = await signedInClient(servers);
  await getExamsAccount();
};

test('an exam that is looked at only after its working time was taken, and not missed', async () => {
  const person = people.named('azeidler');
  using exam = todaysExam({ workingMinutes: 60 });
  exams.start(exam.refId, person, new Date(exams.now().getTime() - 2 * 3_600_000));
  expect(await exam.look()).toEqual(['closed', 1, undefined]);
  exams.finish(exam.refId, person);
  expect(await exam.look()).toEqual(['closed', 1, undefined]);
});

test.each(['handed in', 'not handed in'])(
  'an exam that was taken here and %s is known after a restart',
  async (how) => {
    using exam = todaysExam();
    expect(await exam.look()).toEqual(['open', undefined, 'start']);
    exam.begin();
    if (how === 'handed in') exam.handIn();
    exam.end();
    await restart();
    expect(await exam.look()).toEqual(['closed', 1, undefined]);
  },
);

test('a reading that began before an exam does not make it untaken', async () => {
  using exam = todaysExam();
  await exam.look();
  const held = servers.faults.hold(`ref_id=${refIdOf('LF11')}`);
  const readBefore = getExam(client, exam.refId)?.readAt ?? 0;
  const reading = exam.look();
  await held.arrived;
  // It has seen the exam by then, and puts that in place of what is known.
  await vi.waitFor(() => expect(getExam(client, exam.refId)?.readAt).toBeGreaterThan(readBefore));
  exam.begin();
  exam.handIn();
  exam.end();
  held.release();
  await reading;
  await restart();
  expect(await exam.look()).toEqual(['closed', 1, undefined]);
});

test('an exam whose end came over a running attempt was taken, also once its folder no longer leads to it', async () => {
  using exam = todaysExam({ end: inDays(1) });
  await exam.look();
  exam.begin();
  await exam.look();
  exam.object.locked = true;
  vi.useFakeTimers({ toFake: ['Date'], now: Number(inDays(1)) + 60_000 });
  expect(await exam.look()).toEqual(['closed', 1, undefined]);
});

test('an exam that was handed in is over for the day when the trainer closes it early', async () => {
  using exam = todaysExam({ end: inDays(1) });
  await exam.look();
  exam.begin();
  exam.object.locked = true;
  // Whoever is still at it goes on once it is open again.
  expect(await exam.look()).toEqual(['open', undefined, undefined]);
  exam.object.locked = false;
  expect(await exam.look()).toEqual(['open', undefined, 'resume']);
  exam.handIn();
  exam.object.locked = true;
  expect(await exam.look()).toEqual(['closed', 1, undefined]);
  exam.object.locked = false;
  exams.test(exam.refId).offline = true;
  expect(await exam.look()).toEqual(['closed', 1, undefined]);
  // Its page may say no more than that.
  const answer = (): Response =>
    pageResponse(
      html`<html>
        <div class="alert">Der Test ist offline.</div>
      </html>`,
    );
  servers.faults.add(`ref_id=${exam.refId}`, { kind: 'answer', answer });
  expect(await exam.look()).toEqual(['closed', 1, undefined]);
});

test.each(['three', 'any number'])('who has an attempt left is offered it, of %s', async (allowed) => {
  using exam = todaysExam({ allowedAttempts: 3 });
  if (allowed === 'any number') delete exams.test(exam.refId).allowedAttempts;
  await exam.look();
  exam.begin();
  exam.handIn();
  exam.handIn();
  expect(getExam(client, exam.refId)).toMatchObject({ status: 'open', info: { attemptsMade: 1 } });
  expect(await exam.look()).toEqual(['open', 1, 'start']);
  exam.object.locked = true;
  expect((await exam.look())[0]).toBe('open');
  exam.object.locked = false;
  exams.test(exam.refId).offline = true;
  expect((await exam.look())[0]).toBe('open');
});

test.each(['locked', 'offline'])(
  'a test that is used again on another day is ahead once more while it is %s',
  async (how) => {
    using exam = todaysExam({ end: inDays(1) });
    const { title } = exam.object;
    Object.assign(exam.object, { title: titleIn(-7) });
    await exam.look();
    exam.begin();
    exam.handIn();
    exam.end();
    expect(await exam.look()).toEqual(['closed', 1, undefined]);

    exams.participation(exam.refId, people.named('azeidler')).attempts.length = 0;
    Object.assign(exam.object, { title, locked: how === 'locked' });
    Object.assign(exams.test(exam.refId), { end: inDays(1), offline: how === 'offline' });
    expect(await exam.look()).toEqual(['open', undefined, undefined]);
  },
);

test('an exam of next week that is offline has not begun with the days for which its test is open', async () => {
  const { refId } = addExamIn(7, { offline: true, access: { from: inDays(-1), until: inDays(30) } });
  const exam = (await getExams(client, { keeper })).find((each) => each.refId === refId);
  repository.remove(refId);
  expect(exam?.status).toBe('upcoming');
  // With a start, the window would call it open.
  expect(exam?.info).not.toHaveProperty('start');
});

test('an exam that was closed after its day is over, though its test was to be open for longer', async () => {
  const object = addExamIn(-2, { access: { from: inDays(-3), until: inDays(3) } });
  const read = async () => (await getExams(client, { keeper })).find(({ refId }) => refId === object.refId)?.status;
  expect(await read()).toBe('open');
  object.locked = true;
  const closed = await read();
  repository.remove(object.refId);
  expect(closed).toBe('closed');
});

test('an exam that can be taken again only later has its result all the same', async () => {
  const refId = refIdOf('Fachenglisch');
  exams.start(refId, people.named('azeidler'));
  exams.finish(refId, people.named('azeidler'));
  exams.test(refId).waitMinutes = 60;
  const exam = (await getExams(client, { keeper })).find((each) => each.refId === refId);
  delete exams.test(refId).waitMinutes;
  expect(exam).toMatchObject({ status: 'failed', info: { availability: 'not_yet' }, result: { percent: 0 } });
});

const wordsOf = (listed: readonly ExamRecord[]): readonly string[] => listed.map(({ title }) => title);

test('looks for exams in the courses where no folder is named after them, and does without a course that fails', async () => {
  client = await signedInClient(servers, 'joezdemir');
  expect(wordsOf(await getExams(client, { keeper }))).toContain('Prüfung Klassen und Objekte');

  client = await signedInClient(servers, 'joezdemir');
  keeper = makeKeeper();
  const other = repository.titled('Wirtschaft und Soziales').refId;
  servers.faults.status(`ref_id=${other}`, 500, 3);
  const strict = getExams(client, { keeper, requireAllFolders: true });
  const plain = getExamsReading(client, { keeper });
  await expect(strict).rejects.toThrow(
    'zUdirav did not show every course while looking for the exams folder (Wirtschaft',
  );
  expect(await plain).toMatchObject({ foldersComplete: false });
  expect(wordsOf((await plain).exams)).toContain('Prüfung Klassen und Objekte');
  expect(keeper.kept.size).toBe(0);
});

/** Two readings while this no longer opens. */
const readWithout = async (closed: RepositoryObject, login: string): Promise<readonly [ExamsReading, ExamsReading]> => {
  servers.faults.errorPage(`ref_id=${closed.refId}`, { times: Infinity });
  try {
    client = await signedInClient(servers, login);
    const strict = { keeper: makeKeeper(), requireAllFolders: true };
    return [await getExamsReading(client, strict), await getExamsReading(client, strict)];
  } finally {
    servers.faults.clear();
  }
};

test('a course that has ended, or its folder of exams, keeps no others back', async () => {
  const course = repository.titled('Wirtschaft und Soziales');
  for (const reading of await readWithout(course, 'joezdemir')) {
    expect(reading).toMatchObject({ foldersComplete: true });
    expect(wordsOf(reading.exams)).toContain('Prüfung Klassen und Objekte');
  }
  const old = repository.add({ kind: 'crs', title: 'Prüfungen FISI 24-A', members: folder.members ?? [] });
  for (const reading of await readWithout(old, 'azeidler')) expect(reading.exams).toHaveLength(8);
  repository.remove(old.refId);
  // Where it is the only one, nobody takes its exams for gone, or for forbidden: it may be trouble.
  await expect(readWithout(folder, 'azeidler')).rejects.toMatchObject({ code: 'ecampus-unavailable' });
  const answer = (): Response => redirect('https://zudirav.test/ilias.php?baseClass=ilRepositoryGUI&ref_id=1');
  servers.faults.add(`ref_id=${folder.refId}`, { kind: 'answer', answer }, Infinity);
  await expect(getExams(client, { keeper })).rejects.toMatchObject({ code: 'ecampus-unavailable' });
});

/** Readings as after a restart, so many hours from now. */
function laterReadings(login = 'azeidler'): (hours: number, by?: Caller) => Promise<ExamsReading> {
  const begin = Date.now();
  return async (hours, by = 'strict') => {
    vi.useFakeTimers({ toFake: ['Date'], now: begin + hours * 3_600_000 });
    client = await signedInClient(servers, login);
    await getExamsAccount();
    servers.arrivals.length = 0;
    return getExamsReading(client, { keeper, ...callers[by] });
  };
}
/** In the repository for as long as the test lasts. */
function addForNow(object: NewObject, parent?: string): RepositoryObject {
  const added = repository.add(object, parent);
  onTestFinished(() => repository.remove(added.refId));
  return added;
}
const oldTest = { kind: 'tst', title: 'Alt' } as const;
const addOldCourse = (): RepositoryObject =>
  addForNow({ kind: 'crs', title: 'Prüfungen FISI 24-A', members: folder.members ?? [], inside: [oldTest] });

test('trouble while the folders are looked for hides no exam, and all is well again with the next reading', async () => {
  addOldCourse();
  const readAfter = laterReadings();
  const before = await readAfter(0);
  const passed = repository.get(refIdOf('LF09'));
  Object.assign(passed ?? {}, { locked: true });
  onTestFinished(() => void Object.assign(passed ?? {}, { locked: false }));
  servers.faults.errorPage(`ref_id=${folder.refId}`);
  const during = await readAfter(25);
  expect(wordsOf(during.exams)).toEqual(wordsOf(before.exams.filter(({ error }) => error === undefined)));

  addForNow({ kind: 'tst', title: 'Neu' }, folder.refId);
  const after = await readAfter(25.1);
  expect(wordsOf(after.exams)).toContain('Neu');
  // The platform no longer shows it.
  expect(after.exams.find(({ refId }) => refId === passed?.refId)?.result?.percent).toBe(85.71);
});

test('short trouble on two mornings, with no reading in between, hides no exam', async () => {
  addOldCourse();
  const readAfter = laterReadings();
  await readAfter(0);
  for (const hours of [25, 25.5, 50]) {
    servers.faults.errorPage(`ref_id=${folder.refId}`);
    expect(wordsOf((await readAfter(hours)).exams)).toContain('Fachenglisch: Probeprüfung');
  }
});

test('after hours of trouble the exams are back with the next background check', async () => {
  addOldCourse();
  const readAfter = laterReadings();
  const before = wordsOf((await readAfter(0)).exams);
  servers.faults.errorPage(`ref_id=${folder.refId}`, { times: Infinity });
  for (const hours of [25, 25.5, 26]) await readAfter(hours);
  expect(wordsOf((await readAfter(26.5)).exams)).toEqual(['Alt']);
  servers.faults.clear();
  expect(wordsOf((await readAfter(27)).exams)).toEqual(before);
});

test('one error page in the very first reading hides no exam', async () => {
  addOldCourse();
  servers.faults.errorPage(`ref_id=${folder.refId}`);
  expect(await getExams(client, { keeper })).toHaveLength(9);
});

test('what a first reading has missed is no news for the next background check, whoever has listed it since', async () => {
  addOldCourse();
  servers.faults.errorPage(`ref_id=${folder.refId}`, { times: 2 });
  const passedOver: (readonly string[])[] = [];
  for (const by of ['strict', 'fresh', 'strict', 'strict'] as const) {
    passedOver.push([...(await getExamsReading(client, { keeper, ...callers[by] })).passedOver]);
  }
  const [missing, listed, checked, later] = passedOver;
  expect(listed).toContain(refIdOf('LF09'));
  expect([missing, checked, later]).toEqual([[], listed, []]);
});

test('a first reading in trouble is made good by the next, which calls no old result new', async () => {
  addOldCourse();
  const readAfter = laterReadings();
  servers.faults.errorPage(`ref_id=${folder.refId}`, { times: 2 });
  expect(wordsOf((await readAfter(0)).exams)).toEqual(['Alt']);
  const { exams: listed, passedOver } = await readAfter(0.5);
  expect(listed).toHaveLength(9);
  expect(passedOver).toContain(refIdOf('LF09'));
});

/** A test that was taken so many hours from now. */
function addTaken(parent: string, hours: number): string {
  const { refId } = addForNow({ kind: 'tst', title: 'Nachprüfung SQL' }, parent);
  const taken = new Date(Date.now() + hours * 3_600_000);
  exams.add(refId, { questions: [] });
  exams.start(refId, people.named('azeidler'), taken);
  exams.finish(refId, people.named('azeidler'), taken);
  return refId;
}

test('of a folder that did not open at first, only those exams are passed over that were taken on earlier days', async () => {
  const course = addForNow({ kind: 'crs', title: 'Nachprüfungen', members: folder.members ?? [] });
  const taken = [-48, 6, 15].map((hours) => addTaken(course.refId, hours));
  const readAfter = laterReadings();
  servers.faults.errorPage(`ref_id=${course.refId}`, { times: 2 });
  await readAfter(6);
  const { passedOver } = await readAfter(22);
  expect(taken.map((refId) => passedOver.has(refId))).toEqual([true, false, false]);
});

test('an exam that was taken the day before is not passed over because its folder was closed this morning', async () => {
  addOldCourse();
  const taken = addTaken(folder.refId, 5);
  const exam = repository.get(taken);
  repository.remove(taken);
  const readAfter = laterReadings();
  await readAfter(0);
  folder.locked = true;
  onTestFinished(() => void (folder.locked = false));
  for (const hours of [22, 22.5]) await readAfter(hours);
  folder.locked = false;
  if (exam) repository.add(exam, folder.refId);
  const { exams: listed, passedOver } = await readAfter(23);
  expect(listed.find(({ refId }) => refId === taken)?.result?.attempts).toHaveLength(1);
  expect(passedOver).not.toContain(taken);
});

test('the results of a course that opens again are news, though another has just been closed', async () => {
  const [old, other] = [addOldCourse(), addOldCourse()];
  const taken = addTaken(old.refId, -3);
  const readAfter = laterReadings();
  await readAfter(0);
  old.locked = true;
  for (const hours of [1, 1.5, 2]) await readAfter(hours);
  other.locked = true;
  await readAfter(50);
  old.locked = false;
  const { exams: listed, passedOver } = await readAfter(50.5);
  expect(listed.map(({ refId }) => refId)).toContain(taken);
  expect([...passedOver]).toEqual([]);
});

test('an old exam that a trainer shows again is no longer passed over because another course has closed', async () => {
  const old = addOldCourse();
  const readAfter = laterReadings();
  await readAfter(0);
  old.locked = true;
  await readAfter(25);
  addForNow({ kind: 'tst', title: 'Prüfung am 1.3.2027' }, folder.refId);
  const { exams: listed, passedOver } = await readAfter(25.5);
  expect(wordsOf(listed)).toEqual(expect.arrayContaining(['Alt', 'Prüfung am 1.3.2027']));
  expect([...passedOver]).toEqual([]);
});

test('the exams of a course that stays closed go after an hour, and after some weeks it costs nothing any more', async () => {
  const old = addOldCourse();
  const readAfter = laterReadings();
  await readAfter(0);
  old.locked = true;
  const look = async (hours: number, by?: Caller): Promise<unknown> => {
    const { exams: listed } = await readAfter(hours, by);
    return [hours, wordsOf(listed).includes('Alt'), askedFor()[old.title] ?? 0];
  };
  expect([await look(25), await look(25.5), await look(26), await look(26.5)]).toEqual([
    [25, true, 1],
    [25.5, true, 1],
    [26, false, 1],
    // The trouble could be over.
    [26.5, false, 1],
  ]);
  expect(await look(35 * 24, 'fresh')).toEqual([35 * 24, false, 0]);
});

test.each([
  ['for minutes', 'list', [1]],
  ['for minutes', 'tiles', [1]],
  ['for hours', 'list', [1, 1.5, 2, 3]],
] as const)('exams that a trainer closes %s are back for who asks (courses as %s)', async (_, view, hours) => {
  addOldCourse();
  Object.assign(servers.world.platform, { view, closedCourses: 'seen' });
  onTestFinished(() => {
    folder.locked = false;
    Object.assign(servers.world.platform, { view: 'list', closedCourses: undefined });
  });
  const readAfter = laterReadings();
  const before = wordsOf((await readAfter(0)).exams);
  folder.locked = true;
  for (const at of hours) {
    const isListed = wordsOf((await readAfter(at)).exams).includes('Fachenglisch: Probeprüfung');
    expect([at, isListed]).toEqual([at, at < 2]);
  }
  // Somebody looks for the course a moment before it opens.
  await getCourses(client);
  folder.locked = false;
  expect(wordsOf(await getExams(client, { keeper, fresh: true }))).toEqual(before);
});

test.each([
  ['list', undefined],
  ['list', 'seen'],
  ['tiles', 'seen'],
] as const)(
  'after all courses were closed for hours, the exams of each are back as soon as it opens (%s, %s)',
  async (view, closedCourses) => {
    Object.assign(servers.world.platform, { view, closedCourses });
    const courses = [...repository.membershipsOf(people.named('joezdemir'))];
    onTestFinished(() => {
      Object.assign(servers.world.platform, { view: 'list', closedCourses: undefined });
      for (const course of courses) course.locked = false;
    });
    const members = [people.named('joezdemir')];
    const exam = { kind: 'tst', title: 'Prüfung SQL' } as const;
    courses.push(addForNow({ kind: 'crs', title: 'SQL', members, inside: [exam] }));
    const readAfter = laterReadings('joezdemir');
    const before = (await readAfter(0)).exams;
    const folders = new Set(before.map(({ folderRefId }) => folderRefId));
    expect(folders.size).toBeGreaterThan(1);
    for (const course of courses) course.locked = true;
    for (let hours = 0.5; hours <= 5; hours += 0.5) await readAfter(hours);
    const opened = new Set<string>();
    for (const [at, refId] of [...folders].entries()) {
      const course = repository.pathOf(repository.get(refId) ?? folder)[0];
      if (course) course.locked = false;
      opened.add(refId);
      const expected = before.filter(({ folderRefId }) => opened.has(folderRefId));
      expect(wordsOf((await readAfter(6 + at, 'fresh')).exams)).toEqual(wordsOf(expected));
    }
  },
);

test('exams of folders that open on some days only are there soon, also after weeks', async () => {
  const courses = [addOldCourse(), addOldCourse()];
  const readAfter = laterReadings();
  await readAfter(0);
  for (const course of courses) course.locked = true;
  for (const hours of [1, 1.5, 2, 25, 50, 20 * 24]) await readAfter(hours);
  for (const [at, course] of courses.toReversed().entries()) {
    course.locked = false;
    const hours = 20 * 24 + 2 * at;
    for (const later of [0.5, 1]) await readAfter(hours + later);
    expect(wordsOf((await readAfter(hours + 1.5)).exams).filter((title) => title === 'Alt')).toHaveLength(at + 1);
  }
});

test.each([0, 1])(
  'of two courses that were closed for hours, either is back at once for who asks: %i',
  async (which) => {
    const courses = [addOldCourse(), addOldCourse()];
    const readAfter = laterReadings();
    await readAfter(0);
    for (const course of courses) course.locked = true;
    for (const hours of [1, 1.5, 2, 2.5]) await readAfter(hours);
    // A background check tries one of them only.
    expect(askedFor()['Prüfungen FISI 24-A']).toBe(1);
    for (const course of courses.slice(which, which + 1)) course.locked = false;
    expect(wordsOf((await readAfter(3, 'fresh')).exams)).toContain('Alt');
  },
);

test('the exams of a course that has been deleted are gone at once', async () => {
  const old = addOldCourse();
  const readAfter = laterReadings();
  await readAfter(0);
  repository.remove(old.refId);
  expect(wordsOf((await readAfter(1)).exams)).not.toContain('Alt');
});

test('where zUdirav does not answer at all, courses that were closed before keep nobody waiting for each of them', async () => {
  const closed = [addOldCourse(), addOldCourse(), addOldCourse()];
  const readAfter = laterReadings();
  await readAfter(0);
  for (const course of closed) course.locked = true;
  await readAfter(25);
  servers.arrivals.length = 0;
  servers.faults.add(/./, { kind: 'break-off' }, Infinity);
  onTestFinished(() => servers.faults.clear());
  await expect(getExams(client, { keeper })).rejects.toMatchObject({ code: 'offline' });
  // One of them, and the folder that was open.
  expect(new Set(servers.arrivals.map(({ url }) => url)).size).toBe(2);
});

test('closed courses to which no dashboard leads keep nobody waiting for each of them, and their exams stay', async () => {
  const ended = [addOldCourse(), addOldCourse(), addOldCourse()];
  const readAfter = laterReadings();
  const before = wordsOf((await readAfter(0)).exams);
  servers.world.platform.closedCourses = 'seen';
  onTestFinished(() => {
    delete servers.world.platform.closedCourses;
    servers.faults.clear();
  });
  for (const course of ended) {
    course.locked = true;
    servers.faults.add(`ref_id=${course.refId}`, { kind: 'break-off' }, Infinity);
  }
  expect(wordsOf((await readAfter(25)).exams)).toEqual(before);
  const asked = servers.arrivals.filter(({ url }) => ended.some(({ refId }) => url.includes(`ref_id=${refId}`)));
  expect(new Set(asked.map(({ url }) => url)).size).toBe(1);
});

test('exams in a folder of a course stay for as long when it is the course that does not open', async () => {
  const course = repository.titled('Wirtschaft und Soziales');
  addForNow({ kind: 'fold', title: 'Prüfungen', inside: [oldTest] }, course.refId);
  const readAfter = laterReadings('joezdemir');
  const hasOldAfter = async (hours: number) => wordsOf((await readAfter(hours)).exams).includes('Alt');
  expect(await hasOldAfter(0)).toBe(true);
  servers.faults.errorPage(`ref_id=${course.refId}`, { times: Infinity });
  expect([await hasOldAfter(25), await hasOldAfter(25.5), await hasOldAfter(26)]).toEqual([true, true, false]);
  servers.faults.clear();
  expect(await hasOldAfter(50)).toBe(true);
});

test('a course that fails once keeps its exams in the list, and is not asked again in the same reading', async () => {
  const course = repository.titled('Wirtschaft und Soziales');
  addForNow({ kind: 'tst', title: 'Prüfung Wirtschaft' }, course.refId);
  const readAfter = laterReadings('joezdemir');
  const before = wordsOf((await readAfter(0)).exams);
  servers.faults.status(`ref_id=${course.refId}`, 500);
  expect(wordsOf((await readAfter(25, 'plain')).exams)).toEqual(before);
  expect(askedFor()[course.title]).toBe(1);
});

test.each(['azeidler', 'joezdemir'])(
  'a file called like the exams, among the favourites of %s, hides none',
  async (login) => {
    client = await signedInClient(servers, login);
    const before = wordsOf(await getExams(client, { keeper }));
    const file = { name: 'Prüfungsordnung.pdf', mediaType: 'application/pdf', data: new Uint8Array(9) };
    addForNow({ kind: 'file', title: file.name, file, favouriteOf: [login] });
    client = await signedInClient(servers, login);
    expect(wordsOf(await getExams(client, { keeper: makeKeeper() }))).toEqual(before);
  },
);

test.each([
  ['Klausurvorbereitung', { kind: 'fold', favouriteOf: ['joezdemir'] }],
  ['Prüfungstraining', { kind: 'crs', members: [people.named('joezdemir')] }],
  ['Klausurübungen', { kind: 'crs', members: [people.named('joezdemir')] }],
  ['Abschlussprüfung Teil 1', { kind: 'crs', members: [people.named('joezdemir')] }],
] as const)('beside “%s” all other exams are found, and what it holds itself', async (title, preparation) => {
  client = await signedInClient(servers, 'joezdemir');
  const before = wordsOf(await getExams(client, { keeper }));
  const { refId: prepares } = addForNow({ title, ...preparation, inside: [oldTest] });
  const read = async (): Promise<readonly string[]> => {
    client = await signedInClient(servers, 'joezdemir');
    return wordsOf(await getExams(client, { keeper: makeKeeper() }));
  };
  expect((await read()).toSorted()).toEqual(['Alt', ...before].toSorted());

  // Whichever of them fails takes nothing from the others.
  servers.faults.status(`ref_id=${prepares}`, 500, Infinity);
  expect(await read()).toEqual(before);
  servers.faults.clear();
  for (const { refId } of repository.membershipsOf(people.named('joezdemir'))) {
    if (refId !== prepares) servers.faults.status(`ref_id=${refId}`, 500, Infinity);
  }
  expect(await read()).toEqual(['Alt']);
});

test.each([
  'Prüfung FISI 24-A',
  'Prüfungsordner FISI 24-A',
  'Prüfungen und Übungen',
  'Klausuren und Probeklausuren',
  'Prüfungen Fachinformatiker (IHK) 24-A',
])('where a course is called “%s”, the tests of other courses are no exams', async (title) => {
  addForNow({ kind: 'crs', title, members: [people.named('joezdemir')], inside: [oldTest] });
  client = await signedInClient(servers, 'joezdemir');
  expect(wordsOf(await getExams(client, { keeper }))).toEqual(['Alt']);
});

test('a test to practise with, in a course that prepares for exams, hides none that lie among the favourites', async () => {
  const courses = [...repository.membershipsOf(people.named('joezdemir'))];
  for (const course of courses) course.locked = true;
  onTestFinished(() => {
    for (const course of courses) course.locked = false;
  });
  const practice = { kind: 'tst', title: 'Probeprüfung' } as const;
  const exam = { kind: 'tst', title: 'Klausur LF3' } as const;
  const members = [people.named('joezdemir')];
  addForNow({ kind: 'crs', title: 'Prüfungsvorbereitung AP1', members, inside: [practice] });
  addForNow({ kind: 'fold', title: 'Tests FIAE', favouriteOf: ['joezdemir'], inside: [exam] });
  client = await signedInClient(servers, 'joezdemir');
  expect(wordsOf(await getExams(client, { keeper }))).toEqual([exam.title, practice.title]);
});

test('the exams of courses are not taken for gone while zUdirav opens none of them', async () => {
  client = await signedInClient(servers, 'joezdemir');
  const listed = await getExams(client, { keeper });
  const answer = (): Response => redirect('https://zudirav.test/ilias.php?baseClass=ilRepositoryGUI&ref_id=1');
  servers.faults.add('cmd=view', { kind: 'answer', answer }, Infinity);
  await expect(getExams(client, { keeper })).rejects.toThrow('zUdirav did not show every course');
  expect([...keeper.kept.values()].map(({ exams: kept }) => wordsOf(kept))).toEqual([wordsOf(listed)]);
});

test('whoever is new, and whose courses do not open yet, has no exams', async () => {
  client = await signedInClient(servers, 'joezdemir');
  servers.faults.add(
    'cmd=view',
    { kind: 'answer', answer: () => redirect('https://zudirav.test/error.php') },
    Infinity,
  );
  expect(await getExams(client, { keeper, requireAllFolders: true })).toEqual([]);
});

test('what was read before an attempt began says nothing to who asks after it', async () => {
  await getExams(client, { keeper });
  const refId = refIdOf('Fachenglisch');
  const folderPage = servers.faults.hold(`ref_id=${refIdOf('LF11')}`);
  const before = getExams(client, { keeper });
  await folderPage.arrived;
  exams.start(refId, people.named('azeidler'));
  outdateExamReadings(client);
  expect(recentExams(client, 60_000)).toBeUndefined();
  const after = getExams(client, { keeper });
  folderPage.release();
  await before;
  const offered = (await after).find((exam) => exam.refId === refId)?.info?.player;
  exams.finish(refId, people.named('azeidler'));
  expect(offered).toBe('resume');
});

test('an exam can be waited for, and an ended sign-in ends the reading', async () => {
  const [first, last] = [refIdOf('LF04'), refIdOf('Fachenglisch')];
  const held = servers.faults.hold(`ref_id=${last}`);
  const reading = getExams(client, { keeper });
  await whenExamListed(client, first);
  expect(getExam(client, first)).toMatchObject({ status: 'failed' });
  expect(examsListed(client)).toBe(false);
  await held.arrived;
  servers.world.signIns.endAll();
  held.release();
  await expect(reading).rejects.toMatchObject({ code: 'session-expired' });
});

type Caller = 'strict' | 'plain' | 'fresh';
const callers: Readonly<Record<Caller, object>> = {
  strict: { requireAllFolders: true },
  plain: {},
  fresh: { fresh: true },
};
const orders: readonly (readonly [Caller, Caller, Caller])[] = [
  ['strict', 'plain', 'fresh'],
  ['strict', 'fresh', 'plain'],
  ['plain', 'strict', 'fresh'],
  ['plain', 'fresh', 'strict'],
  ['fresh', 'strict', 'plain'],
  ['fresh', 'plain', 'strict'],
];

test.each(orders)('%s, %s and %s callers share one reading', async (...order) => {
  await getExams(client, { keeper });
  servers.arrivals.length = 0;
  const held = servers.faults.hold(`ref_id=${folder.refId}`);
  const start = (caller: Caller): Promise<readonly ExamRecord[]> => getExams(client, { keeper, ...callers[caller] });
  const [one, ...others] = order;
  const first = start(one);
  await held.arrived;
  const rest = others.map(start);
  held.release();
  const [listed, ...same] = await Promise.all([first, ...rest]);
  expect(same).toEqual([listed, listed]);
  // The fresh one has all read again, and nobody reads twice.
  expect(askedFor()).toMatchObject({ [folder.title]: 1, LF04: 2, LF09: 2 });
  expect(recentExams(client, 60_000)?.exams).toEqual(listed);
});
