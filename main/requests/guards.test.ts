/*
 * Runs the request guards against values they must take and values they must refuse. The table
 * `cases` feeds one parameterised test, with guards that need more arguments wrapped to take a
 * single value, and its refusals must carry the code `invalid-input`. Separate tests cover merged
 * duplicate days and the lookup of items granted to a real session lease.
 */
import { expect, test } from 'vitest';
import { SessionManager } from '../session';
import { errorCode } from '../errors';
import * as guards from './guards';

/**
 * 36 lower-case hex digits and hyphens, but not grouped like a UUID: the guard looks at alphabet
 * and length, not at where the hyphens stand.
 */
const token = '0123456789ab-cdef-0123-456789abcdef-';

interface Case {
  readonly guard: (value: unknown) => unknown;
  readonly good: readonly unknown[];
  readonly bad: readonly unknown[];
}

/**
 * Some bad values guard against easy slips: `'12\n'` would pass a pattern that tolerates a final
 * line break, and `'toString'` would pass a lookup by property name.
 */
const cases: Readonly<Record<string, Case>> = {
  refId: { guard: (value) => guards.assertRefId(value), good: ['7', '0123'], bad: [123, '', ' 123', '12a', '12\n'] },
  requestId: { guard: (value) => guards.assertRequestId(value), good: ['7'], bad: [7, '-7', undefined] },
  examPass: {
    guard: (pass) => guards.assertExamAttempt('1', '2', pass),
    good: [0, 1000],
    bad: [1001, 1.5, '2', -1, NaN],
  },
  examActiveId: { guard: (id) => guards.assertExamAttempt('1', id, 0), good: ['2'], bad: [2, '2&x=1'] },
  curriculum: { guard: guards.curriculumToken, good: [token], bad: [token.toUpperCase(), token.slice(1), 36] },
  classDay: {
    // With today fixed at 2026-03-10, the next day fails as future, while 2026-02-30 fails because
    // it does not exist.
    guard: (day) => guards.feedbackDate(day, '2026-03-10'),
    good: ['2026-03-10', '2024-02-29'],
    bad: ['2026-03-11', '2026-02-30', '2026-2-1', '2026-13-01', 20260310],
  },
  reportDays: {
    guard: guards.reportDates,
    good: [['2024-02-29'], Array(14).fill('2026-03-10')],
    bad: ['2026-03-10', [], Array(15).fill('2026-03-10'), ['2026-03-10', '2025-02-30'], [20260310]],
  },
  site: { guard: (site) => guards.assertEmbeddedSite(site), good: ['outlook'], bad: ['Outlook', 'toString'] },
};

test.each(Object.entries(cases))('%s', (_name, { guard, good, bad }) => {
  for (const value of good) expect(() => guard(value)).not.toThrow();
  for (const value of bad)
    expect(() => guard(value), JSON.stringify(value)).toThrow(expect.objectContaining({ code: 'invalid-input' }));
});

test('a day that is named twice counts once', () => {
  expect(guards.reportDates(['2026-03-11', '2026-03-10', '2026-03-11'])).toEqual(['2026-03-11', '2026-03-10']);
});

test('only what the platform listed for this workspace can be named', () => {
  const sessions = new SessionManager({ onChange: () => undefined, accountOf: () => undefined });
  const lease = sessions.lease();
  const folder = {
    id: '7',
    parentId: '1',
    type: 'fold',
    title: 'Woche 1',
    url: '',
    downloadAdvertised: false,
  } as const;
  lease.grant([folder]);
  expect(guards.listedItem(lease, '7')).toEqual(folder);
  const refusal = (refId: unknown): unknown => {
    try {
      return guards.listedItem(lease, refId);
    } catch (failure) {
      return errorCode(failure);
    }
  };
  // `'8'` has the right form but was never granted; the number 7 fails on its type before the
  // lookup, although `'7'` is listed.
  expect(['8', 7].map(refusal)).toEqual(['not-found', 'invalid-input']);
});
