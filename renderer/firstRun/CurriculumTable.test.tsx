/*
 * Renders a course plan, mostly beside a second one, and compares the text of its rows with what
 * each should say. The rows share their dates unless a test sets others, so a mark can be traced
 * to the one field that differs.
 */
import { screen, within } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { ClassSchedule, ScheduleEntry } from '../../bridge/plan';
import { renderInWindow } from '../kit/testing/renderInWindow';
import { CurriculumTable } from './CurriculumTable';

const row = (code: string, more: Partial<ScheduleEntry> = {}): ScheduleEntry => ({
  from: '2026-03-02',
  to: '2026-03-13',
  code,
  title: `Modul ${code}`,
  kind: 'module',
  ...more,
});
const planOf = (...entries: readonly ScheduleEntry[]): ClassSchedule => ({ entries });

/**
 * The first row is the table's head and is left out. `textContent` puts no space between the title
 * and its mark, hence 'Modul BAbweichend' in the expected lines.
 */
const cells = () =>
  screen
    .getAllByRole('row')
    .slice(1)
    .map((line) => [...line.children].map((cell) => cell.textContent).join(' | '));

test('a row says what is unclear in it, else what has changed', () => {
  // Has the code and first day of the row before it. Only a comparison of the whole row finds both
  // unchanged.
  const sameDay = row('A', { title: 'Teil 2' });
  const before = planOf(row('A'), sameDay, row('B', { days: 10 }), row('D'));
  // B has a day less and C is new, so both are marked as changed. D has changed as well, but its
  // code is among the uncertain words, and that mark goes first.
  const after = planOf(row('A'), sameDay, row('B', { days: 9 }), row('C'), row('D', { examDate: '2026-03-13' }));
  renderInWindow(
    <CurriculumTable schedule={after} label="Neu" comparison={before} uncertain={new Set(['D', '13.03.2026'])} />,
  );
  expect(within(screen.getByRole('region', { name: 'Neu' })).getByRole('table', { name: 'Neu' })).toBeVisible();
  expect(cells()).toEqual([
    '02.03.2026 | 13.03.2026 | A | Modul A | — | —',
    '02.03.2026 | 13.03.2026 | A | Teil 2 | — | —',
    '02.03.2026 | 13.03.2026 | B | Modul BAbweichend – bitte vergleichen | 9 | —',
    '02.03.2026 | 13.03.2026 | C | Modul CAbweichend – bitte vergleichen | — | —',
    '02.03.2026 | 13.03.2026 | D | Modul DUnsicher – Original prüfen | — | 13.03.2026',
  ]);
});

test('a plan that is replaced says what the new one has no more', () => {
  // Overlaps the old time of A, 2 to 13 March, so A counts as moved and not as dropped. F moves to
  // 1 May, which touches its old time nowhere, and is dropped just as B is.
  const later = { from: '2026-03-09', to: '2026-03-20' };
  const after = planOf(row('A', later), row('C'), row('F', { from: '2026-05-01', to: '2026-05-01' }));
  renderInWindow(
    <CurriculumTable
      schedule={planOf(row('A'), row('B'), row('C'), row('F'))}
      label="Alt"
      comparison={after}
      isReplaced
    />,
  );
  expect(screen.getAllByRole('rowheader').map((cell) => cell.textContent)).toEqual([
    'Modul AAbweichend – bitte vergleichen',
    'Modul BEntfällt mit der Übernahme',
    'Modul C',
    'Modul FEntfällt mit der Übernahme',
  ]);
});

test('an exam takes place on its first day, which English writes in its own way', () => {
  // Without an `examDate` the last column falls back to `from` for an exam, here 03/02/2026.
  renderInWindow(<CurriculumTable schedule={planOf(row('IHK1', { kind: 'exam' }))} label="Plan" />, { language: 'en' });
  expect(cells()).toEqual(['03/02/2026 | 03/13/2026 | IHK1 | Modul IHK1 | — | 03/02/2026']);
});
