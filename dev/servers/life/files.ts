/*
 * Builds small sample files in memory as `StoredFile` values, each pairing a name and media type
 * with bytes. The formats with a structure of their own go through the shared builders, while
 * plain text is encoded directly.
 */
import { pdfOf } from '../../files/pdf';
import { pngOf } from '../../files/png';
import { paragraph, text as words, wordOf } from '../../files/word';
import { zipOf } from '../../files/zip';
import type { StoredFile } from './repository';

/** A PDF, from each page's heading and lines. */
export const pdf = (name: string, pages: readonly (readonly string[])[]): StoredFile => ({
  name,
  mediaType: 'application/pdf',
  data: pdfOf({ pages }),
});

/** A Word document: a heading and paragraphs. */
export const word = (name: string, [heading = '', ...paragraphs]: readonly string[]): StoredFile => ({
  name,
  mediaType: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  data: wordOf([paragraph(words(heading), 'heading1'), ...paragraphs.map((text) => paragraph(words(text)))].join('')),
});

/** A picture: coloured boxes on white, as a plan of a network looks from afar. */
export function png(name: string, boxes: readonly (readonly [x: number, y: number, colour: number])[]): StoredFile {
  const size = 60;
  const colourAt = (x: number, y: number): number => {
    // A box covers its left and top edge but not the opposite ones: from x 100 it reaches to 159.
    // Where boxes overlap, the first in the list wins.
    const box = boxes.find(([left, top]) => x >= left && x < left + size && y >= top && y < top + size);
    // `??` keeps a black box, whose colour is 0, from turning white.
    return box?.[2] ?? 0xffffff;
  };
  return { name, mediaType: 'image/png', data: pngOf(480, 300, colourAt) };
}

export const text = (name: string, content: string): StoredFile => ({
  name,
  mediaType: 'text/plain',
  data: Buffer.from(content),
});

/**
 * Paths are object keys, so none can occur twice.
 */
export const archive = (name: string, entries: Readonly<Record<string, string>>): StoredFile => ({
  name,
  mediaType: 'application/zip',
  data: zipOf(Object.entries(entries).map(([path, data]) => ({ name: path, data }))),
});
