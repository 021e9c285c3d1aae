/*
 * Answers requests about learning time: its totals, the context that is being learned in, and
 * attendance marked on this device. The account comes from the lease current at the time of the
 * request. Answers that wait for the tracker check the workspace again before they go on.
 */
import type { WorkspaceRequests } from '../../bridge/requests/workspace';
import { todayInBerlin } from '../ecampus/berlin';
import type { LearningTimeTracker } from '../services/learningTime/learningTimeTracker';
import type { SessionManager } from '../session';
import { assertInput, reportDates } from './guards';
import { assertGeneration, type AnswersOf, type RequestWrappers } from './wrappers';

interface Options {
  readonly sessions: Pick<SessionManager, 'lease'>;
  readonly tracker: LearningTimeTracker;
  /** Tells the window the totals as they are now. */
  readonly announce: () => Promise<void>;
}

type Answered = Pick<WorkspaceRequests, 'getLearningTime' | 'setLearningContext' | 'setLocalAttendance'>;

export const learningTimeAnswers = (
  { handle, assertWorkspace }: Pick<RequestWrappers, 'handle' | 'assertWorkspace'>,
  { sessions, tracker, announce }: Options,
): AnswersOf<Answered> => ({
  getLearningTime: handle(async () => {
    const lease = sessions.lease();
    const totals = await tracker.totals(lease.account());
    assertWorkspace(lease);
    return totals;
  }),
  setLearningContext: handle((_event, context) => {
    tracker.setContext(context, sessions.lease().account());
    return null;
  }),
  setLocalAttendance: handle(async (_event, given, present, generation) => {
    const lease = sessions.lease();
    assertGeneration(lease, generation);
    // Wrapping the single day in a list reuses the date check of `reportDates`. One valid day in
    // gives one day out, so the default never applies.
    const [day = ''] = reportDates([given]);
    const account = lease.account();
    // Dates as YYYY-MM-DD sort as text in calendar order: `'2026-03-09' <= '2026-03-10'` holds.
    assertInput(
      account !== undefined && typeof present === 'boolean' && day <= todayInBerlin(),
      'Attendance needs a known account and a day through today.',
    );
    const saved = await tracker.setAttendance(account, day, present);
    if (!saved) throw new Error('Attendance could not be kept on this device.');
    // The attendance is already kept by now; a changed workspace only stops the announcement and
    // the answer.
    assertWorkspace(lease);
    await announce();
    return null;
  }),
});
