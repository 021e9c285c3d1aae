import { embeddedSites, type EmbeddedSite } from '../../bridge/sites';
import type { ListedItem, SessionLease } from '../session';
import { AppError } from '../errors';
import { isDay } from '../services/values';
import { isOn } from '../urls';

/** What the window sent is taken only when it is what the request asks for. */
export function assertInput(valid: boolean, message: string): asserts valid {
  if (!valid) throw new AppError('invalid-input', message);
}

export const isDigits = (value: unknown): value is string => typeof value === 'string' && /^\d+$/.test(value);

export function assertRefId(value: unknown): asserts value is string {
  assertInput(isDigits(value), 'refId must be a numeric ILIAS ref_id.');
}

/** An exam that is taken or practised: its ref id goes into names and keys, which have their limits. */
export function assertPlayedRefId(value: unknown): asserts value is string {
  assertRefId(value);
  assertInput(value.length <= 12, 'refId must be a numeric ILIAS ref_id.');
}

/** Only the platform's own pages open in its windows. */
export function assertEcampusPage(origin: string, url: string): void {
  if (!isOn(origin, url)) throw new AppError('forbidden', 'This page cannot be opened.');
}

export function assertOperationId(value: unknown): asserts value is string {
  assertInput(typeof value === 'string' && /^[A-Za-z0-9-]{1,64}$/.test(value), 'Invalid operation id.');
}

/** The item that the platform listed under this id for the account on screen. */
export function listedItem(lease: SessionLease, refId: unknown): ListedItem {
  assertRefId(refId);
  const item = lease.listed(refId);
  if (!item) throw new AppError('not-found', 'Unknown item. Refresh the folder and try again.');
  return item;
}

const mostPasses = 1000;

export function assertExamAttempt(
  refId: unknown,
  activeId: unknown,
  pass: unknown,
): { readonly refId: string; readonly activeId: string; readonly pass: number } {
  assertRefId(refId);
  assertInput(isDigits(activeId), 'activeId must be a numeric ILIAS active_id.');
  assertInput(
    typeof pass === 'number' && Number.isInteger(pass) && pass >= 0 && pass <= mostPasses,
    'pass must be a whole number from 0.',
  );
  return { refId, activeId, pass };
}

export function assertRequestId(value: unknown): asserts value is string {
  assertInput(isDigits(value), 'requestId must be a numeric Berichtsheft request_id.');
}

const mostReportDays = 14;

/** Days of the report book, each once, in the order in which they came. */
export function reportDates(value: unknown): readonly string[] {
  assertInput(
    Array.isArray(value) && value.length >= 1 && value.length <= mostReportDays,
    'A report has 1 to 14 days.',
  );
  const days = new Set<string>();
  for (const day of value as readonly unknown[]) {
    assertInput(isDay(day), 'A report day is a date as YYYY-MM-DD.');
    days.add(day);
  }
  return [...days];
}

export function curriculumToken(value: unknown): string {
  assertInput(typeof value === 'string' && /^[0-9a-f-]{36}$/.test(value), 'Invalid curriculum preview.');
  return value;
}

/** A class day up to today; `today` is the calendar day in Europe/Berlin. */
export function feedbackDate(value: unknown, today: string): string {
  assertInput(isDay(value) && value <= today, 'Invalid class day.');
  return value;
}

export function assertEmbeddedSite(value: unknown): asserts value is EmbeddedSite {
  assertInput((embeddedSites as readonly unknown[]).includes(value), 'No such site.');
}

export function assertFeedbackEnabled(): never {
  throw new AppError('forbidden', 'The classroom feedback is turned off.');
}
