const secondMs = 1000;
const longestMs = 3600 * secondMs;
const unsaidMs = 60 * secondMs;

/** How long a "Retry-After" asks to wait: seconds, also with a fraction, or a date. `now` is the time of day. */
export function pauseMs(header: string | null, now: number): number | undefined {
  const text = header?.trim() ?? '';
  const asked = /^\d+(?:\.\d+)?$/.test(text) ? Number(text) * secondMs : Date.parse(text) - now;
  return Number.isNaN(asked) ? undefined : Math.min(Math.max(asked, secondMs), longestMs);
}

/** The time in which Graph wants to hear nothing. */
export class GraphPause {
  #until = -Infinity;
  #isSaid = true;

  constructor(private readonly now: () => number) {}

  take(header: string | null): void {
    const asked = pauseMs(header, Date.now());
    this.#isSaid = asked !== undefined;
    this.#until = this.now() + (asked ?? unsaidMs);
  }

  /** What to say in this time. */
  get failure(): 'busy' | 'busyForAMinute' {
    return this.#isSaid ? 'busy' : 'busyForAMinute';
  }

  isOn(): boolean {
    return this.now() < this.#until;
  }
}
