import { setTimeout as wait } from 'node:timers/promises';
import type { IpcMainInvokeEvent } from 'electron';
import type { IpcFailure, IpcResult, RequestName, Requests } from '../../bridge';
import { inSession, type SessionLease, type SessionManager } from '../session';
import type { IliasClient } from '../ecampus/client';
import { withPriority, type RequestPriority } from '../ecampus/lanes';
import { AppError, errorCode, errorDetail, errorSpecifics, loggedDetail, SessionChangedError } from '../errors';
import type { Log } from '../log';

type Listener = (event: IpcMainInvokeEvent, ...args: unknown[]) => Promise<IpcResult<unknown>>;

/** What answers one request, still without its name; `Data` is what the window gets. */
export interface Answering<out Data> {
  listener(name: RequestName): Listener;
  /** Only for the compiler: the type of the answer. */
  readonly data?: Data;
}

/** The answers of a feature's requests: one that is missing or answers the wrong thing does not compile. */
export type AnswersOf<Table> = {
  readonly [Name in keyof Table]: Answering<Table[Name] extends (...args: never[]) => infer Data ? Data : never>;
};

// What the window sent is not trusted: handlers get it as unknown values and check them.
type Args = readonly unknown[];
type Handler<Data> = (event: IpcMainInvokeEvent, ...args: Args) => Data | Promise<Data>;
type SessionHandler<Data> = (lease: SessionLease, event: IpcMainInvokeEvent, ...args: Args) => Data | Promise<Data>;
type AccountHandler<Data> = (
  account: string,
  lease: SessionLease,
  event: IpcMainInvokeEvent,
  ...args: Args
) => Data | Promise<Data>;

interface Options {
  readonly sessions: SessionManager;
  readonly isAppUrl: (url: string) => boolean;
  /** Asks the platform who is signed in, where that is not known yet. */
  readonly readAccount: (client: IliasClient) => Promise<string>;
  readonly log: Log;
}

const updateRequests: ReadonlySet<RequestName> = new Set<RequestName>([
  'getUpdateState',
  'applyUpdate',
  'deferUpdate',
  'dismissUpdateFailure',
  'checkForUpdates',
]);

const loggedCodes: ReadonlySet<string> = new Set(['unknown', 'offline', 'ecampus-unavailable']);

const priorities: Partial<Record<RequestName, RequestPriority>> = {
  openExamPlayer: 'exam',
  startExamAttempt: 'exam',
  navigateExam: 'exam',
  requestExamFinish: 'exam',
  confirmExamFinish: 'exam',
  cancelExamFinish: 'exam',
  getClassNotices: 'normal',
  getDisplayName: 'normal',
  getDailyFeedback: 'normal',
  getExamCorrections: 'background',
  fetchImage: 'normal',
};
export const priorityOf = (name: RequestName): RequestPriority => priorities[name] ?? 'interactive';

const failure = (thrown: unknown): IpcFailure => ({
  ok: false,
  code: errorCode(thrown),
  error: errorDetail(thrown),
  ...errorSpecifics(thrown),
});

/** The three ways in which a request of the window is answered. */
export class RequestWrappers {
  #inFlight = 0;
  /** Called when the window waits for nothing any more. */
  answered: () => void = () => undefined;
  readonly #late: (() => Promise<unknown>)[] = [];

  constructor(private readonly options: Options) {}

  /** How many requests are being answered; an update waits until there is none. */
  get inFlight(): number {
    return this.#inFlight;
  }

  /** Answers a request that needs no sign-in. */
  readonly handle = <Data>(handler: Handler<Data>): Answering<Data> =>
    this.#answering((_name, event, args) => handler(event, ...args));

