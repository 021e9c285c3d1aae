import type { Session } from 'electron';
import type { PersonalFiles } from '../../storage/personalFiles';
import { personalPlaces } from '../../storage/personalPlaces';
import type { Step } from '../steps';

export type DeletionServices = { readonly [Name in keyof typeof personalPlaces]?: () => Promise<unknown> };

interface Options {
  readonly files: PersonalFiles;
  /** The window's own browser session. */
  readonly browser: () => Session;
  readonly signOutOfOutlookWeb: () => Promise<unknown>;
  /** The time of a sign-in that came before the last deletion was done: what was written since stays. */
  readonly writtenBefore: () => number | undefined;
  /** Services that hold more than their file: what they do in place of removing it. */
  readonly services: DeletionServices;
}

export function deletionSteps(options: Options): readonly Step[] {
  const { browser, files, services, signOutOfOutlookWeb, writtenBefore } = options;
  const removals = Object.entries(personalPlaces).map(([name, place]) => ({
    name,
    run: () => {
      const time = writtenBefore();
      if (time !== undefined) return files.removeOlder(place, time);
      return services[name as keyof typeof personalPlaces]?.() ?? files.remove(place);
    },
  }));
  return [
    {
      name: 'Outlook Web session',
      // After a new sign-in it may be a new one; what is left of the old one has a marker of its own.
      run: () => (writtenBefore() === undefined ? signOutOfOutlookWeb() : Promise.resolve()),
    },
    ...removals,
    { name: 'temporary copies', run: () => files.removeCopies({ ofThisRun: writtenBefore() === undefined }) },
    {
      name: 'app storage',
      // The page's local storage stays: language and appearance are the computer's, not the person's.
      run: () =>
        browser().clearStorageData({
          storages: ['cookies', 'filesystem', 'indexdb', 'shadercache', 'serviceworkers', 'cachestorage'],
        }),
    },
    { name: 'app cache', run: () => browser().clearCache() },
    { name: 'app auth cache', run: () => browser().clearAuthCache() },
  ];
}
