/*
 * Decodes a file to text and says which encoding was used and whether it was a guess. decodeText
 * goes by the byte order mark first, then by whether the bytes are valid UTF-8, and takes
 * Windows-1252 for the rest. Files that look binary are refused with PreviewProblem: UTF-16 after
 * decoding, the others before.
 */
import { isUtf8 } from 'node:buffer';
import type { TextEncoding } from '../../bridge/preview';
import { bufferOf } from './bytes';
import { PreviewProblem } from './problem';

export interface DecodedText {
  readonly text: string;
  readonly encoding: TextEncoding;
  readonly encodingGuessed: boolean;
}

/** Windows-1252 from 0x80 to 0x9f; the five places without a character show as U+FFFD. */
const windows1252 = '€�‚ƒ„…†‡ˆ‰Š‹Œ�Ž��‘’“”•–—˜™š›œ�žŸ';

/**
 * Latin-1 differs from Windows-1252 just in this range, so the other characters stay. 0x93 is
 * place 19 of the table, an opening quotation mark.
 */
const decodeWindows1252 = (bytes: Buffer): string =>
  bytes.toString('latin1').replace(/[\x80-\x9f]/g, (character) => windows1252[character.charCodeAt(0) - 0x80] ?? '�');

/**
 * The callers have cut the mark off already; a further one is kept as part of the text. Invalid
 * bytes become U+FFFD instead of an error.
 */
const decode = (bytes: Uint8Array, encoding: string): string =>
  new TextDecoder(encoding, { ignoreBOM: true }).decode(bytes);

const sampleLength = 65_536;
/** Tab, line feed, form feed, carriage return, escape. */
const textControls: ReadonlySet<number> = new Set([9, 10, 12, 13, 27]);

/**
 * NUL is searched in the whole file, other control characters in its first 65,536 bytes. One in
 * 100 passes, two do not, and an empty file passes.
 */
function assertTextual(bytes: Buffer): void {
  if (bytes.includes(0)) throw new PreviewProblem('malformed', 'The file holds NUL bytes: it is no text file.');
  const sample = bytes.subarray(0, sampleLength);
  let controls = 0;
  for (const byte of sample) if (byte < 32 && !textControls.has(byte)) controls += 1;
  if (controls > sample.length / 100) {
    throw new PreviewProblem('malformed', 'The file holds control characters: it is no text file.');
  }
}

function decodeUtf16(bytes: Buffer, encoding: 'utf-16le' | 'utf-16be'): DecodedText {
  // Leaves out the mark and an odd last byte: of 7 bytes, 2 to 5 are decoded.
  const text = decode(bytes.subarray(2, bytes.length - (bytes.length % 2)), encoding);
  // Looked for in the text, since zero bytes are normal in UTF-16.
  if (text.includes('\0')) throw new PreviewProblem('malformed', 'The UTF-16 text holds NUL characters.');
  return { text, encoding, encodingGuessed: false };
}

/** The text of a file in the encoding that it declares, proves, or most likely has. */
export function decodeText(file: Uint8Array): DecodedText {
  const bytes = bufferOf(file);
  const mark = bytes.toString('latin1', 0, 3);
  if (mark === '\xef\xbb\xbf') {
    const rest = bytes.subarray(3);
    assertTextual(rest);
    // A wrong byte does not overrule the mark, but makes the encoding a guess.
    return { text: decode(rest, 'utf-8'), encoding: 'utf-8', encodingGuessed: !isUtf8(rest) };
  }
  // Has to come before assertTextual, which would refuse UTF-16 for its zero bytes.
  if (mark.startsWith('\xff\xfe')) return decodeUtf16(bytes, 'utf-16le');
  if (mark.startsWith('\xfe\xff')) return decodeUtf16(bytes, 'utf-16be');
  assertTextual(bytes);
  return isUtf8(bytes)
    ? { text: decode(bytes, 'utf-8'), encoding: 'utf-8', encodingGuessed: false }
    : { text: decodeWindows1252(bytes), encoding: 'windows-1252', encodingGuessed: true };
}
