import type { Session } from 'electron';
import type { PersonalFiles } from '../../storage/personalFiles';
import type { Step } from '../steps';

/** Every place where personal data lie, in the order in which they are deleted. */
const places = {
  'Outlook credentials, preferences and send protection': 'outlook',
  'exam details': 'exam-details.json',
  'exam listing': 'exam-listing.json',
  Kursablaufplan: 'schedule.json',
  'course setup and curriculum assignments': 'course-setup.json',
  'display names': 'profile.json',
  'account memory': 'account-memory.json',
  'trainer progress': 'trainer-progress.json',
  'learning time': 'learning-time.json',
  'learning content': 'learning-content',
  'Berichtsheft lines': 'report-lines',
} as const;

interface Options {
  readonly files: PersonalFiles;
  /** The window's own browser session. */
  readonly browser: () => Session;
  readonly signOutOfOutlookWeb: () => Promise<unknown>;
  /** Services that hold more than their file: what they do in place of removing it. */
  readonly services: { readonly [Name in keyof typeof places]?: () => Promise<unknown> };
}

export function deletionSteps({ browser, files, services, signOutOfOutlookWeb }: Options): readonly Step[] {
  const removals = Object.entries(places).map(([name, place]) => ({
    name,
    run: services[name as keyof typeof places] ?? (() => files.remove(place)),
  }));
  const written = Object.values(places).filter((place) => place.endsWith('.json'));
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
