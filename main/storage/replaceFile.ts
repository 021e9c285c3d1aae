import { randomBytes } from 'node:crypto';
import { mkdir, open, rename, rm } from 'node:fs/promises';
import path from 'node:path';
import { errorDetail } from '../errors';
import { isHeld, persist, type Pause } from './persist';

interface Options {
  /** Who may use the new file; everybody whom its folder allows, unless given. */
  readonly mode?: number;
  readonly pause?: Pause | undefined;
}

/** The new file is complete, but another program keeps the old one from being replaced. */
export class HeldFileError extends Error {
  override readonly name = 'HeldFileError';
}

/**
 * Puts the bytes in the file's place as a whole. Whatever happens on the way, a full disk or the end of the app, the
 * old file is still there, or the new one is complete.
 */
export async function replaceFile(file: string, bytes: Uint8Array, { mode, pause }: Options = {}): Promise<void> {
  const { dir, base } = path.parse(file);
  // The name says whose copy it is, and must not become too long where the file's own just is not.
  const copy = path.join(dir, `${base.slice(0, 200)}.${process.pid}-${randomBytes(4).toString('hex')}.tmp`);
  await mkdir(dir, { recursive: true });
  try {
    await writeWhole(copy, bytes, mode);
    await persist(() => rename(copy, file), isHeld, pause).catch((cause: unknown) => {
      throw new HeldFileError(`${base} could not be replaced: ${errorDetail(cause)}`, { cause });
    });
  } finally {
    // Whoever holds the copy keeps it a while longer; that must not hide how the writing went.
    await rm(copy, { force: true }).catch(() => undefined);
  }
}

/** On disk when it returns: a file that is renamed before its content is written may be empty after a power cut. */
export async function writeWhole(file: string, bytes: Uint8Array, mode?: number): Promise<void> {
  const handle = await open(file, 'w', mode);
  try {
    await handle.writeFile(bytes);
    await handle.sync();
  } finally {
    await handle.close();
  }
}
