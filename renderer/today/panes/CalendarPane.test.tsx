/*
 * Chooses another day, goes back to today and then moves the time past midnight: the pane must
 * follow to the new day instead of holding on to the old date.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { renderInWindow } from '../../kit/testing/renderInWindow';
import { buildWeekCalendar } from '../model/weekCalendar';
import { CalendarPane } from './CalendarPane';

test('whoever came back to today sees the new day in the morning', async () => {
  const at = (time: string) => {
    const week = buildWeekCalendar({ now: Date.parse(time), schedule: null, exams: [], berichtsheft: null });
    return <CalendarPane week={week} onOpen={() => undefined} sourceNotice={null} />;
  };
  const { show } = renderInWindow(at('2026-12-31T20:00:00Z'));
  await userEvent.click(await screen.findByRole('button', { name: 'Mi., 30.12.' }));
  // Pressing today is the step that matters: it must clear the choice and not store 31 December as
  // a chosen date.
  await userEvent.click(await screen.findByRole('button', { name: 'Do., 31.12.' }));
  expect(screen.getByRole('button', { pressed: true })).toHaveAccessibleName('Do., 31.12.');
  show(at('2027-01-01T07:00:00Z'));
  expect(screen.getByRole('button', { pressed: true })).toHaveAccessibleName('Fr., 01.01.');
});
