/*
 * Checks what the window sends about a weekly report and builds new objects from the known fields,
 * so that unknown ones are dropped. An edit may leave out fields, and reportChanges leaves them
 * out of its result too. seenReport runs the same checks and then insists that nothing is missing.
 */
import type { DraftDay, ReportChanges, ReportDayChanges, ReportDraft } from '../../bridge/berichtsheft';
import { fieldsOf, type Fields } from '../services/values';
import { assertInput } from './guards';

const mostDays = 7;

const isText = (value: unknown): value is string => typeof value === 'string';

/** The field alone, where it has a value. */
function optionalText<Name extends string>(fields: Fields, name: Name, what: string = name) {
  const value = fields[name];
  // An empty text is a value and stays in the result, as a field that was emptied; null is refused
  // like any other value that is not text.
  assertInput(value === undefined || isText(value), `Invalid report changes: ${what} must be text.`);
  return (value === undefined ? {} : { [name]: value }) as { readonly [Key in Name]?: string };
}

/** What the window wants changed in a week; whether the week has such fields and days is for its form to say. */
export function reportChanges(value: unknown): ReportChanges {
  if (value === undefined || value === null) return {};
  const fields = fieldsOf(value);
  assertInput(fields !== undefined, 'Invalid report changes.');
  const texts = {
    ...optionalText(fields, 'number'),
    ...optionalText(fields, 'section'),
    ...optionalText(fields, 'remarks'),
  };
  const { external, days } = fields;
  assertInput(
    external === undefined || typeof external === 'boolean',
    'Invalid report changes: external must be true or false.',
  );
  assertInput(
    days === undefined || (Array.isArray(days) && days.length <= mostDays),
    'Invalid report changes: days must list at most seven days.',
  );
  return {
    ...texts,
    ...(external === undefined ? {} : { external }),
    ...(days === undefined ? {} : { days: days.map(dayChanges) }),
  };
}

function dayChanges(value: unknown): ReportDayChanges {
  // A value without fields becomes an empty object here and is then refused for its missing date.
  const fields = fieldsOf(value) ?? {};
  const { date, lines } = fields;
  // Only the shape is checked: 2025-01-05 passes and 2025-1-5 does not. The date comes first
  // because the messages below quote it.
  assertInput(
    isText(date) && /^\d{4}-\d{2}-\d{2}$/.test(date),
    'Invalid report changes: every day needs a YYYY-MM-DD date.',
  );
  assertInput(
    lines === undefined || (Array.isArray(lines) && lines.every(isText)),
    `Invalid report changes: the lines of ${date} must be text.`,
  );
  return {
    date,
    ...(lines === undefined ? {} : { lines }),
    ...optionalText(fields, 'hours', `the hours of ${date}`),
  };
}

const incomplete = 'What was seen of a report is the whole of it.';

/** A week as the trainee has seen it: nothing of it may be missing, or it would count as seen. */
export function seenReport(value: unknown): ReportDraft {
  // The days are taken out first, so that reportChanges sees the other fields only; seenDay then
  // checks each day more strictly than an edit would be.
  const { days, ...fields } = fieldsOf(value) ?? {};
  const { number, section, remarks, external } = reportChanges(fields);
  assertInput(
    number !== undefined && section !== undefined && remarks !== undefined && external !== undefined,
    incomplete,
  );
  assertInput(Array.isArray(days), incomplete);
  return { number, section, remarks, external, days: days.map(seenDay) };
}

function seenDay(value: unknown): DraftDay {
  const { date, lines, hours } = dayChanges(value);
  // Empty lines or empty hours count as seen; only a missing field is refused.
  assertInput(lines !== undefined && hours !== undefined, incomplete);
  return { date, lines, hours };
}
