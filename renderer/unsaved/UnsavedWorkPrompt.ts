import { Watched } from '../kit/watched';
import type { UnsavedWorkChoice, UnsavedWorkSituation } from './unsavedWork';

/** The question about unsaved work: the gate asks, the dialog shows it and answers. */
export class UnsavedWorkPrompt {
  readonly situation = new Watched<UnsavedWorkSituation | null>(null);
  #answer: ((choice: UnsavedWorkChoice) => void) | undefined;

  /** An earlier question that is still open stays without an answer. */
  readonly ask = (situation: UnsavedWorkSituation): Promise<UnsavedWorkChoice> =>
    new Promise((resolve) => {
      this.#answer = resolve;
      this.situation.set(situation);
    });

  readonly close = (): void => {
    this.#answer = undefined;
    this.situation.set(null);
  };

  readonly choose = (choice: UnsavedWorkChoice): void => this.#answer?.(choice);
}
