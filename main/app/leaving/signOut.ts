import { session, type BrowserWindow } from 'electron';
import { logAs } from '../../log';
import type { SessionManager } from '../../session';
import type { PersonalFiles } from '../../storage/personalFiles';
import { fileMarker } from '../marker';
import { partitions } from '../pages/partitions';
import { SignInWipe } from '../signIn/signInWipe';
import type { OutlookWebAccess } from '../sites/outlookWebAccess';
import { runSteps } from '../steps';
import { deletionSteps, type DeletionServices } from './deletionSteps';
import { LocalDataDeletion } from './localDataDeletion';

interface Options {
  readonly sessions: Pick<SessionManager, 'signOut'>;
  readonly files: PersonalFiles;
  readonly allOtherWindows: () => readonly BrowserWindow[];
  readonly outlookWeb: () => Pick<OutlookWebAccess, 'clear' | 'signOut'>;
  /** Ends when no closed page of a site runs any more. */
  readonly sitesGone: () => Promise<unknown>;
  /** What a service does in place of removing its file. */
  readonly deletes: DeletionServices;
}

/** Signing out, with what that wipes, and deleting the local data. The next start ends what a crash interrupted. */
export function makeSignOut({ sessions, files, allOtherWindows, outlookWeb, sitesGone, deletes }: Options) {
  const ecampus = new SignInWipe({
    session: () => session.fromPartition(partitions.ecampus),
    pagesGone: sitesGone,
    marker: fileMarker(files.path('sign-out-pending')),
    label: 'zUdirav',
    log: logAs('[SignOut]'),
  });
  const outlookWebWipe = new SignInWipe({
    session: () => session.fromPartition(partitions.outlookWeb),
    pagesGone: sitesGone,
    marker: fileMarker(files.path('outlook-web-wipe-pending')),
    label: 'Outlook Web',
    log: logAs('[OutlookWeb]'),
  });

  /** Answers what could not be wiped. Both wipes begin at once: a crash from here on is made good at the next start. */
  async function signOut(): Promise<readonly string[]> {
    sessions.signOut();
    for (const window of allOtherWindows()) window.destroy();
    const [ofEcampus, ofOutlook] = await Promise.all([ecampus.start(), outlookWeb().signOut()]);
    return [
      ...ofEcampus.failures.map((failure) => `zUdirav sign-in: ${failure}`),
      ...ofOutlook.map((failure) => `Outlook Web sign-in: ${failure}`),
    ];
  }

  const deletion = new LocalDataDeletion({
    marker: fileMarker(files.path('delete-pending')),
    signOut,
    deleteData: (writtenBefore) =>
      runSteps(
        deletionSteps({
          writtenBefore,
          files,
          browser: () => session.defaultSession,
          signOutOfOutlookWeb: () => outlookWeb().clear(),
          services: deletes,
        }),
      ),
    log: logAs('[LocalData]'),
  });

  return {
    signOut,
    deletion,
    /** The next sign-in waits for the wipe of the last. */
    lastSignIn: ecampus,
    outlookWebWipe,
    /** Waits until what is under way has ended, but no longer than this. */
    settle: (ms: number): Promise<unknown> =>
      Promise.all([ecampus.settle(ms), outlookWebWipe.settle(ms), deletion.settle(ms)]),
    resume(): void {
      ecampus.resume();
      outlookWebWipe.resume();
      deletion.resume();
    },
  };
}
