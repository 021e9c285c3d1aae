/*
 * Checks initials from the first and last word, the fallback to the isSelf member for undefined,
 * and null for a blank name, which gets no fallback.
 */
import { expect, test } from 'vitest';
import { navAccount } from './navAccount';

const members = [
  { name: 'Léon Dubois', isSelf: false },
  { name: 'Amira Zeidler', isSelf: true },
];

test.each([
  [' élif  van der „Vogt“ ', { name: 'élif  van der „Vogt“', initials: 'ÉV' }],
  ['Amira', { name: 'Amira', initials: 'A' }],
  [undefined, { name: 'Amira Zeidler', initials: 'AZ' }],
  [' ', null],
])('%j', (name, account) => {
  expect(navAccount(name, members)).toEqual(account);
});
