/*
 * Combines the minute clock, the schedule, the snapshots and the unsaved weekly report into one
 * day with its overview and agenda. Everything below reads that same value from the context.
 */
import { useMemo, type ReactNode } from 'react';
import { useMinuteClock } from '../kit/page/useMinuteClock';
import { useUnsavedReport } from '../unsaved/useUnsavedReport';
import { buildAgenda } from './agenda';
import { dayOverview } from './plan/today';
import { DayContext, type Day } from './useDay';
import { useProfile } from './useProfile';
import { useSnapshots } from './useSnapshots';

/** Works out the day once for the sidebar and for Today, from what the window knows already. */
export function DayProvider({ children }: { readonly children: ReactNode }) {
  const now = useMinuteClock();
  const { schedule } = useProfile();
  const snapshots = useSnapshots();
  const unsaved = useUnsavedReport();
  const exams = snapshots?.exams.data?.exams;
  const account = snapshots?.account;
  // Compares its inputs by identity. The unsaved report stays the same object while its label and
  // count are equal, so other changes in the registry do not build the day anew.
  const day = useMemo<Day>(
    () => ({
      now,
      overview: dayOverview(schedule, now),
      agenda: buildAgenda({
        now: now.getTime(),
        schedule,
        exams: exams ?? [],
        berichtsheft: account?.berichtsheft,
        accountKnown: Boolean(account),
        unsaved,
      }),
    }),
    [now, schedule, exams, account, unsaved],
  );
  return <DayContext value={day}>{children}</DayContext>;
}
