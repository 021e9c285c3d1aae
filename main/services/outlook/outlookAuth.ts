import { createHash } from 'node:crypto';
import type { OutlookState, OutlookStatus } from '../../../bridge/outlook';
import type { Text } from '../../../texts/form';
import { outlookFailures } from '../../../texts/outlookFailures';
import { AppError, errorCode, errorDetail } from '../../errors';
import type { Log } from '../../log';
import type { PersonalFiles } from '../../storage/personalFiles';
import type { PersonalPlace } from '../../storage/personalPlaces';
import type { SecureJsonFile } from '../../storage/secureJsonFile';
import { OutlookError } from './failures';
import type { Send } from './graphClient';
import type { MicrosoftSignIn, SignInOptions } from './microsoftSignIn';
import type { OutlookConfig } from './outlookConfig';
import type { OutlookGraph } from './outlookGraph';
import {
  preferencesOf,
  readSignature,
  saveSignature,
  sendClaims,
  unitedPreferences,
  type OutlookPreferences,
} from './preferences';

interface Options {
  /** Without a registration nothing can connect. */
  readonly config: OutlookConfig | undefined;
  /** The origins of Microsoft Graph and of the sign-in. */
  readonly origins: { readonly graph: string; readonly signIn: string };
  readonly files: Pick<PersonalFiles, 'open' | 'remove' | 'removeEarlier'>;
  /** Whether the operating system keeps secrets. */
  readonly canKeepSecrets: () => Promise<boolean>;
  readonly openBrowser: (url: string) => Promise<void>;
  /** Says a text in the window's language. */
  readonly say: (text: Text) => string;
  readonly send: Send;
  readonly log: Log;
  /** Both are much code, and few need it. */
  readonly load?: () => Promise<Parts>;
}

interface Parts {
  readonly signInToMicrosoft: (options: SignInOptions) => Promise<MicrosoftSignIn>;
  readonly OutlookGraph: typeof OutlookGraph;
}

interface Connection {
  readonly graph: OutlookGraph;
  readonly preferences: SecureJsonFile<OutlookPreferences>;
}

/** The sign-in to the platform that a connection belongs to. */
interface Binding {
  readonly generation: number;
  readonly workspace: number;
}

const loadParts = async (): Promise<Parts> => ({
  ...(await import('./microsoftSignIn')),
  ...(await import('./outlookGraph')),
});

const tokenFiles = 'outlook/outlook-';

const digest = (text: string): string => createHash('sha256').update(text).digest('hex');

/** What a failed sign-in leaves behind. */
function stateAfter(failure: unknown): OutlookState {
  if (failure instanceof AppError && failure.reason === 'outlook-consent') return 'consent-required';
  if (errorCode(failure) === 'not-found') return 'no-mailbox';
  return errorCode(failure) === 'offline' ? 'offline' : 'reconnect';
}

/**
 * The connection to the trainee's Outlook mailbox. It ends with the sign-in to the platform; within one workspace the
 * account and what was being written stay known, so that somebody can connect again and go on.
 */
export class OutlookAuth {
  #status: OutlookStatus;
  /** Ends the current connection; each end makes a new one, so a sign-in can tell whether it is still wanted. */
  #era = new AbortController();
  #binding: Binding = { generation: -1, workspace: -1 };
  #connection: Connection | undefined;
  /** The last mailbox of this workspace, until another one takes over what it knows. */
  #earlier: OutlookGraph | undefined;
  #connecting: Promise<OutlookStatus> | undefined;
  #tokens: SecureJsonFile<string> | undefined;
  /** Each file is opened once: a second opening would have a value of its own. */
  readonly #files = new Map<string, unknown>();

  constructor(private readonly options: Options) {
    this.#status = this.#idle();
  }

