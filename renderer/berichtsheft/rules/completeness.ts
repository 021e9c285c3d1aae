/*
 * Measures how far a draft week is filled in, as counts and as fractions from 0 to 1. Each day is
 * judged by itself first, and the totals are then summed from those results, so both agree. Lines
 * are totalled without the days off, hours over all days.
 */
import { isBlank, type DraftDay } from './draft';
import { isHours } from './hours';

export interface DayCompleteness {
  readonly date: string;
  /** How many lines the form has for the day, and how many of them hold text. */
  readonly fields: number;
  readonly filledFields: number;
  /** Nothing is expected of a day off. */
  readonly free: boolean;
  /**
   * True for a typed 0 as well; blank or unreadable hours give false.
   */
  readonly hoursSet: boolean;
  readonly fraction?: number;
}

interface Share {
  readonly fraction?: number;
}

export interface ReportCompleteness {
  readonly days: readonly DayCompleteness[];
  readonly freeDays: number;
  readonly lines: Share & { readonly filled: number; readonly fields: number };
  readonly hours: Share & { readonly set: number; readonly days: number };
}

/**
 * Leaves the fraction out when there is nothing to fill, where a division would give NaN. One of
 * three lines gives 1/3.
 */
const share = (part: number, whole: number): Share => (whole === 0 ? {} : { fraction: part / whole });

const sum = (values: readonly number[]): number => values.reduce((total, value) => total + value, 0);

/** How much of a week is filled in. */
export function contentCompleteness(
  days: readonly DraftDay[],
  daysOff: readonly { readonly date: string }[],
): ReportCompleteness {
  const free = new Set(daysOff.map(({ date }) => date));
  const each = days.map(({ date, lines, hours }): DayCompleteness => {
    const filledFields = lines.filter((line) => !isBlank(line)).length;
    const isFree = free.has(date);
    return {
      date,
      fields: lines.length,
      filledFields,
      free: isFree,
      hoursSet: isHours(hours),
      ...(isFree ? {} : share(filledFields, lines.length)),
    };
  });
  const expected = each.filter((day) => !day.free);
  const filled = sum(expected.map((day) => day.filledFields));
  const fields = sum(expected.map((day) => day.fields));
  // Days off count here too, on both sides of the fraction: a free day with hours '0' is set.
  const set = each.filter(({ hoursSet }) => hoursSet).length;
  return {
    days: each,
    freeDays: each.length - expected.length,
    lines: { filled, fields, ...share(filled, fields) },
    hours: { set, days: each.length, ...share(set, each.length) },
  };
}
