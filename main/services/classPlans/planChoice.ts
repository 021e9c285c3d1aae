import type { ClassPlan } from '../../../bridge/classPlans';
import { AppError } from '../../errors';
import { isPlanId, mostPlans } from '../content/feed/planLinks';

/** The ids of the plans that were chosen, each once. */
export function selectedPlanIds(value: unknown): readonly string[] {
  const ids: readonly unknown[] = Array.isArray(value) ? value : [];
  if (ids.length >= 1 && ids.length <= mostPlans && ids.every(isPlanId) && new Set(ids).size === ids.length) return ids;
  throw new AppError('invalid-input', 'Choose one or more distinct published course modules.');
}

/** The chosen plans in the list's order; the list may be another one by now. */
export function selectPlans(plans: readonly ClassPlan[], ids: readonly string[]): readonly ClassPlan[] {
  const chosen = plans.filter(({ id }) => ids.includes(id));
  if (chosen.length === ids.length) return chosen;
  throw new AppError('invalid-input', 'The course module selection changed. Open the list again.');
}
