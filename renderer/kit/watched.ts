/*
 * Holds one value and tells its listeners when it changes; useWatched redraws a component through
 * them.
 */
import { useSyncExternalStore } from 'react';

/** A value that components draw and that everything else reads at once. */
export class Watched<Value> {
  #value: Value;
  readonly #listeners = new Set<() => void>();

  constructor(value: Value) {
    this.#value = value;
  }

  /**
   * An arrow function, like subscribe, so that React can call it detached from its object.
   */
  readonly get = (): Value => this.#value;

  set(value: Value): void {
    if (Object.is(value, this.#value)) return;
    this.#value = value;
    // Goes through a copy, so listeners may come or go meanwhile.
    for (const listener of [...this.#listeners]) listener();
  }

  readonly subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  };
}

export const useWatched = <Value>(watched: Watched<Value>): Value =>
  useSyncExternalStore(watched.subscribe, watched.get);
