import { beforeEach, expect, test, vi } from 'vitest';
import type { Api, IpcResult } from '../../bridge';
import type { OutlookStatus } from '../../bridge/outlook';
import { fakeApi } from '../kit/testing/fakeApi';
import { OutlookStore } from './outlookStore';

const account = { id: '1', address: 'amira@schule.test', name: 'Amira' };
const connected: OutlookStatus = { state: 'connected', account };
const nobody = { state: 'disconnected', account: null } as const;
let store: OutlookStore;
let answer: (result: IpcResult<OutlookStatus>) => void;
const asked = vi.fn<Api['outlookConnect']>(() => new Promise((resolve) => (answer = resolve)));

beforeEach(() => {
  asked.mockClear();
  fakeApi({ outlookConnect: asked, outlookDisconnect: () => Promise.resolve({ ok: true, data: nobody }) });
  store = new OutlookStore();
  store.initializeOutlook(nobody);
});

test('a connection is asked for once, and the last wish holds', async () => {
  const connecting = store.connectOutlook();
  await store.connectOutlook();
  expect(asked).toHaveBeenCalledTimes(1);
  expect(store.status.get().state).toBe('connecting');
  await store.disconnectOutlook();
  answer({ ok: true, data: connected });
  await connecting;
  expect(store.status.get()).toEqual(nobody);
});

test('what the mailbox says while somebody signs in does not hide how that ends', async () => {
  fakeApi({ outlookConnect: asked, outlookStatus: () => Promise.resolve({ ok: true, data: nobody }) });
  const connecting = store.connectOutlook();
  await store.readOutlook();
  answer({ ok: true, data: connected });
  await connecting;
  expect(store.status.get()).toEqual(connected);
});

test('the account stays known while the workspace does', async () => {
  const connecting = store.connectOutlook();
  answer({ ok: true, data: connected });
  await connecting;
  store.followOutlookSession(true);
  expect(store.status.get()).toEqual({ state: 'reconnect', account });
  store.followOutlookSession(false);
  expect(store.status.get()).toEqual(nobody);
});

test('without a registration there is nothing to connect, also after a new sign-in', () => {
  store.initializeOutlook({ state: 'unconfigured', account: null });
  store.followOutlookSession(false);
  expect(store.status.get().state).toBe('unconfigured');
});
