// Days of the plan are texts "YYYY-MM-DD". They are counted as days of UTC, which has no change of the clocks.

const dayMs = 86_400_000;

export const dayNumber = (day: string): number => Math.round(Date.parse(`${day}T00:00:00Z`) / dayMs);
export const dayOfNumber = (number: number): string => new Date(number * dayMs).toISOString().slice(0, 10);

/** Day 0 was a Thursday. */
export const isWeekend = (number: number): boolean => ((((number + 4) % 7) + 7) % 7) % 6 === 0;

/** Every day from the first to the last, as numbers. */
export function daysBetween({ from, to }: { readonly from: string; readonly to: string }): readonly number[] {
  const first = dayNumber(from);
  return Array.from({ length: Math.max(0, dayNumber(to) - first + 1) }, (_, at) => first + at);
}

export const holds = ({ from, to }: { readonly from: string; readonly to: string }, day: string): boolean =>
  from <= day && day <= to;

// The Swedish way of writing a moment is the ISO one. A page's first formatter takes long to make, so it is made before
// anything is drawn with it.
const clock = new Intl.DateTimeFormat('sv-SE', { timeZone: 'Europe/Berlin', dateStyle: 'short', timeStyle: 'medium' });

export interface BerlinClock {
  readonly date: string;
  /** Since midnight; seconds are fractions. */
  readonly minutes: number;
}

/** What calendar and clock show in Berlin, whatever zone this computer is set to. */
export function berlinClock(instant: Date | number): BerlinClock {
  const [date = '', time = ''] = clock.format(instant).split(' ');
  const [hours = 0, minutes = 0, seconds = 0] = time.split(':').map(Number);
  return { date, minutes: hours * 60 + minutes + seconds / 60 };
}
