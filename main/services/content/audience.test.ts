import { expect, test } from 'vitest';
import { feedAudienceOf } from './audience';

test.each([
  ['Klasse ab_it-7.1 (2026)', 'offered'],
  ['AB_IT-7.1', 'offered'],
  // The first place is part of a longer code, the second is the class.
  ['AB_IT-7.12 / AB_IT-7.1.', 'offered'],
  ['AB_IT-7.1-2', 'other-class'],
  ['XAB_IT-7.1', 'other-class'],
  ['AB_IT-7.1b', 'other-class'],
  [' \n', 'unknown'],
  [undefined, 'unknown'],
])('%j: %s', (title, audience) => {
  expect(feedAudienceOf(title, ['AB_IT-7.1'])).toBe(audience);
});
