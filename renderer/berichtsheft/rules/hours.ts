import { isBlank, type DraftDay } from './draft';

/** Hours as they are typed: the platform takes a point. */
export const typedHours = (text: string): string => text.replaceAll(',', '.');

export const isHours = (text: string): boolean => /^\d+(?:[.,]\d+)?$/.test(text.trim());

export const hoursValue = (text: string): number => (isHours(text) ? Number(typedHours(text.trim())) : 0);

/** Whether nobody has entered any hours yet: the platform's form begins with zeros. */
export const hoursUnset = (text: string): boolean => /^(?:0+(?:[.,]0+)?)?$/.test(text.trim());

export const weekHours = (days: readonly DraftDay[]): number =>
  Math.round(days.reduce((sum, { hours }) => sum + hoursValue(hours), 0) * 100) / 100;

export interface HoursGaps {
  readonly empty: readonly string[];
  readonly invalid: readonly string[];
}

/** The days whose hours the platform will not take. */
export const hoursGaps = (days: readonly DraftDay[]): HoursGaps => ({
  empty: days.filter(({ hours }) => isBlank(hours)).map(({ date }) => date),
  invalid: days.filter(({ hours }) => !isBlank(hours) && !isHours(hours)).map(({ date }) => date),
});

/** Nothing was done on that day, and nobody has said so yet. */
export const lacksZeroHours = ({ hours, lines }: DraftDay): boolean => isBlank(hours) && lines.every(isBlank);

/** A day with a text has hours that only the trainee knows. */
export const withZeroHours = (days: readonly DraftDay[]): readonly DraftDay[] =>
  days.map((day) => (lacksZeroHours(day) ? { ...day, hours: '0' } : day));

export interface FullWeek {
  readonly full: number;
  readonly unit: 'units' | 'hours';
}

/** What a full week comes to: in class it is counted in lessons, at a company in hours. */
export function fullWeek(days: readonly DraftDay[], external: boolean): FullWeek | undefined {
  if (!days.some(({ hours }) => hoursValue(hours) > 0)) return undefined;
  return external ? { full: 40, unit: 'hours' } : { full: 50, unit: 'units' };
}
