import type { IpcMainInvokeEvent } from 'electron';
import type { IpcResult, RequestName } from '../../bridge';
import type { Servers } from '.';
import { signedInClient } from './client';
import { knownAccountId } from '../../main/ecampus/account/accountId';
import type { IliasClient } from '../../main/ecampus/client';
import { emptyAccountRecord, type AccountRecord } from '../../main/services/workspace/accountRecord';
import { WorkspaceData } from '../../main/services/workspace/workspaceData';
import { SessionManager } from '../../main/session';
import { RequestWrappers, type Answering } from '../../main/requests/wrappers';

const nothing = (): void => undefined;

/** What requests are answered with, with somebody signed in to the local zUdirav. */
export async function signedIn(servers: Servers, record: AccountRecord = emptyAccountRecord) {
  const workspace = new WorkspaceData({
    memory: {
      get: () => Promise.resolve(record),
      set: () => Promise.resolve(true),
      save: () => Promise.resolve(),
    },
    keptExams: () => Promise.resolve(undefined),
    publish: nothing,
    checkedSources: ['inbox'],
    poll: () => 'off',
    materialsScanLimit: 200,
    onFeedAudience: nothing,
    log: nothing,
  });
  const sessions: SessionManager = new SessionManager({
    onChange: (state) => workspace.follow(state, sessions.lease()),
    accountOf: knownAccountId,
  });
  const signIn = async (): Promise<IliasClient> => {
    const client: IliasClient = await signedInClient(servers, undefined, {
      activeRateLimitMs: 0,
      onSessionExpired: () => void sessions.expire(client),
    });
    await sessions.signIn(() => Promise.resolve(client));
    return client;
  };
  const client = await signIn();
  const wrappers = new RequestWrappers({
    sessions,
    isAppUrl: () => true,
    readAccount: () => Promise.resolve('1'),
    log: nothing,
  });
  return { workspace, sessions, wrappers, client, signIn };
}

/** Asks as the window does. */
export const asking =
  <Name extends RequestName>(answers: Readonly<Record<Name, Answering<unknown>>>) =>
  <Data>(name: Name, ...args: unknown[]): Promise<IpcResult<Data>> =>
    answers[name].listener(name)({ senderFrame: { url: 'file:' } } as IpcMainInvokeEvent, ...args) as Promise<
      IpcResult<Data>
    >;
