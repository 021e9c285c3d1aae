/** More marks than any writing piles on one letter. */
const piledMarks = /(\p{M}{1,30})\p{M}*/gu;
/** Words as people write them are shorter. One without end comes in pieces, so that its length costs no more than that. */
const longWords = /\S{31,500}/gu;
const letterBeyondLatin = /(?![\0-\u02ff])\p{L}/u;

/**
 * A stranger's text as a window can draw it. It needs minutes for one letter under thousands of marks, and for a word
 * without end whose letters hang together, as Arabic ones do: a blank parts it. Addresses, however long, stay whole.
 */
export const drawableText = (text: string): string =>
  text.length > 30
    ? text
        .replace(piledMarks, '$1')
        .replace(longWords, (word) => (word.length < 500 || !letterBeyondLatin.test(word) ? word : `${word} `))
    : text;
