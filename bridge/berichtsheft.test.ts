import { expect, test } from 'vitest';
import { reportWeekForDay } from './berichtsheft';

const week = (requestId: string, periodStart: string, periodEnd: string, edit?: true) => ({
  requestId,
  periodStart,
  periodEnd,
  actions: edit ? { edit } : {},
});
const first = week('1', '2026-03-02', '2026-03-06');
const second = week('2', '2026-03-09', '2026-03-13', true);
const secondLocked = week('2', '2026-03-09', '2026-03-13');
const corrected = week('3', '2026-03-02', '2026-03-06', true);
const alsoOpen = week('4', '2026-03-05', '2026-03-10', true);

test.each([
  ['the week that holds it', [first, second], '2026-03-06', first],
  ['none on a weekend', [first, second], '2026-03-07', undefined],
  ['the row of a week that can be edited', [secondLocked, second], '2026-03-09', second],
  ['the one that can be edited', [first, corrected], '2026-03-02', corrected],
  ['none where two can be edited', [first, corrected, alsoOpen], '2026-03-05', undefined],
  ['none where two are locked', [first, { ...first, requestId: '9' }], '2026-03-02', undefined],
])("a day's report is in %s", (_what, weeks, day, expected) => {
  expect(reportWeekForDay(weeks, day)).toBe(expected);
});
