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
