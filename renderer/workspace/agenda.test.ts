import { expect, test } from 'vitest';
import type { ExamRecord } from '../../bridge/exams';
import type { ClassSchedule, ScheduleEntry } from '../../bridge/plan';
import type { SummaryReport } from '../../bridge/workspace';
import { agendaDestination, buildAgenda, type AgendaItem } from './agenda';

type Known = Parameters<typeof buildAgenda>[0];

/** A Wednesday. */
const now = new Date(2026, 2, 4, 9, 20).getTime();
const at = (day: number, hour: number) => new Date(2026, 2, day, hour).toISOString();

const exam = (refId: string, more: Partial<ExamRecord>): ExamRecord => ({
  refId,
  title: refId,
  folderRefId: '2',
  infoUrl: '',
  status: 'upcoming',
  ...more,
});
const entry = (code: string, from: string, to: string, more: Partial<ScheduleEntry> = {}): ScheduleEntry => ({
  code,
  title: code,
  from,
  to,
  kind: 'module',
  ...more,
});
const plan = (...entries: readonly ScheduleEntry[]): ClassSchedule => ({ entries });
const week = (requestId: string, dueDate: string, status: SummaryReport['status'] = 'new'): SummaryReport => ({
  requestId,
  dueDate,
  status,
});
const agenda = (known: Partial<Known>): readonly AgendaItem[] =>
  buildAgenda({ now, schedule: null, exams: [], berichtsheft: null, accountKnown: false, unsaved: null, ...known });
const keys = (known: Partial<Known>): string =>
  agenda(known)
    .map(({ key }) => key)
    .join(' ');

test('what runs stands before what is late and what comes, and an exam that was taken is over', () => {
  const exams = [
    exam('soon', { info: { start: at(4, 10) } }),
    exam('late', { info: { start: at(4, 8), end: at(4, 12) } }),
    exam('first', { info: { start: at(4, 8), end: at(4, 11) } }),
    exam('taken', { info: { start: at(4, 8) }, result: { attempts: [{ number: 1, scored: true }] } }),
    exam('gone', { status: 'open', info: { end: at(4, 9) } }),
    exam('dateless', { status: 'unknown' }),
  ];
  const berichtsheft = { readAt: now, reports: [week('1', '2026-02-20'), week('2', '2026-02-13', 'rejected')] };
  expect(keys({ exams, berichtsheft })).toBe('exam:first exam:late report:2 exam:soon');
  // Where results show at once, the attempt that runs is listed too.
  const attempts = [{ number: 1, scored: true }];
  const begun = exam('begun', { status: 'open', info: { player: 'resume' }, result: { attempts } });
  expect(keys({ exams: [begun] })).toBe('exam:begun');
  expect(agenda({ exams, berichtsheft, unsaved: { label: 'KW 9', changes: 2 } })[0]).toMatchObject({ changes: 2 });
  const [late] = agenda({ berichtsheft: { ...berichtsheft, readAt: now - 86_400_000 } });
  expect(late).toMatchObject({ state: 'overdue', moreOverdue: 1, stale: true, tone: 'plain' });
});

test('an exam of the plan gives way to the listed one, which tells when the plan says another day', () => {
  const schedule = plan(
    entry('FISI_NET2', '2026-03-02', '2026-03-06', { examDate: '2026-03-06' }),
    entry('FISI_ITS1', '2026-03-09', '2026-03-10', { examDate: '2026-03-10' }),
    entry('FISI_DB1', '2026-03-11', '2026-03-12', { examDate: '2026-03-12' }),
    entry('PAUSE', '2026-03-13', '2026-03-13'),
    entry('FISI_DB1', '2026-03-16', '2026-03-17', { examDate: '2026-03-17' }),
  );
  const exams = [
    exam('net', { moduleCode: ' net2 ', status: 'unknown', examDate: '2026-03-05' }),
    exam('db', { moduleCode: 'DB1', status: 'passed', examDate: '2026-03-12' }),
  ];
  const items = agenda({ schedule, exams });
  expect(items.map(({ key }) => key)).toEqual([
    'exam:net',
    'plan:FISI_ITS1:2026-03-10',
    'plan:FISI_DB1:2026-03-12',
    'plan:FISI_DB1:2026-03-17',
  ]);
  expect(items[0]).toMatchObject({ planDate: '2026-03-06', dateOnly: true, detailsUnknown: true, tone: 'soon' });
});

test.each<readonly [string, Partial<ExamRecord>, boolean]>([
  ['a trial run that is over', { status: 'closed', examDate: '2026-02-20' }, true],
  ['last year’s', { status: 'passed', result: { attempts: [{ number: 1, scored: true, date: at(-300, 9) }] } }, true],
  [
    'the exam itself, written this morning',
    { status: 'failed', result: { attempts: [{ number: 1, scored: true, date: at(4, 9) }] } },
    false,
  ],
  [
    'the exam itself, written before its day',
    { status: 'passed', result: { attempts: [{ number: 1, scored: true, date: at(3, 9) }] } },
    false,
  ],
  ['the exam itself, without a day yet', { status: 'unknown' }, false],
])('the plan’s exam of today stands in the list beside another one: %s', (_, listed, isShown) => {
  const schedule = plan(entry('FISI_NET2', '2026-03-02', '2026-03-04', { examDate: '2026-03-04' }));
  const items = agenda({ schedule, exams: [exam('net', { moduleCode: 'NET2', ...listed })] });
  expect(items.some(({ kind }) => kind === 'planExam')).toBe(isShown);
});

test('an IHK exam stays until its last day, and a far date shows only when nothing is nearer', () => {
  const ihk = entry('AP1', '2026-03-03', '2026-03-05', { kind: 'exam' });
  const far = exam('far', { examDate: '2026-04-20' });
  expect(agenda({ schedule: plan(ihk), exams: [far] })).toMatchObject([{ kind: 'ihkExam', day: '2026-03-04' }]);
  expect(keys({ exams: [far, exam('farther', { examDate: '2026-05-01' })] })).toBe('exam:far');
  expect(keys({ accountKnown: true })).toBe('report-unknown');
});

test('an item leads to what it names, or nowhere', () => {
  const berichtsheft = { readAt: now, reports: [week('17', '2026-03-06')] };
  const [report] = agenda({ berichtsheft });
  const [odd] = agenda({ berichtsheft: { readAt: now, reports: [week('week-17', '2026-03-06')] } });
  const [ihk] = agenda({ schedule: plan(entry('AP1', '2026-03-05', '2026-03-05', { kind: 'exam' })) });
  expect([report, odd, ihk].map((item) => item && agendaDestination(item))).toEqual([
    { target: 'report:17' },
    { area: 'berichtsheft' },
    null,
  ]);
});
