/** Joins style words; empty ones are left out. */
export const classWords = (...words: readonly (string | false | undefined)[]): string =>
  words.filter(Boolean).join(' ');
