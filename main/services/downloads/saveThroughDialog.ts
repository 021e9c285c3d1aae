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

/** Saves a file where the person wants it. What the dialog outlives, the sign-in or the app, is not saved. */
export async function saveThroughDialog(
  { name, data, source }: FileToSave,
  { lease, folder, ask, runningDownloads }: Options,
): Promise<{ readonly saved: boolean }> {
  lease.assertCurrent();
  const file = await ask(path.join(folder, name));
  lease.assertCurrent();
  if (file === undefined) return { saved: false };
  await runningDownloads.run(lease.signal, () => replaceFile(file, data));
  await markFromInternet(file, source);
  return { saved: true };
}
