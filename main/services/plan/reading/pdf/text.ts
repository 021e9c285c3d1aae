import type { TextItem } from 'pdfjs-dist/types/src/display/api';
import { combined, type Matrix } from './lines';

/** A piece of text on one line of the page. */
export interface Piece {
  readonly text: string;
  readonly left: number;
  readonly right: number;
  /** The line that its letters stand on. */
  readonly y: number;
  readonly height: number;
}

export function pieceOf({ str, transform, width, height }: TextItem, page: Matrix): Piece {
  const [a, b, c, d, e, f] = transform as readonly number[] as Matrix;
  const placed = combined(page, [a, b, c, d, e, f]);
  return { text: str.replace(/\s+/g, ' '), left: placed[4], right: placed[4] + width, y: placed[5], height };
}

/** The pieces as lines of text, in the order of the document: sorted by height, a wrapped cell would fall apart. */
export function linesOf(pieces: readonly Piece[]): string {
  let text = '';
  let last: Piece | undefined;
  for (const piece of pieces) {
    if (piece.text === '' || (text === '' && piece.text === ' ')) continue;
    const height = Math.max(piece.height, last?.height ?? 0);
    if (last && Math.abs(piece.y - last.y) > height / 2) text = `${text.trimEnd()}\n`;
    else if (last && Math.abs(piece.left - last.right) > height / 10 && !text.endsWith(' ')) text += ' ';
    text += text === '' || /\s$/.test(text) ? piece.text.trimStart() : piece.text;
    last = piece;
  }
  return text.trimEnd();
}
