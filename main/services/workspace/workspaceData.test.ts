import { mkdir, mkdtemp, rm, rmdir, rename } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { ExamRecord } from '../../../bridge/exams';
import { sources, type WorkspaceSnapshots } from '../../../bridge/workspace';
import { SessionManager, type SessionLease } from '../../session';
import { IliasClient } from '../../ecampus/client';
import { SecureJsonFile } from '../../storage/secureJsonFile';
import { SecureStorage } from '../../storage/secureStorage';
import { AccountMemory } from './accountMemory';
import { keepStock, keptStock, materialsCapability, news, reporter } from './backgroundChecks';
import { markSeen } from './navigation';
import { readAccountMemory } from './readRecord';
import { reportNumberHint, withBerichtsheft } from './byFeature/berichtsheft';
import { classNotices, feedAudienceFor } from './byFeature/classPage';
import { mailFavorites, mailsRead, readingMails, setMailFavorite } from './byFeature/mail';
import { dailyPreferences, setDailyPreferences, setOnboarding } from './byFeature/today';
import { WorkspaceData } from './workspaceData';

const anna = '1001';
const ben = '1002';
const now = Date.parse('2026-03-02T09:00:00Z');

let folder: string;
let file: string;
let saves: number;
let canSave: boolean;
let hasSecrets: boolean;
let duringSave: (() => Promise<void>) | undefined;
let storages: SecureStorage[];

beforeEach(async () => {
  folder = await mkdtemp(path.join(tmpdir(), 'tovilo-workspace-'));
  file = path.join(folder, 'account-memory.json');
  saves = 0;
  canSave = true;
  hasSecrets = true;
  duringSave = undefined;
  storages = [];
});
afterEach(async () => {
  await Promise.all(storages.map((storage) => storage.settle()));
  await rm(folder, { recursive: true, force: true });
});

/** The end of this turn of the event loop, after everything that was to happen then. */
const turn = (): Promise<void> => new Promise((resolve) => setImmediate(resolve));

/** One run of the app on the same computer. */
function startApp() {
  const published: WorkspaceSnapshots[] = [];
  const audiences: string[] = [];
  const log = vi.fn();
  const storage = new SecureStorage(
    {
      name: () => 'test',
      isAvailable: () => Promise.resolve(hasSecrets),
      encrypt: async (text) => {
        saves++;
        await duringSave?.();
        if (!canSave) throw new Error('disk full');
        return Buffer.from(text);
      },
      decrypt: (bytes) => Promise.resolve({ result: bytes.toString(), shouldReEncrypt: false }),
    },
    { log, pause: () => Promise.resolve() },
  );
  storages.push(storage);
  const memory = new AccountMemory(new SecureJsonFile({ filePath: file, storage, parse: readAccountMemory, log }));
  const accounts = new Map<IliasClient, string>();
  const workspace: WorkspaceData = new WorkspaceData({
    memory,
    keptExams: () => Promise.resolve(undefined),
    publish: (snapshots) => published.push(snapshots),
    checkedSources: sources,
    poll: () => 'started',
    shortestGapMs: () => 60_000,
    materialsScanLimit: 200,
    onFeedAudience: () => audiences.push(workspace.feedAudience),
    log,
    now: () => now,
  });
  const sessions: SessionManager = new SessionManager({
    onChange: (state) => workspace.follow(state, sessions.lease()),
    accountOf: (client) => accounts.get(client),
  });
  const signIn = (account: string): Promise<SessionLease> =>
    sessions.signIn(() => {
      const client = new IliasClient({ baseUrl: 'https://zudirav.test' });
      accounts.set(client, account);
      return Promise.resolve(client);
    });
  return { accounts, audiences, log, memory, published, sessions, signIn, storage, workspace };
}

test('two accounts in turn never see what belongs to the other', async () => {
  const { signIn, sessions, workspace } = startApp();
  await setMailFavorite(workspace, await signIn(anna), '5', true);
  sessions.signOut();
  expect(await mailFavorites(workspace, await signIn(ben))).toEqual([]);
  await setMailFavorite(workspace, sessions.lease(), '6', true);
  sessions.signOut();
  expect(await mailFavorites(workspace, await signIn(anna))).toEqual(['5']);
});

