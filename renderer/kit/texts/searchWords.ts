const combiningMarks = /\p{M}/gu;

/** One character without its accent and in lower case; what would change its length stays as it is. */
function foldCharacter(character: string): string {
  const bare = character.normalize('NFD').replace(combiningMarks, '');
  const folded = Array.from(bare).length === 1 ? bare.toLowerCase() : character;
  return folded.length === character.length ? folded : character;
}

/** The text as a search reads it: "É" is "e". It keeps its length, so that hits are found in the shown text. */
export const fold = (text: string): string => Array.from(text, foldCharacter).join('');

/** The words of a query, each of which must be found. */
export const queryTerms = (query: string): readonly string[] =>
  fold(query)
    .split(/\s+/)
    .filter((term) => term !== '');

/** Whether a folded text holds every term. */
export const matchesAll = (text: string, terms: readonly string[]): boolean =>
  terms.every((term) => text.includes(term));

export interface Segment {
  readonly text: string;
  readonly hit: boolean;
}

/** The text in runs that are hits of the terms, or are not. */
export function segments(text: string, terms: readonly string[]): readonly Segment[] {
  if (text === '' || terms.length === 0) return [{ text, hit: false }];
  const folded = fold(text);
  const hits = new Uint8Array(text.length);
  for (const term of terms) {
    if (term === '') continue;
    for (let at = folded.indexOf(term); at >= 0; at = folded.indexOf(term, at + term.length)) {
      hits.fill(1, at, at + term.length);
    }
  }
  const runs: Segment[] = [];
  for (let start = 0, end = 1; end <= text.length; end++) {
    if (end < text.length && hits[end] === hits[start]) continue;
    runs.push({ text: text.slice(start, end), hit: hits[start] === 1 });
    start = end;
  }
  return runs;
}
