import { createContext, useContext, useEffect } from 'react';
import type { LearningContext, LearningTimeTotals } from '../../bridge/learningTime';

/** Knows every screen on which somebody can learn, and tells the main process what is on screen now. */
export class LearningContextSources {
  readonly #contexts = new Map<symbol, LearningContext>();
  #sent: LearningContext | null | undefined;

  say(source: symbol, context: LearningContext | null): void {
    if (context === null) this.#contexts.delete(source);
    else this.#contexts.set(source, context);
    this.#report();
  }

  /** The main process forgets the context with every change of the sign-in. */
  sayAgain(): void {
    if (this.#sent === undefined) return;
    this.#sent = undefined;
    this.#report();
  }

  #report(): void {
    const [context = null] = this.#contexts.values();
    if (context === this.#sent) return;
    this.#sent = context;
    void window.api.setLearningContext(context);
  }
}

export interface LearningTime {
  /** Null until they are known. */
  readonly totals: LearningTimeTotals | null;
  readonly sources: LearningContextSources;
}

export const LearningTimeContext = createContext<LearningTime>({ totals: null, sources: new LearningContextSources() });

/** What was learned on this computer; null until it is known. */
export const useLearningTime = (): LearningTimeTotals | null => useContext(LearningTimeContext).totals;

/** Counts the time as learned with this while the area is on screen; null where there is nothing to count now. */
export function useLearningContext(context: LearningContext | null, active: boolean): void {
  const { sources } = useContext(LearningTimeContext);
  useEffect(() => {
    const source = Symbol('learning');
    const say = () => sources.say(source, active && !document.hidden ? context : null);
    say();
    document.addEventListener('visibilitychange', say);
    return () => {
      document.removeEventListener('visibilitychange', say);
      sources.say(source, null);
    };
  }, [sources, context, active]);
}
