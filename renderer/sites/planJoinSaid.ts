/*
 * Turns the result of a run into the tone and text key of one message, along with three counts.
 * The order of the checks decides which cause is told when several apply.
 */
import type { PlanJoinResult } from '../../bridge/classPlans';
import type { ToastTone } from '../kit/toastStore';

/** What is told when a run has ended, with how many plans became what. */
export interface PlanJoinSummary {
  readonly tone: Exclude<ToastTone, 'progress'>;
  /** The text among `classPlans.said`. */
  readonly key:
    'joined' | 'allThere' | 'none' | 'noneJoined' | 'cancelled' | 'signedOut' | 'unreachable' | 'listUnread';
  readonly joined: number;
  readonly already: number;
  readonly open: number;
}

export function planJoinSaid({ plans, stopped }: PlanJoinResult): PlanJoinSummary {
  const count = (outcome: string): number => plans.filter((plan) => plan.outcome === outcome).length;
  const [joined, already] = [count('joined'), count('already')];
  // Whatever is neither joined nor already there: 'already failed unclear' leaves 2 open.
  const open = plans.length - joined - already;
  const said = (tone: PlanJoinSummary['tone'], key: PlanJoinSummary['key']): PlanJoinSummary => ({
    tone,
    key,
    joined,
    already,
    open,
  });
  if (stopped === 'list-unread') return said('error', 'listUnread');
  // Has to come before the check for `open === 0`, which an empty run would also meet and be told
  // as success.
  if (plans.length === 0) return said('info', 'none');
  if (stopped === 'signed-out') return said('error', 'signedOut');
  if (stopped === 'unreachable') return said('error', 'unreachable');
  // Comes before the look at 'cancelled', so a cancelled run that added something is still a
  // success.
  if (joined > 0) return said('success', 'joined');
  if (open === 0) return said('success', 'allThere');
  return said('info', stopped === 'cancelled' ? 'cancelled' : 'noneJoined');
}
