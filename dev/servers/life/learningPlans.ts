/** How the page of a learning plan behaves; by default its button adds the plan and is gone. */
export interface PlanBehaviour {
  /** The button does nothing, cannot be pressed for a second, or brings a dialog that refuses. */
  readonly button?: 'stays' | 'late' | 'refuses';
  /** What builds the page: versions of before 2024, or of before 2023, keep its parts elsewhere. */
  readonly built?: 'older' | 'oldest';
  /** Something comes and goes on it all the time. */
  readonly restless?: true;
  /** It counts its visitors, with a script of its own address. */
  readonly counts?: true;
}

/** The learning plans that trainees have in simpleclub. */
export class LearningPlans {
  readonly #joined = new Map<string, Set<string>>();
  /** By the plan's id. */
  readonly behaviour = new Map<string, PlanBehaviour>();
  /** The plans whose button was pressed, one after another. */
  readonly presses: string[] = [];

  /** The ids of somebody's plans, by the person's id. */
  of(person: string): ReadonlySet<string> {
    return this.#joined.get(person) ?? new Set();
  }

  join(person: string, plan: string): void {
    this.#joined.set(person, new Set([...this.of(person), plan]));
  }

  press(person: string, plan: string): void {
    this.presses.push(plan);
    const { button } = this.behaviour.get(plan) ?? {};
    if (button !== 'stays' && button !== 'refuses') this.join(person, plan);
  }
}
