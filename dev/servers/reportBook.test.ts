import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { RequestName } from '../../bridge';
import type { IliasClient } from '../../main/ecampus/client';
import { berichtsheftAnswers } from '../../main/requests/berichtsheft';
import type { ReportLinesDay } from '../../main/services/berichtsheft/fillDays';
import { RunningDownloads } from '../../main/services/downloads/runningDownloads';
import { MainTexts } from '../../main/texts';
import { ToastStore } from '../../renderer/kit/toastStore';
import {
  allDays,
  edited,
  entriesIn,
  isLocked,
  saveStatusModel,
  withDay,
  withHours,
  withLine,
} from '../../renderer/berichtsheft/state/bookState';
import { ReportBook } from '../../renderer/berichtsheft/state/ReportBook';
import { serversForTests } from './forTests';
import { fillReports, Reports, type WeekReport } from './life/reports';
import { asking, signedIn } from './requests';

// The window's report book with the main process and the platform behind it: what one believes, the other must hold.

const servers = await serversForTests();
const { world, faults } = servers;
const amira = world.people.named('azeidler');
let reports: Reports;
/** The week as the platform has it. */
let week: WeekReport;
let client: IliasClient;
let book: ReportBook;
/** What the class did. */
let lessons: readonly ReportLinesDay[] | undefined;

beforeEach(async () => {
  lessons = undefined;
  reports = new Reports();
  fillReports(reports, world.people);
  Object.assign(world, { reports });
  week = reports.of(amira)[1] ?? expect.fail();
  for (const day of week.days) day.hours ||= '0';
  setLine('Alt');
  const { sessions, workspace, wrappers, client: signedInAs } = await signedIn(servers);
  client = signedInAs;
  const answers = berichtsheftAnswers(wrappers, {
    sessions,
    workspace,
    reportLines: { lines: () => Promise.resolve(lessons), cachedLines: () => Promise.resolve(lessons) },
    texts: new MainTexts(),
    runningDownloads: new RunningDownloads(),
    downloadFolder: () => '',
    askWhereToSave: () => Promise.resolve(undefined),
  });
  const ask = asking(answers);
  const request =
    (_: object, name: RequestName) =>
    (...args: unknown[]) =>
      ask(name as keyof typeof answers, ...args);
  vi.stubGlobal('window', { api: new Proxy({}, { get: request }) });
  vi.stubGlobal('document', { querySelector: () => null });
  book = new ReportBook(new ToastStore());
  book.follow({ generation: sessions.state.generation, schedule: null, onReadDays: () => undefined });
  await book.loadList();
  await openWeek();
});
afterEach(() => {
  faults.clear();
  client.stopKeepAlive();
  vi.unstubAllGlobals();
});

const content = () => edited(book.state.get().week);
const weekIsThere = () => vi.waitFor(() => expect(book.state.get().week?.proposals).toBeTruthy());
async function openWeek(day?: string): Promise<void> {
  book.openReport(entriesIn(book.state.get()).find(({ requestId }) => requestId === week.id) ?? expect.fail(), day);
  await weekIsThere();
}
const onScreen = () => content()?.draft.days[0]?.lines[0];
const stored = () => week.days[0]?.lines[0];
function setLine(text: string): void {
  const [monday = expect.fail()] = week.days;
  monday.lines = monday.lines.with(0, text);
}
const write = (text: string) => book.edit((now) => withLine(now, week.monday, 0, text));
const phase = () => book.state.get().week?.submission.phase;
const submissions = () => reports.received.filter(({ button }) => button === 'submit').length;

/** Leaves so many of the next answers as they are. */
function skipAnswers(count: number): void {
  if (count > 0) faults.add(/./, { kind: 'wait', until: () => Promise.resolve() }, count);
}

/** Breaks one of the next answers; what was asked for has happened all the same. */
function breakAnswer(at: number): void {
  skipAnswers(at);
  faults.add(/./, { kind: 'break-off', after: 0 });
}

