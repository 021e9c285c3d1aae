import { inParts } from '../inParts';

/**
 * A text as several, for a place that keeps its blanks: for each line of one in Arabic, Hindi or the like, the browser
 * goes through all words that stand in one text of the page. Each ends behind a blank: what hangs together stays so.
 */
export const inPieces = (text: string): readonly string[] => text.match(/[^]{1,1000}\S*\s?/g) ?? [];

const linesInPart = 500;

/** A text in parts of some lines, which the browser can leave out while they are not on screen. */
export const partsOfLines = (text: string): readonly string[] =>
  inParts(text.split(/(?<=\n)/), linesInPart).map((lines) => lines.join(''));
