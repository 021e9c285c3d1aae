import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import {
  badgeCount,
  dateFormat,
  fileSizeText,
  fullPlanDayLabel,
  learningDurationText,
  percentText,
  planDayLabel,
} from './formats';
import { changeAppLanguage, startTexts, useTexts } from './texts';

beforeEach(startTexts);
afterEach(() => {
  cleanup();
  localStorage.removeItem('tovilo_language');
});

function Title() {
  return <h1>{useTexts()('session.expiredTitle')}</h1>;
}

test('an unknown stored language starts in German', async () => {
  localStorage.setItem('tovilo_language', 'fr');
  startTexts();
  render(<Title />);
  expect((await screen.findByRole('heading')).textContent).toBe('Anmeldung erforderlich');
  expect(document.documentElement.lang).toBe('de');
});

test('a chosen language shows at once, and again at the next start', async () => {
  render(<Title />);
  await changeAppLanguage('en');
  expect(await screen.findByRole('heading', { name: 'Sign-in required' })).toBeTruthy();
  startTexts();
  expect(document.documentElement.lang).toBe('en');
});

const clock = { hour: '2-digit', minute: '2-digit' } as const;

test('dates, numbers and sizes are written as the language writes them', async () => {
  const written = () => [
    dateFormat(clock).format(new Date(2026, 2, 4, 9, 5)),
    planDayLabel('2026-03-04'),
    fullPlanDayLabel('2026-03-04'),
    percentText(84.25),
    fileSizeText(1),
    fileSizeText(1_023),
    fileSizeText(1_024),
    fileSizeText(1_572_864),
    learningDurationText(29),
    learningDurationText(3_580),
    learningDurationText(3_660),
  ];
  const german = written();
  await changeAppLanguage('en');
  const english = written();
  await changeAppLanguage('de');
  expect(german).toEqual([
    '09:05',
    'Mi., 04.03.',
    'Mi., 04.03.2026',
    '84,3\u00a0%',
    '1 Byte',
    '1023 Bytes',
    '1 KB',
    '1,5 MB',
    '0 Min.',
    '1 Std.',
    '1 Std. 1 Min.',
  ]);
  expect(english.map((text) => text.replace('\u202f', ' '))).toEqual([
    '9:05 AM',
    'Wed, 03/04',
    'Wed, 03/04/2026',
    '84.3%',
    '1 byte',
    '1023 bytes',
    '1 KB',
    '1.5 MB',
    '0 min',
    '1 h',
    '1 h 1 min',
  ]);
  expect(written()).toEqual(german);
});

test('a badge counts to 99', () => {
  expect([99, 100].map(badgeCount)).toEqual(['99', '99+']);
});
