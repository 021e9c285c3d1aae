import path from 'node:path';
import type { SessionLease } from '../../session';
import { markFromInternet } from '../../storage/markFromInternet';
import { replaceFile } from '../../storage/replaceFile';
import type { RunningDownloads } from './runningDownloads';

export interface FileToSave {
  readonly name: string;
  readonly data: Uint8Array;
  /** The address that it came from. */
  readonly source: string;
}

interface Options {
  readonly lease: Pick<SessionLease, 'assertCurrent' | 'signal'>;
  /** Where a person finds downloads. */
  readonly folder: string;
  /** Answers the chosen path, or nothing. */
  readonly ask: (suggested: string) => Promise<string | undefined>;
  readonly runningDownloads: RunningDownloads;
}

export interface SavedFile {
  readonly fileName: string;
  readonly filePath: string;
}

/**
 * Saves a file where the person wants it; nothing when they think better of it. What the dialog outlives, the sign-in or
 * the app, is not saved.
 */
export async function saveThroughDialog(
  { name, data, source }: FileToSave,
  { lease, folder, ask, runningDownloads }: Options,
): Promise<SavedFile | null> {
  lease.assertCurrent();
  const filePath = await ask(path.join(folder, name));
  lease.assertCurrent();
  if (filePath === undefined) return null;
  await runningDownloads.run(lease.signal, () => replaceFile(filePath, data));
  await markFromInternet(filePath, source);
  return { fileName: path.basename(filePath), filePath };
}
