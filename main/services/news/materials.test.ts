import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { signedInClient } from '../../../dev/servers/client';
import { serversForTests } from '../../../dev/servers/forTests';
import { text } from '../../../dev/servers/life/files';
import { SessionManager } from '../../session';
import { emptyAccountRecord, type AccountRecord } from '../workspace/accountRecord';
import { keepStock, keptStock, materialsCapability, news, reporter } from '../workspace/backgroundChecks';
import { accountRecord } from '../workspace/readRecord';
import { WorkspaceData } from '../workspace/workspaceData';
import { SessionPollers } from './sessionPollers';
import { materialsPoll } from './sources';

const servers = await serversForTests();
const { people, repository } = servers.world;

let record: AccountRecord;
let course: string;
let folder: string;

beforeEach(() => {
  record = emptyAccountRecord;
  servers.faults.clear();
  for (const { refId } of repository.membershipsOf(people.named('azeidler'))) repository.remove(refId);
  const members = [people.named('azeidler')];
  // One that has ended may stay on the dashboard.
  Object.assign(servers.world.platform, { view: 'tiles', closedCourses: 'seen' });
  repository.add({ kind: 'crs', title: 'Mathe', members, locked: true });
  course = repository.add({ kind: 'crs', title: 'Netze', members }).refId;
  folder = repository.add({ kind: 'fold', title: 'Woche 1' }, course).refId;
  addFile('Alt');
});

const addFile = (title: string) => repository.add({ kind: 'file', title, file: text(title, title) }, folder);
const pageOf = (refId: string): RegExp => new RegExp(`ref_id=${refId}&cmd=view`);

/** One run of the app on the same computer. Each check answers what it tells, and what is marked as new afterwards. */
async function startApp() {
  const workspace = new WorkspaceData({
    memory: {
      get: () => Promise.resolve(accountRecord(JSON.parse(JSON.stringify(record)))),
      set: (_account, changed) => {
        record = changed;
        return Promise.resolve(true);
      },
      save: () => Promise.resolve(),
    },
    keptExams: () => Promise.resolve(undefined),
    publish: () => undefined,
    checkedSources: ['materials'],
    poll: () => 'off',
    materialsScanLimit: 200,
    onFeedAudience: () => undefined,
    log: () => undefined,
  });
  let told: readonly string[] = [];
  let end: (failure?: string) => void = () => undefined;
  const pollers = new SessionPollers({
    checks: [
      {
        source: 'materials',
        times: undefined,
        log: (line) => end(line),
        poll: (lease) =>
          materialsPoll(lease, reporter(workspace, lease, 'materials'), materialsCapability(workspace, lease)),
      },
    ],
    keeper: (lease, source) => ({
      kept: () => keptStock(workspace, lease, source),
      keep: (ids) => {
        keepStock(workspace, lease, source, ids);
        end();
      },
    }),
    onNews: (lease, events) => {
      told = events.map((event) => (event.kind === 'materials' ? event.file : event.kind));
      news(workspace, lease, events);
    },
  });
  const sessions: SessionManager = new SessionManager({
    onChange: (state) => {
      workspace.follow(state, sessions.lease());
      pollers.follow(sessions.lease());
    },
    accountOf: () => '1001',
  });
  await sessions.signIn(() => signedInClient(servers));
  return async () => {
    told = [];
    const failure = new Promise((resolve) => (end = resolve));
    pollers.checkNow('materials');
    expect(await failure).toBeUndefined();
    const marked = workspace.view().account?.attention.map((item) => (item.kind === 'materials' ? item.file : item.id));
    return { told, marked };
  };
}

test.each([
  ['a folder', () => folder],
  ['a whole course', () => course],
])('one error page in place of %s takes no mark from a new file, whichever run meets it', async (_, where) => {
  let check = await startApp();
  await check();
  addFile('Neu');
  expect(await check()).toEqual({ told: ['Neu'], marked: ['Neu'] });
  servers.faults.errorPage(pageOf(where()));
  expect(await check()).toEqual({ told: [], marked: ['Neu'] });
  expect(await check()).toEqual({ told: [], marked: ['Neu'] });

  check = await startApp();
  servers.faults.errorPage(pageOf(where()));
  expect((await check()).marked).toHaveLength(1);
  expect(await check()).toEqual({ told: [], marked: ['Neu'] });
});

test('a file that is gone loses its mark at once, also in the first check of a run', async () => {
  const check = await startApp();
  await check();
  const { refId } = addFile('Neu');
  expect((await check()).marked).toEqual(['Neu']);
  repository.remove(refId);
  expect((await (await startApp())()).marked).toEqual([]);
});

test('a course that its trainer closes for a moment keeps the marks of its new files', async () => {
  const check = await startApp();
  await check();
  addFile('Neu');
  await check();
  Object.assign(repository.get(course) ?? {}, { locked: true });
  expect(await check()).toEqual({ told: [], marked: ['Neu'] });
});

test('only a folder that stays closed for half an hour holds nothing new any more, however often somebody looks', async () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  onTestFinished(() => void vi.useRealTimers());
  const check = await startApp();
  await check();
  addFile('Neu');
  await check();
  const lookAfter = (minutes: number, { isClosed = true } = {}) => {
    vi.advanceTimersByTime(minutes * 60_000);
    if (isClosed) servers.faults.errorPage(pageOf(folder));
    return check();
  };
  const stillNew = { told: [], marked: ['Neu'] };
  expect(await lookAfter(30)).toEqual(stillNew);
  expect(await lookAfter(5)).toEqual(stillNew);
  expect(await lookAfter(5, { isClosed: false })).toEqual(stillNew);
  expect(await lookAfter(20)).toEqual(stillNew);
  expect(await lookAfter(30)).toEqual({ told: [], marked: [] });
});

test.each([
  ['a folder', 'the same run', () => folder],
  ['a whole course', 'the same run', () => course],
  ['a folder', 'the next run', () => folder],
  ['a whole course', 'the next run', () => course],
])('old files of %s that did not open in the first check on a computer are no news in %s', async (_, run, where) => {
  let check = await startApp();
  servers.faults.errorPage(pageOf(where()));
  await check();
  if (run === 'the next run') check = await startApp();
  expect(await check()).toEqual({ told: [], marked: [] });
  addFile('Neu');
  expect(await check()).toEqual({ told: ['Neu'], marked: ['Neu'] });
});

test('old files of a folder that did not open in the first check, and failed in the second, are no news in the third', async () => {
  const check = await startApp();
  servers.faults.errorPage(pageOf(folder));
  await check();
  servers.faults.status(pageOf(folder), 500);
  await check();
  expect(await check()).toEqual({ told: [], marked: [] });
});
