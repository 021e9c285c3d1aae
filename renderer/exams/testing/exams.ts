/*
 * Builds exam records whose times are counted from the moment the module loads, so what is
 * upcoming, open or over does not depend on the day of the test run.
 */
import type { ExamRecord } from '../../../bridge/exams';

const hour = 60 * 60 * 1000;

/** A moment so many hours from now, as the records name it. */
export const hoursFromNow = (hours: number): string => new Date(Date.now() + hours * hour).toISOString();

/**
 * `more` is spread last and can replace each default, the status 'unknown' included.
 */
export const examOf = (refId: string, title: string, more: Partial<ExamRecord> = {}): ExamRecord => ({
  refId,
  title,
  folderRefId: '2',
  folderTitle: 'Prüfungen FISI 25-A',
  infoUrl: `https://zudirav.test/ilias.php?ref_id=${refId}`,
  status: 'unknown',
  ...more,
});

/**
 * Belongs to exam '13': its `activeId` and `pass` are the ones that `evaluated` answers with. It
 * lies 300 hours back, before that exam's end 250 hours ago, and 8 of 10 points make the 80
 * percent.
 */
const attempt = {
  number: 1,
  scored: true,
  date: hoursFromNow(-300),
  percent: 80,
  points: 8,
  maxPoints: 10,
  detailsUrl: 'https://zudirav.test/details',
  activeId: '5',
  pass: 0,
};

/** One of each kind, in an order of its own. */
export const someExams: readonly ExamRecord[] = [
  examOf('10', 'Ohne Termin'),
  examOf('11', 'Netze', {
    status: 'upcoming',
    info: { start: hoursFromNow(49), end: hoursFromNow(51), durationMinutes: 90 },
  }),
  examOf('12', 'Sicherheit', {
    moduleCode: 'LF11',
    status: 'open',
    info: { end: hoursFromNow(3.5), player: 'start', availability: 'available' },
  }),
  examOf('13', 'Dienste', {
    status: 'passed',
    info: { end: hoursFromNow(-250), availability: 'ended' },
    result: { attempts: [attempt], passed: true, percent: 80, points: 8, maxPoints: 10 },
    resultsUrl: 'https://zudirav.test/results',
  }),
  examOf('14', 'Verpasst', { status: 'closed', info: { end: hoursFromNow(-20) } }),
];