test('a sign-in that changes while a record is being saved keeps the accounts apart', async () => {
  const { memory, sessions, signIn, storage, workspace } = startApp();
  const lease = await signIn(anna);
  await setMailFavorite(workspace, lease, '5', true);
  await storage.settle();
  duringSave = async () => {
    duringSave = undefined;
    await signIn(ben);
  };
  await setDailyPreferences(workspace, lease, wanted);
  expect(await dailyPreferences(workspace, sessions.lease())).toMatchObject({ weather: false });
  expect(await mailFavorites(workspace, sessions.lease())).toEqual([]);
  expect(await memory.get(anna)).toMatchObject({ daily: { weather: true }, mailFavorites: ['5'] });
});

test('a sign-in that changes while a record loads keeps the accounts apart', async () => {
  const before = startApp();
  await setMailFavorite(before.workspace, await before.signIn(anna), '5', true);
  await before.storage.settle();

  const { memory, signIn, workspace } = startApp();
  const stale = await signIn(anna);
  const favorites = mailFavorites(workspace, stale);
  const started = setOnboarding(workspace, stale, 'started');
  const current = await signIn(ben);
  await expect(favorites).rejects.toThrow();
  await expect(started).rejects.toThrow();
  expect(await mailFavorites(workspace, current)).toEqual([]);
  expect(workspace.view().account).toMatchObject({ onboarding: 'new' });
  expect(await memory.get(anna)).toMatchObject({ mailFavorites: ['5'] });
});

test('a record that cannot be read at the moment is read again, not written over', async () => {
  const before = startApp();
  await setMailFavorite(before.workspace, await before.signIn(anna), '5', true);
  await before.storage.settle();
  const aside = `${file}.held`;
  await rename(file, aside);
  await mkdir(file);

  const { signIn, storage, workspace } = startApp();
  const lease = await signIn(anna);
  keepStock(workspace, lease, 'inbox', ['mail:7']);
  expect(await workspace.loaded(lease)).toBeUndefined();
  expect(workspace.view().account).toBeNull();
  await rmdir(file);
  await rename(aside, file);
  expect(await mailFavorites(workspace, lease)).toEqual(['5']);

  await storage.settle();
  const after = startApp();
  expect(await after.memory.get(anna)).toMatchObject({ mailFavorites: ['5'], stocks: { inbox: ['mail:7'] } });
});

const wanted = { weather: true, city: 'Berlin', digest: false, motion: 'reduced' } as const;

test('a star and first steps are done once they are saved, and fail when they are not', async () => {
  const { memory, signIn, workspace } = startApp();
  const lease = await signIn(anna);
  canSave = false;
  await expect(setMailFavorite(workspace, lease, '5', true)).rejects.toThrow('The star could not be saved.');
  await expect(setOnboarding(workspace, lease, 'completed')).rejects.toThrow('The first steps could not be saved.');
  expect(workspace.view().account?.onboarding).toBe('new');
  canSave = true;
  expect(await setMailFavorite(workspace, lease, '6', true)).toEqual(['6']);
  // Another start: nothing that is still on its way to the disk counts.
  expect(await startApp().memory.get(anna)).toMatchObject({ mailFavorites: ['6'], onboarding: null });
  await setOnboarding(workspace, lease, 'completed');
  expect(await startApp().memory.get(anna)).toEqual(await memory.get(anna));
});

test('where the computer keeps no secrets, a star and first steps hold for the run', async () => {
  hasSecrets = false;
  const { signIn, workspace } = startApp();
  const lease = await signIn(anna);
  expect(await setMailFavorite(workspace, lease, '5', true)).toEqual(['5']);
  await setOnboarding(workspace, lease, 'completed');
  expect(workspace.view().account?.onboarding).toBe('completed');
  await expect(setDailyPreferences(workspace, lease, wanted)).rejects.toThrow('Preferences could not be saved');
});

test('preferences that could not be saved do not come back', async () => {
  const { memory, signIn, sessions, workspace } = startApp();
  canSave = false;
  await expect(setDailyPreferences(workspace, await signIn(anna), wanted)).rejects.toMatchObject({
    code: 'unknown',
    message: 'Preferences could not be saved',
  });
  canSave = true;
  sessions.signOut();
  expect(await dailyPreferences(workspace, await signIn(anna))).toMatchObject({ weather: false, city: null });
  await setDailyPreferences(workspace, sessions.lease(), wanted);
  expect(await memory.get(anna)).toMatchObject({ daily: wanted });
});

