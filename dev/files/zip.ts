/*
 * Writes a ZIP package byte by byte, which lets its headers state things that do not fit the data.
 * For each file zipOf collects a local header, name and data in one list and a directory entry in
 * another, then joins the first list, the directory and the end record. Both headers take the same
 * values, apart from the name.
 */
import { crc32, deflateRawSync } from 'node:zlib';

/** One file of a package; the optional fields tell lies about it. */
export interface ZipFile {
  readonly name: string;
  readonly data: string | Uint8Array;
  readonly stored?: boolean;
  /**
   * Stands in both headers in place of the real length; the packed data stays as it is.
   */
  readonly declaredSize?: number;
  readonly crc?: number;
  readonly flags?: number;
  /**
   * Changes the name in front of the data alone; the directory keeps the other one.
   */
  readonly localName?: string;
}

/**
 * Bytes that no field covers stay 0. A value too large for its bytes makes writeUIntLE throw, such
 * as 65536 in 2 bytes.
 */
const record = (size: number, fields: readonly (readonly [at: number, bytes: 2 | 4, value: number])[]): Buffer => {
  const bytes = Buffer.alloc(size);
  for (const [at, length, value] of fields) bytes.writeUIntLE(value, at, length);
  return bytes;
};

/** A ZIP package of these files, in their order. */
export function zipOf(files: readonly ZipFile[], comment = ''): Buffer {
  const parts: Buffer[] = [];
  const directory: Buffer[] = [];
  // Where the next local header begins. A stored file named "a" with 5 bytes takes 30 + 1 + 5 =
  // 36, so the second directory entry points to 36.
  let at = 0;
  for (const file of files) {
    const data = Buffer.from(file.data);
    const packed = file.stored ? data : deflateRawSync(data);
    const name = Buffer.from(file.name);
    const localName = Buffer.from(file.localName ?? file.name);
    const flags = file.flags ?? 0x0800;
    const method = file.stored ? 0 : 8;
    const crc = file.crc ?? crc32(data);
    const size = file.declaredSize ?? data.length;
    const local = record(30, [
      [0, 4, 0x04034b50],
      [4, 2, 20],
      [6, 2, flags],
      [8, 2, method],
      [14, 4, crc],
      [18, 4, packed.length],
      [22, 4, size],
      [26, 2, localName.length],
    ]);
    const central = record(46, [
      [0, 4, 0x02014b50],
      [6, 2, 20],
      [8, 2, flags],
      [10, 2, method],
      [16, 4, crc],
      [20, 4, packed.length],
      [24, 4, size],
      [28, 2, name.length],
      [42, 4, at],
    ]);
    parts.push(local, localName, packed);
    directory.push(central, name);
    at += local.length + localName.length + packed.length;
  }
  const directoryBytes = Buffer.concat(directory);
  const end = record(22, [
    [0, 4, 0x06054b50],
    [8, 2, files.length],
    [10, 2, files.length],
    [12, 4, directoryBytes.length],
    [16, 4, at],
    [20, 2, comment.length],
  ]);
  return Buffer.concat([...parts, directoryBytes, end, Buffer.from(comment)]);
}