  get state(): OutlookStatus {
    return { ...this.#status };
  }

  follow({ generation, workspace }: Binding): void {
    if (generation === this.#binding.generation) return;
    const stays = workspace === this.#binding.workspace;
    const { account } = this.#status;
    // With them, whoever uses this computer next could read and send the mail of who has signed out.
    if (this.#connecting || !stays) this.#removeTokens().catch(this.#logFailure);
    this.#end();
    this.#binding = { generation, workspace };
    if (stays && account) {
      this.#status = { state: 'reconnect', account };
      return;
    }
    this.#earlier = undefined;
    this.#tokens = undefined;
    this.#status = this.#idle();
  }

  /** Signs in through the browser. What goes wrong becomes the state; a second call waits for the same sign-in. */
  connect(binding: Binding, platformAccount: string): Promise<OutlookStatus> {
    this.follow(binding);
    if (this.#connecting) return this.#connecting;
    const connecting = this.#connect(platformAccount).finally(() => {
      if (this.#connecting === connecting) this.#connecting = undefined;
    });
    this.#connecting = connecting;
    return connecting;
  }

  /** Forgets the account, its tokens and what was being written. */
  async disconnect(): Promise<OutlookStatus> {
    this.#end();
    this.#earlier = undefined;
    this.#status = this.#idle();
    await this.#removeTokens();
    return this.state;
  }

  /** Gives up a sign-in that is under way; whoever was connected before can connect again and go on writing. */
  async giveUp(): Promise<OutlookStatus> {
    if (!this.#connecting) return this.state;
    const { account } = this.#status;
    this.#end();
    this.#status = account ? { state: 'reconnect', account } : this.#idle();
    await this.#removeTokens();
    return this.state;
  }

  /** Everything that the window does with the mailbox goes through here, so that the state follows what comes of it. */
  async use<Result>(operation: (graph: OutlookGraph) => Promise<Result>): Promise<Result> {
    const connection = this.#connection;
    if (!connection) throw new OutlookError('forbidden', 'connectFirst');
    const become = (state: OutlookState): void => {
      if (this.#connection === connection) this.#status = { ...this.#status, state };
    };
    try {
      const result = await operation(connection.graph);
      become('connected');
      return result;
    } catch (failure) {
      if (!(failure instanceof AppError)) throw new OutlookError('refused', 'interrupted', { cause: failure });
      if (failure.reason === 'outlook-reconnect') become('reconnect');
      else if (failure.reason === 'outlook-consent') become('consent-required');
      else if (failure.code === 'offline') become('offline');
      throw failure;
    }
  }

  /** The account's signature, after it was changed to the new one if there is one. */
  async signature(changed?: unknown): Promise<string> {
    const preferences = this.#connection?.preferences;
    if (!preferences) throw new OutlookError('forbidden', 'connectForSignature');
    if (changed !== undefined) await saveSignature(preferences, changed);
    return readSignature(preferences);
  }

  /** What a run left that ended before somebody signed out; everybody connects anew. */
  async removeEarlierTokens(): Promise<void> {
    await this.options.files.removeEarlier(tokenFiles).catch(this.#logFailure);
  }

  async deleteLocalData(): Promise<void> {
    await this.disconnect();
    await this.options.files.remove('outlook');
  }

  async #connect(platformAccount: string): Promise<OutlookStatus> {
    const { config, canKeepSecrets, load = loadParts, openBrowser, origins, say, send } = this.options;
    if (!config) return this.state;
    const { account: previous } = this.#status;
    const signal = this.#end();
    this.#status = { state: 'connecting', account: previous };
    const become = (status: Omit<OutlookStatus, 'account'>, account = previous): void => {
      this.#status = { ...status, account };
    };
    try {
      await this.#removeTokens();
      signal.throwIfAborted();
      const tokens = this.#open(`${tokenFiles}${digest(platformAccount)}.cache`, textIn);
      this.#tokens = tokens;
      // What an earlier run has kept is of no use: everybody signs in anew.
      await tokens.remove();
      const isSafe = await canKeepSecrets();
      signal.throwIfAborted();
      if (!isSafe) {
        become({ state: 'storage-unavailable' });
        return this.state;
      }
      const { OutlookGraph, signInToMicrosoft } = await load();
      signal.throwIfAborted();
      const microsoft = await signInToMicrosoft({
        config,
        origin: origins.signIn,
        tokens,
        openBrowser,
        farewell: () => say(outlookFailures.farewell),
        send,
        signal,
      });
      const preferences = this.#open(
        `outlook/preferences-${digest(`${platformAccount}:${microsoft.key}`)}.cache`,
        preferencesOf,
        unitedPreferences,
      );
      const { token } = microsoft;
      const graph = new OutlookGraph({ origin: origins.graph, token, signal, send, claims: sendClaims(preferences) });
      const account = await graph.identity();
      signal.throwIfAborted();
      if (previous && account.id !== previous.id) throw new OutlookError('account-mismatch', 'otherAccount');
      if (this.#earlier) graph.resume(this.#earlier);
      this.#earlier = undefined;
      this.#connection = { graph, preferences };
      become({ state: 'connected' }, account);
    } catch (failure) {
      // Somebody wants something else by now.
      if (signal.aborted) return this.state;
      const isOther = errorCode(failure) === 'account-mismatch';
      become({ state: stateAfter(failure), ...(isOther ? { refusedOther: true } : {}) });
      await this.#removeTokens().catch(this.#logFailure);
    }
    return this.state;
  }

  readonly #logFailure = (failure: unknown): void =>
    this.options.log(`The tokens could not be removed: ${errorDetail(failure)}`);

  /** Ends the connection and whatever runs in it. Answers the signal of the next one. */
  #end(): AbortSignal {
    this.#era.abort();
    this.#era = new AbortController();
    this.#connecting = undefined;
    this.#earlier = this.#connection?.graph ?? this.#earlier;
    this.#connection = undefined;
    return this.#era.signal;
  }

  #idle(): OutlookStatus {
    return { state: this.options.config ? 'disconnected' : 'unconfigured', account: null };
  }

  async #removeTokens(): Promise<void> {
    await this.#tokens?.remove();
  }

  #open<Value>(
    name: PersonalPlace,
    parse: (data: unknown) => Value | undefined,
    unite?: (earlier: Value, newer: Value) => Value,
  ): SecureJsonFile<Value> {
    const known = this.#files.get(name) as SecureJsonFile<Value> | undefined;
    const file = known ?? this.options.files.open(name, { parse, log: this.options.log, ...(unite ? { unite } : {}) });
    this.#files.set(name, file);
    return file;
  }
}

const textIn = (data: unknown): string | undefined => (typeof data === 'string' ? data : undefined);
