import { EventEmitter } from 'node:events';
import type { IpcMainInvokeEvent, WebContents } from 'electron';
import { expect, test, vi } from 'vitest';
import type { IpcResult } from '../../bridge';
import type { ClassPlansRequests } from '../../bridge/requests/classPlans';
import type { PlanVeil } from '../app/sites/planVeil';
import type { IliasClient } from '../ecampus/client';
import { CurrentJoin } from '../services/classPlans/currentJoin';
import type { PlanLinksReading } from '../services/content/planLinksReader';
import { SessionManager } from '../session';
import { classPlansAnswers } from './classPlans';
import { RequestWrappers } from './wrappers';

const appUrl = 'file:///app/index.html';
const client = {} as unknown as IliasClient;
const plans = ['A', 'B'].map((title) => ({ id: title.repeat(20), title }));
const [first = '', second = ''] = plans.map(({ id }) => id);
const file = { kind: 'tovilo-plan-links', schema: 1, class: 'FISI 25-A', updatedAt: '', plans } as const;

/** simpleclub's page: each plan is there at once and has been joined before. */
class Page extends EventEmitter {
  url = '';
  loading = false;
  readonly scripts: string[] = [];
  /** Called when an address is opened: the page may lead elsewhere. */
  led = (address: string): string => address;
  readonly isDestroyed = () => false;
  readonly getURL = () => this.url;
  readonly isLoadingMainFrame = () => this.loading;
  readonly loadURL = (address: string) => {
    this.url = this.led(address);
    return Promise.resolve();
  };
  readonly executeJavaScript = () => {
    this.scripts.push(new URL(this.url).pathname);
    return Promise.resolve({ nodes: 60 });
  };
}

async function startApp() {
  const log = (): void => undefined;
  const sessions = new SessionManager({ onChange: log, accountOf: () => '7' });
  const readAccount = () => Promise.resolve('7');
  const wrappers = new RequestWrappers({ sessions, isAppUrl: (address) => address === appUrl, readAccount, log });
  const scene = {
    reading: { file, problem: null } as PlanLinksReading,
    isOffered: true,
    page: new Page() as Page | undefined,
    /** What happens while the list is on its way. */
    meanwhile: (): Promise<unknown> => Promise.resolve(),
  };
  const veil = { showPlanVeil: vi.fn(), tellPlanVeil: vi.fn(), hidePlanVeil: vi.fn() };
  const tell = vi.fn();
  const answers = classPlansAnswers(wrappers, {
    sessions,
    feedOffered: () => Promise.resolve(scene.isOffered),
    planLinks: () => Promise.resolve({ read: () => scene.meanwhile().then(() => scene.reading) }),
    views: { pageOf: () => scene.page as unknown as WebContents },
    leavingPages: { lead: (_page, go) => Promise.resolve(go()).then(() => undefined) },
    veil: veil as unknown as PlanVeil,
    joining: new CurrentJoin(),
    texts: { t: (key, values) => `${key} ${JSON.stringify(values)}` },
    tell,
  });
  const ask = (name: keyof ClassPlansRequests, ...args: unknown[]): Promise<IpcResult<unknown>> =>
    answers[name].listener(name)({ senderFrame: { url: appUrl } } as IpcMainInvokeEvent, ...args);
  await sessions.signIn(() => Promise.resolve(client));
  return { ask, scene, sessions, tell, veil };
}

test.each<readonly [PlanLinksReading, unknown]>([
  [
    { file, problem: null },
    { plans, state: 'ready' },
  ],
  [
    { file, problem: 'timeout' },
    { plans, state: 'stale' },
  ],
  [
    { file: undefined, problem: 'timeout' },
    { plans: [], state: 'unavailable' },
  ],
  [
    { file: undefined, problem: 'missing' },
    { plans: [], state: 'ready' },
  ],
])('the list tells how far it can be trusted: %#', async (reading, data) => {
  const { ask, scene } = await startApp();
  scene.reading = reading;
  expect(await ask('listClassPlans')).toEqual({ ok: true, data });
});

