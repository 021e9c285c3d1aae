const later = <Value>(_earlier: Value, value: Value): Value => value;

/**
 * What two files have kept for each account: all that only one of them knows, and of the rest the later one's word, unless
 * both can be held together.
 */
export function united<Value>(
  earlier: Readonly<Record<string, Value>>,
  newer: Readonly<Record<string, Value>>,
  both: (earlier: Value, newer: Value) => Value = later,
): Readonly<Record<string, Value>> {
  const all = new Map(Object.entries(earlier));
  for (const [key, value] of Object.entries(newer)) {
    const known = all.get(key);
    all.set(key, known === undefined ? value : both(known, value));
  }
  return Object.fromEntries(all);
}

/** Each once, in the order in which they came. */
export const allOf = <Value>(earlier: readonly Value[], newer: readonly Value[]): readonly Value[] => [
  ...new Set([...earlier, ...newer]),
];
