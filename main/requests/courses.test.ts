import type { IpcMainInvokeEvent } from 'electron';
import { beforeEach, expect, test } from 'vitest';
import type { IpcResult, RequestName } from '../../bridge';
import { signedInClient } from '../../dev/servers/client';
import { serversForTests } from '../../dev/servers/forTests';
import { SessionManager } from '../session';
import { getAccountId, knownAccountId } from '../ecampus/account/accountId';
import { SecureJsonFile } from '../storage/secureJsonFile';
import { SecureStorage } from '../storage/secureStorage';
import { AccountMemory } from '../services/workspace/accountMemory';
import { readAccountMemory } from '../services/workspace/readRecord';
import { WorkspaceData } from '../services/workspace/workspaceData';
import { coursesAnswers } from './courses';
import { RequestWrappers } from './wrappers';

const appUrl = 'file:///app/index.html';
const servers = await serversForTests();

beforeEach(() => void (servers.arrivals.length = 0));

/** The requests of the courses area, with a person signed in; nothing is written to disk. */
async function startApp() {
  const log = (): void => undefined;
  const storage = new SecureStorage(
    {
      name: () => 'none',
      isAvailable: () => Promise.resolve(false),
      encrypt: () => Promise.reject(new Error('No secret storage.')),
      decrypt: () => Promise.reject(new Error('No secret storage.')),
    },
    { log, pause: () => Promise.resolve() },
  );
  const workspace = new WorkspaceData({
    memory: new AccountMemory(
      new SecureJsonFile({ filePath: '/nowhere/memory.json', storage, parse: readAccountMemory, log }),
    ),
    keptExams: () => Promise.resolve(undefined),
    publish: () => undefined,
    checkedSources: [],
    poll: () => 'off',
    materialsScanLimit: 200,
    onFeedAudience: () => undefined,
    log,
  });
  const sessions: SessionManager = new SessionManager({
    onChange: (state) => workspace.follow(state, sessions.lease()),
    accountOf: knownAccountId,
  });
  const wrappers = new RequestWrappers({
    sessions,
    isAppUrl: (url) => url === appUrl,
    readAccount: getAccountId,
    log,
  });
  const answers = coursesAnswers(wrappers, { sessions, workspace });
  const ask = (name: keyof typeof answers & RequestName, ...args: unknown[]): Promise<IpcResult<unknown>> =>
    answers[name].listener(name)({ senderFrame: { url: appUrl } } as IpcMainInvokeEvent, ...args);
  const signIn = async (login: string): Promise<void> => {
    await sessions.signIn(async (signal) => {
      const client = await signedInClient(servers, login, { signal });
      await getAccountId(client);
      return client;
    });
  };
  await signIn('azeidler');
  servers.arrivals.length = 0;
  return { ask, sessions, signIn };
}

const refIdOf = (title: string): string => servers.world.repository.titled(title).refId;

test('what a folder showed can be named later, by the same account only', async () => {
  const { ask, sessions, signIn } = await startApp();
  const folder = refIdOf('VLAN und Routing');
  const file = refIdOf('switch-1.txt');
  expect(sessions.lease().listed(file)).toBeUndefined();
  expect(await ask('getContents', folder)).toMatchObject({ ok: true, data: { capabilities: { members: false } } });
  expect(servers.arrivals).toHaveLength(1);
  expect(sessions.lease().listed(file)).toMatchObject({ title: 'switch-1.txt', type: 'file' });
  const tree = { [folder]: [{ refId: refIdOf('Tag 08'), title: 'Tag 08', type: 'fold' }] };
  expect(await ask('getCourseTree')).toEqual({ ok: true, data: tree });

  await signIn('joezdemir');
  expect(sessions.lease().listed(file)).toBeUndefined();
  expect(await ask('getCourseTree')).toEqual({ ok: true, data: {} });
});

test('the course tree remembers the folders that open, and none that is locked', async () => {
  const { ask } = await startApp();
  const { parent = '' } = servers.world.repository.titled('Musterlösungen');
  await ask('getContents', parent);
  const tree = JSON.stringify(await ask('getCourseTree'));
  expect(tree).toContain('Laborübungen');
  expect(tree).not.toContain('Musterlösungen');
});

test('a folder that came too late is neither shown nor remembered', async () => {
  const { ask, sessions } = await startApp();
  const held = servers.faults.hold('cmd=view');
  const answer = ask('getContents', refIdOf('VLAN und Routing'));
  await held.arrived;
  sessions.signOut();
  held.release();
  expect(await answer).toMatchObject({ ok: false, code: 'session-changed' });
  expect(sessions.lease().listedItems()).toEqual([]);
});

test('nothing is asked of the platform without a proper id or a sign-in', async () => {
  const { ask, sessions } = await startApp();
  for (const refId of ['12a', '', 12]) expect(await ask('getContents', refId)).toMatchObject({ code: 'invalid-input' });
  sessions.signOut();
  expect(await ask('getDashboard')).toMatchObject({ code: 'session-expired' });
  expect(await ask('getCourseTree')).toEqual({ ok: true, data: {} });
  expect(servers.arrivals).toEqual([]);
});
