/*
 * Keeps the last policy in a JSON file; one that is missing, unreadable or malformed reads as
 * `undefined`, while a failed write rejects and is the caller's to handle.
 */
import { mkdir, readFile, writeFile } from 'node:fs/promises';
import path from 'node:path';
import type { Log } from '../../log';
import { isMissing } from '../../storage/persist';
import { errorCategory, parseCachedPolicy, type PolicyStore } from './versionPolicy';

/** The last version policy as a plain file: it holds nothing personal and outlives a deletion of the local data. */
export const fileVersionPolicyStore = (file: string, log: Log): PolicyStore => ({
  async read() {
    let text: string;
    try {
      text = await readFile(file, 'utf8');
    } catch (failure) {
      // A missing file is normal before the first policy is stored, so it goes unlogged.
      if (!isMissing(failure)) log(`The cached policy could not be read (${errorCategory(failure)}).`);
      return undefined;
    }
    let value: unknown;
    try {
      value = JSON.parse(text);
    } catch {
      log('The cached policy is not valid JSON; it counts as none.');
      return undefined;
    }
    const policy = parseCachedPolicy(value);
    if (!policy) log('The cached policy is not a valid entry; it counts as none.');
    return policy;
  },
  async write(policy) {
    await mkdir(path.dirname(file), { recursive: true });
    // `parseCachedPolicy` refuses an entry without `schema: 1`, which `CachedPolicy` itself does
    // not carry.
    await writeFile(file, JSON.stringify({ schema: 1, ...policy }));
  },
});