test('what changes while preferences are being saved is kept with them', async () => {
  const { signIn, storage, workspace } = startApp();
  const lease = await signIn(anna);
  duringSave = () => {
    duringSave = undefined;
    keepStock(workspace, lease, 'inbox', ['mail:7']);
    return Promise.resolve();
  };
  await setDailyPreferences(workspace, lease, wanted);
  await storage.settle();
  expect(await startApp().memory.get(anna)).toMatchObject({ daily: wanted, stocks: { inbox: ['mail:7'] } });
});

test('a star and preferences that are set almost at once are both kept', async () => {
  const { memory, signIn, workspace } = startApp();
  for (const account of ['1', '2', '3', '4', '5', '6']) {
    const lease = await signIn(account);
    await workspace.loaded(lease);
    const star = setMailFavorite(workspace, lease, '5', true);
    for (let steps = 1; steps < Number(account); steps++) await Promise.resolve();
    await Promise.all([star, setDailyPreferences(workspace, lease, wanted)]);
    expect(await memory.get(account)).toMatchObject({ daily: wanted, mailFavorites: ['5'] });
  }
});

test('a star survives what the workspace remembers next', async () => {
  const { signIn, storage, workspace } = startApp();
  const lease = await signIn(anna);
  await setMailFavorite(workspace, lease, '5', true);
  keepStock(workspace, lease, 'inbox', ['mail:7']);
  await storage.settle();
  expect(await startApp().memory.get(anna)).toMatchObject({ mailFavorites: ['5'], stocks: { inbox: ['mail:7'] } });
});

test('a star that comes too late for its sign-in is refused, not silently forgotten', async () => {
  const { sessions, signIn, workspace } = startApp();
  const lease = await signIn(anna);
  const star = setMailFavorite(workspace, lease, '5', true);
  if (lease.client) sessions.expire(lease.client);
  await expect(star).rejects.toMatchObject({ code: 'session-expired' });
});

test('the window gets one picture a turn, and a day of equal checks writes nothing', async () => {
  const { published, signIn, storage, workspace } = startApp();
  const lease = await signIn(anna);
  await workspace.loaded(lease);
  const mail = { id: '7', sender: 'Frau Berg', subject: 'Plan', isRead: false };
  const check = (): void => {
    const inbox = reporter(workspace, lease, 'inbox');
    inbox.started();
    inbox.finished({ messages: [mail] });
    keepStock(workspace, lease, 'inbox', ['mail:7']);
  };
  check();
  news(workspace, lease, [{ id: 'mail:7', kind: 'mail', target: { kind: 'mail', id: '7' }, timestamp: now }]);
  await turn();
  await storage.settle();
  const saved = saves;
  published.length = 0;

  for (let time = 0; time < 24 * 12; time++) check();
  await turn();
  expect(published).toHaveLength(1);
  expect(published[0]?.account?.attention).toMatchObject([{ id: 'mail:7', sender: 'Frau Berg', subject: 'Plan' }]);
  expect(await keptStock(workspace, lease, 'inbox')).toEqual(new Set(['mail:7']));
  await storage.settle();
  expect(saves).toBe(saved);

  markSeen(workspace, lease, { kind: 'mail', id: '8' });
  await turn();
  expect(published).toHaveLength(1);
});

test('an expired sign-in keeps the picture and ends what it had begun', async () => {
  const { sessions, signIn, workspace } = startApp();
  const lease = await signIn(anna);
  await workspace.loaded(lease);
  const mail = { id: '7', sender: 'Frau Berg', subject: 'Plan', isRead: false };
  reporter(workspace, lease, 'inbox').finished({ messages: [mail] });
  readingMails(workspace, lease, ['7']);
  const exams = reporter(workspace, lease, 'exams');
  exams.started();
  expect(workspace.view()).toMatchObject({ inbox: { data: { unread: 0, total: 1 } }, exams: { checking: true } });

  if (lease.client) sessions.expire(lease.client);
  exams.finished({ exams: [], foldersComplete: true, isFirst: true });
  expect(workspace.view()).toMatchObject({
    inbox: { mode: 'paused', data: { unread: 1 } },
    exams: { mode: 'paused', checking: false, data: null },
    account: { onboarding: 'new' },
  });
  expect(workspace.readNow('inbox')).toEqual({ started: false, reason: 'paused' });

  // The call that was under way when the sign-in expired ends after the mail is marked again.
  const again = await signIn(anna);
  readingMails(workspace, again, ['7']);
  mailsRead(workspace, lease, ['7'], undefined, now);
  expect(workspace.view().inbox.data?.unread).toBe(0);
  mailsRead(workspace, again, ['7'], undefined, now);
  expect(workspace.view().inbox.data?.unread).toBe(1);
});

