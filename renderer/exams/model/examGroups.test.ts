import { expect, test } from 'vitest';
import type { ExamRecord } from '../../../bridge/exams';
import { examOf, hoursFromNow, someExams } from '../testing/exams';
import { detailsAttemptOf } from '../../../bridge/review';
import { examGroups, practicable } from './examGroups';
import { statusLabel } from './examTexts';

const idsOf = (exams: readonly ExamRecord[]): string => exams.map(({ refId }) => refId).join(' ');

test('exams change groups with the clock, and stand in the order in which they matter', () => {
  const { ahead, done, unknown, week } = examGroups(
    [
      ...someExams,
      examOf('15', 'In drei Wochen', { status: 'upcoming', info: { start: hoursFromNow(500) } }),
      examOf('16', 'Endet bald', { status: 'open', info: { end: hoursFromNow(1) } }),
      examOf('17', 'Irgendwann', { status: 'upcoming' }),
      examOf('18', 'Ohne Zeit vorbei', { status: 'closed' }),
    ],
    Date.now(),
  );
  expect([idsOf(ahead), idsOf(done), idsOf(unknown), week]).toEqual(['16 12 11 15 17', '14 18 13', '10', 1]);
  expect(idsOf(examGroups(someExams, Date.now() + 50 * 3_600_000).ahead)).toBe('11');
});

test('only an exam whose answers can be seen and that is over can be practised', () => {
  const passed = someExams.find(({ status }) => status === 'passed');
  if (!passed?.result) throw new Error('One exam is passed.');
  const withAttempt = (change: object): ExamRecord => {
    const attempts = passed.result?.attempts.map((attempt) => ({ ...attempt, ...change })) ?? [];
    return { ...passed, result: { attempts } };
  };
  expect(detailsAttemptOf(passed)).toEqual({ refId: '13', activeId: '5', pass: 0 });
  expect(practicable(passed, 'passed')).toBe(true);
  expect(practicable(withAttempt({ detailsUrl: undefined }), 'passed')).toBe(false);
  expect(practicable({ ...passed, info: { player: 'start', availability: 'available' } }, 'passed')).toBe(false);
  expect(detailsAttemptOf({ ...passed, status: 'open' })).toBeUndefined();
});

test('an exam that was begun or handed in has not expired, also while its results are not shown', () => {
  const labelOf = (change: Partial<ExamRecord>): string =>
    statusLabel(examOf('1', 'Netze', { status: 'closed', ...change }), 'closed', (key) => key);
  expect(labelOf({ info: { availability: 'ended', attemptsMade: 1 } })).toBe('exams.status.closed');
  expect(labelOf({ info: { availability: 'ended' } })).toBe('exams.status.expired');
  // Begun, and not read again since its end.
  expect(labelOf({ info: { availability: 'available', player: 'resume' } })).toBe('exams.status.closed');
});
