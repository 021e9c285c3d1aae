/*
 * Wraps PNG bytes, with an optional JPEG of the same picture, and reads the size from the header
 * without decoding. Zero bytes mean an empty image, which is also what the factories return for
 * input that isn't a PNG.
 */
import { existsSync, readFileSync } from 'node:fs';
import type { NativeImage as Official, Size } from 'electron';
import type { PartOf } from '../partOf';

/** A picture as it was given; it is never painted here. */
export class NativeImage implements PartOf<Official> {
  constructor(
    private readonly png: Buffer,
    private readonly jpeg?: Buffer,
  ) {}

  isEmpty(): boolean {
    return this.png.length === 0;
  }

  getSize(): Size {
    // A PNG begins with its size.
    return this.isEmpty()
      ? { width: 0, height: 0 }
      : { width: this.png.readUInt32BE(16), height: this.png.readUInt32BE(20) };
  }

  toPNG(): Buffer<ArrayBuffer> {
    // A copy, so a caller that writes into it cannot alter the image.
    return Buffer.from(this.png);
  }

  toJPEG(): Buffer<ArrayBuffer> {
    if (!this.jpeg) throw new Error('Only a picture of a page can be had as a JPEG here.');
    return Buffer.from(this.jpeg);
  }

  toDataURL(): string {
    return `data:image/png;base64,${this.png.toString('base64')}`;
  }
}

/**
 * More than 24 bytes guarantees that getSize can read width at 16 to 19 and height at 20 to 23.
 * The name is checked from byte 1 because a PNG's first byte is not a letter.
 */
const isPng = (bytes: Buffer): boolean => bytes.length > 24 && bytes.toString('latin1', 1, 4) === 'PNG';

export const nativeImage = {
  createEmpty: () => new NativeImage(Buffer.alloc(0)),
  createFromBuffer: (bytes: Buffer) => new NativeImage(isPng(bytes) ? bytes : Buffer.alloc(0)),
  // A missing file gives an empty image instead of an error.
  createFromPath: (file: string) =>
    nativeImage.createFromBuffer(existsSync(file) ? readFileSync(file) : Buffer.alloc(0)),
  // Drops everything through the first comma and decodes the rest as base64, whatever the header
  // says.
  createFromDataURL: (url: string) => nativeImage.createFromBuffer(Buffer.from(url.replace(/^[^,]*,/, ''), 'base64')),
};
