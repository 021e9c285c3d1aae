/*
 * Tries suggestReportNumber on one list of five weeks, with the known numbers changing from case
 * to case.
 */
import { expect, test } from 'vitest';
import { suggestReportNumber } from './numberHint';

// Listed newest first, the last week twice.
const weeks = ['5', '4', '3', '2', '1', '5'].map((id) => ({ requestId: id, periodStart: `2026-02-0${id}` }));

// In the first case week 3 has no number, so week 2 is used: 8 + 2 = 10, padded to '010' like
// '008'. Week 5 is never looked at.
test.each<[string, Record<string, string>, object | undefined]>([
  [
    '4',
    { 1: '7', 2: '008', 5: '20' },
    { value: '010', basis: 'counted', from: { requestId: '2', number: '008' }, weeks: 2 },
  ],
  [
    '2',
    { 1: ' ', 4: '12', 5: '99' },
    { value: '10', basis: 'counted', from: { requestId: '4', number: '12' }, weeks: -2 },
  ],
  // Counted back from 2 it would be number 0.
  ['1', { 3: '2', 5: '9' }, { value: '5', basis: 'counted', from: { requestId: '5', number: '9' }, weeks: -4 }],
  ['3', { 1: 'IT-7' }, { value: '003', basis: 'position', position: 3 }],
  ['6', { 1: '7' }, undefined],
])('proposes a number for week %s, knowing %o', (requestId, numbers, hint) => {
  expect(suggestReportNumber(weeks, new Map(Object.entries(numbers)), requestId)).toEqual(hint);
});
