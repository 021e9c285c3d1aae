import { fieldsOf, isTime } from '../values';
import type { Validators } from './contentClient';
import { isSha256 } from './feed/values';

/** Which version of a file is kept, and when the server was last asked for a newer one. */
export interface KeptVersion extends Validators {
  /** Of the file as it was served. */
  readonly sha256: string;
  readonly checkedAt: number | null;
}

const headerOf = (value: unknown): string | null =>
  typeof value === 'string' && /^[^\r\n]{1,200}$/.test(value) ? value : null;

export function readKeptVersion(value: unknown): KeptVersion | undefined {
  const { sha256, etag, lastModified, checkedAt } = fieldsOf(value) ?? {};
  if (!isSha256(sha256)) return undefined;
  return {
    sha256,
    etag: headerOf(etag),
    lastModified: headerOf(lastModified),
    checkedAt: isTime(checkedAt) ? checkedAt : null,
  };
}

/** Whether that was less than so long ago. A time in the future was read from a clock that was wrong. */
export function isRecent(time: number | null | undefined, ms: number, now: number): boolean {
  const age = now - (time ?? -Infinity);
  return age >= 0 && age < ms;
}
