import { expect, test } from 'vitest';
import type { ExamInfo, ExamRecord } from '../../../bridge/exams';
import { readPage } from '../page';
import { parseExamListing } from './examListing';
import { examStatusOf } from './examStatus';
import { parseExamTitle } from './examTitle';
import { parseExamInfo } from './infoPage';
import { parseDurationMinutes } from '../questions/pageRules';
import { parseExamResults } from './resultsPage';

const origin = 'https://zudirav.test';
const today = '2026-03-04';
const now = Date.parse('2026-03-04T12:00:00Z');

test.each([
  [
    'FIAE_LF07 - Prüfung 12.3.2024 - Netzwerke',
    { moduleCode: 'LF07', moduleName: 'Netzwerke', examDate: '2024-03-12' },
  ],
  ['LF3 – Prüfung am 01.12.2025 – IT-Systeme', { moduleCode: 'LF3', moduleName: 'IT-Systeme', examDate: '2025-12-01' }],
  ['LF07: Wiederholung 31.2.2024', { moduleCode: 'LF07' }],
  ['ABC_LF07', { moduleCode: 'LF07' }],
  ['Nachprüfung am 5.6.2026', { examDate: '2026-06-05' }],
  ['lf07 Test', {}],
])('reads the title %s', (title, expected) => expect(parseExamTitle(title)).toEqual(expected));

test.each([
  ['01:30:30', 91],
  ['00:45:00', 45],
  ['90 Minuten', 90],
  ['1,5 Std.', 90],
  ['2 h', 120],
  ['keine', undefined],
])('takes %s for %s minutes', (text, minutes) => expect(parseDurationMinutes(text)).toBe(minutes));

const property = (label: string, value: string): string =>
  `<div class="form-group"><div class="il_InfoScreenProperty">${label}</div><div class="il_InfoScreenPropertyValue">${value}</div></div>`;
const message = (text: string): string =>
  `<div class="alert"><h5 class="ilAccHeadingHidden">Informationsmeldung</h5>${text}</div>`;
const infoOf = async (html: string): Promise<ExamInfo> => parseExamInfo(await readPage(html), origin, today);

const record: ExamRecord = {
  refId: '1',
  title: 'Test',
  folderRefId: '2',
  infoUrl: origin,
  status: 'unknown',
};

test.each([
  [
    'Der Test kann noch nicht bearbeitet werden. Eine Bearbeitung ist frühestens ab Morgen möglich.',
    'not_yet',
    'upcoming',
  ],
  ['Erneuter Durchlauf möglich ab folgendem Zeitpunkt: Morgen, 11:32', 'not_yet', 'upcoming'],
  ['Der Test konnte nur bis Gestern, 11:27 Uhr bearbeitet werden.', 'ended', 'closed'],
  ['Sie haben alles ausgeschöpft. Der Test kann nicht noch einmal gestartet werden.', 'ended', 'closed'],
  ['Sie haben den Test bestanden. Der Test kann nicht noch einmal gestartet werden.', 'ended', 'closed'],
  ['Der Test ist offline.', undefined, 'unknown'],
  ['Sie dürfen an dieser Online-Prüfung nicht teilnehmen.', undefined, 'unknown'],
  ['You have not reached the start time of the test.', 'not_yet', 'upcoming'],
  ['The test is now over.', 'ended', 'closed'],
  ['You have reached the maximum allowed processing time of the test!', 'ended', 'closed'],
  ['You have reached the maximum number of passes for this test.', 'ended', 'closed'],
  ['Bringen Sie Ihren Ausweis mit.', undefined, 'open'],
])('understands the notice "%s"', async (text, availability, status) => {
  const info = await infoOf(message(text));
  expect(info).toMatchObject({ message: text });
  expect(info.availability).toBe(availability);
  expect(examStatusOf({ ...record, info }, now)).toBe(status);
});

test('reads what an info page says of times and attempts', async () => {
  const info = await infoOf(
    property('Maximale Anzahl von Testdurchläufen', 'unbegrenzt') +
      property('Bereits durchgeführte Testdurchläufe', '1') +
      property('Bearbeitungsdauer begrenzen', '01:30:00') +
      property('Start', 'Heute, 09:00') +
      property('Ende', '5. Mär 2026, 11:00') +
      '<form><input type="submit" name="cmd[startPlayer]"><input type="submit" name="cmd[resumePlayer]"></form>' +
      '<a href="ilias.php?ref_id=1&amp;cmdClass=ilTestEvaluationGUI">Ergebnisse</a>',
  );
  expect(info).toEqual({
    startLabel: 'Heute, 09:00',
    endLabel: '5. Mär 2026, 11:00',
    durationLabel: '01:30:00',
    attemptsMade: 1,
    start: '2026-03-04T08:00:00.000Z',
    end: '2026-03-05T10:00:00.000Z',
    durationMinutes: 90,
    availability: 'available',
    player: 'resume',
    resultsUrl: `${origin}/ilias.php?ref_id=1&cmdClass=ilTestEvaluationGUI`,
  });
  const button = await infoOf('<a class="btn" href="#">Test  starten</a>');
  expect(button).toEqual({ availability: 'available' });
});

test('reads the times of a test also in English', async () => {
  const info = await infoOf(
    property('Limit Duration of Test', '01:30:00') +
      property('Starting Time', 'Today, 09:00') +
      property('Finishing Time', '5. Mar 2026, 11:00am'),
  );
  expect(info).toMatchObject({
    durationMinutes: 90,
    start: '2026-03-04T08:00:00.000Z',
    end: '2026-03-05T10:00:00.000Z',
  });
});

