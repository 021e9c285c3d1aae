import type { Session } from 'electron';
import type { PersonalFiles } from '../../storage/personalFiles';
import { personalPlaces } from '../../storage/personalPlaces';
import type { Step } from '../steps';

interface Options {
  readonly files: PersonalFiles;
  /** The window's own browser session. */
  readonly browser: () => Session;
  readonly signOutOfOutlookWeb: () => Promise<unknown>;
  /** Services that hold more than their file: what they do in place of removing it. */
  readonly services: { readonly [Name in keyof typeof personalPlaces]?: () => Promise<unknown> };
}

export function deletionSteps({ browser, files, services, signOutOfOutlookWeb }: Options): readonly Step[] {
  const removals = Object.entries(personalPlaces).map(([name, place]) => ({
    name,
    run: services[name as keyof typeof personalPlaces] ?? (() => files.remove(place)),
  }));
  const written = Object.values(personalPlaces).filter((place) => place.endsWith('.json'));
  return [
    { name: 'Outlook Web session', run: signOutOfOutlookWeb },
    ...removals,
    { name: 'temporary copies', run: () => files.removeTemporaryCopies(written) },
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
