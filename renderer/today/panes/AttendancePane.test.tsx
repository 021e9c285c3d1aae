/*
 * Draws the attendance pane for the last day of a year, draws it again with the next day as today,
 * and marks attendance from the keyboard. The saved date must be the new day, and the checkbox
 * must have the focus after saving.
 */
import { screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { Api } from '../../../bridge';
import type { LearningTimeTotals } from '../../../bridge/learningTime';
import { renderInWindow } from '../../kit/testing/renderInWindow';
import { AttendancePane } from './AttendancePane';

test('attendance is marked for today, also when the window was open over midnight', async () => {
  // Answers only once the checkbox is disabled, so the focus check at the end covers a full round
  // of disabling and enabling.
  const setLocalAttendance = vi.fn<Api['setLocalAttendance']>(async () => {
    await vi.waitFor(() => expect(screen.getByRole('checkbox')).toBeDisabled());
    return { ok: true, data: null };
  });
  const totals = { activity: [], attendance: [], canMarkAttendance: true } as unknown as LearningTimeTotals;
  const on = (today: string) => <AttendancePane today={today} schedule={null} totals={totals} />;
  const { show } = renderInWindow(on('2026-12-31'), { api: { setLocalAttendance } });
  show(on('2027-01-01'));
  await userEvent.click(await screen.findByText('Monatsübersicht'));
  const mark = await screen.findByRole('checkbox');
  mark.focus();
  await userEvent.keyboard(' ');
  expect(setLocalAttendance.mock.calls).toEqual([['2027-01-01', true, 1]]);
  await waitFor(() => expect(mark).toBeEnabled());
  expect(mark).toHaveFocus();
});
