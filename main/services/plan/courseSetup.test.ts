/*
 * Tests how a curriculum PDF becomes a course's stored plan: prepare reads it into a preview with
 * a token, and confirm stores that preview. The setup under test gets a file kept as text, a
 * clock, a PDF reader and an earlier plan, which the tests steer through shared variables. These
 * are set anew before each test, and changes to them take effect midway because the setup reaches
 * them through functions. Several tests alter the stored text directly to play a plan that an
 * earlier version has left.
 */
import { beforeEach, expect, test } from 'vitest';
import type { ClassSchedule, CourseChoice, ScheduleEntry, ScheduleInfo } from '../../../bridge/plan';
import { CourseSetup } from './courseSetup';
import { readCourseSetupData, type CourseSetupData } from './readPlan';
import type { ScheduleReview } from './reading/schedule';
import { StoredAsText } from './storedAsText.fixture';

/**
 * The extra fields come last, so they can replace the defaults, such as the kind or the title.
 */
const row = (code: string, from: string, to: string, more: Partial<ScheduleEntry> = {}): ScheduleEntry => ({
  from,
  to,
  code,
  title: `Titel ${code}`,
  kind: 'module',
  ...more,
});
/**
 * B stands before A although it starts later. A first import keeps the document's order, but
 * merging with a stored plan sorts by first day, so later tests expect A before B.
 */
const spring: ClassSchedule = {
  title: 'FISI 25-A',
  issued: '2025-02-01',
  entries: [
    row('B', '2025-03-17', '2025-03-28', { days: 10, examDate: '2025-03-28' }),
    row('A', '2025-03-03', '2025-03-14'),
  ],
};

const owner = { account: '48213', scope: '1:1' };
/**
 * The two approvals that confirm may ask for: replacing a stored plan, and having read the
 * warnings.
 */
const both = { replace: true, warningsRead: true };
const neither = { replace: false, warningsRead: false };
const fine = (): void => undefined;
const refused = (message: string) => expect.objectContaining({ code: 'invalid-input', message }) as Error;
/**
 * One answer for a token that is foreign, expired, pushed out, cancelled or already used, so the
 * caller can't tell these apart.
 */
const gone = refused('This curriculum preview is no longer available.');

let file: StoredAsText<CourseSetupData>;
let now: number;
let earlier: ScheduleInfo | null;
/** What the next PDF says. */
let read: () => Promise<ScheduleReview>;
let setup: CourseSetup;

/**
 * A second call over the same file plays a restart: what was stored is still there, while previews
 * held in the old instance are not.
 */
const start = () =>
  new CourseSetup({ file, earlierPlan: () => Promise.resolve(earlier), readPdf: () => read(), now: () => now });
const says = (schedule: ClassSchedule, warnings: ScheduleReview['warnings'] = []) => {
  read = () => Promise.resolve({ schedule, warnings });
};
const course = (number: number): CourseChoice => ({ id: String(number), title: `Kurs ${number}` });
/**
 * The name also makes the bytes, so the same name means the same document and another name a
 * different one, whatever the reader is told to say. The check stands for whether the sign-in
 * still lasts.
 */
const prepare = (pdf = 'one', number = 1, check = fine) =>
  setup.prepare(
    {
      ...owner,
      accountName: 'Amira',
      course: course(number),
      source: { kind: 'local', fileName: `${pdf}.pdf`, documentTitle: pdf, courseId: String(number), path: [] },
      bytes: new TextEncoder().encode(pdf),
    },
    check,
  );
const confirm = (token: string, approved = both, check = fine) => setup.confirm(owner, token, approved, check);

beforeEach(() => {
  file = new StoredAsText(readCourseSetupData);
  now = Date.parse('2025-03-01T10:00:00Z');
  earlier = null;
  setup = start();
  says(spring);
});

test('a confirmed plan is the course plan, also after a restart, and of its account only', async () => {
  const { existing, proposed, token } = await prepare();
  expect([existing, proposed]).toEqual([null, spring]);
  expect(setup.original(owner, token)).toEqual(new TextEncoder().encode('one'));
  // Neither approval is needed here, as nothing is replaced and there are no warnings.
  const plan = await confirm(token, neither);
  expect(plan).toMatchObject({ schedule: spring, fileName: 'one.pdf', importedAt: '2025-03-01T10:00:00.000Z' });
  await expect(confirm(token)).rejects.toEqual(gone);

  setup = start();
  expect(await setup.active('48213')).toEqual(plan);
  expect(await setup.active('49102')).toBeNull();
  const { plans, state } = await setup.info('48213', true);
  expect(plans).toEqual([{ course: course(1), plan }]);
  expect(state).toMatchObject({ step: 'connections', course: course(1) });
});

