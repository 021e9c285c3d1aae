/*
 * Puts the request wrappers through their paces by calling the listeners that the window would
 * reach, with a real session manager behind them. Each test gets its own sign-in, wrappers and log
 * list from signedIn, so nothing carries over from one to the next. The handlers are tiny
 * functions that return, throw or end the sign-in halfway; what counts is the envelope that comes
 * back, the state of the session afterwards and the lines that were logged.
 */
import { readFile } from 'node:fs/promises';
import type { IpcMainInvokeEvent } from 'electron';
import { expect, test } from 'vitest';
import type { IpcResult, RequestName } from '../../bridge';
import { SessionManager } from '../session';
import { IliasClient } from '../ecampus/client';
import { currentLane } from '../ecampus/lanes';
import { AppError, asUnconfirmed, NamingError } from '../errors';
import { RequestWrappers, type Answering } from './wrappers';

const appUrl = 'file:///app/index.html';

/**
 * Without an account the session manager knows none, so handleAccount has to go through
 * readAccount and gets '7'.
 */
async function signedIn(account?: string) {
  const logged: string[] = [];
  const client = new IliasClient({ baseUrl: 'https://platform.test' });
  const sessions = new SessionManager({ onChange: () => undefined, accountOf: () => account });
  await sessions.signIn(() => Promise.resolve(client));
  const wrappers = new RequestWrappers({
    sessions,
    isAppUrl: (url) => url === appUrl,
    readAccount: () => Promise.resolve('7'),
    log: (text) => logged.push(text),
  });
  // An Answering has no name until its listener is made, so the name is chosen here; it decides
  // the priority, whether the request is counted and how a log line begins.
  const ask = (answering: Answering<unknown>, name: RequestName = 'getInbox', url = appUrl) =>
    answering.listener(name)({ senderFrame: { url } } as IpcMainInvokeEvent);
  return { ask, client, logged, sessions, wrappers };
}

/**
 * Folds both shapes of an envelope into one value, so that one expected list can mix data and
 * failure codes.
 */
const codeOf = (result: IpcResult<unknown>): unknown => (result.ok ? result.data : result.code);

test('a frame that is not the app page is refused before anything runs', async () => {
  const { ask, logged, wrappers } = await signedIn();
  const ran: string[] = [];
  const answer = await ask(
    wrappers.handle(() => ran.push('handler')),
    'getInbox',
    'https://embedded.test/',
  );
  expect(answer).toEqual({ ok: false, code: 'forbidden', error: 'Blocked IPC call from an untrusted frame.' });
  // The refusal is returned ahead of the listener's try block, so neither the handler nor the
  // logging in its catch is reached.
  expect([ran, logged]).toEqual([[], []]);
});

test('whatever a request of a past sign-in comes to, the window learns only that the sign-in changed', async () => {
  const outcomes = {
    success: () => 'the old mailbox',
    failure: () => {
      throw new AppError('offline', 'No network.');
    },
  };
  // Each key is the code that the window must get for the change beside it.
  const changes = {
    'session-expired': (sessions: SessionManager, client: IliasClient) => void sessions.expire(client),
    'session-changed': (sessions: SessionManager) => sessions.signOut(),
  };
  for (const [code, change] of Object.entries(changes)) {
    for (const finish of Object.values(outcomes)) {
      const { ask, client, sessions, wrappers } = await signedIn();
      const answer = await ask(
        wrappers.handleSession(() => {
          // The sign-in ends after the lease was taken and before the handler is done, so the
          // 'offline' failure must be replaced just as the successful result is.
          change(sessions, client);
          return finish();
        }),
      );
      expect(codeOf(answer)).toBe(code);
    }
  }
});

test('a request that meets the end of the sign-in ends it, and the next one is not even asked', async () => {
  const { ask, sessions, wrappers } = await signedIn('7');
  const expired = wrappers.handleSession(() => {
    throw new AppError('session-expired', 'The platform showed its sign-in page.');
  });
  // The catch in handleSession expires the lease's client and throws on, so the same failure that
  // the window sees has also changed the session.
  expect(codeOf(await ask(expired))).toBe('session-expired');
  expect(sessions.state.status).toBe('expired');
  // The wrapper looks at the lease's status before it calls the handler, so 'asked' is never
  // returned.
  expect(await ask(wrappers.handleSession(() => 'asked'))).toEqual({
    ok: false,
    code: 'session-expired',
    error: 'The zUdirav session has expired; nothing was asked.',
  });
  // What this computer keeps for the account stays at hand.
  expect(codeOf(await ask(wrappers.handleAccount((account) => account)))).toBe('7');
});

test('the account is asked for when it is not known, and must still be on screen when the answer comes', async () => {
  const { ask, sessions, wrappers } = await signedIn();
  expect(codeOf(await ask(wrappers.handleAccount((account) => account)))).toBe('7');
  // The handler itself succeeds; it is assertWorkspace, run after it, that finds another workspace
  // than the lease's and throws.
  expect(codeOf(await ask(wrappers.handleAccount(() => sessions.signOut())))).toBe('session-changed');
  // With nobody signed in there is no client to ask, so reading the account fails before
  // readAccount is called.
  expect(codeOf(await ask(wrappers.handleAccount((account) => account)))).toBe('session-expired');
});