test('plans are for a class that is offered them, and for a page that is there', async () => {
  const { ask, scene, sessions, veil } = await startApp();
  expect(await ask('joinClassPlans', ['x'])).toMatchObject({ code: 'invalid-input' });
  expect(await ask('joinClassPlans', [first, 'C'.repeat(20)])).toMatchObject({
    error: 'The course module selection changed. Open the list again.',
  });
  scene.reading = { file: undefined, problem: 'missing' };
  expect(await ask('joinClassPlans', [first])).toEqual({ ok: true, data: { plans: [], stopped: null } });
  scene.reading = { file: undefined, problem: 'timeout' };
  expect(await ask('joinClassPlans', [first])).toMatchObject({ data: { stopped: 'list-unread' } });
  scene.page = undefined;
  expect(await ask('joinClassPlans', [first])).toMatchObject({ code: 'not-found', error: 'simpleclub is not open.' });
  scene.isOffered = false;
  for (const name of ['listClassPlans', 'joinClassPlans'] as const)
    expect(await ask(name, [first])).toMatchObject({ code: 'forbidden' });
  scene.isOffered = true;
  sessions.signOut();
  expect(await ask('listClassPlans')).toMatchObject({ code: 'forbidden' });
  expect(veil.showPlanVeil).not.toHaveBeenCalled();
});

test('one run goes at a time, and ends with the sign-in', async () => {
  vi.useFakeTimers();
  const { ask, sessions, tell, veil } = await startApp();
  const running = ask('joinClassPlans', [second, first]);
  await vi.advanceTimersByTimeAsync(600);
  expect(await ask('joinClassPlans', [first])).toMatchObject({ error: 'The plans are being joined already.' });
  expect(tell).toHaveBeenCalledWith({ index: 0, total: 2, title: 'A' });
  expect(veil.tellPlanVeil).toHaveBeenCalledWith('classPlans.progress {"index":1,"total":2,"title":"A"}');
  sessions.signOut();
  expect(await running).toMatchObject({ code: 'session-changed' });
  expect(veil.hidePlanVeil).toHaveBeenCalledOnce();

  await sessions.signIn(() => Promise.resolve(client));
  const next = ask('joinClassPlans', [first]);
  await vi.advanceTimersByTimeAsync(600);
  await ask('stopClassPlans');
  expect(await next).toMatchObject({ data: { stopped: 'cancelled' } });
  vi.useRealTimers();
});

test('whoever closes simpleclub while the list is read has cancelled the run', async () => {
  const { ask, scene } = await startApp();
  scene.meanwhile = () => {
    scene.page = undefined;
    return ask('stopClassPlans');
  };
  const plan = { title: 'A', outcome: 'skipped' };
  expect(await ask('joinClassPlans', [first])).toEqual({ ok: true, data: { plans: [plan], stopped: 'cancelled' } });
});

test('no other page gets a script, and none that is on its way', async () => {
  vi.useFakeTimers();
  const { ask, scene } = await startApp();
  const page = scene.page;
  if (!page) throw new Error('There is no page.');
  page.led = (address) => address.replace(first, second);
  const led = ask('joinClassPlans', [first]);
  await vi.advanceTimersByTimeAsync(10_000);
  expect([await led, page.scripts]).toMatchObject([{ data: { stopped: 'signed-out' } }, []]);

  page.led = (address) => address;
  page.loading = true;
  const asked = ask('joinClassPlans', [first]);
  await vi.advanceTimersByTimeAsync(5000);
  expect(page.scripts).toEqual([]);
  page.loading = false;
  await vi.advanceTimersByTimeAsync(5000);
  expect(await asked).toEqual({ ok: true, data: { plans: [{ title: 'A', outcome: 'already' }], stopped: null } });
  expect(new Set(page.scripts)).toEqual(new Set([`/learn/plan/${first}`]));
  vi.useRealTimers();
});
