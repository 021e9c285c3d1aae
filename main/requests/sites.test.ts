/*
 * Tests the site requests with a real session manager and real wrappers, while the sites, Outlook
 * and the views are small objects that note what they are given. startApp builds a new set for
 * each call, so the tests share no state. They cover who may open a site, which mark goes along
 * with it, which address the browser gets, and which sender may place a site.
 */
import type { IpcMainInvokeEvent, WebContents } from 'electron';
import { expect, test, vi } from 'vitest';
import type { IpcResult } from '../../bridge';
import type { SitesRequests } from '../../bridge/requests/sites';
import type { EmbeddedSite } from '../../bridge/sites';
import type { EmbeddedSites } from '../app/sites/embeddedSites';
import type { EmbeddedViews } from '../app/sites/embeddedViews';
import type { OutlookWebAccess } from '../app/sites/outlookWebAccess';
import type { IliasClient } from '../ecampus/client';
import { AppError } from '../errors';
import { SessionManager } from '../session';
import { accountMark, outlookWebOwnerMark, sitesAnswers } from './sites';
import { RequestWrappers } from './wrappers';

const appUrl = 'file:///app/index.html';
const client = {} as unknown as IliasClient;

/** The requests of the sites, with what each opening was given. */
function startApp({ account, url = '' }: { readonly account?: string; readonly url?: string } = {}) {
  const log = (): void => undefined;
  const sessions = new SessionManager({ onChange: log, accountOf: () => account });
  // Serves the wrappers and the site requests alike; unless a test makes it fail, the platform
  // names account 7.
  const readAccount = vi.fn(() => Promise.resolve('7'));
  const wrappers = new RequestWrappers({ sessions, isAppUrl: (address) => address === appUrl, readAccount, log });
  const marks: unknown[] = [];
  // A test can replace this function to let something happen while a site is opening.
  const during = { opening: (): void => undefined };
  const open = (mark: string | null, stillWanted: () => boolean): Promise<boolean> => {
    marks.push(mark);
    during.opening();
    // Asked only after the hook has run, so a sign-out in the hook already counts.
    return Promise.resolve(stillWanted());
  };
  const openExternal = vi.fn<(address: string) => Promise<void>>(() => Promise.resolve());
  const setStage = vi.fn();
  // Empty, because only its identity matters: the requests compare the sender with this very
  // object.
  const page = {} as unknown as WebContents;
  const answers = sitesAnswers(wrappers, {
    sessions,
    mainWindow: { page },
    sites: {
      open: (_site: EmbeddedSite, mark: string | null, wanted: () => boolean) => open(mark, wanted),
    } as unknown as EmbeddedSites,
    outlook: { open } as unknown as OutlookWebAccess,
    views: { setStage, pageOf: () => ({ getURL: () => url }) } as unknown as EmbeddedViews,
    startOf: (site) => `https://${site}.test/`,
    openExternal,
    readAccount,
  });
  // Takes the sender first, so that a test can also ask as another page than the app window.
  const askFrom =
    (sender: WebContents) =>
    (name: keyof SitesRequests, ...args: unknown[]): Promise<IpcResult<unknown>> =>
      answers[name].listener(name)({ sender, senderFrame: { url: appUrl } } as IpcMainInvokeEvent, ...args);
  return { sessions, readAccount, marks, during, openExternal, setStage, ask: askFrom(page), askFrom };
}

const done = { ok: true, data: null };