test('a request waits for the platform at its own urgency, also in timers that it starts', async () => {
  const { ask, wrappers } = await signedIn();
  // The timer fires after the handler has returned its promise, and the four requests overlap. The
  // priority must therefore travel with each asynchronous call chain; a plain shared variable
  // would show the value of whichever request set it last.
  const urgency = wrappers.handleSession(
    () => new Promise((resolve) => setTimeout(() => resolve(currentLane()?.priority))),
  );
  // Two of these names are missing from the table of priorities and fall back to 'interactive'.
  const names: readonly RequestName[] = ['startExamAttempt', 'getExamPlayerState', 'fetchImage', 'getInbox'];
  const answers = await Promise.all(names.map((name) => ask(urgency, name)));
  expect(answers.map(codeOf)).toEqual(['exam', 'interactive', 'normal', 'interactive']);
});

test('running requests are counted, those about updates are not', async () => {
  const { ask, wrappers } = await signedIn();
  // The handler reads the counter while it is itself being answered: an ordinary request sees 1,
  // one about updates adds 0 and sees 0.
  const counting = wrappers.handle(() => wrappers.inFlight);
  // The awaits in the list run one after the other, so the second count starts from 0 again.
  const counts = [await ask(counting, 'getInbox'), await ask(counting, 'checkForUpdates')].map(codeOf);
  expect([...counts, wrappers.inFlight]).toEqual([1, 0, 0]);
});

test('only failures that somebody should look into are logged', async () => {
  const { ask, logged, wrappers } = await signedIn();
  const failing = (failure: Error) =>
    ask(
      wrappers.handle(() => {
        throw failure;
      }),
    );
  // A refusal of bad input goes back to the window but is not among the logged codes; a plain
  // Error gets the code 'unknown', which is.
  await failing(new AppError('invalid-input', 'No.'));
  await failing(new Error('Broken.'));
  expect(logged).toEqual(['getInbox failed (unknown): Broken.']);
});

test('the window learns what a failure is about, the log nothing personal', async () => {
  const { ask, logged, wrappers } = await signedIn();
  const letter = '/nowhere/Krankmeldung Amira.pdf';
  // The name sits in a system error's path, in a NamingError that is told what to hide, and in an
  // error wrapped by asUnconfirmed. The third must be logged exactly like the first, so wrapping
  // may not let the path through.
  for (const fail of [
    () => readFile(letter),
    () => Promise.reject(new NamingError('"amira" is not a login.', 'amira')),
    () => readFile(letter).catch((cause: unknown) => Promise.reject(asUnconfirmed(cause) as AppError)),
  ])
    expect(await ask(wrappers.handle<unknown>(fail))).toMatchObject({
      error: expect.stringMatching(/amira/i) as unknown,
    });
  expect(logged).toEqual([
    "getInbox failed (unknown): ENOENT: no such file or directory, open '…'",
    'getInbox failed (unknown): "…" is not a login.',
    "getInbox failed (unknown): ENOENT: no such file or directory, open '…'",
  ]);
});

test('late answers load once, and answer in the order of the requests', async () => {
  const { ask, wrappers } = await signedIn();
  const said: string[] = [];
  // Holds the resolver of each load that began, so its length is the number of loads and calling
  // an entry lets that load finish.
  const loads: (() => void)[] = [];
  const { getInbox, getMailDetail } = wrappers.late({ getInbox: '', getMailDetail: '' }, async () => {
    await new Promise<void>((resolve) => loads.push(resolve));
    const saying = (text: string) => wrappers.handleSession((): never => said.push(text) as never);
    return { getInbox: saying('inbox'), getMailDetail: saying('mail') };
  });
  const first = [ask(getInbox), ask(getMailDetail)];
  // This needs no await before it: from the listener to load everything runs without a pause, so
  // both requests have already asked and the second one shares the promise of the first.
  expect(loads).toHaveLength(1);
  loads[0]?.();
  await Promise.all(first);
  // Asked the other way round now, to show that the order follows the requests and not the table.
  await Promise.all([ask(getMailDetail), ask(getInbox)]);
  expect(said).toEqual(['inbox', 'mail', 'mail', 'inbox']);
  expect(loads).toHaveLength(1);
});

test('late answers serve nobody but who asked, and load again when that failed', async () => {
  const { ask, sessions, wrappers } = await signedIn();
  const loads = [
    () => Promise.reject(new Error('The file is locked.')),
    () => {
      sessions.signOut();
      return Promise.resolve();
    },
  ];
  const { getInbox } = wrappers.late({ getInbox: '' }, async () => {
    // Each load takes the next outcome from the list.
    await loads.shift()?.();
    return { getInbox: wrappers.handle((): never => 'the inbox' as never) };
  });
  // The first load fails and is forgotten, so the second request loads again. That load succeeds,
  // but the workspace changed while it ran, so its request is refused. The loaded code is kept all
  // the same, and the third request is answered without another load.
  expect([await ask(getInbox), await ask(getInbox), await ask(getInbox)].map(codeOf)).toEqual([
    'unknown',
    'session-changed',
    'the inbox',
  ]);
});
