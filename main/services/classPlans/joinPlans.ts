import type {
  ClassPlan,
  PlanJoinProgress,
  PlanJoinResult,
  PlanJoinStop,
  PlanOutcome,
} from '../../../bridge/classPlans';
import { isPlanPage, libraryUrl, planLinkUrl } from '../content/feed/planLinks';
import { lookOf, lookScript, pressScript, type Look } from './pageScripts';

/** simpleclub's page, as far as a run needs it. */
export interface PlanPage {
  load(address: string): Promise<void>;
  url(): string;
  /** Runs a script in the page; fails where it is not one of the chosen plans. */
  run(script: string): Promise<unknown>;
}

interface Options {
  /** Ends the run. */
  readonly signal: AbortSignal;
  readonly onProgress: (progress: PlanJoinProgress) => void;
  readonly sleep?: (ms: number) => Promise<unknown>;
}

const pollMs = 500;
/** How many looks there are: until the page is given up, until a pressed button must be gone, and in a row. */
const looks = { atPage: 50, afterPress: 30, away: 4, steady: 6 };
/** A page with fewer elements has not come yet. */
const leastNodes = 40;

const wait = (ms: number): Promise<unknown> => new Promise((resolve) => setTimeout(resolve, ms));

/** Ends a run from within. */
class RunStopped extends Error {
  constructor(readonly reason: PlanJoinStop) {
    super(`The run was stopped: ${reason}`);
  }
}

/** Adds the plans to the library of whoever is signed in to simpleclub, as a person would: page after page. */
export async function joinPlans(
  page: PlanPage,
  plans: readonly ClassPlan[],
  options: Options,
): Promise<PlanJoinResult> {
  const { onProgress, signal } = options;
  const run = new Run(page, options);
  const tried: { readonly title: string; readonly outcome: PlanOutcome }[] = [];
  let stopped: PlanJoinStop | null = null;
  for (const [index, plan] of plans.entries()) {
    const { title } = plan;
    if (signal.aborted) stopped ??= 'cancelled';
    let outcome: PlanOutcome = 'skipped';
    if (stopped === null) {
      onProgress({ index, total: plans.length, title });
      try {
        outcome = await run.join(plan);
      } catch (failure) {
        if (!(failure instanceof RunStopped)) throw failure;
        stopped = failure.reason;
      }
    }
    tried.push({ title, outcome });
  }
  // There they see what is new.
  if (stopped === null && plans.length > 0) await run.open(libraryUrl).catch(() => undefined);
  return { plans: tried, stopped };
}

class Run {
  readonly #stopped: Promise<never>;

  constructor(
    private readonly page: PlanPage,
    private readonly options: Options,
  ) {
    const { signal } = options;
    this.#stopped = new Promise((_resolve, reject) => {
      const stop = (): void => reject(new RunStopped('cancelled'));
      if (signal.aborted) stop();
      else signal.addEventListener('abort', stop, { once: true });
    });
    this.#stopped.catch(() => undefined);
  }

  async join(plan: ClassPlan): Promise<PlanOutcome> {
    await this.open(planLinkUrl(plan.id));
    const found = await this.#settled(plan, leastNodes);
    if (found === 'steady') return 'already';
    return found === 'restless' ? 'unclear' : this.#press(plan, found);
  }

  async open(address: string): Promise<void> {
    try {
      await this.#unlessStopped(this.page.load(address));
    } catch (failure) {
      throw failure instanceof RunStopped ? failure : new RunStopped('unreachable');
    }
  }

  /** Waits until the page offers to join the plan, or has come and offers nothing of the kind. */
  async #settled(plan: ClassPlan, least: number): Promise<Look | 'steady' | 'restless'> {
    let [away, steady, last] = [0, 0, 0];
    for (let look = 0; look < looks.atPage; look++) {
      await this.#pause();
      if (!this.#isAt(plan)) {
        // So it goes with somebody who is not signed in there.
        if (++away === looks.away) throw new RunStopped('signed-out');
        continue;
      }
      away = 0;
      const seen = await this.#look();
      if (seen.join) return seen;
      steady = !seen.waits && seen.nodes >= least && seen.nodes === last ? steady + 1 : 0;
      if (steady === looks.steady) return 'steady';
      last = seen.nodes;
    }
    return 'restless';
  }

  async #press(plan: ClassPlan, before: Look): Promise<PlanOutcome> {
    const pressed = this.#isAt(plan) && (await this.#unlessStopped(this.page.run(pressScript)).catch(ifStopped));
    if (pressed !== true) return 'unclear';
    let away = 0;
    for (let look = 0; look < looks.afterPress; look++) {
      await this.#pause();
      if (!this.#isAt(plan)) {
        if (++away === looks.away) return this.#lookAgain(plan, before);
        continue;
      }
      away = 0;
      const seen = await this.#look();
      if (seen.join || seen.waits) continue;
      // A dialog takes all that lies under it out of the tree, and the button with it.
      return seen.nodes * 2 >= before.nodes ? 'joined' : this.#lookAgain(plan, before);
    }
    return 'failed';
  }

  /** The plan's page, opened once more, tells whether the press did anything. */
  async #lookAgain(plan: ClassPlan, { nodes }: Look): Promise<PlanOutcome> {
    try {
      await this.open(planLinkUrl(plan.id));
    } catch (failure) {
      if (failure instanceof RunStopped && failure.reason === 'unreachable') return 'unclear';
      throw failure;
    }
    const found = await this.#settled(plan, nodes / 2);
    if (found === 'steady') return 'joined';
    return found === 'restless' ? 'unclear' : 'failed';
  }

  #isAt(plan: ClassPlan): boolean {
    return isPlanPage(this.page.url(), plan.id);
  }

  async #look(): Promise<Look> {
    return lookOf(await this.#unlessStopped(this.page.run(lookScript)).catch(ifStopped));
  }

  #pause(): Promise<unknown> {
    return this.#unlessStopped((this.options.sleep ?? wait)(pollMs));
  }

  /** A page that has crashed never answers. */
  #unlessStopped<Result>(work: Promise<Result>): Promise<Result> {
    return Promise.race([this.#stopped, work]);
  }
}

/** A script that fails tells nothing; only the end of the run goes on through. */
function ifStopped(failure: unknown): undefined {
  if (failure instanceof RunStopped) throw failure;
}