  /** Answers a request on the current sign-in; a result of a sign-in that ended never reaches the window. */
  readonly handleSession = <Data>(handler: SessionHandler<Data>): Answering<Data> =>
    this.#answering((name, event, args) => {
      const { sessions } = this.options;
      const lease = sessions.lease();
      return inSession(lease, async () => {
        if (lease.status === 'expired') {
          throw new AppError('session-expired', 'The zUdirav session has expired; nothing was asked.');
        }
        try {
          return await withPriority(priorityOf(name), async () => handler(lease, event, ...args));
        } catch (thrown) {
          if (errorCode(thrown) === 'session-expired' && lease.client) sessions.expire(lease.client);
          throw thrown;
        }
      });
    });

  /** Answers a request about the signed-in account's own data, also while its sign-in is expired. */
  readonly handleAccount = <Data>(handler: AccountHandler<Data>): Answering<Data> =>
    this.#answering(async (_name, event, args) => {
      const lease = this.options.sessions.lease();
      const account = lease.account() ?? (await this.#readAccount(lease));
      const answer = await handler(account, lease, event, ...args);
      this.assertWorkspace(lease);
      return answer;
    });

  /**
   * Answers whose code loads when the first of them is asked for, or `loadLate` is called: the start reads none of it.
   * Requests come to them in the order in which the window made them.
   */
  readonly late = <Name extends RequestName>(
    names: Readonly<Record<Name, string>>,
    load: () => Promise<AnswersOf<Pick<Requests, Name>>>,
  ): AnswersOf<Pick<Requests, Name>> => {
    let loading: ReturnType<typeof load> | undefined;
    const loaded = (): ReturnType<typeof load> =>
      (loading ??= load().catch((failure: unknown) => {
        loading = undefined;
        throw failure;
      }));
    this.#late.push(loaded);
    const ready = this.handle(async () => {
      const { workspace } = this.options.sessions.state;
      await loaded();
      // What somebody asked for is not done for the next one.
      if (this.options.sessions.state.workspace !== workspace) throw new SessionChangedError();
    });
    const answering = (name: Name): Answering<never> => ({
      listener:
        (asked) =>
        async (event, ...args) => {
          const waited = await ready.listener(asked)(event);
          return waited.ok ? (await loaded())[name].listener(asked)(event, ...args) : waited;
        },
    });
    return Object.fromEntries((Object.keys(names) as Name[]).map((name) => [name, answering(name)])) as Record<
      Name,
      Answering<never>
    >;
  };

  /** Loads what else would load with a request, bit by bit, since somebody may be signing in meanwhile. */
  async loadLate(): Promise<void> {
    for (const load of this.#late) {
      await wait(300, undefined, { ref: false });
      await load();
    }
  }

  #answering<Data>(
    answer: (name: RequestName, event: IpcMainInvokeEvent, args: Args) => Data | Promise<Data>,
  ): Answering<Data> {
    const { isAppUrl, log } = this.options;
    return {
      listener:
        (name) =>
        async (event, ...args) => {
          if (!event.senderFrame?.url || !isAppUrl(event.senderFrame.url)) {
            return failure(new AppError('forbidden', 'Blocked IPC call from an untrusted frame.'));
          }
          const counted = updateRequests.has(name) ? 0 : 1;
          this.#inFlight += counted;
          try {
            return { ok: true, data: await answer(name, event, args) };
          } catch (thrown) {
            const envelope = failure(thrown);
            if (loggedCodes.has(envelope.code)) log(`${name} failed (${envelope.code}): ${loggedDetail(thrown)}`);
            return envelope;
          } finally {
            this.#inFlight -= counted;
            if (counted > 0 && this.#inFlight === 0) this.answered();
          }
        },
    };
  }

  readonly assertWorkspace = (lease: SessionLease): void => {
    if (this.options.sessions.state.workspace !== lease.workspace) throw new SessionChangedError();
  };

  async #readAccount({ client }: SessionLease): Promise<string> {
    if (!client) throw new AppError('session-expired', 'Nobody is signed in whose data this could be.');
    return this.options.readAccount(client);
  }
}

/** The window names the sign-in it shows; work for another one is not begun. */
export function assertGeneration(lease: SessionLease, generation: unknown): void {
  if (generation !== lease.generation) throw new SessionChangedError();
  lease.assertCurrent();
}
