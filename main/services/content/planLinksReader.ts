/*
 * Reads the learning plans and remembers the last accepted file with its validators. Each read
 * sends those validators along, so the server can answer that nothing has changed. Failures are
 * not thrown but returned as a problem, beside the held file where there is one.
 */
import type { Log } from '../../log';
import type { ContentClient, Validators } from './contentClient';
import { contentProblemOf, type ContentProblem } from './feed/contentFetchError';
import type { PlanLinksFile } from './feed/planLinks';

interface Options {
  readonly source: Pick<ContentClient, 'fetchPlanLinks'>;
  /** The classes that are offered any. */
  readonly classes: readonly string[];
  readonly log: Log;
}

export interface PlanLinksReading {
  /** The last one where a newer could not be had. */
  readonly file: PlanLinksFile | undefined;
  readonly problem: ContentProblem | null;
}

/** The class's learning plans. Nobody asks for them often, so that the server is asked each time. */
export class PlanLinksReader {
  /**
   * File and validators are replaced together, as validators of another file would make "not
   * modified" point to the wrong plans.
   */
  #held: { readonly file: PlanLinksFile; readonly validators: Validators } | undefined;

  constructor(private readonly options: Options) {}

  forget(): void {
    this.#held = undefined;
  }

  async read(signal?: AbortSignal): Promise<PlanLinksReading> {
    const { classes, log, source } = this.options;
    // Kept for the whole call: "not modified" refers to the validators sent, even if `forget` runs
    // during the wait.
    const held = this.#held;
    try {
      const answer = await source.fetchPlanLinks(held?.validators, signal);
      if (answer.kind === 'not-modified') return { file: held?.file, problem: null };
      const { file, etag, lastModified } = answer;
      if (classes.includes(file.class)) {
        this.#held = { file, validators: { etag, lastModified } };
        return { file, problem: null };
      }
      log('The plans served are of a class this Tovilo hands none out for.');
      this.forget();
      return { file: undefined, problem: 'malformed' };
    } catch (failure) {
      const problem = contentProblemOf(failure);
      log(`The class's learning plans could not be read (${problem}).`);
      // Only "missing" drops the held file; after other failures it is still returned.
      if (problem === 'missing') this.forget();
      return { file: this.#held?.file, problem };
    }
  }
}
