/*
 * Checks how thrown values, including those that are no `AppError`, are turned into code, detail
 * and specifics.
 */
import { expect, test } from 'vitest';
import { AppError, errorCode, errorDetail, errorSpecifics, isAppErrorReason, SessionChangedError } from './errors';

test('a thrown value becomes the fields of the envelope', () => {
  const refused = new AppError('refused', 'No.', { reason: 'unconfirmed', ecampusMessage: 'Nein.' });
  expect(errorSpecifics(refused)).toEqual({ reason: 'unconfirmed', ecampusMessage: 'Nein.' });
  // An empty message counts as absent, so its key is missing altogether.
  expect(errorSpecifics(new AppError('refused', 'No.', { ecampusMessage: '' }))).toEqual({});
  expect(errorCode(new SessionChangedError())).toBe('session-changed');
  expect([errorCode('broken'), errorDetail('broken'), errorSpecifics('broken')]).toEqual(['unknown', 'broken', {}]);
});

test('only the known reasons count', () => {
  // Values of other types, like 7, are rejected without throwing.
  expect(['unconfirmed', 'forbidden', '', 7].map(isAppErrorReason)).toEqual([true, false, false, false]);
});
