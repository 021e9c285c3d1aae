/*
 * Finds the type and size of a picture from its first bytes, without decoding it. sniffImage takes
 * the first type whose signature fits and asks that type's reader for the size; a reader gives
 * undefined where the header is cut short or makes no sense. Buffer reads throw beyond the end, so
 * each reader checks the length before it reads.
 */
import { hasRasterSignature, type RasterType } from '../../bridge/images';
import { bufferOf } from './bytes';

export interface ImageFacts {
  readonly contentType: RasterType;
  readonly width: number;
  readonly height: number;
}

type Size = readonly [width: number, height: number];

/**
 * One character per byte, so that marks such as `\x9d\x01\x2a` can be compared as strings.
 */
const textAt = (bytes: Buffer, start: number, end: number): string => bytes.toString('latin1', start, end);

/**
 * Width and height are the first fields of the IHDR chunk, big-endian at 16 and 20, hence the 24
 * bytes.
 */
const pngSize = (bytes: Buffer): Size | undefined =>
  bytes.length >= 24 && textAt(bytes, 12, 16) === 'IHDR' ? [bytes.readUInt32BE(16), bytes.readUInt32BE(20)] : undefined;

/**
 * Little-endian, unlike PNG and JPEG.
 */
const gifSize = (bytes: Buffer): Size | undefined =>
  bytes.length >= 10 ? [bytes.readUInt16LE(6), bytes.readUInt16LE(8)] : undefined;

/** Markers that stand alone, without a length and data. */
const isBare = (marker: number): boolean => marker === 0x01 || (marker >= 0xd0 && marker <= 0xd7);
/**
 * Behind these comes scan data or nothing, so a frame can no longer be found by stepping from
 * segment to segment.
 */
const endsHeader = (marker: number): boolean => marker === 0xda || marker === 0xd9;
/** Start of frame; 0xc4, 0xc8 and 0xcc lie in the range and mean something else. */
const isFrame = (marker: number): boolean =>
  marker >= 0xc0 && marker <= 0xcf && marker !== 0xc4 && marker !== 0xc8 && marker !== 0xcc;

/**
 * Steps from marker to marker until a frame gives the size. Each round moves on by at least one
 * byte, so the loop ends on any input.
 */
function jpegSize(bytes: Buffer): Size | undefined {
  let at = 2;
  // Four bytes are a marker and the length behind it.
  while (at + 4 <= bytes.length) {
    const marker = bytes.readUInt8(at + 1);
    if (bytes.readUInt8(at) !== 0xff || endsHeader(marker)) return undefined;
    if (marker === 0xff) {
      // A fill byte: the second 0xff may itself begin the marker, so just one byte is skipped.
      at += 1;
    } else if (isBare(marker)) {
      at += 2;
    } else {
      const length = bytes.readUInt16BE(at + 2);
      // The length includes its own two bytes.
      if (length < 2) return undefined;
      if (isFrame(marker)) {
        // A frame holds the height before the width, so the two are swapped here.
        return at + 9 <= bytes.length ? [bytes.readUInt16BE(at + 7), bytes.readUInt16BE(at + 5)] : undefined;
      }
      // From 2, a segment of length 4 leads to 8: two bytes of marker, then the length.
      at += 2 + length;
    }
  }
  return undefined;
}

function webpSize(bytes: Buffer): Size | undefined {
  // Covers the furthest read below, which ends with byte 29.
  if (bytes.length < 30) return undefined;
  switch (textAt(bytes, 12, 16)) {
    case 'VP8 ':
      // The upper two bits of each number are no part of the size: 0xc005 gives 5.
      return textAt(bytes, 23, 26) === '\x9d\x01\x2a'
        ? [bytes.readUInt16LE(26) & 0x3fff, bytes.readUInt16LE(28) & 0x3fff]
        : undefined;
    case 'VP8L': {
      // Two 14-bit numbers, each one less than the size.
      const bits = bytes.readUInt32LE(21);
      // For bits 0x18004 the lower 14 hold 4 and the next 14 hold 6, so the picture is 5 by 7.
      return bytes.readUInt8(20) === 0x2f ? [1 + (bits & 0x3fff), 1 + ((bits >>> 14) & 0x3fff)] : undefined;
    }
    case 'VP8X':
      // Three bytes each, again one less than the size.
      return [1 + bytes.readUIntLE(24, 3), 1 + bytes.readUIntLE(27, 3)];
    default:
      return undefined;
  }
}

const sizeReaders: Readonly<Record<RasterType, (bytes: Buffer) => Size | undefined>> = {
  'image/png': pngSize,
  'image/jpeg': jpegSize,
  'image/gif': gifSize,
  'image/webp': webpSize,
};

/** What the first bytes say about an image, whatever its name claims. */
export function sniffImage(bytes: Uint8Array): ImageFacts | undefined {
  const buffer = bufferOf(bytes);
  for (const contentType of Object.keys(sizeReaders) as RasterType[]) {
    if (!hasRasterSignature(buffer, contentType)) continue;
    // A header without a size counts as 0 by 0, and is refused together with pictures that declare
    // a side of 0.
    const [width, height] = sizeReaders[contentType](buffer) ?? [0, 0];
    return width > 0 && height > 0 ? { contentType, width, height } : undefined;
  }
  return undefined;
}

/** Whether the window may decode it: a small file can hold an enormous picture. */
export const imageWithinLimits = ({ width, height }: ImageFacts): boolean =>
  width <= 16384 && height <= 16384 && width * height <= 36_000_000;

export const imageDataUrl = (contentType: string, bytes: Uint8Array): string =>
  `data:${contentType};base64,${bufferOf(bytes).toString('base64')}`;
