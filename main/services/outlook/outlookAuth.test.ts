import { mkdtemp, readdir, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { chooseMicrosoftAccount } from '../../../dev/microsoftBrowser';
import { serversForTests } from '../../../dev/servers/forTests';
import { applicationId } from '../../../dev/servers/life/microsoftAccounts';
import { PersonalFiles } from '../../storage/personalFiles';
import { SecureStorage } from '../../storage/secureStorage';
import { OutlookAuth } from './outlookAuth';
import { outlookConfig } from './outlookConfig';

const servers = await serversForTests();
const { accounts, mailboxes } = servers.world.outlook;
const [amira, jonas, guest] = ['amira.zeidler@schule.test', 'jonas.oezdemir@schule.test', 'amira@privat.test'] as const;

let home: string;
let storage: SecureStorage;
let opened: string[];
/** What the person does with the page that the app opens for them. */
let inBrowser: (url: string) => Promise<unknown>;

const choosing = (address: string) => (url: string) => chooseMicrosoftAccount(servers, url, address);
const here = { generation: 1, workspace: 1 };

beforeEach(async () => {
  servers.faults.clear();
  Object.assign(accounts, { consent: 'given', renewals: 'given', tokensLastMs: 3_600_000 });
  home = await mkdtemp(path.join(tmpdir(), 'tovilo-outlook-'));
  storage = new SecureStorage(
    {
      name: () => 'test',
      isAvailable: () => Promise.resolve(true),
      encrypt: (text) => Promise.resolve(Buffer.from(text).reverse()),
      decrypt: (bytes) => Promise.resolve({ result: Buffer.from(bytes).reverse().toString(), shouldReEncrypt: false }),
    },
    { log: () => undefined },
  );
  opened = [];
  inBrowser = choosing(amira);
});
afterEach(() => rm(home, { recursive: true }));

const start = () =>
  new OutlookAuth({
    config: outlookConfig({ TOVILO_OUTLOOK_CLIENT_ID: applicationId }),
    origins: { graph: 'https://graph.test', signIn: 'https://microsoft.test' },
    files: new PersonalFiles(home, storage),
    canKeepSecrets: () => storage.isAvailable(),
    openBrowser: (url) => {
      opened.push(url);
      void inBrowser(url).catch(() => undefined);
      return Promise.resolve();
    },
    say: ([german]) => german,
    send: fetch,
    log: () => undefined,
  });

const keptFiles = async (kind: 'outlook' | 'preferences'): Promise<number> => {
  await storage.settle();
  const names = await readdir(path.join(home, 'outlook')).catch(() => []);
  return names.filter((name) => name.startsWith(kind)).length;
};

test('who signs in in the browser reads their mail, also after the tokens were renewed', async () => {
  const auth = start();
  accounts.tokensLastMs = 1000;
  const status = await auth.connect(here, '48213');
  expect(status).toMatchObject({ state: 'connected', account: { address: amira, name: 'Amira Zeidler' } });
  expect((await auth.use((graph) => graph.listFolders())).map(({ name }) => name)).toContain('Bewerbungen');
  expect(await auth.signature('Viele Grüße')).toBe('Viele Grüße');
  await expect(auth.signature('x'.repeat(4001))).rejects.toMatchObject({ failure: 'signatureLength' });
  expect([await keptFiles('outlook'), await keptFiles('preferences')]).toEqual([1, 1]);

  expect(await auth.disconnect()).toEqual({ state: 'disconnected', account: null });
  expect([await keptFiles('outlook'), await keptFiles('preferences')]).toEqual([0, 1]);
  await auth.deleteLocalData();
  expect(await keptFiles('preferences')).toBe(0);
});

test.each([
  [
    'who refuses consent, or needs an administrator',
    () => Object.assign(accounts, { consent: 'refused' }),
    'consent-required',
  ],
  ['an account without a mailbox', () => (inBrowser = choosing(guest)), 'no-mailbox'],
  ['a sign-in in trouble', () => servers.faults.status('/oauth2/v2.0/token', 500), 'offline'],
  ['a sign-in out of reach', () => servers.faults.add('/oauth2/v2.0/token', { kind: 'break-off' }), 'offline'],
  [
    'a browser that comes back with another error',
    () =>
      (inBrowser = (url) =>
        fetch(
          `${new URL(url).searchParams.get('redirect_uri') ?? ''}?error=x&state=${new URL(url).searchParams.get('state') ?? ''}`,
        )),
    'reconnect',
  ],
] as const)('%s: the state says it, and no tokens stay', async (_, prepare, state) => {
  prepare();
  expect(await start().connect(here, '48213')).toEqual({ state, account: null });
  expect(await keptFiles('outlook')).toBe(0);
});

test('nobody else can bring an answer', async () => {
  const auth = start();
  const answers: unknown[] = [];
  inBrowser = async (url) => {
    const { searchParams } = new URL(url);
    const back = searchParams.get('redirect_uri') ?? '';
    const state = searchParams.get('state') ?? '';
    for (const [address, method] of [
      [`${back}?code=x&state=${'0'.repeat(64)}`, 'GET'],
      [`${back}?code=x`, 'GET'],
      [`${back}?code=x&state=${state}`, 'POST'],
      [`${back}other?code=x&state=${state}`, 'GET'],
      [`${back.replace('localhost', '127.0.0.1')}?code=x&state=${state}`, 'GET'],
    ] as const) {
      const answer = await fetch(address, { method });
      answers.push([answer.status, await answer.text()]);
    }
    answers.push(await chooseMicrosoftAccount(servers, url, amira));
  };
  expect(await auth.connect(here, '48213')).toMatchObject({ state: 'connected' });
  await vi.waitFor(() => expect(answers).toHaveLength(6));
  expect(answers.slice(0, 5)).toEqual(answers.slice(0, 5).map(() => [400, 'Ungültige Anmeldeantwort.']));
  expect(answers[5]).toContain('Du kannst dieses Fenster schließen');
});

test.each([
  ['before the browser comes back', undefined],
  ['while the code becomes tokens', '/oauth2/v2.0/token'],
  ['while the mailbox is looked for', '/me/mailFolders/inbox'],
])('a sign-in is given up %s: the last wish holds', async (_, where) => {
  const ways: Readonly<Record<string, (auth: OutlookAuth) => unknown>> = {
    'by the button': (auth) => auth.giveUp(),
    'by disconnecting': (auth) => auth.disconnect(),
    'by signing out': (auth) => auth.follow({ generation: 2, workspace: 2 }),
  };
  for (const [way, end] of Object.entries(ways)) {
    const auth = start();
    const held = where === undefined ? undefined : servers.faults.hold(where);
    inBrowser = held ? choosing(amira) : () => Promise.resolve();
    const connecting = auth.connect(here, '48213');
    await (held?.arrived ?? vi.waitFor(() => expect(opened).not.toEqual([])));
    await end(auth);
    held?.release();
    expect([way, await connecting, auth.state.state]).toEqual([
      way,
      { state: 'disconnected', account: null },
      'disconnected',
    ]);
    expect(await keptFiles('outlook')).toBe(0);
    inBrowser = choosing(amira);
    expect(await auth.connect({ generation: 3, workspace: 3 }, '48213')).toMatchObject({ state: 'connected' });
    await auth.disconnect();
    opened = [];
  }
});

test('signing out takes the tokens along, and so does the next start where the app ended before', async () => {
  const auth = start();
  await auth.connect(here, '48213');
  await auth.signature('Viele Grüße');
  auth.follow({ generation: 2, workspace: 1 });
  expect(await keptFiles('outlook')).toBe(1);
  auth.follow({ generation: 3, workspace: 3 });
  expect(await keptFiles('outlook')).toBe(0);

  await auth.connect({ generation: 3, workspace: 3 }, '48213');
  expect(await keptFiles('outlook')).toBe(1);
  const next = start();
  await next.removeEarlierTokens();
  expect([await keptFiles('outlook'), await keptFiles('preferences')]).toEqual([0, 1]);
  const connecting = next.connect(here, '48213');
  await next.removeEarlierTokens();
  expect(await connecting).toMatchObject({ state: 'connected' });
  await next.removeEarlierTokens();
  expect(await keptFiles('outlook')).toBe(1);
});

test('an open draft goes on after a new sign-in, however many fail before', async () => {
  const auth = start();
  const draft = { key: 'one', revision: 1, to: [], cc: [], bcc: [], subject: 'Weiter', html: '<p>1</p>' };
  await auth.connect(here, '48213');
  const { id } = await auth.use((graph) => graph.save(draft));
  auth.follow({ generation: 2, workspace: 1 });
  expect(auth.state).toMatchObject({ state: 'reconnect', account: { address: amira } });
  await expect(auth.use((graph) => graph.save(draft))).rejects.toMatchObject({ failure: 'connectFirst' });

  const again = { generation: 2, workspace: 1 };
  inBrowser = choosing(jonas);
  expect(await auth.connect(again, '48213')).toMatchObject({
    state: 'reconnect',
    account: { address: amira },
    refusedOther: true,
  });
  expect(await keptFiles('outlook')).toBe(0);
  inBrowser = () => Promise.resolve();
  opened = [];
  const givenUp = auth.connect(again, '48213');
  await vi.waitFor(() => expect(opened).toHaveLength(1));
  expect(await auth.giveUp()).toMatchObject({ state: 'reconnect', account: { address: amira } });
  await givenUp;

  inBrowser = choosing(amira);
  expect((await auth.connect(again, '48213')).refusedOther).toBeUndefined();
  expect(await auth.use((graph) => graph.save({ ...draft, revision: 2 }))).toEqual({ id, revision: 2 });
  expect(mailboxes.mails.filter(({ subject }) => subject === 'Weiter')).toHaveLength(1);
});

test('only Microsoft’s own word asks for a new sign-in; what else fails is over with the next success', async () => {
  const auth = start();
  accounts.tokensLastMs = 1000;
  await auth.connect(here, '48213');
  const read = () => auth.use((graph) => graph.listFolders());
  servers.faults.status('/oauth2/v2.0/token', 503);
  await expect(read()).rejects.toMatchObject({ code: 'offline' });
  expect(auth.state.state).toBe('offline');
  await read();
  expect(auth.state.state).toBe('connected');
  for (const [renewals, state] of [
    ['consent_required', 'consent-required'],
    ['expired', 'reconnect'],
    ['bad_token', 'reconnect'],
  ] as const) {
    accounts.renewals = renewals;
    await expect(read()).rejects.toMatchObject({ code: 'forbidden' });
    expect(auth.state.state).toBe(state);
  }
});

test('a message that was sent is not sent by a later run either', async () => {
  const draft = { key: 'one', revision: 1, to: [jonas], cc: [], bcc: [], subject: 'Einmal', html: '' };
  mailboxes.transports = false;
  const first = start();
  await first.connect(here, '48213');
  const { id } = await first.use((graph) => graph.save(draft));
  await first.use((graph) => graph.send(id));
  await storage.settle();

  const second = start();
  await second.connect(here, '48213');
  await second.use(async (graph) => {
    const drafts = (await graph.listFolders()).find(({ kind }) => kind === 'drafts');
    await graph.list(drafts?.id ?? '');
  });
  await expect(second.use((graph) => graph.send(id))).rejects.toMatchObject({
    failure: 'claimed',
    reason: 'unconfirmed',
  });
});

test.each([
  [{}, undefined],
  [{ TOVILO_OUTLOOK_CLIENT_ID: 'tovilo' }, undefined],
  [{ TOVILO_OUTLOOK_CLIENT_ID: applicationId, TOVILO_OUTLOOK_TENANT_ID: 'common' }, undefined],
  [{ TOVILO_OUTLOOK_CLIENT_ID: applicationId }, 'organizations'],
  [{ TOVILO_OUTLOOK_CLIENT_ID: applicationId, TOVILO_OUTLOOK_TENANT_ID: applicationId }, applicationId],
])('the environment %j lets the accounts of %s in', (environment, tenant) => {
  expect(outlookConfig(environment)?.tenant).toBe(tenant);
});