test('courses that were too large are looked through again only when the trainee insists', async () => {
  const { signIn, workspace } = startApp();
  const lease = await signIn(anna);
  const { foundAvailable, foundTooLarge, tooLarge } = materialsCapability(workspace, lease);
  foundTooLarge(150);
  expect([await tooLarge(), workspace.readNow('materials')]).toEqual([false, { started: true }]);
  foundTooLarge(200);
  expect([await tooLarge(), workspace.view().materials.capability]).toEqual([true, 'too-large']);
  expect(workspace.readNow('materials')).toEqual({ started: false, reason: 'too-large' });
  expect(workspace.readNow('materials', { retry: true })).toEqual({ started: true });
  foundAvailable();
  expect(await tooLarge()).toBe(false);
});

test('the audience of the content is told with a new workspace, its record, and another class', async () => {
  const { audiences, sessions, signIn, workspace } = startApp();
  const page = { buildings: {}, announcements: [], representatives: [] };
  const lease = await signIn(anna);
  await workspace.loaded(lease);
  classNotices(workspace, lease, { ...page, group: { refId: '9', title: 'Klasse FISI 25-A' } });
  classNotices(workspace, lease, { ...page, group: { refId: '9', title: 'FISI 25-A (neu)' } });
  expect(audiences).toEqual(['unknown', 'unknown', 'offered']);
  sessions.signOut();
  expect(await feedAudienceFor(workspace, await signIn(anna))).toBe('offered');
  expect(await feedAudienceFor(workspace, lease)).toBe('unknown');
  expect(audiences.slice(3)).toEqual(['unknown', 'unknown', 'offered']);
});

test('the reports read are remembered after a failure too, and their number counts on', async () => {
  const { signIn, workspace } = startApp();
  const entries = [
    { requestId: '21', periodStart: '2026-02-23', status: 'accepted' },
    { requestId: '22', periodStart: '2026-03-02', status: 'new' },
  ];
  const reads = (numbers: Iterable<readonly [string, string]>) => ({
    lastBerichtsheftListing: () => ({ entries, readAt: now }),
    berichtsheftNumbersRead: () => new Map(numbers),
  });
  const lease = await signIn(anna);
  const refused = new Error('refused');
  await expect(withBerichtsheft(workspace, lease, reads([['21', '041']]), () => Promise.reject(refused))).rejects.toBe(
    refused,
  );
  await workspace.loaded(lease);
  expect(workspace.view().account?.berichtsheft?.reports.map(({ requestId }) => requestId)).toEqual(['22', '21']);
  expect(reportNumberHint(workspace, lease, reads([]), '22')).toMatchObject({ value: '042', basis: 'counted' });
});

test('the exams of the last run are shown until the first reading', async () => {
  const exam: ExamRecord = { refId: '3', title: 'Netze', folderRefId: '2', infoUrl: '', status: 'passed' };
  const { memory, log } = startApp();
  const workspace = new WorkspaceData({
    memory,
    keptExams: () => Promise.resolve({ exams: [exam], checkedAt: now + 1 }),
    publish: () => undefined,
    checkedSources: sources,
    poll: () => 'off',
    materialsScanLimit: 200,
    onFeedAudience: () => undefined,
    log,
    now: () => now,
  });
  const sessions: SessionManager = new SessionManager({
    onChange: (state) => workspace.follow(state, sessions.lease()),
    accountOf: () => anna,
  });
  await sessions.signIn(() => Promise.resolve(new IliasClient({ baseUrl: 'https://zudirav.test' })));
  await turn();
  expect(workspace.view().exams).toMatchObject({ checkedAt: now, data: { exams: [exam] } });
});
