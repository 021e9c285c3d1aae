import { setTimeout as wait } from 'node:timers/promises';
import { BrowserWindow, session, type WebContents } from 'electron';
import { addresses, requestPace } from '../../addresses';
import { getAccountId } from '../../ecampus/account/accountId';
import { todayInBerlin } from '../../ecampus/berlin';
import { IliasClient } from '../../ecampus/client';
import { logAs } from '../../log';
import { SystemNetwork } from '../../network/systemNetwork';
import type { SessionManager } from '../../session';
import { ecampusClientId, ecampusPages } from '../pages/ecampusPages';
import { browserUserAgent, partitions } from '../pages/partitions';
import { signIn, type SignInOptions } from './signIn';
import { stillSignedIn, waitForEcampusSignIn } from './signInWindow';

type SignInServices = Pick<SignInOptions, 'versionPolicy' | 'lastSignIn' | 'deletion' | 'unsavedWork'>;

const breathMs = 20;

/** The platform as this app reaches it: its pages, its clients, and the way to sign in. */
export function makePlatform(sessions: SessionManager) {
  const pages = ecampusPages(addresses.ecampus);
  const userAgent = browserUserAgent(process.versions.chrome);
  const network = new SystemNetwork({
    resolveProxy: (url) => session.fromPartition(partitions.ecampus).resolveProxy(url),
    log: logAs('[Network]'),
  });

  function createClient(signal: AbortSignal): IliasClient {
    const client: IliasClient = new IliasClient({
      baseUrl: addresses.ecampus,
      clientId: ecampusClientId,
      userAgent,
      network,
      rateLimitMs: requestPace.intervalMs,
      activeRateLimitMs: requestPace.activeIntervalMs,
      onSessionExpired: () => void sessions.expire(client),
      log: logAs('[IliasClient]'),
      signal,
    });
    return client;
  }

  return {
    pages,
    userAgent,

    signIn: (asking: WebContents, services: SignInServices): Promise<void> =>
      signIn(BrowserWindow.fromWebContents(asking) ?? undefined, {
        ...services,
        sessions,
        waitForPerson: async (parent) => {
          // After an expiry the answer is known.
          if (sessions.state.status === 'signed-out' && (await stillSignedIn(pages))) return;
          await waitForEcampusSignIn(parent, pages);
        },
        cookies: () => session.fromPartition(partitions.ecampus).cookies.get({ url: pages.origin }),
        connect: async (cookies, signal) => {
          const client = createClient(signal);
          await client.setSessionFromCookies(cookies);
          return client;
        },
        readAccount: getAccountId,
        log: logAs('[Session]'),
      }),

    /**
     * What the first request needs and takes long to load: read while the person looks at the window. Not in one piece,
     * since the same thread hands on clicks and keys.
     */
    async prepare(): Promise<void> {
      const pieces: readonly (() => unknown)[] = [
        () => {
          network.trustCertificates();
        },
        // Node loads its own web client with the first name of it that is read.
        () => globalThis.FormData,
        () => import('tough-cookie'),
        () => import('../../ecampus/transport'),
        () => import('../../ecampus/page'),
        // The first clock of a process takes as long as a library.
        () => todayInBerlin(),
      ];
      for (const prepare of pieces) {
        await prepare();
        await wait(breathMs, undefined, { ref: false });
      }
    },
  };
}
