import type { Tint } from './tints';

const avatarTints = [
  'indigo',
  'teal',
  'amber',
  'violet',
  'green',
  'sky',
  'orange',
  'purple',
  'blue',
  'pink',
] as const satisfies readonly Tint[];

/** The first letters of the first and the last word; the first two of a single word. */
export function initials(name: string): string {
  const words = name.split(/\s+/).filter((word) => /[\p{L}\p{N}]/u.test(word));
  const [first, last] = [words.at(0), words.at(-1)];
  if (first === undefined || last === undefined) return '?';
  const [start, end] = [Array.from(first), Array.from(last)];
  return (words.length === 1 ? start.slice(0, 2) : [start[0], end[0]]).join('').toUpperCase();
}

/** Everyone keeps their colour, wherever they are shown. */
export function tintOf(name: string): Tint {
  let hash = 0;
  for (const character of name.toLowerCase()) hash = (Math.imul(hash, 31) + (character.codePointAt(0) ?? 0)) >>> 0;
  return avatarTints[hash % avatarTints.length] ?? 'indigo';
}
