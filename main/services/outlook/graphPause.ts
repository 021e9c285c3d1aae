const secondMs = 1000;
const longestMs = 3600 * secondMs;
const unsaidMs = 60 * secondMs;

/** How long a "Retry-After" asks to wait: seconds, also with a fraction, or a date. `now` is the time of day. */
export function pauseMs(header: string | null, now: number): number {
  const text = header?.trim() ?? '';
  const asked = /^\d+(?:\.\d+)?$/.test(text) ? Number(text) * secondMs : Date.parse(text) - now;
  return Number.isNaN(asked) ? unsaidMs : Math.min(Math.max(asked, secondMs), longestMs);
}

/** The time in which Graph wants to hear nothing. */
export class GraphPause {
  #until = -Infinity;

  constructor(private readonly now: () => number) {}

  take(header: string | null): void {
    this.#until = this.now() + pauseMs(header, Date.now());
  }

  isOn(): boolean {
    return this.now() < this.#until;
  }
}
