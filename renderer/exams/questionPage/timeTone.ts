/** How much the time presses: not yet, in the last five minutes, or no more. */
export type TimeTone = 'normal' | 'low' | 'up';

const lowMs = 5 * 60 * 1000;

/** Without a limit the time never presses. */
export function timeTone(remaining: number | undefined): TimeTone {
  if (remaining === undefined || remaining >= lowMs) return 'normal';
  return remaining <= 0 ? 'up' : 'low';
}
