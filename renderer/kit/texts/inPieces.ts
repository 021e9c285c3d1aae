import { inParts } from '../inParts';

/**
 * A text in pieces, for a place that keeps its blanks. In one piece, the browser would go through all words for each line
 * of a text in Arabic, Hindi or the like. Each piece ends behind a blank, so that nothing is parted that hangs together.
 */
export const inPieces = (text: string): readonly string[] => text.match(/[^]{1,1000}\S*\s?/g) ?? [];

const linesInPart = 500;

/** A text in parts of some lines, which the browser can leave out while they are not on screen. */
export const partsOfLines = (text: string): readonly string[] =>
  inParts(text.split(/(?<=\n)/), linesInPart).map((lines) => lines.join(''));
