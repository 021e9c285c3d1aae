/** A learning plan of the trainee's class in simpleclub. */
export interface ClassPlan {
  readonly id: string;
  readonly title: string;
}

export interface ClassPlanList {
  readonly plans: readonly ClassPlan[];
  /** "stale": the last list, since a newer one could not be had. "unavailable": there is none at all. */
  readonly state: 'ready' | 'stale' | 'unavailable';
}

/** What became of a plan; "skipped" was not tried. */
export type PlanOutcome = 'joined' | 'already' | 'unclear' | 'failed' | 'skipped';

/** Why a run ended before its last plan. */
export type PlanJoinStop = 'cancelled' | 'unreachable' | 'signed-out' | 'list-unread';

export interface PlanJoinResult {
  readonly plans: readonly { readonly title: string; readonly outcome: PlanOutcome }[];
  readonly stopped: PlanJoinStop | null;
}

/** The plan that is tried now. */
export interface PlanJoinProgress {
  /** From 0. */
  readonly index: number;
  readonly total: number;
  readonly title: string;
}