const discard = async () => {
  book.discard();
  book.answerLeaving(true);
  await vi.waitFor(() => expect(content() && saveStatusModel(book.state.get())).toBe('all-saved'));
};

const list = 0;
const form = 1;
const post = 2;
const readBack = 3;
const answers = { list, form, post, readBack };

test.each(Object.entries(answers))('a save whose answer "%s" breaks leaves nobody mistaken', async (_, at) => {
  const fails = async () => {
    write('Alt');
    await book.save();
    write('Neu');
    breakAnswer(at);
    expect(await book.save()).toBe(false);
    faults.clear();
    expect(stored()).toBe(at >= post ? 'Neu' : 'Alt');
  };

  await fails();
  await discard();
  expect(onScreen()).toBe(stored());

  await fails();
  expect(await book.save()).toBe(true);
  expect([onScreen(), stored()]).toEqual(['Neu', 'Neu']);

  // The old text is typed again: it may no longer be what the platform has.
  await fails();
  write('Alt');
  expect(saveStatusModel(book.state.get())).toBe('unsaved');
  breakAnswer(0);
  await book.submit();
  expect([phase(), submissions()]).toEqual(['idle', 0]);
  await book.submit();
  expect([phase(), onScreen(), stored(), week.state]).toEqual(['submitted', 'Alt', 'Alt', 'submitted']);
});

test.each(Object.entries(answers))('a submission whose answer "%s" breaks is made once', async (_, at) => {
  breakAnswer(at);
  await book.submit();
  const hasArrived = at >= post;
  expect([phase(), submissions()]).toEqual(hasArrived ? ['unconfirmed', 1] : ['failed', 0]);
  // While nobody can look it may have arrived, and what is written now would not be in it.
  expect(isLocked(book.state.get())).toBe(hasArrived);
  if (hasArrived) {
    breakAnswer(0);
    await book.submit();
    expect([phase(), submissions(), isLocked(book.state.get())]).toEqual(['unconfirmed', 1, true]);
  } else write('Neu');
  await book.submit();
  expect([phase(), onScreen(), week.state]).toEqual(['submitted', stored(), 'submitted']);
  expect([stored(), submissions()]).toEqual([hasArrived ? 'Alt' : 'Neu', 1]);
});

test.each([
  ['the list', list, {}, 'failed'],
  ['the form', form, {}, 'failed'],
  ['taking the form', post, { acted: false }, 'unconfirmed'],
  ['the answer to the form', post, { acted: true }, 'submitted'],
  ['reading back', readBack, {}, 'unconfirmed'],
  ['the answer to the form and reading back', post, { acted: true, times: 2 }, 'unconfirmed'],
] as const)('the error page in place of %s leaves nobody mistaken', async (_, at, fault, submitted) => {
  const fail = () => {
    skipAnswers(at);
    faults.errorPage('/ilias.php', fault);
  };
  write('Neu');
  fail();
  expect([await book.save(), onScreen()]).toEqual([submitted === 'submitted', 'Neu']);
  expect([await book.save(), onScreen(), stored()]).toEqual([true, 'Neu', 'Neu']);
  fail();
  await book.submit();
  expect(phase()).toBe(submitted);
  if (phase() !== 'submitted') await book.submit();
  expect([phase(), submissions(), week.state, stored()]).toEqual(['submitted', 1, 'submitted', 'Neu']);
});

test('a submission that comes later than somebody has looked is not said to hold what was written since', async () => {
  reports.showsSubmissions = false;
  await book.submit();
  await book.verifySubmission();
  expect([phase(), isLocked(book.state.get())]).toEqual(['unconfirmed', false]);
  write('Neu');
  reports.showsSubmissions = true;
  await book.submit();
  expect([phase(), stored(), submissions()]).toEqual(['submitted', 'Alt', 1]);
  await discard();
  expect(onScreen()).toBe('Alt');
});

