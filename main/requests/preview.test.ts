/*
 * Checks which items lead to a download when a window asks for a preview. The items are granted to
 * the session's lease first; a request then names only an id, and the address comes from the
 * granted item. fetchFile is a mock, so the test can show that the refused requests fetched
 * nothing and the accepted one fetched once.
 */
import type { IpcMainInvokeEvent } from 'electron';
import { expect, test, vi } from 'vitest';
import type { RepositoryItem } from '../../bridge/courses';
import { SessionManager } from '../session';
import { IliasClient } from '../ecampus/client';
import { MaterialPreviews } from '../services/preview/materialPreviews';
import { previewAnswers } from './preview';
import { RequestWrappers } from './wrappers';

const appUrl = 'file:///app/index.html';
const origin = 'https://zudirav.test';
const log = (): void => undefined;

/**
 * By default a file with a download address on the platform; more is spread last, so a case
 * overrides just the field it is about.
 */
const item = (id: string, more: Partial<RepositoryItem>): RepositoryItem => ({
  id,
  parentId: '1',
  type: 'file',
  title: `Notiz ${id}.txt`,
  url: `${origin}/${id}`,
  downloadUrl: `${origin}/download/${id}`,
  downloadAdvertised: true,
  ...more,
});

test('only a listed file of the platform is fetched, by the address that the platform gave', async () => {
  const sessions = new SessionManager({ onChange: () => undefined, accountOf: () => 'amira' });
  const client = new IliasClient({ baseUrl: origin, clientId: 'x', userAgent: 'x', log });
  await sessions.signIn(() => Promise.resolve(client));
  // 7 is an ordinary file, 8 is a folder, and 9 is a file whose download address lies on another
  // origin.
  sessions
    .lease()
    .grant([item('7', {}), item('8', { type: 'fold' }), item('9', { downloadUrl: 'https://elsewhere.test/9' })]);
  const fetchFile = vi.fn(() => Promise.resolve({ kind: 'file' as const, data: Buffer.from('Hallo') }));
  const wrappers = new RequestWrappers({
    sessions,
    isAppUrl: (url) => url === appUrl,
    readAccount: () => Promise.resolve('amira'),
    log,
  });
  const answers = previewAnswers(wrappers, { previews: new MaterialPreviews({ log }), fetchFile });
  const event = { senderFrame: { url: appUrl } } as IpcMainInvokeEvent;
  const ask = (...args: readonly unknown[]) => answers.previewMaterial.listener('previewMaterial')(event, ...args);
  const { generation } = sessions.state;

  expect(await ask('7', 'op', generation - 1)).toMatchObject({ code: 'session-changed' });
  // 77 was not granted, so there is no item to take an address from.
  expect(await ask('77', 'op', generation)).toMatchObject({ code: 'not-found' });
  expect(await ask('7', 'o.p', generation)).toMatchObject({ code: 'invalid-input', error: 'Invalid operation id.' });
  for (const id of ['8', '9']) {
    expect(await ask(id, 'op', generation)).toMatchObject({ error: `"Notiz ${id}.txt" has no preview.` });
  }
  // Has to stand before the successful request, as it looks at all calls so far.
  expect(fetchFile).not.toHaveBeenCalled();

  expect(await ask('7', 'op', generation)).toMatchObject({ ok: true, data: { kind: 'text', text: 'Hallo' } });
  // The address is the item's downloadUrl, not its url, and the client is the one that signed in.
  expect(fetchFile).toHaveBeenCalledExactlyOnceWith(client, `${origin}/download/7`, expect.anything());
  // The preview is already finished, and cancelling its operation still succeeds with null.
  expect(await answers.cancelPreview.listener('cancelPreview')(event, 'op')).toEqual({ ok: true, data: null });
});
