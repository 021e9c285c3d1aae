import type { Session } from 'electron';
import type { PersonalFiles } from '../../storage/personalFiles';
import { personalPlaces } from '../../storage/personalPlaces';
import type { Step } from '../steps';

type PlaceName = keyof typeof personalPlaces;

/** What a service does in place of removing its files. */
interface ServiceDeletion {
  readonly all: () => Promise<unknown>;
  /** Once somebody has signed in again. Without it, only the files from before that time go. */
  readonly afterSignIn?: (time: number) => Promise<unknown>;
}

export type DeletionServices = { readonly [Name in PlaceName]?: ServiceDeletion };

interface Options {
  readonly files: Pick<PersonalFiles, 'remove' | 'removeOlder' | 'removeCopies'>;
  /** The window's own browser session. */
  readonly browser: () => Pick<Session, 'clearStorageData' | 'clearCache' | 'clearAuthCache'>;
  readonly signOutOfOutlookWeb: () => Promise<unknown>;
  /** The time of a sign-in that came before the last deletion was done: what was written since stays. */
  readonly writtenBefore: () => number | undefined;
  /** Those that hold more than their files. */
  readonly services: DeletionServices;
}

export function deletionSteps(options: Options): readonly Step[] {
  const { browser, files, services, signOutOfOutlookWeb, writtenBefore } = options;
  const removals = Object.entries(personalPlaces).map(([name, place]) => ({
    name,
    run: () => {
      const time = writtenBefore();
      const service = services[name as PlaceName];
      if (time === undefined) return service?.all() ?? files.remove(place);
      return service?.afterSignIn?.(time) ?? files.removeOlder(place, time);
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
