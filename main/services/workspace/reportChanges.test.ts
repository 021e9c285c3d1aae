import { expect, test } from 'vitest';
import { emptyAccountRecord as empty } from './accountRecord';
import {
  berichtsheftSummary,
  latestReportNumber,
  withBerichtsheft,
  withDeclinedReportLines,
  withReportNumber,
} from './reportChanges';

const report = (week: number, status = 'accepted') => ({
  requestId: String(week),
  status,
  periodStart: `2026-01-${String(week).padStart(2, '0')}`,
});

test('remembers the three newest reports, and older ones that are not accepted', () => {
  const listed = [
    report(1, 'rejected'),
    ...[2, 3, 4, 5, 6].map((week) => report(week)),
    { requestId: 'x', status: 'new' },
  ];
  const { reports } = berichtsheftSummary(listed, 9);
  expect(reports.map(({ requestId }) => requestId)).toEqual(['6', '5', '4', '1']);
  const record = withBerichtsheft(empty, { readAt: 9, reports });
  expect(withBerichtsheft(record, { readAt: 8, reports: [] })).toBe(record);
});

test('the number of the latest week counts until a later one is known', () => {
  const listed = [report(2), report(4), report(3), report(5)];
  const numbers = new Map([
    ['2', '11'],
    ['3', '12'],
    ['4', '013'],
    ['5', 'none'],
  ]);
  const latest = latestReportNumber(listed, numbers);
  expect(latest).toEqual({ week: '2026-01-04', number: '013' });
  const record = withReportNumber(empty, latest);
  expect(withReportNumber(record, latestReportNumber(listed, new Map([['3', '99']])))).toBe(record);
  expect(withReportNumber(record, { week: '2026-01-04', number: '14' }).reportNumber?.number).toBe('14');
});

test('days without proposed lines stand once each, in order', () => {
  const record = withDeclinedReportLines(empty, ['2026-01-05', '2026-01-02', 'Monday']);
  expect(record.reportLinesDeclined).toEqual(['2026-01-02', '2026-01-05']);
  expect(withDeclinedReportLines(record, ['2026-01-05'])).toBe(record);
});
