/*
 * Opens a ZIP held in memory and hands out its entries by name, refusing whatever does not add up.
 * Opening starts from the end record, walks the central directory, compares each entry with its
 * local header and checks that no two share bytes, all without inflating. Reading then inflates
 * one entry, checks its length and checksum and keeps the result for the next reader. Positions
 * come from the file itself, so each is checked against its bounds before fields are read there.
 */
import { crc32, inflateRawSync } from 'node:zlib';
import { bufferOf } from '../bytes';
import { PreviewProblem } from '../problem';

export interface ZipLimits {
  readonly entries: number;
  readonly entryBytes: number;
  /** For what all entries declare together, and for what is inflated in total. */
  readonly totalBytes: number;
}

/** An opened package. Nothing in it is inflated before it is read. */
export interface ZipPackage {
  readonly names: readonly string[];
  readonly inflatedBytes: number;
  has(name: string): boolean;
  read(name: string): Buffer;
}

interface Entry {
  readonly name: string;
  readonly method: number;
  readonly crc: number;
  readonly compressedSize: number;
  readonly size: number;
  readonly headerStart: number;
  readonly dataStart: number;
}

/**
 * Numbers are little-endian in a ZIP, so 0x04034b50 stands in the file as 50 4b 03 04, which
 * begins with 'PK'.
 */
const endSignature = 0x06054b50;
const directorySignature = 0x02014b50;
const localSignature = 0x04034b50;
/**
 * A field with all bits set sends the reader to a ZIP64 record. The 16-bit value is also the
 * greatest length of the end record's comment.
 */
const all16 = 0xffff;
const all32 = 0xffffffff;
const stored = 0;
const deflated = 8;

const malformed = (message: string): PreviewProblem => new PreviewProblem('malformed', message);
const tooLarge = (message: string): PreviewProblem => new PreviewProblem('too-large', message);

