// Reading data that came from a file, a page or the window: each reader answers the value, or undefined when it is none.

export type Fields = Readonly<Record<string, unknown>>;
export type Reader<Value> = (value: unknown) => Value | undefined;

export const textLike =
  (form: RegExp) =>
  (value: unknown): value is string =>
    typeof value === 'string' && form.test(value);

export const isWhole = (value: unknown): value is number => Number.isSafeInteger(value);
export const isTime = (value: unknown): value is number => isWhole(value) && value > 0;

/** A day "YYYY-MM-DD" that the calendar has. */
export function isDay(value: unknown): value is string {
  if (typeof value !== 'string' || !/^\d{4}-\d{2}-\d{2}$/.test(value)) return false;
  const at = Date.parse(`${value}T00:00:00Z`);
  return !Number.isNaN(at) && new Date(at).toISOString().startsWith(value);
}

export const fieldsOf = (value: unknown): Fields | undefined =>
  typeof value === 'object' && value !== null && !Array.isArray(value) ? { ...value } : undefined;

export const listOf = (value: unknown): readonly unknown[] | undefined => (Array.isArray(value) ? value : undefined);

/** The text on one line, without blanks around it. */
export const titleOf = (value: unknown): string => (typeof value === 'string' ? value.replace(/\s+/g, ' ').trim() : '');

/** The values that the reader takes; the others are left out. */
export const taken = <Value>(values: readonly unknown[], read: Reader<Value>): Value[] =>
  values.flatMap((value) => {
    const entry = read(value);
    return entry === undefined ? [] : [entry];
  });

/** All values, or nothing when one is invalid. */
export function all<Value>(values: readonly unknown[], read: Reader<Value>): Value[] | undefined {
  const entries = taken(values, read);
  return entries.length === values.length ? entries : undefined;
}

export const oneOf = <Word extends string>(words: readonly Word[], value: unknown): Word | undefined =>
  words.find((word) => word === value);

/** The object's entries whose keys and values are valid. */
export function entriesOf<Value>(
  value: unknown,
  isKey: (key: unknown) => boolean,
  read: Reader<Value>,
  most = Infinity,
): Readonly<Record<string, Value>> {
  return Object.fromEntries(
    Object.entries(fieldsOf(value) ?? {})
      .slice(0, most)
      .flatMap(([key, entry]) => {
        const valid = isKey(key) ? read(entry) : undefined;
        return valid === undefined ? [] : [[key, valid] as const];
      }),
  );
}