/** What somebody writes on the platform's own page while the week is open here. */
const elsewhere = {
  nothing: () => undefined,
  'another day': () => void week.days[2]?.lines.splice(3, 1, 'Am Handy'),
  'the same line': () => setLine('Am Handy'),
  'the whole week': () => {
    Object.assign(week, { number: '99', section: 'Betrieb', remarks: 'Am Handy', external: true });
    for (const day of week.days) Object.assign(day, { lines: day.lines.map(() => 'Am Handy'), hours: '8' });
  },
};
const cases = Object.keys(elsewhere).flatMap((changed) =>
  [[], ['own changes'], ['proposals'], ['own changes', 'proposals']].map((here) => [changed, here] as const),
);
test.each(cases)(
  'with %s written elsewhere and %j here, only what is on screen is handed in',
  async (changed, here) => {
    if (here.includes('proposals')) {
      lessons = week.days.slice(3, 5).map(({ date }) => ({ date, module: 'Netze', lines: ['Subnetze', 'Router'] }));
      await openWeek();
      expect(content()?.draft.days[3]).toMatchObject({ lines: ['Subnetze', 'Router', '', '', ''], hours: '10' });
    }
    if (here.includes('own changes')) write('Neu');
    elsewhere[changed as keyof typeof elsewhere]();
    if (changed !== 'nothing') {
      const before = structuredClone(week);
      await book.submit();
      expect([phase(), reports.received, week]).toEqual(['idle', [], before]);
      expect(book.state.get().week?.notice?.tone).toBe('warn');
    }
    const agreed = content()?.draft;
    await book.submit();
    const { number, section, external, remarks, days } = week;
    expect([phase(), { number, section, external, remarks, days }]).toEqual(['submitted', agreed]);
    expect([content()?.draft, onScreen() === 'Neu']).toEqual([agreed, here.includes('own changes')]);
  },
);

test('what comes in behind the question about handing in is not handed in with the answer', async () => {
  write('Neu');
  book.state.update({ asking: content()?.draft ?? null });
  elsewhere['another day']();
  // As when somebody wants to quit, saves, and thinks better of it.
  expect(await book.save()).toBe(true);
  await book.submit();
  expect([phase(), submissions()]).toEqual(['idle', 0]);
  book.state.update({ asking: content()?.draft ?? null });
  await book.submit();
  expect([phase(), week.days[2]?.lines[3]]).toEqual(['submitted', 'Am Handy']);
});

test('a text that the platform writes in its own way can be saved and handed in', async () => {
  write('ArrayList<String>  sortiert');
  expect(await book.save()).toBe(true);
  expect([onScreen(), stored()]).toEqual(Array(2).fill('ArrayList< String>  sortiert'));
  write('ArrayList<Integer> sortiert');
  await book.submit();
  expect([phase(), stored()]).toEqual(['submitted', 'ArrayList< Integer> sortiert']);
});

test('an emoji, which the platform stores as "?", is saved once, and seen so before it is handed in', async () => {
  const [typed, kept] = ['Team 👩🏽‍💻 aus 🇩🇪 ❤️ 𝑥 und 𠮷', 'Team ??\u200d? aus ?? ❤️ ? und ?'];
  const everywhere = () => {
    book.write({ section: typed, remarks: `${typed}\n${typed}` });
    write(typed);
  };
  everywhere();
  expect([await book.save(), saveStatusModel(book.state.get())]).toEqual([true, 'all-saved']);
  expect(book.state.get().week?.notice?.detail).toBeUndefined();
  const places = ({ section, remarks }: { section: string; remarks: string }) => [section, remarks];
  expect([onScreen(), ...places(content()?.draft ?? expect.fail())]).toEqual([kept, kept, `${kept}\n${kept}`]);

  // Whether it has arrived with a save that broke, nobody knows; the next one finds it.
  write(`${typed} 🎉`);
  breakAnswer(readBack);
  expect(await book.save()).toBe(false);
  write('Team 🎉');
  expect([await book.save(), onScreen(), stored()]).toEqual([true, 'Team ?', 'Team ?']);

  everywhere();
  await book.submit();
  expect([phase(), submissions(), onScreen(), stored()]).toEqual(['idle', 0, kept, kept]);
  expect(book.state.get().week?.chosenDay).toBe(week.monday);
  await book.submit();
  expect([phase(), submissions(), onScreen(), stored()]).toEqual(['submitted', 1, kept, kept]);
});