/** Names are compared without a leading slash and without regard to case. */
export const entryKey = (name: string): string => name.replace(/^\//, '').toLowerCase();

function findEndRecord(bytes: Buffer): number {
  // The end record takes 22 bytes and a comment of up to 65535 after them, so the search runs
  // backwards over just that stretch.
  const latest = bytes.length - 22;
  for (let at = latest; at >= Math.max(0, latest - all16); at -= 1) {
    if (bytes.readUInt32LE(at) !== endSignature) continue;
    // The comment must reach exactly to the end of the file: in 100 bytes without a comment, 78 +
    // 22 + 0 = 100. A mismatch refuses the file instead of searching on, so there is no choice
    // between two end records.
    if (at + 22 + bytes.readUInt16LE(at + 20) !== bytes.length)
      throw malformed('Something follows the ZIP end record.');
    return at;
  }
  throw malformed('No ZIP end record.');
}

interface Directory {
  readonly start: number;
  readonly end: number;
  readonly count: number;
}

function readEndRecord(bytes: Buffer, limits: ZipLimits): Directory {
  const end = findEndRecord(bytes);
  const onThisDisk = bytes.readUInt16LE(end + 8);
  const count = bytes.readUInt16LE(end + 10);
  const size = bytes.readUInt32LE(end + 12);
  const start = bytes.readUInt32LE(end + 16);
  if (count === all16 || size === all32 || start === all32) throw malformed('ZIP64 packages are not opened.');
  if (bytes.readUInt32LE(end + 4) !== 0 || onThisDisk !== count) throw malformed('A package on several disks.');
  if (count === 0) throw malformed('An empty package.');
  if (count > limits.entries) throw tooLarge(`The package holds ${count} entries.`);
  // The directory must touch the end record: one of 200 bytes at 1000 needs the record at 1200.
  // Bytes put in front of the archive or in between break that sum.
  if (start + size !== end) throw malformed('The central directory is not where the end record says.');
  return { start, end, count };
}

function assertUsableName(name: string): void {
  if (name === '' || /[\0\\]/.test(name)) throw malformed('An entry has an unusable name.');
  // `entryKey` drops a leading slash, so '/a' and 'a' would otherwise mean the same entry.
  if (/^(?:\/|[a-z]:)/i.test(name)) throw malformed('An entry name is absolute.');
  if (name.split('/').includes('..')) throw malformed('An entry name goes up.');
}

/** Where an entry's data begins, by its local header, which must agree with the directory. */
function dataStartOf(bytes: Buffer, headerStart: number, rawName: Buffer, directory: Directory): number {
  // The fixed part of a local header is 30 bytes and has to end before the directory; tested
  // first, so the reads below stay inside the buffer.
  if (headerStart + 30 > directory.start || bytes.readUInt32LE(headerStart) !== localSignature) {
    throw malformed('An entry has no local header where the directory says.');
  }
  const nameEnd = headerStart + 30 + bytes.readUInt16LE(headerStart + 26);
  // Raw bytes are compared, so the text encoding plays no part. A length that runs past the buffer
  // gives a shorter slice, which is unequal and refused.
  if (!bytes.subarray(headerStart + 30, nameEnd).equals(rawName)) {
    throw malformed('An entry is named otherwise in its local header.');
  }
  // The extra field may have another length here than in the directory, so the start of the data
  // has to come from the local header.
  return nameEnd + bytes.readUInt16LE(headerStart + 28);
}

/** Reads the directory's entry at a position; answers it with the next one's position. */
function readEntry(bytes: Buffer, at: number, directory: Directory, limits: ZipLimits): readonly [Entry, number] {
  if (at + 46 > directory.end || bytes.readUInt32LE(at) !== directorySignature) {
    throw malformed('The central directory is cut short.');
  }
  const nameEnd = at + 46 + bytes.readUInt16LE(at + 28);
  // The fixed 46 bytes are followed by name, extra field and comment. An entry at 1000 with a name
  // of 11 bytes and neither of the others puts the next at 1057.
  const next = nameEnd + bytes.readUInt16LE(at + 30) + bytes.readUInt16LE(at + 32);
  if (next > directory.end) throw malformed('The central directory is cut short.');

  const flags = bytes.readUInt16LE(at + 8);
  const method = bytes.readUInt16LE(at + 10);
  const compressedSize = bytes.readUInt32LE(at + 20);
  const size = bytes.readUInt32LE(at + 24);
  const headerStart = bytes.readUInt32LE(at + 42);
  // Bit 0 marks encryption and bit 6 its strong form; either one is enough to refuse.
  if (flags & 0x0041) throw malformed('Encrypted entries are not opened.');
  if (method !== stored && method !== deflated) throw malformed(`Compression method ${method} is not opened.`);
  if ([compressedSize, size, headerStart].includes(all32)) throw malformed('ZIP64 entries are not opened.');

  const rawName = bytes.subarray(at + 46, nameEnd);
  // Bit 11 says that the name is UTF-8. Otherwise latin1 gives one character for each byte, so
  // decoding cannot fail.
  const name = rawName.toString(flags & 0x0800 ? 'utf8' : 'latin1');
  assertUsableName(name);
  if (size > limits.entryBytes) throw tooLarge(`An entry declares ${size} bytes.`);

  const dataStart = dataStartOf(bytes, headerStart, rawName, directory);
  if (dataStart + compressedSize > directory.start) throw malformed('An entry runs into the central directory.');
  // Stored data is handed out as it lies, so its two sizes have to be the same number.
  if (method === stored && compressedSize !== size) throw malformed('A stored entry declares two sizes.');
  return [{ name, method, crc: bytes.readUInt32LE(at + 16), compressedSize, size, headerStart, dataStart }, next];
}

function readDirectory(bytes: Buffer, limits: ZipLimits): ReadonlyMap<string, Entry> {
  const directory = readEndRecord(bytes, limits);
  const entries = new Map<string, Entry>();
  let at = directory.start;
  let declared = 0;
  for (let index = 0; index < directory.count; index += 1) {
    const [entry, next] = readEntry(bytes, at, directory, limits);
    const key = entryKey(entry.name);
    // Keys ignore case, so 'word/A.xml' and 'word/a.xml' collide. Refusing leaves no question of
    // which one a reader gets.
    if (entries.has(key)) throw malformed('An entry name appears twice.');
    declared += entry.size;
    if (declared > limits.totalBytes) throw tooLarge('The entries declare more bytes than a preview takes.');
    entries.set(key, entry);
    at = next;
  }
  // Count and size must agree: a directory with bytes left after its last counted entry is
  // refused.
  if (at !== directory.end) throw malformed('The central directory holds more than its entries.');
  assertApart([...entries.values()]);
  return entries;
}

/** Entries that share bytes can declare little and hold a lot. */
function assertApart(entries: readonly Entry[]): void {
  let end = 0;
  // Once sorted by header, comparing neighbours is enough. If one entry's data ends at 100, a
  // header at 90 overlaps and one at 100 does not. Gaps are allowed, as a data descriptor may
  // follow an entry's data.
  for (const entry of entries.toSorted((one, other) => one.headerStart - other.headerStart)) {
    if (entry.headerStart < end) throw malformed('Entries overlap.');
    end = entry.dataStart + entry.compressedSize;
  }
}

function inflate(data: Buffer, { method, size }: Entry, shownName: string): Buffer {
  // A view of the package's own bytes, not a copy.
  if (method === stored) return data;
  try {
    // Inflating stops at the declared size, however much the data would give. The option must be
    // at least 1, so an entry declared empty could still yield one byte, which the length check in
    // `read` catches.
    return inflateRawSync(data, { maxOutputLength: Math.max(1, size) });
  } catch {
    throw malformed(`Entry ${shownName} does not inflate to its declared size.`);
  }
}

class OpenedPackage implements ZipPackage {
  inflatedBytes = 0;
  /**
   * Keyed by entry and not by the name asked for, so other spellings of a name share one buffer
   * and count once.
   */
  readonly #read = new Map<Entry, Buffer>();

  constructor(
    private readonly bytes: Buffer,
    private readonly entries: ReadonlyMap<string, Entry>,
    private readonly limits: ZipLimits,
  ) {}

  get names(): readonly string[] {
    return [...this.entries.values()].map(({ name }) => name);
  }

  has(name: string): boolean {
    return this.entries.has(entryKey(name));
  }

  read(name: string): Buffer {
    const shownName = JSON.stringify(name);
    const entry = this.entries.get(entryKey(name));
    if (!entry) throw malformed(`The package has no entry ${shownName}.`);
    const known = this.#read.get(entry);
    if (known) return known;

    // Uses the declared size, so the refusal comes before the work; inflating cannot go past that
    // size by more than the one byte of an empty entry.
    if (this.inflatedBytes + entry.size > this.limits.totalBytes) {
      throw tooLarge('Reading the package would take more bytes than a preview takes.');
    }
    const data = inflate(
      this.bytes.subarray(entry.dataStart, entry.dataStart + entry.compressedSize),
      entry,
      shownName,
    );
    if (data.length !== entry.size) throw malformed(`Entry ${shownName} is not its declared size.`);
    if (crc32(data) !== entry.crc) throw malformed(`Entry ${shownName} fails its checksum.`);
    // Counted and kept only after length and checksum hold; an entry that fails is inflated again
    // when asked for again.
    this.inflatedBytes += entry.size;
    this.#read.set(entry, data);
    return data;
  }
}

/** Opens a ZIP package, or refuses it: a package from outside may lie about everything. */
export function openZipPackage(file: Uint8Array, limits: ZipLimits): ZipPackage {
  const bytes = bufferOf(file);
  // The length goes first, so the read cannot leave the buffer. The file has to begin with an
  // entry, which rules out empty archives and those with a program in front.
  if (bytes.length < 22 || bytes.readUInt32LE(0) !== localSignature) throw malformed('Not a ZIP package.');
  return new OpenedPackage(bytes, readDirectory(bytes, limits), limits);
}