test('a preview is for the sign-in that made it, for ten minutes, and for its latest three', async () => {
  const first = await prepare();
  // One differs in the sign-in, the other in the account; either is enough to be refused.
  for (const foreign of [
    { ...owner, scope: '1:2' },
    { ...owner, account: '49102' },
  ]) {
    expect(() => setup.original(foreign, first.token)).toThrow(gone);
  }
  // At exactly 600,000 ms the preview still holds, and one millisecond later it is gone.
  now += 10 * 60_000;
  expect(setup.original(owner, first.token)).toBeDefined();
  now += 1;
  expect(() => setup.original(owner, first.token)).toThrow(gone);

  // With the unnamed fourth one below, the oldest of these is pushed out. The other two remain,
  // one to be cancelled and one to go with its scope.
  const [oldest, cancelled, latest] = [await prepare(), await prepare(), await prepare()];
  await prepare();
  await expect(confirm(oldest.token)).rejects.toEqual(gone);
  setup.cancel(owner, cancelled.token);
  expect(() => setup.cancel(owner, cancelled.token)).toThrow(gone);
  setup.discardScope('1:1');
  await expect(confirm(latest.token)).rejects.toEqual(gone);
});

test('nothing is stored or held when the sign-in ended meanwhile', async () => {
  const ended = new Error('ended');
  const end = () => {
    throw ended;
  };
  await expect(prepare('one', 1, end)).rejects.toBe(ended);
  const { token } = await prepare();
  await expect(confirm(token, both, end)).rejects.toBe(ended);
  expect(file.text).toBeUndefined();
  // The failed attempt has not used up the token, so the same preview can still be confirmed.
  expect(await confirm(token)).toBeDefined();
});

test('a newer plan takes the place of the stored one once that is approved, and corrections stay', async () => {
  await confirm((await prepare()).token);
  const stored = await setup.active(owner.account);
  const again = await prepare();
  expect(again).toMatchObject({ duplicate: true, existing: stored, warnings: [] });
  // The clock moves so that storing the plan again would show in its import time. The duplicate
  // gives back the stored plan unchanged and needs no approval.
  now += 1000;
  expect(await confirm(again.token, neither)).toEqual(stored);

  says({
    ...spring,
    issued: '2025-02-20',
    entries: [row('C', '2025-03-03', '2025-03-07'), ...spring.entries.slice(0, 1)],
  });
  // Both previews are made against the same stored plan. Confirming the first changes that plan,
  // so the second no longer rests on what is there and is refused.
  const [newer, other] = [await prepare('two'), await prepare('three')];
  expect(newer).toMatchObject({ duplicate: false, warnings: [], proposed: { issued: '2025-02-20' } });
  // A is missing from the new document. It was no correction, because the earlier document said it
  // too, so it goes without a warning.
  expect(newer.proposed.entries.map(({ code }) => code)).toEqual(['C', 'B']);
  await expect(confirm(newer.token, { replace: false, warningsRead: true })).rejects.toEqual(
    refused('Replacement requires explicit approval.'),
  );
  await confirm(newer.token);
  await expect(confirm(other.token)).rejects.toEqual(refused('The existing curriculum changed. Review it again.'));
});

test('two rows of one code on the same day are no corrections of each other', async () => {
  // Both rows share code and first day, and the title alone tells them apart. Compared by code and
  // day instead of by their whole content, one could pass for a changed version of the other.
  const oral = (title: string) => row('IHK', '2025-06-02', '2025-06-02', { title, kind: 'exam' });
  says({ entries: [oral('Gruppe 1'), oral('Gruppe 2')] });
  await confirm((await prepare()).token);
  const moved = { entries: [oral('Vormittags'), oral('Nachmittags')] };
  says(moved);
  expect(await prepare('two')).toMatchObject({ warnings: [], proposed: moved });
});

