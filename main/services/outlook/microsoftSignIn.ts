import { createHash, randomBytes } from 'node:crypto';
import {
  AuthError,
  InteractionRequiredAuthError,
  PublicClientApplication,
  type AccountInfo,
  type ICachePlugin,
  type INetworkModule,
  type NetworkRequestOptions,
  type NetworkResponse,
} from '@azure/msal-node';
import type { SecureJsonFile } from '../../storage/secureJsonFile';
import { OutlookError, type OutlookFailure } from './failures';
import type { RefusedToken, Send } from './graphClient';
import { listenForCode } from './loopback';
import type { OutlookConfig } from './outlookConfig';

// This file brings a heavy library with it: it loads when somebody connects.

export interface SignInOptions {
  readonly config: OutlookConfig;
  /** The origin of Microsoft's sign-in. */
  readonly origin: string;
  /** Where the tokens are kept, encrypted. */
  readonly tokens: Pick<SecureJsonFile<string>, 'read' | 'write'>;
  readonly openBrowser: (url: string) => Promise<void>;
  readonly farewell: () => string;
  readonly send: Send;
  /** Ends with the connection. */
  readonly signal: AbortSignal;
}

export interface MicrosoftSignIn {
  /** Tells the account apart, also in later sign-ins. */
  readonly key: string;
  readonly token: (refused?: RefusedToken) => Promise<string>;
}

const scopes = ['openid', 'profile', 'offline_access', 'User.Read', 'Mail.ReadWrite', 'Mail.Send'];
const answersWithinMs = 30_000;

function networkOf({ send, signal }: SignInOptions): INetworkModule {
  const ask = async <Body>(
    url: string,
    method: string,
    { headers, body }: NetworkRequestOptions = {},
  ): Promise<NetworkResponse<Body>> => {
    const response = await send(url, {
      method,
      redirect: 'error',
      signal: AbortSignal.any([signal, AbortSignal.timeout(answersWithinMs)]),
      ...(headers ? { headers } : {}),
      ...(method === 'POST' ? { body: body ?? '' } : {}),
    });
    // The library would take what a server in trouble says for an answer about the account.
    if (response.status === 429 || response.status >= 500) throw new Error(`The sign-in answered ${response.status}.`);
    return {
      status: response.status,
      headers: Object.fromEntries(response.headers),
      body: (await response.json()) as Body,
    };
  };
  return {
    sendGetRequestAsync: (url, options) => ask(url, 'GET', options),
    sendPostRequestAsync: (url, options) => ask(url, 'POST', options),
  };
}

/** The library forgets its tokens before it looks for one: each time it gets what it saved last. */
const cacheIn = ({ tokens, signal }: SignInOptions): ICachePlugin => ({
  beforeCacheAccess: async ({ tokenCache }) => {
    signal.throwIfAborted();
    const kept = await tokens.read();
    signal.throwIfAborted();
    if (kept !== undefined) tokenCache.deserialize(kept);
  },
  afterCacheAccess: async ({ cacheHasChanged, tokenCache }) => {
    signal.throwIfAborted();
    if (cacheHasChanged) await tokens.write(tokenCache.serialize());
  },
});

const asksForConsent = ({ errorCode, subError }: AuthError): boolean =>
  /consent|access_denied/.test(`${errorCode} ${subError}`);
const unreachable = (cause: unknown): OutlookError => new OutlookError('offline', 'offline', { cause });

/** Whether only the person can help. The library leaves out sign-ins that have simply run out. */
const needsPerson = (failure: unknown): failure is AuthError =>
  failure instanceof InteractionRequiredAuthError ||
  (failure instanceof AuthError && failure.errorCode === 'invalid_grant');

/** What keeps an account from a new token: what does not need the person passes. */
function tokenFailure(cause: unknown): OutlookError {
  if (!needsPerson(cause)) return unreachable(cause);
  return asksForConsent(cause)
    ? new OutlookError('forbidden', 'consent', { cause, reason: 'outlook-consent' })
    : new OutlookError('forbidden', 'reconnect', { cause, reason: 'outlook-reconnect' });
}

/** What ended a sign-in, from a failure of the library's. */
function signInFailure(cause: unknown, otherwise: OutlookFailure): unknown {
  if (cause instanceof OutlookError || !(cause instanceof Error)) return cause;
  if (cause instanceof AuthError && cause.errorCode === 'network_error') return unreachable(cause);
  if (cause instanceof AuthError && asksForConsent(cause))
    return new OutlookError('forbidden', 'signInRefused', { cause, reason: 'outlook-consent' });
  return new OutlookError('refused', otherwise, { cause });
}

/** Has somebody sign in to Microsoft in the system's browser. */
export async function signInToMicrosoft(options: SignInOptions): Promise<MicrosoftSignIn> {
  const { config, origin, signal } = options;
  const library = new PublicClientApplication({
    auth: {
      clientId: config.clientId,
      authority: `${origin}/${config.tenant}`,
      // Else the library first asks Microsoft's directory whether there is such a place.
      knownAuthorities: [new URL(origin).host],
    },
    cache: { cachePlugin: cacheIn(options) },
    system: {
      networkClient: networkOf(options),
      loggerOptions: { piiLoggingEnabled: false, loggerCallback: () => undefined },
    },
  });
  const account = await redeem(library, options);
  return {
    key: account.homeAccountId,
    token: async (refused) => {
      const { accessToken } = await library
        .acquireTokenSilent({
          account,
          scopes,
          forceRefresh: refused !== undefined,
          ...(refused?.claims === undefined ? {} : { claims: refused.claims }),
        })
        .catch((failure: unknown) => {
          signal.throwIfAborted();
          throw tokenFailure(failure);
        });
      if (accessToken === '') throw new OutlookError('offline', 'offline');
      return accessToken;
    },
  };
}

async function redeem(
  library: PublicClientApplication,
  { farewell, openBrowser, signal }: SignInOptions,
): Promise<AccountInfo> {
  const codeVerifier = randomBytes(32).toString('base64url');
  const state = randomBytes(32).toString('hex');
  const loopback = await listenForCode({ state, farewell, signal });
  try {
    const redirectUri = loopback.address;
    const open = async (): Promise<void> => {
      const url = await library.getAuthCodeUrl({
        scopes,
        redirectUri,
        state,
        codeChallenge: createHash('sha256').update(codeVerifier).digest('base64url'),
        codeChallengeMethod: 'S256',
        prompt: 'select_account',
      });
      signal.throwIfAborted();
      await openBrowser(url);
    };
    const opened = open().catch((failure: unknown) => {
      throw signInFailure(failure, 'signInUnopened');
    });
    // Not every system says that its browser has opened.
    const code = await Promise.race([loopback.code, opened.then(() => loopback.code)]);
    signal.throwIfAborted();
    const { account } = await library
      .acquireTokenByCode({ scopes, redirectUri, code, codeVerifier })
      .catch((failure: unknown) => {
        throw signInFailure(failure, 'signInFailed');
      });
    signal.throwIfAborted();
    if (account) return account;
    throw new OutlookError('forbidden', 'noAccount');
  } finally {
    loopback.close();
  }
}