test.each([
  ['Zugriff', 'Heute, 09:59 - 16:59', '2026-03-04T08:59', '2026-03-04T15:59'],
  ['Access', 'Today, 9:59am - 4:59pm', '2026-03-04T08:59', '2026-03-04T15:59'],
  ['Zugriff', 'Gestern, 22:00 - Heute, 02:00', '2026-03-03T21:00', '2026-03-04T01:00'],
  ['Zugriff', '28. Feb 2026, 08:00 - 30. Mär 2026, 08:00', '2026-02-28T07:00', '2026-03-30T06:00'],
  ['Access', 'Unlimited', undefined, undefined],
])('knows for how long a test is open: %s %s', async (label, period, start, end) => {
  const info = await infoOf(property(label, period));
  expect([info.start?.slice(0, 16), info.end?.slice(0, 16)]).toEqual([start, end]);
});

test('a test has its own start and end only while it is open', async () => {
  const own = property('Start', 'Heute, 09:00') + property('Ende', 'Heute, 15:00');
  const startAndEnd = async (access: string) => {
    const { startLabel, endLabel } = await infoOf(own + property('Zugriff', access));
    return [startLabel, endLabel];
  };
  expect(await startAndEnd('Heute, 08:00 - 18:00')).toEqual(['Heute, 09:00', 'Heute, 15:00']);
  expect(await startAndEnd('Heute, 10:00 - 12:00')).toEqual(['Heute, 10:00', 'Heute, 12:00']);
});

const attempts = (rows: string): string =>
  `<table><thead><tr><th>Name</th></tr></thead></table>
   <table><thead><tr><th>Bewerteter Durchlauf</th><th>Durchlauf</th><th>Erreichte Punkte</th><th>Prozent gelöst</th><th>Aktionen</th></tr></thead>
   <tbody>${rows}</tbody></table>`;
const row = (scored: string, pass: string, link = ''): string =>
  `<tr><td>${scored}</td><td>${pass}</td><td>${pass} von 4</td><td>${25 * Number(pass)}.00%</td><td>${link}</td></tr>`;

test('reads the attempts, and sums up the one that counts', async () => {
  const link = '<a href="ilias.php?active_id=7&amp;pass=0&amp;cmd=outUserPassDetails">Details</a>';
  const page = await readPage(
    message('Schade, leider <b>nicht bestanden</b>. Note „5,0“') +
      attempts(row('⊗', '1', link) + row('', '2', '<a href="ilias.php?active_id=7">Details</a>') + row('', '')),
  );
  const result = parseExamResults(page, origin, today);
  expect(result).toMatchObject({ passed: false, grade: '5,0', points: 1, maxPoints: 4, percent: 25 });
  expect(result.attempts.map(({ number, activeId, pass }) => [number, activeId, pass])).toEqual([
    [1, '7', 0],
    [2, undefined, undefined],
  ]);
});

test.each([
  ['Wenn Sie den Test bestanden haben werden Ihnen hier die Testergebnisse präsentiert.', undefined],
  ['Once you have passed the test, its results will be presented here.', undefined],
  ['Herzlichen Glückwunsch! Sie haben den Test bestanden.', true],
  ['You have not  passed the test.', false],
])('takes from "%s" that passed is %s', async (text, passed) =>
  expect(parseExamResults(await readPage(message(text)), origin, today).passed).toBe(passed),
);

test('an exam stands as its result, its period and its day say, in this order', () => {
  const info = (fields: ExamInfo): ExamRecord => ({ ...record, info: fields });
  const [before, after] = ['2026-03-04T08:00:00Z', '2026-03-04T14:00:00Z'];
  const result = { attempts: [{ number: 1, scored: true }] };
  const exams: readonly (readonly [string, ExamRecord])[] = [
    ['passed', { ...info({ end: before }), result: { ...result, passed: true } }],
    ['closed', { ...info({ end: after }), result }],
    ['open', { ...info({ player: 'resume', availability: 'available' }), result }],
    ['closed', info({ start: before, end: before })],
    ['upcoming', info({ start: after })],
    ['open', info({ start: before, availability: 'not_yet' })],
    ['closed', info({ start: before, end: after, availability: 'ended' })],
    ['unknown', info({ start: before, end: after, message: 'Der Test ist offline.' })],
    ['upcoming', { ...info({}), examDate: '2026-03-05' }],
    ['open', { ...record, examDate: '2026-03-04' }],
    ['unknown', record],
  ];
  expect(exams.map(([, exam]) => examStatusOf(exam, now))).toEqual(exams.map(([status]) => status));
});

test('only tests with a number are exams, and a closed one is reached by its permanent link', async () => {
  const item = (icon: string, title: string): string =>
    `<div class="ilContainerListItemOuter" data-list-item-id="lg_div_31_pref_2"><img class="ilListItemIcon" src="icon_${icon}.svg"><h3 class="il_ContainerItemTitle">${title}</h3></div>`;
  const page = await readPage(
    '<h1 class="ilHeader"><a id="il_mhead_t_focus">Prüfungen</a></h1><div id="il_center_col">' +
      item('fold', '<a href="ilias.php?ref_id=30">Alte Prüfungen</a>') +
      item('tst', 'LF03 Klausur') +
      item('tst', '<a href="ilias.php?ref_id=32&amp;cmd=infoScreen">LF04 Klausur</a>') +
      '</div>',
  );
  const { exams, closed } = parseExamListing(page, '2', origin);
  expect(exams.map(({ refId, folderTitle, infoUrl }) => [refId, folderTitle, infoUrl])).toEqual([
    ['31', 'Prüfungen', `${origin}/goto.php?target=tst_31`],
    ['32', 'Prüfungen', `${origin}/ilias.php?ref_id=32&cmd=infoScreen`],
  ]);
  expect([...closed]).toEqual(['31']);
});
