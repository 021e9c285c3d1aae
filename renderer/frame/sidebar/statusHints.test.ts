/*
 * Runs each situation through buildNavStatus and compares one row's hint as the reader meets it,
 * as text and tone. The cases cover which hint wins where several apply, and the last day that
 * still gets one beside the first that does not.
 */
import { expect, test } from 'vitest';
import { startTexts, translate } from '../../kit/texts/texts';
import { buildNavStatus, hintText, navTone, type HintedItem, type NavStatus } from './statusHints';

/**
 * Every distance counts from this day: 2026-04-10 is 14 days off and still hinted, 2026-04-11 is
 * 15 and is not. For reports the limit lies between 3 and 4 days.
 */
const today = '2026-03-27';
const exam = (day: string, running = false): HintedItem => ({ kind: 'exam', running, day });
const report = (state: 'overdue' | 'due', day: string, stale = false): HintedItem => ({
  kind: 'report',
  state,
  day,
  stale,
});
/**
 * Two entries of one kind, so that the hint has to count them and say 2.
 */
const results = [{ kind: 'exams' }, { kind: 'exams' }] as const;

interface Given {
  readonly agenda?: readonly HintedItem[];
  readonly attention?: readonly { readonly kind: 'mail' | 'exams' | 'materials' | 'notices' }[];
  readonly classOver?: boolean;
  readonly rated?: boolean;
}

// Row, situation, expected text and tone; the tone is left out where no hint is expected.
test.each<[keyof NavStatus, Given, string | null, string?]>([
  ['courses', { attention: [{ kind: 'materials' }, { kind: 'mail' }] }, '1 neu', 'accent'],
  ['exams', { agenda: [exam(today, true)], attention: results }, 'läuft jetzt', 'accent'],
  ['exams', { agenda: [exam(today)], attention: results }, '2 Ergebnisse neu', 'accent'],
  ['exams', { agenda: [exam('2026-03-26')] }, 'heute', 'accent'],
  ['exams', { agenda: [{ kind: 'planExam', day: '2026-03-28' }, exam(today)] }, 'morgen', 'accent'],
  // The clocks go forward in between.
  ['exams', { agenda: [{ kind: 'ihkExam', day: '2026-04-10' }] }, 'in 14 Tagen', 'plain'],
  ['exams', { agenda: [exam('2026-04-11')] }, null],
  ['berichtsheft', { agenda: [{ kind: 'unsaved' }, report('overdue', '2026-03-20')] }, 'ungespeichert', 'accent'],
  ['berichtsheft', { agenda: [report('overdue', '2026-03-20'), report('due', today)] }, 'überfällig', 'danger'],
  ['berichtsheft', { agenda: [report('overdue', '2026-03-20', true), report('due', today, true)] }, null],
  ['berichtsheft', { agenda: [report('due', '2026-03-30')] }, 'in 3 Tagen', 'plain'],
  ['berichtsheft', { agenda: [report('due', '2026-03-31')] }, null],
  ['class', { attention: [{ kind: 'notices' }], classOver: true }, 'Hinweise neu', 'accent'],
  ['class', { classOver: true }, 'Feedback offen', 'accent'],
  ['class', { classOver: true, rated: true }, null],
  ['class', {}, null],
])('%s with %j', (row, { agenda = [], attention = [], classOver = false, rated = false }, text, tone) => {
  // The expected texts are German, so the language is stored before the texts start.
  localStorage.setItem('tovilo_language', 'de');
  startTexts();
  const status = buildNavStatus({ today, agenda, attention, classOver, feedback: { date: today, rated } });
  const hint = status[row];
  // A missing hint stays null and is compared as such, so null in the table means no hint at all.
  expect(hint && hintText(hint, translate)).toBe(text);
  if (hint) expect(navTone(hint)).toBe(tone);
});
