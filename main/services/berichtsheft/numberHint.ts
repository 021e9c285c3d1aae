/*
 * Finds a report number by ordering the weeks in time, walking outwards from the one asked about
 * and adding the distance to the first usable number.
 */
import type { ReportNumberHint } from '../../../bridge/berichtsheft';

interface Week {
  readonly requestId: string;
  readonly periodStart: string;
}

/**
 * Counts on from the nearest week whose number is known, earlier weeks first; without one, the week's place in the list
 * is its number.
 */
export function suggestReportNumber(
  weeks: readonly Week[],
  numbers: ReadonlyMap<string, string>,
  requestId: string,
): ReportNumberHint | undefined {
  // A week listed twice must count once, or the distances would grow. Starts are compared as text,
  // which suits dates written like 2026-02-05.
  const ids = weeks
    .filter((week, at) => weeks.findIndex((other) => other.requestId === week.requestId) === at)
    .sort((one, other) => (one.periodStart < other.periodStart ? -1 : Number(one.periodStart > other.periodStart)))
    .map((week) => week.requestId);
  const place = ids.indexOf(requestId);
  if (place < 0) return undefined;
  const nearest = [...ids.slice(0, place).reverse(), ...ids.slice(place + 1)];
  for (const id of nearest) {
    const number = numbers.get(id)?.trim() ?? '';
    const between = place - ids.indexOf(id);
    // The distance is negative for later weeks: '12' two weeks on gives 10. Text such as 'IT-7'
    // gives NaN here and is turned away by the pattern below.
    const value = Number(number) + between;
    if (/^\d{1,6}$/.test(number) && value >= 1) {
      return {
        value: String(value).padStart(number.length, '0'),
        basis: 'counted',
        from: { requestId: id, number },
        weeks: between,
      };
    }
  }
  return { value: String(place + 1).padStart(3, '0'), basis: 'position', position: place + 1 };
}