test('of a plan from before the setup stay exam dates, hours and what the new one leaves room for', async () => {
  // No document is known for this plan, so all of its rows count as corrected. ICH stays, as its
  // days are free. OLD goes, since its last day, 3 March, is the first of the new A. A has the
  // same days in both, so its exam on 13 March is carried over. B has moved from 10 to 17 March,
  // so its old exam date is dropped.
  const schedule: ClassSchedule = {
    title: 'Mein Plan',
    issued: '2024-01-01',
    classHours: { start: '07:30', end: '13:00' },
    entries: [
      row('ICH', '2025-02-03', '2025-02-07'),
      row('OLD', '2025-02-24', '2025-03-03'),
      row('A', '2025-03-03', '2025-03-14', { examDate: '2025-03-13' }),
      row('B', '2025-03-10', '2025-03-21', { examDate: '2025-03-21' }),
    ],
  };
  earlier = { schedule, fileName: 'alt.pdf', importedAt: '2024-01-01' };
  const preview = await prepare();
  expect(preview).toMatchObject({ existing: earlier, warnings: [{ kind: 'preserved' }], duplicate: false });
  expect(preview.proposed).toEqual({
    title: 'Mein Plan',
    issued: '2025-02-01',
    classHours: { start: '07:30', end: '13:00' },
    entries: [schedule.entries[0], { ...spring.entries[1], examDate: '2025-03-13' }, spring.entries[0]],
  });
  // The kept rows raise a warning, and approving the replacement does not cover that.
  await expect(confirm(preview.token, { replace: true, warningsRead: false })).rejects.toEqual(
    refused('Review the parsing warnings first.'),
  );
  await confirm(preview.token);
  // The account has a plan of its own now.
  expect((await prepare('two', 2)).existing).toBeNull();
});

test('the exams and hours that a document names count before those of a plan from before the setup', async () => {
  const [b = expect.fail(), a = expect.fail()] = spring.entries;
  // B has the same days in both plans, so its exam on 27 March could be carried over, but the
  // document itself says 28 March and wins. Its class hours win likewise, and with nothing kept
  // there is no warning.
  const old: ClassSchedule = {
    classHours: { start: '07:30', end: '13:00' },
    entries: [a, { ...b, examDate: '2025-03-27' }],
  };
  const paper: ClassSchedule = { classHours: { start: '08:00', end: '15:00' }, entries: [a, b] };
  earlier = { schedule: old, fileName: 'alt.pdf', importedAt: '2024-01-01' };
  says(paper);
  const preview = await prepare();
  expect(preview).toMatchObject({ proposed: paper, warnings: [] });
  await confirm(preview.token);

  // Whoever has stored them with an earlier version gets them with the next import, be it the same file.
  const stored = JSON.parse(file.text ?? '') as CourseSetupData;
  Object.assign(stored.accounts[owner.account]?.plans['1']?.plan ?? {}, { schedule: old });
  file.text = JSON.stringify(stored);
  // The bytes are the same as before, yet this is no duplicate, because the proposal differs from
  // what is stored.
  expect(await prepare()).toMatchObject({ proposed: paper, duplicate: false, warnings: [] });
});

/** The class's plan, once its days have moved by so many weeks. */
const edition = (weeks: number): ClassSchedule => {
  // Day 0 of edition 0 is Monday, 6 January 2025. Date.UTC carries days beyond the month's end
  // over, so larger numbers need no care.
  const day = (number: number) => new Date(Date.UTC(2025, 0, 6 + 7 * weeks + number)).toISOString().slice(0, 10);
  // A module runs from a Monday to the Friday of the following week, 11 days later, with its exam
  // on that last day.
  const module = (code: string, week: number) =>
    row(code, day(7 * week), day(7 * week + 11), { examDate: day(7 * week + 11) });
  return { entries: [module('A', 0), module('B', 2), row('F', day(28), day(28), { kind: 'holiday' }), module('C', 5)] };
};

test('from edition to edition the rows are those of the latest, also after a plan from before the setup', async () => {
  earlier = { schedule: edition(0), fileName: 'alt.pdf', importedAt: '2024-01-01' };
  // The last step goes back from 3 weeks to 2, so the edition imported last has to win, not the
  // one with the latest days.
  for (const weeks of [1, 3, 2]) {
    says(edition(weeks));
    await confirm((await prepare(`edition ${weeks}`)).token);
    expect((await setup.active(owner.account))?.schedule.entries).toEqual(edition(weeks).entries);
  }
});