test('a site opens for whoever is signed in, and for nobody else', async () => {
  const { ask, marks, sessions, during } = startApp({ account: '7' });
  expect(await ask('openEmbedded', 'simpleclub')).toMatchObject({ code: 'forbidden' });
  // The name is checked before the session, so an unknown site is invalid input even while nobody
  // is signed in.
  expect(await ask('openEmbedded', 'elsewhere')).toMatchObject({ code: 'invalid-input', error: 'No such site.' });
  await sessions.signIn(() => Promise.resolve(client));
  expect(await ask('openEmbedded', 'simpleclub')).toEqual(done);
  expect(await ask('openEmbedded', 'outlook')).toEqual(done);
  // Both marks come from account 7, yet they must differ, because the kind of mark is part of what
  // is hashed.
  expect(marks).toEqual([accountMark('7'), outlookWebOwnerMark('7')]);
  expect(new Set(marks).size).toBe(2);

  // With an expired session the account is still known, which is enough for Outlook; the
  // Lernzeitkonto needs a live session and is refused.
  sessions.expire(client);
  expect(await ask('openEmbedded', 'lernzeitkonto')).toMatchObject({ code: 'session-expired' });
  expect(await ask('openEmbedded', 'outlook')).toEqual(done);
  // Signing out in the middle of the opening makes stillWanted false, and the request ends as
  // session-changed.
  during.opening = () => sessions.signOut();
  expect(await ask('openEmbedded', 'techchat')).toMatchObject({ code: 'session-changed' });
});

test('nobody loses their sign-ins because the app does not know yet who they are', async () => {
  // No account is given, so the lease does not know one and each opening has to ask readAccount.
  const { ask, marks, readAccount, sessions } = startApp();
  await sessions.signIn(() => Promise.resolve(client));
  readAccount.mockRejectedValueOnce(new AppError('offline', 'zUdirav could not be reached.'));
  expect(await ask('openEmbedded', 'simpleclub')).toMatchObject({ code: 'offline' });
  // The opening stopped before any mark was handed on; had it gone on with null, the stored
  // sign-ins would have been lost.
  expect(marks).toEqual([]);
  expect(await ask('openEmbedded', 'simpleclub')).toEqual(done);
  // Only a platform that answers and does not tell leaves them unknown.
  readAccount.mockRejectedValueOnce(new Error('zUdirav did not show which account is signed in.'));
  expect(await ask('openEmbedded', 'simpleclub')).toEqual(done);
  // The first attempt left no mark, the second found account 7, and the third went on with null.
  expect(marks).toEqual([accountMark('7'), null]);
  sessions.expire(client);
  // Outlook opens after an expiry only where the account is known. Here it has to be asked for,
  // and that needs a client which the expired session no longer gives.
  expect(await ask('openEmbedded', 'outlook')).toMatchObject({ code: 'session-expired' });
});

test('the browser goes on where simpleclub stands, and begins the others anew', async () => {
  const shown = startApp({ url: 'https://simpleclub.test/lernen' });
  // Every view reports the simpleclub address, so the expected start pages of the other two show
  // that they ignore where the view stands.
  for (const site of ['simpleclub', 'techchat', 'outlook']) await shown.ask('embeddedCommand', site, 'external');
  // A blank page is no place to go on from, so simpleclub begins at its start page too.
  const blank = startApp({ url: 'about:blank' });
  await blank.ask('embeddedCommand', 'simpleclub', 'external');
  expect([...shown.openExternal.mock.calls, ...blank.openExternal.mock.calls].flat()).toEqual([
    'https://simpleclub.test/lernen',
    'https://techchat.test/',
    'https://outlook.test/',
    'https://simpleclub.test/',
  ]);
  // The first command exists for Outlook only. The second is a name that every plain object
  // inherits, and it must not count as a command. A missing one is looked up as the text
  // 'undefined'.
  for (const command of ['clear-session', 'constructor', undefined]) {
    const answer = await shown.ask('embeddedCommand', 'simpleclub', command);
    expect(answer).toMatchObject({ code: 'invalid-input', error: 'No such command.' });
  }
});

test('only the window places a site', async () => {
  const { ask, askFrom, setStage } = startApp();
  // Looks the same as the app window's page but is another object, and is refused for that alone.
  const other = askFrom({} as unknown as WebContents);
  expect(await other('setEmbeddedStage', 'simpleclub', null)).toMatchObject({ code: 'forbidden' });
  expect(setStage).not.toHaveBeenCalled();
  expect(await ask('setEmbeddedStage', 'simpleclub', null)).toEqual(done);
  // 1 would pass as true in a condition; the request wants a real boolean.
  expect(await ask('setEmbeddedCovered', 'simpleclub', 1)).toMatchObject({ code: 'invalid-input' });
});
