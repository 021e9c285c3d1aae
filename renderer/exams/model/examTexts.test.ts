import { expect, test } from 'vitest';
import { startTexts, translate } from '../../kit/texts/texts';
import { windowText } from './examTexts';

const [start, end] = ['2026-03-12T08:00:00Z', '2026-03-12T10:00:00Z'];

test.each([
  ['de', '2026-03-12', { start, end }, '09:00–11:00 Uhr'],
  ['de', undefined, { start, end }, '09:00–11:00 Uhr'],
  ['de', '2026-03-19', { start, end }, '12.03.2026, 09:00–11:00 Uhr'],
  ['de', '2026-03-19', { start }, 'ab 12.03.2026, 09:00 Uhr'],
  ['de', '2026-03-19', { end }, 'bis 12.03.2026, 11:00 Uhr'],
  ['en', '2025-03-12', { start, end }, '03/12/2026, 9:00 AM–11:00 AM'],
])('%s: beside the day %s the times %j never seem to be its own', (language, examDate, info, text) => {
  localStorage.setItem('tovilo_language', language);
  startTexts();
  expect(windowText({ ...(examDate !== undefined && { examDate }), info }, translate)).toBe(text);
});
