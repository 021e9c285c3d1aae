import { useState, useSyncExternalStore } from 'react';

const tickMs = 250;

/** Reads the monotonic clock four times a second for as long as somebody listens. */
class Clock {
  #now = performance.now();

  readonly now = (): number => this.#now;

  readonly subscribe = (changed: () => void): (() => void) => {
    this.#now = performance.now();
    const timer = setInterval(() => {
      this.#now = performance.now();
      changed();
    }, tickMs);
    return () => clearInterval(timer);
  };
}

const rest = () => () => undefined;

/** What the clock says of something, while it runs. Only when that changes is the component drawn again. */
export function useClock<Reading extends string | number | undefined>(
  runs: boolean,
  read: (now: number) => Reading,
): Reading {
  const [clock] = useState(() => new Clock());
  return useSyncExternalStore(runs ? clock.subscribe : rest, () => read(clock.now()));
}