const dayAt = (at: number): string => week.days[at]?.date ?? expect.fail();
const writeOn = (at: number, text: string) => book.edit((now) => withLine(now, dayAt(at), 0, text));

test.each<[string, () => unknown, 'seen' | 'unseen']>([
  ['at once', () => undefined, 'unseen'],
  ['with a change that is not saved yet', () => writeOn(1, 'Neu'), 'unseen'],
  [
    'after another save',
    () => {
      writeOn(1, 'Neu');
      return book.save();
    },
    'unseen',
  ],
  [
    'after a submission that failed',
    () => {
      breakAnswer(list);
      return book.submit();
    },
    'unseen',
  ],
  [
    'after a reading anew',
    () => {
      book.reloadWeek();
      return weekIsThere();
    },
    'unseen',
  ],
  [
    'after a look at the list',
    () => {
      book.closeReport();
      return openWeek(dayAt(1));
    },
    'unseen',
  ],
  ['after a look at its day', () => book.chooseDay(dayAt(0)), 'seen'],
  ['after a look at all days', () => book.chooseDay(allDays), 'seen'],
])('an emoji that was saved behind another day is seen as "?" before it is handed in: %s', async (_, next, day) => {
  write('Team 🎉');
  book.chooseDay(dayAt(1));
  expect(await book.save()).toBe(true);
  await next();
  book.chooseDay(dayAt(1));
  if (day === 'unseen') {
    await book.submit();
    const { chosenDay, notice } = book.state.get().week ?? {};
    expect([phase(), submissions(), chosenDay, notice?.tone]).toEqual(['idle', 0, week.monday, 'warn']);
  }
  await book.submit();
  expect([phase(), submissions(), stored()]).toEqual(['submitted', 1, 'Team ?']);
});

test.each([
  ['a save', true],
  ['a save after one that failed', false],
])(
  'what was written elsewhere and comes in behind another day with %s is seen before it is handed in',
  async (_, ok) => {
    write('Neu');
    if (!ok) {
      breakAnswer(list);
      expect(await book.save()).toBe(false);
    }
    elsewhere['another day']();
    expect(await book.save()).toBe(true);
    await book.submit();
    expect([phase(), submissions(), book.state.get().week?.chosenDay]).toEqual(['idle', 0, dayAt(2)]);
    await book.submit();
    expect([phase(), week.days[2]?.lines[3]]).toEqual(['submitted', 'Am Handy']);
  },
);

test('whoever has written something else by the time an emoji is saved is not stopped for it', async () => {
  write('Team 🎉');
  const saving = book.save();
  write('Team');
  book.chooseDay(dayAt(1));
  expect([await saving, onScreen(), stored()]).toEqual([false, 'Team', 'Team ?']);
  await book.submit();
  expect([phase(), stored()]).toEqual(['submitted', 'Team']);
});

test('a full line that the platform has made longer does not keep the others from being saved', async () => {
  const longest = `<${'x'.repeat(89)}`;
  write(longest);
  expect([await book.save(), onScreen()?.length]).toEqual([true, 91]);
  book.edit((now) => withLine(now, week.monday, 1, 'Neu'));
  expect([await book.save(), week.days[0]?.lines[1]]).toEqual([true, 'Neu']);
});

