/*
 * Checks how recipients are picked from a course's roles, shown with their course, reduced to what
 * the main process takes, and merged without duplicates. Both tests share one role, whose fields
 * are the expected result of the first test and the known entry of the second. Neither test needs
 * a mock, since the functions work on plain values alone.
 */
import { expect, test } from 'vitest';
import { chosenRoles, composeRecipientOf, roleName, withRecipients, type Recipient } from './recipients';

/**
 * `as const` keeps `kind` as the literal `'role'`; widened to `string`, the object would no longer
 * be accepted as a role recipient.
 */
const everyone = { kind: 'role', handle: 'a', label: 'Alle Mitglieder', course: 'Netze', refId: '7' } as const;

test('chosen roles go to a mail with their course, and to the main process by their handle alone', () => {
  // Both roles carry the same label, so only the handle can tell them apart, and neither has a
  // course yet.
  const roles = ['b', 'a'].map((handle) => ({ kind: 'role' as const, handle, label: 'Alle Mitglieder' }));
  // The set holds only `a`, so `b` is filtered out; `course` and `refId` are then spread into the
  // role that is left, which makes it equal to `everyone`.
  expect(chosenRoles({ roles }, new Set(['a']), { course: 'Netze', refId: '7' })).toEqual([everyone]);
  expect(roleName(everyone)).toBe('Alle Mitglieder · Netze');
  // Without a map of newer handles the role keeps its own, and label, course and `refId` are
  // dropped.
  expect(composeRecipientOf(everyone)).toEqual({ kind: 'role', handle: 'a' });
  // A login is a plain string and passes through unchanged.
  expect(composeRecipientOf('mcelik')).toBe('mcelik');
});

test('nobody stands in a list twice', () => {
  // Differs from `everyone` in the handle alone, which is enough to make it another recipient
  // although both read the same on screen.
  const other: Recipient = { ...everyone, handle: 'b' };
  // Logins compare without regard to case, so `k.nord` falls to `K.Nord`, and the spelling already
  // in the list stays. The copy of `everyone` is a new object but has the same key, `role:a`. The
  // login `a` has the key `login:a` and so does not clash with that role. `A` is dropped because
  // `a` was added just before it: entries are also compared with those added in the same call.
  expect(withRecipients(['K.Nord', everyone], ['k.nord', { ...everyone }, other, 'a', 'A'])).toEqual([
    'K.Nord',
    everyone,
    other,
    'a',
  ]);
});
