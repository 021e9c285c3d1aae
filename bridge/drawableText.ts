/** More marks than any writing piles on one letter. */
const piledMarks = /(\p{M}{1,30})\p{M}*/gu;
/** A word that nobody writes comes in pieces, so that each of its letters is looked at once. */
const longWords = /\S{31,500}/gu;
const letterBeyondLatin = /(?![\0-\u02ff])\p{L}/u;

const parted = (piece: string, at: number, text: string): string => {
  const goesOn = /\S/.test(text.charAt(at + piece.length));
  return goesOn && letterBeyondLatin.test(piece) ? `${piece} ` : piece;
};

/**
 * A stranger's text as a window can draw it. It needs minutes for one letter under thousands of marks, and for a word
 * without end whose letters hang together, as Arabic ones do: a blank parts it. Addresses, however long, stay whole.
 */
export const drawableText = (text: string): string =>
  text.length > 30 ? text.replace(piledMarks, '$1').replace(longWords, parted) : text;

/** What reads from right to left, and the signs that turn the direction. */
const backwards =
  '(?!\\p{N})[\\u0590-\\u08ff\\u200f\\u202a-\\u202e\\u2066-\\u2069\\ufb1d-\\ufdff\\ufe70-\\ufefe\\u{10800}-\\u{10fff}\\u{1e800}-\\u{1efff}]';
const turn = new RegExp(`(?!${backwards})[\\p{L}\\p{N}](?<=${backwards}[^\\p{L}\\p{N}]*.)`, 'gu');
/** More than in any mail that people write; a window draws it in a fraction of a second. */
export const mostTurns = 5000;

/** How often a text goes on from left to right after Arabic or the like. */
export const turnsIn = (text: string): number => text.match(turn)?.length ?? 0;

/** A mail up to where its direction has turned so often that a window would need many seconds to draw all of it. */
export function untilTurnedOften(text: string, most = mostTurns): string {
  let turns = 0;
  for (const { index } of text.matchAll(turn)) if (++turns > most) return `${text.slice(0, index)} …`;
  return text;
}