test('what was written elsewhere meanwhile is not overwritten unseen', async () => {
  const [monday = expect.fail(), , , thursday = expect.fail()] = week.days;
  lessons = [{ date: thursday.date, module: 'Netze', lines: ['Subnetze', 'Router'] }];
  await openWeek();
  monday.lines = monday.lines.with(1, 'Am Handy');
  write('Neu');
  expect(await book.save()).toBe(true);
  expect(monday.lines.slice(0, 2)).toEqual(['Neu', 'Am Handy']);
  expect(content()?.draft.days[0]?.lines).toEqual(monday.lines);

  // The same line in both places: who saves again has been told.
  setLine('Am Handy');
  write('Hier');
  expect([await book.save(), stored()]).toEqual([false, 'Am Handy']);
  expect([await book.save(), stored()]).toEqual([true, 'Hier']);

  // A save that breaks, and then the trainee writes on the platform's own page.
  write('Unterwegs');
  breakAnswer(list);
  await book.save();
  setLine('Am Handy');
  expect([await book.save(), stored()]).toEqual([false, 'Am Handy']);
  expect([await book.save(), stored()]).toEqual([true, 'Unterwegs']);

  // Proposals give way to what the trainee wrote.
  thursday.lines = thursday.lines.map(() => '');
  await openWeek();
  expect(content()?.draft.days[3]?.lines.slice(0, 2)).toEqual(['Subnetze', 'Router']);
  const own = thursday.lines.with(0, 'Selbst geschrieben');
  Object.assign(thursday, { lines: own, hours: '8' });
  await book.submit();
  expect([phase(), thursday.lines, content()?.draft.days[3]?.lines]).toEqual(['idle', own, own]);
  await book.submit();
  expect([phase(), thursday.lines, thursday.hours]).toEqual(['submitted', own, '8']);
  expect(content()?.draft.days[3]).toMatchObject({ lines: own, hours: '8' });
});

test('what arrived with a save that failed can be changed again, however the platform writes it', async () => {
  const [, tuesday = expect.fail(), , thursday = expect.fail()] = week.days;
  lessons = [{ date: thursday.date, module: 'Netze', lines: ['Subnetze'] }];
  await openWeek();
  const writeWeek = (hours: string, remarks: string, line: string) => {
    book.write({ remarks });
    book.edit((now) => withDay(now, tuesday.date, (day) => ({ ...day, hours })));
    book.edit((now) => withLine(now, thursday.date, 0, line));
  };
  writeWeek('7,5', 'Eins\nZwei', 'Router');
  breakAnswer(readBack);
  expect(await book.save()).toBe(false);
  Object.assign(tuesday, { hours: '7.50' });
  Object.assign(week, { remarks: 'Eins\r\nZwei' });
  writeWeek('6', 'Drei', 'Subnetze');
  expect(await book.save()).toBe(true);
  expect([tuesday.hours, week.remarks, thursday.lines[0]]).toEqual(['6', 'Drei', 'Subnetze']);
});

test('whoever cannot hand in a week that was handed in elsewhere finds it so in the list', async () => {
  week.state = 'submitted';
  await book.submit();
  expect([phase(), submissions()]).toEqual(['failed', 0]);
  book.closeReport();
  const listed = () => entriesIn(book.state.get()).find(({ requestId }) => requestId === week.id)?.status;
  await vi.waitFor(() => expect(listed()).toBe('submitted'));
});

test('a day of illness does not become a day in class', async () => {
  const [monday = expect.fail(), , wednesday = expect.fail(), thursday = expect.fail()] = week.days;
  // Friday has its 0 since the platform wants a number for every day.
  book.edit((now) => withDay(now, monday.date, (day) => ({ ...day, lines: day.lines.map(() => ''), hours: '0' })));
  book.edit((now) => withHours(now, thursday.date, '0'));
  expect(await book.save()).toBe(true);
  Object.assign(wednesday, { lines: wednesday.lines.map(() => ''), hours: '0' });
  lessons = week.days.slice(0, 5).map(({ date }) => ({ date, module: 'Netze', lines: ['Subnetze'] }));
  book.closeReport();
  await openWeek();
  const shown = content()?.draft.days.map(({ lines, hours }) => [lines[0], hours]) ?? [];
  expect([shown[0], ...shown.slice(2, 5)]).toEqual([
    ['', '0'],
    ['Subnetze', '10'],
    ['', '0'],
    ['Subnetze', '10'],
  ]);
});
