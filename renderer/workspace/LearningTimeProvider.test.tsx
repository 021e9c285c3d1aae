import { screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import type { Api } from '../../bridge';
import type { LearningTimeTotals } from '../../bridge/learningTime';
import { renderInWindow } from '../kit/testing/renderInWindow';
import { useLearningTime } from './learningTime';
import { LearningTimeProvider } from './LearningTimeProvider';
import { DayContext } from './useDay';

const totalsOf = (today: string, todaySeconds: number): LearningTimeTotals => ({
  today,
  todaySeconds,
  weekStart: '2026-12-28',
  weekSeconds: 60,
  days: [],
  activity: [],
  attendance: [],
  canMarkAttendance: true,
});

const Shown = () => <p>{`Heute: ${useLearningTime()?.todaySeconds}`}</p>;
const on = (date: string) => (
  <DayContext value={{ now: new Date(), overview: { state: 'noSchedule', date }, agenda: [] }}>
    <LearningTimeProvider>
      <Shown />
    </LearningTimeProvider>
  </DayContext>
);

test('after midnight, what was learned yesterday is not today’s any more', async () => {
  const getLearningTime = vi
    .fn<Api['getLearningTime']>()
    .mockResolvedValueOnce({ ok: true, data: totalsOf('2026-12-30', 60) })
    .mockResolvedValueOnce({ ok: true, data: totalsOf('2026-12-31', 0) });
  const { show } = renderInWindow(on('2026-12-30'), { api: { getLearningTime } });
  expect(await screen.findByText('Heute: 60')).toBeVisible();
  show(on('2026-12-31'));
  expect(await screen.findByText('Heute: 0')).toBeVisible();
});