test('rows that an earlier version has kept go with the next import, be it the same file', async () => {
  await confirm((await prepare()).token);
  const stored = JSON.parse(file.text ?? '') as CourseSetupData;
  const plan = stored.accounts[owner.account]?.plans['1']?.plan;
  // The row of the new document was left out for the one that was there before.
  const kept = [row('A', '2025-02-24', '2025-03-07'), row('OLD', '2025-03-17', '2025-03-21'), spring.entries[0]];
  Object.assign(plan?.schedule ?? {}, { entries: kept });
  file.text = JSON.stringify(stored);
  const again = await prepare();
  expect(again).toMatchObject({ duplicate: false, warnings: [] });
  // The old A overlaps the document's A, so that one counts as replaced, not deleted, and comes
  // back. OLD has a code of its own but lies on days of B, so it goes.
  expect(again.proposed.entries).toEqual(spring.entries.toReversed());
});

test('the same file is read anew once the reader does it better', async () => {
  says({ ...spring, entries: spring.entries.slice(0, 1) });
  await confirm((await prepare()).token);
  // The bytes stay the same and just the reading gains row A, so a duplicate can't be told by the
  // bytes alone.
  says(spring);
  const again = await prepare();
  expect(again).toMatchObject({ duplicate: false, warnings: [] });
  await confirm(again.token);
  expect((await setup.active(owner.account))?.schedule.entries).toHaveLength(2);
  expect(await prepare()).toMatchObject({ duplicate: true });
});

test('thirty courses have a plan, and each of them can get a new one', async () => {
  for (let number = 1; number <= 30; number++) await confirm((await prepare('one', number)).token);
  // The preview of a 31st course still succeeds; the limit is met on confirming. A new plan for
  // course 30 adds no course and is let through.
  await expect(confirm((await prepare('one', 31)).token)).rejects.toEqual(
    refused('The local course assignment limit was reached. Existing plans were preserved.'),
  );
  expect(await confirm((await prepare('two', 30)).token)).toMatchObject({ fileName: 'two.pdf' });
});

test('a course of the trainee, and going back to a confirmed plan', async () => {
  await expect(setup.createLocalCourse(owner.account, ' ', fine)).rejects.toEqual(
    refused('A local course name is required.'),
  );
  const state = await setup.createLocalCourse(owner.account, ' Abendkurs ', fine);
  expect(state).toMatchObject({ status: 'started', step: 'selection', course: { title: 'Abendkurs' } });
  // The prefix is followed by 36 characters of hex digits and hyphens, unlike the plain numbers of
  // the other courses here.
  expect(state.course?.id).toMatch(/^local-[0-9a-f-]{36}$/);
  expect((await setup.info(owner.account, false)).state).toEqual(state);
  await setup.saveState(owner.account, { ...state, status: 'completed', step: 'done' }, fine);
  // Another course of one's own does not set a completed setup back to its start.
  expect(await setup.createLocalCourse(owner.account, 'Noch einer', fine)).toMatchObject({ status: 'completed' });

  await confirm((await prepare('one', 1)).token);
  await confirm((await prepare('two', 2)).token);
  // Course 2 was confirmed last and is the active one until this call brings back the plan of
  // course 1.
  await setup.activate(owner.account, '1', fine);
  expect(await setup.active(owner.account)).toMatchObject({ fileName: 'one.pdf' });
  await expect(setup.activate(owner.account, '3', fine)).rejects.toEqual(
    refused('No confirmed curriculum for this course.'),
  );
});

test('two documents are read at once, whatever a failing one says', async () => {
  // Each read waits here until its entry is called, which keeps both places taken while the third
  // document is tried.
  const fail: (() => void)[] = [];
  read = () => new Promise((_done, reject) => fail.push(() => reject(new Error('Oh.'))));
  const reading = [prepare(), prepare()];
  await expect(prepare()).rejects.toEqual(refused('Two curriculum documents are already being parsed.'));
  for (const one of fail) one();
  for (const one of reading) {
    await expect(one).rejects.toEqual(refused('The selected PDF could not be parsed safely.'));
  }
  says(spring);
  // A failed reading gives its place back, or this one would be refused as well.
  expect(await prepare()).toBeDefined();
});

test('a plan that could not be read back is not offered', async () => {
  // The two sets share neither codes nor days, so merging drops nothing and the proposal has 1,200
  // rows. That is refused at the preview, before anything is stored.
  const many = (code: string, day: string) => Array.from({ length: 600 }, (_, at) => row(`${code}${at}`, day, day));
  earlier = { schedule: { entries: many('A', '2025-01-06') }, fileName: 'alt.pdf', importedAt: '2024-01-01' };
  says({ entries: many('B', '2025-01-07') });
  await expect(prepare()).rejects.toEqual(refused('The selected PDF could not be parsed safely.'));
});
