/*
 * Runs the timeline in a real browser with a module of four days, the third of which is today. The
 * first test covers where the text of a day comes from, the second the question before a day
 * opens. The bridge call for previews is replaced by a function handed to `open`.
 */
import { screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { Api } from '../../../bridge';
import { renderInWindow } from '../../kit/testing/renderInWindow';
import { ModuleTimeline } from './ModuleTimeline';

const days = ['2026-03-02', '2026-03-03', '2026-03-04', '2026-03-05'];
const module = { code: 'NET2', title: 'Netze', from: '2026-03-02', to: '2026-03-05', totalDays: 4, days };

/**
 * Returns the spy for opened days. Without `lines` no day has been read yet, so a past day has to
 * ask for its preview.
 */
function open(preview: Api['getBerichtsheftDayPreview'], lines: ReadonlyMap<string, readonly string[]> = new Map()) {
  const onOpenReportDay = vi.fn();
  renderInWindow(
    <ModuleTimeline
      active
      today="2026-03-04"
      module={module}
      marked={3}
      fill={0.25}
      markedTitle="Unterricht läuft"
      valueText="Tag 3 von 4"
      reportDayLines={lines}
      onOpenReportDay={onOpenReportDay}
    />,
    { api: { getBerichtsheftDayPreview: preview } },
  );
  return onOpenReportDay;
}

/**
 * The separator after the number belongs to the pattern, so that "Tag 1" would not also match "Tag
 * 10".
 */
const day = (number: number) => screen.getByRole('button', { name: new RegExp(`^Tag ${number} ·`) });

test('a day says what was done on it, and asks for it only when one stays there', async () => {
  const preview = vi.fn<Api['getBerichtsheftDayPreview']>(() =>
    Promise.resolve({ ok: true, data: { kind: 'suggestion', lines: ['Switches eingerichtet'] } }),
  );
  open(preview, new Map([['2026-03-02', ['Adressen geplant']]]));
  // Two whole days and a quarter of the third: 3 - 1 + 0.25 = 2.25.
  expect(screen.getByRole('progressbar')).toHaveAttribute('aria-valuenow', '2.25');
  await userEvent.hover(day(1));
  expect(await screen.findByText('Adressen geplant')).toBeVisible();
  await userEvent.hover(day(4));
  expect(await screen.findByText('Geplanter Unterricht')).toBeVisible();
  await userEvent.hover(day(2));
  expect(await screen.findByText('Switches eingerichtet')).toBeVisible();
  expect(screen.getByText('Vorschlag der Klasse')).toBeVisible();
  // Three days were pointed at, yet one call was made: day 1 has its lines already, and day 4 is
  // still to come.
  expect(preview.mock.calls).toEqual([['2026-03-03', 1]]);
});

test('a day opens in the Berichtsheft once that is confirmed', async () => {
  const onOpenReportDay = open(() => Promise.resolve({ ok: true, data: { kind: 'missing' } }));
  await userEvent.click(day(2));
  await userEvent.click(await screen.findByRole('button', { name: 'Abbrechen' }));
  // The dialog has to be gone before the day is pressed a second time, and the check that nothing
  // was opened means something only after the cancelling has taken effect.
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(onOpenReportDay).not.toHaveBeenCalled();
  await userEvent.click(day(2));
  await userEvent.click(await screen.findByRole('button', { name: 'Weiter' }));
  // The second button stands for the second entry of `days`, so its date is handed over and not
  // its number.
  expect(onOpenReportDay).toHaveBeenCalledWith('2026-03-03');
});
