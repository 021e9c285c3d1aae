import { fieldsOf, textLike, type Fields } from '../../values';

/** The object's fields when they are exactly these, in any order. */
export function exactly(value: unknown, names: readonly string[]): Fields | undefined {
  const fields = fieldsOf(value);
  return fields && sameKeys(fields, names) ? fields : undefined;
}

export const sameKeys = (fields: Fields, names: readonly string[]): boolean =>
  Object.keys(fields).length === names.length && names.every((name) => Object.hasOwn(fields, name));

/** A text on one line, without blanks around it. */
export const isLineOfText = (value: unknown, most: number): value is string =>
  typeof value === 'string' &&
  value.length >= 1 &&
  value.length <= most &&
  value === value.trim() &&
  !/[\u0000-\u001F\u007F\u2028\u2029]/.test(value);

/** An instant as "2026-08-31T06:00:00Z", with or without parts of a second. */
export const isUtcInstant = (value: unknown): value is string =>
  typeof value === 'string' &&
  /^\d{4}-\d{2}-\d{2}T\d{2}:\d{2}:\d{2}(?:\.\d{1,3})?Z$/.test(value) &&
  !Number.isNaN(Date.parse(value));

export const isSha256 = textLike(/^[\da-f]{64}$/);
