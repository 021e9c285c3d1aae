import type { Cookie } from 'electron';
import type { VersionPolicyDecision } from '../../../bridge';
import type { IliasClient } from '../../ecampus/client';
import { withPriority } from '../../ecampus/lanes';
import { AppError, errorCode, errorDetail } from '../../errors';
import type { Log } from '../../log';
import type { SessionLease, SessionManager } from '../../session';

export interface SignInOptions {
  readonly sessions: SessionManager;
  readonly versionPolicy: () => Promise<VersionPolicyDecision>;
  /** What earlier sign-outs and deletions still have to remove would hit the new sign-in. */
  readonly lastSignIn: { ready(): Promise<boolean>; start(): Promise<unknown> };
  readonly deletion: { finish(ms: number): Promise<void>; keepSince(time: number): void };
  /** Shows the platform's own sign-in page until the person has signed in. */
  readonly waitForPerson: (parent: Electron.BrowserWindow | undefined) => Promise<void>;
  readonly cookies: () => Promise<readonly Cookie[]>;
  readonly connect: (cookies: readonly Cookie[], signal: AbortSignal) => Promise<IliasClient>;
  /** Asks the platform who is signed in. */
  readonly readAccount: (client: IliasClient) => Promise<string>;
  readonly unsavedWork: () => boolean;
  readonly log: Log;
}

const deletedWithinMs = 60_000;

/** Signs the person in on the platform's own page and takes that sign-in over; the app never sees a password. */
export async function signIn(parent: Electron.BrowserWindow | undefined, options: SignInOptions): Promise<void> {
  const { connect, cookies, deletion, lastSignIn, sessions, versionPolicy, waitForPerson } = options;
  if ((await versionPolicy()).status !== 'allowed') {
    throw new AppError('update-required', 'This build is below the minimum version and may not sign in to zUdirav.');
  }
  if (!(await lastSignIn.ready())) {
    throw new Error('The zUdirav sign-in of the last sign-out could not be removed from this computer.');
  }
  await deletion.finish(deletedWithinMs);
  const lease = sessions.lease();
  await waitForPerson(parent);
  const signedInAt = Date.now();
  try {
    const signedIn = await cookies();
    await sessions.signIn(async (signal) => {
      const client = await connect(signedIn, signal);
      const account = await identifySignIn(client, lease, options);
      assertWorkspaceHandover(lease, account, options.unsavedWork());
      return client;
    }, lease);
    deletion.keepSince(signedInAt);
  } catch (failure) {
    // After another change of the sign-in, what the browser session holds may belong to that one.
    if (lease.isCurrent()) await lastSignIn.start();
    throw failure;
  }
}

/** The platform did not get to answer. */
const isTrouble = (failure: unknown): failure is AppError =>
  ['offline', 'ecampus-unavailable'].includes(errorCode(failure));

/** One bad answer must not cost the person the work on screen; more of them are the platform's state. */
const mostAsked = 3;

/** Who signed in, where it matters: after an expiry the screen still shows an account's work. */
async function identifySignIn(
  client: IliasClient,
  lease: SessionLease,
  options: Pick<SignInOptions, 'log' | 'readAccount' | 'unsavedWork'>,
  asked = 1,
): Promise<string | undefined> {
  if (lease.status === 'signed-out') return undefined;
  try {
    return await withPriority('interactive', () => options.readAccount(client));
  } catch (failure) {
    if (errorCode(failure) === 'session-expired') {
      throw new AppError('session-expired', 'zUdirav did not take the sign-in.', { cause: failure });
    }
    if (asked < mostAsked) return identifySignIn(client, lease, options, asked + 1);
    if (isTrouble(failure)) throw failure;
    // The mailbox opened before, so it is in trouble, too; that keeps out only whoever has something to lose.
    const cause = failure instanceof Error ? failure.cause : undefined;
    if (options.unsavedWork() && lease.account() !== undefined && isTrouble(cause)) throw cause;
    options.log(`The account of the sign-in is not known (${errorDetail(failure)}).`);
    return undefined;
  }
}

function assertWorkspaceHandover(lease: SessionLease, account: string | undefined, unsavedWork: boolean): void {
  if (lease.status === 'signed-out' || !unsavedWork) return;
  if (account !== undefined && account === lease.account()) return;
  throw new AppError(
    'account-mismatch',
    'Another zUdirav account, or one that is not known, signed in while unsaved work of the account before is on screen.',
  );
}
