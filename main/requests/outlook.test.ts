import { expect, test } from 'vitest';
import { serversForTests } from '../../dev/servers/forTests';
import { asking, signedIn } from '../../dev/servers/requests';
import { bad } from '../services/outlook/failures';
import type { OutlookAuth } from '../services/outlook/outlookAuth';
import { RunningDownloads } from '../services/downloads/runningDownloads';
import { outlookAnswers } from './outlook';

const servers = await serversForTests();

/** Asks as the window does; the mailbox answers every operation so. */
async function answering(operation: () => Promise<unknown>) {
  const { client, sessions, wrappers } = await signedIn(servers);
  const auth: Partial<OutlookAuth> = {
    use: () => operation() as Promise<never>,
    state: { state: 'connected', account: null },
  };
  const ask = asking(
    outlookAnswers(wrappers, {
      auth: auth as OutlookAuth,
      say: ([, english]) => english,
      readAccount: () => Promise.resolve('1'),
      origin: 'https://graph.test',
      runningDownloads: new RunningDownloads(),
      downloadFolder: () => '/nowhere',
      askWhereToSave: () => Promise.resolve(undefined),
    }),
  );
  return { ask, expire: () => sessions.expire(client) };
}

test('what went wrong is said in the window’s language', async () => {
  const { ask } = await answering(() => Promise.reject(bad('folderFirst')));
  expect(await ask('outlookList', 'AAMk=')).toMatchObject({
    code: 'invalid-input',
    error: 'Load the Outlook folders first.',
  });
});

test('a message that went out while the sign-in ended is never told as unsent', async () => {
  const { ask, expire } = await answering(() => {
    expire();
    return Promise.resolve();
  });
  expect(await ask('outlookSend', 'AAMk=')).toMatchObject({ code: 'session-expired', reason: 'unconfirmed' });
});

test('a file that nobody wants to save is not saved', async () => {
  const { ask } = await answering(() => Promise.resolve({ name: 'a.txt', data: new Uint8Array() }));
  expect(await ask('outlookDownloadAttachment', 'AAMk=', 'file')).toEqual({ ok: true, data: { saved: false } });
});
