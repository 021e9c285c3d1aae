import { expect, test } from 'vitest';
import { startTexts, translate } from './texts';
import { notificationTime } from './notificationTime';

const now = new Date(2026, 2, 1, 0, 1);

test.each([
  ['de', new Date(2026, 2, 1, 0, 0), 'Heute, 00:00'],
  ['de', new Date(2026, 1, 28, 23, 59), 'Gestern, 23:59'],
  ['de', new Date(2026, 1, 27, 9, 5), '27.02., 09:05'],
  ['de', new Date(2025, 11, 31, 9, 5), '31.12.2025, 09:05'],
  ['en', new Date(2026, 1, 28, 9, 5), 'Yesterday, 9:05 AM'],
])('%s, %s', (language, at, text) => {
  localStorage.setItem('tovilo_language', language);
  startTexts();
  expect(notificationTime(at.getTime(), now, translate)).toBe(text);
});
