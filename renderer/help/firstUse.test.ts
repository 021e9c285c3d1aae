/*
 * Tests when the introduction is offered and which answer its end leaves behind.
 */
import { expect, test } from 'vitest';
import { offersOnboarding, onboardingAnswer } from './firstUse';

/**
 * The state in which each condition for the offer holds; the tests below depart from it.
 */
const first = {
  onboarding: 'new',
  answered: false,
  expired: false,
  area: 'today',
  helpOpen: false,
  touring: false,
  dialogOpen: false,
} as const;

test('the introduction is offered to a new account on Today, while nothing else wants its attention', () => {
  expect(offersOnboarding(first)).toBe(true);
});

// Each row changes one field, so a failing row names the condition that no longer holds the offer
// back.
test.each([
  { onboarding: undefined },
  { onboarding: 'started' as const },
  { onboarding: 'dismissed' as const },
  { answered: true },
  { expired: true },
  { area: 'class' as const },
  { area: 'mail' as const },
  { helpOpen: true },
  { touring: true },
  { dialogOpen: true },
])('no offer with %o', (now) => {
  expect(offersOnboarding({ ...first, ...now })).toBe(false);
});

// Null means that nothing is to be remembered.
test.each([
  ['offer', 'completed', 'completed'],
  ['offer', 'skipped', 'dismissed'],
  ['help', 'completed', 'completed'],
  ['help', 'skipped', null],
] as const)('a tour from %s that is %s is remembered as %s', (origin, result, answer) => {
  expect(onboardingAnswer(origin, result)).toBe(answer);
});
