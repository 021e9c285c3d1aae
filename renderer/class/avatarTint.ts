import type { Tint } from '../kit/look/tints';

const tints = [
  'blue',
  'violet',
  'teal',
  'amber',
  'pink',
  'green',
  'orange',
  'indigo',
  'purple',
  'sky',
] as const satisfies readonly Tint[];

/** The colour of a classmate's badge. */
export function tintOf(name: string): Tint {
  let hash = 7;
  for (const character of name) hash = (Math.imul(hash, 31) + (character.codePointAt(0) ?? 0)) >>> 0;
  return tints[hash % tints.length] ?? 'blue';
}
