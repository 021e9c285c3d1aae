import type { IpcMainInvokeEvent } from 'electron';
import { expect, test, vi } from 'vitest';
import type { IpcResult, RequestName } from '../../bridge';
import { signedInClient } from '../../dev/servers/client';
import { serversForTests } from '../../dev/servers/forTests';
import { getAccountId, knownAccountId } from '../ecampus/account/accountId';
import { currentLane } from '../ecampus/lanes';
import { ExamReadings } from '../services/exams/examReadings';
import type { WorkspaceData } from '../services/workspace/workspaceData';
import { clientOf, SessionManager } from '../session';
import { examsAnswers } from './exams';
import { RequestWrappers } from './wrappers';

const appUrl = 'file:///app/index.html';
const servers = await serversForTests();
const { repository } = servers.world;
const folder = repository.titled('Prüfungen FISI 25-A').refId;
const examCalled = (name: string): string =>
  repository.inside(folder).find(({ title }) => title.includes(name))?.refId ?? '';

/** The exams' requests with a person signed in; `opened` lists the pages that came in a window of the platform. */
async function startApp() {
  const opened: string[] = [];
  const sessions = new SessionManager({ onChange: () => undefined, accountOf: knownAccountId });
  const wrappers = new RequestWrappers({
    sessions,
    isAppUrl: (url) => url === appUrl,
    readAccount: getAccountId,
    log: () => undefined,
  });
  const memory = { get: () => Promise.resolve(undefined), set: () => Promise.resolve(true) };
  const workspace = { isCurrent: () => false } as unknown as WorkspaceData;
  const answers = examsAnswers(wrappers, {
    readings: new ExamReadings({ memory, workspace }),
    origin: 'https://zudirav.test',
    openEcampusWindow: (url) => Promise.resolve(void opened.push(url)),
  });
  const ask = (name: keyof typeof answers & RequestName, ...args: unknown[]): Promise<IpcResult<unknown>> =>
    answers[name].listener(name)({ senderFrame: { url: appUrl } } as IpcMainInvokeEvent, ...args);
  await sessions.signIn((signal) => signedInClient(servers, 'azeidler', { signal }));
  return { ask, opened, client: clientOf(sessions.lease()) };
}

test('a page opens as soon as its exam is known, while the others are still being read', async () => {
  const { ask, opened } = await startApp();
  const held = servers.faults.hold(`ref_id=${examCalled('Fachenglisch')}`);
  const passed = examCalled('LF04');
  expect(await ask('openExam', passed, 'info')).toEqual({ ok: true, data: null });
  expect(opened).toEqual([expect.stringContaining(`ref_id=${passed}`)]);
  held.release();
});

test('whoever waits for an exam does not wait at the pace of background checks', async () => {
  const { ask, client } = await startApp();
  const paces: unknown[] = [];
  const fetchPage = client.fetchIliasPage.bind(client);
  vi.spyOn(client, 'fetchIliasPage').mockImplementation((...page) => {
    paces.push(currentLane()?.priority);
    return fetchPage(...page);
  });
  expect(await ask('openExam', examCalled('LF04'), 'info')).toMatchObject({ ok: true });
  expect(paces[0]).toBe('interactive');
});

test('what is no exam, or has no such page, opens nothing', async () => {
  const { ask, opened } = await startApp();
  expect(await ask('openExam', '7x', 'info')).toMatchObject({ code: 'invalid-input' });
  expect(await ask('openExam', folder, 'start')).toMatchObject({ code: 'invalid-input' });
  expect(await ask('openExam', folder, 'info')).toMatchObject({ code: 'not-found' });
  expect(await ask('openExam', examCalled('LF12'), 'results')).toMatchObject({ code: 'not-found' });
  expect(await ask('getExams', 'no id!', true)).toMatchObject({ code: 'invalid-input' });
  expect(opened).toEqual([]);
});
