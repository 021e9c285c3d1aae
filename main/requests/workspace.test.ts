/*
 * Tests the requests of the workspace, the daily preferences, the mail favorites and the feedback
 * together, over one real session and one real workspace. The storage, the platform's address and
 * the weather source are replaced, so nothing is kept between tests. Each test calls signedIn for
 * a window of its own and then asks through the listeners, as the window would. The first group
 * covers refused input, the last test what is set and read back.
 */
import type { IpcMainInvokeEvent } from 'electron';
import { expect, test } from 'vitest';
import { sources } from '../../bridge/workspace';
import type { RequestName } from '../../bridge';
import { SessionManager } from '../session';
import { IliasClient } from '../ecampus/client';
import { DailyWeather } from '../services/today/dailyWeather';
import { WeatherService } from '../services/today/weatherService';
import type { AccountMemory } from '../services/workspace/accountMemory';
import { emptyAccountRecord } from '../services/workspace/accountRecord';
import { WorkspaceData } from '../services/workspace/workspaceData';
import { feedbackAnswers } from './feedback';
import { mailFavoriteAnswers } from './mail';
import { todayAnswers } from './today';
import { workspaceAnswers } from './workspace';
import { RequestWrappers } from './wrappers';

/** The requests of a window in which someone is signed in; nothing is remembered beyond the test. */
async function signedIn() {
  // Reading gives the empty record each time, and writing reports success without keeping
  // anything. What a test reads back therefore comes from the workspace itself.
  const memory: Pick<AccountMemory, 'get' | 'set' | 'save'> = {
    get: () => Promise.resolve(emptyAccountRecord),
    set: () => Promise.resolve(true),
    save: () => Promise.resolve(),
  };
  const workspace = new WorkspaceData({
    memory,
    keptExams: () => Promise.resolve(undefined),
    publish: () => undefined,
    checkedSources: sources,
    // Turns reading off, which is why the last check of this file gets started: false with the
    // reason 'off'.
    poll: () => 'off',
    materialsScanLimit: 200,
    onFeedAudience: () => undefined,
    log: () => undefined,
  });
  // The type is written out because the callback below mentions sessions itself, and TypeScript
  // could not infer it from there.
  const sessions: SessionManager = new SessionManager({
    // The workspace follows the session through this callback, so it has to exist before the
    // sign-in. The lease is taken when the callback runs, by which time sessions is assigned.
    onChange: (state) => workspace.follow(state, sessions.lease()),
    accountOf: () => '7',
  });
  await sessions.signIn(() => Promise.resolve(new IliasClient({ baseUrl: 'https://platform.test' })));
  const wrappers = new RequestWrappers({
    sessions,
    isAppUrl: () => true,
    readAccount: () => Promise.resolve('7'),
    log: () => undefined,
  });
  // Every fetch fails; the tests here ask for preferences, not for the weather itself.
  const service = new WeatherService({ origin: 'https://weather.test', fetchJson: () => Promise.reject(new Error()) });
  const answers = {
    ...workspaceAnswers(wrappers, { sessions, workspace }),
    ...todayAnswers(wrappers, { workspace, weather: new DailyWeather({ service, inSight: () => true }) }),
    ...mailFavoriteAnswers(wrappers, workspace),
    ...feedbackAnswers(wrappers),
  };
  // The type joins the names of all four groups, so a test can ask for any of them by name alone.
  return (name: keyof typeof answers & RequestName, ...args: unknown[]) =>
    answers[name].listener(name)({ senderFrame: { url: 'file:///app/index.html' } } as IpcMainInvokeEvent, ...args);
}

// Each row is a request, its arguments and the exact message. Some are near misses: '07' is
// refused although '7' is accepted further down, and 'yes' is not a boolean.
test.each([
  ['checkNow', ['outlook'], 'Unknown source.'],
  ['openTarget', ['mail:x'], 'Unknown target.'],
  ['markTargetSeen', [undefined], 'Unknown target.'],
  ['setOnboarding', ['new'], 'Unknown onboarding state.'],
  ['setDailyPreferences', [{ city: 'geonames:1' }], 'Unknown weather place.'],
  ['setMailFavorite', ['07', true], 'Invalid mail favorite.'],
  ['setMailFavorite', ['7', 'yes'], 'Invalid mail favorite.'],
] as const)('%s refuses %j', async (name, args, error) => {
  const ask = await signedIn();
  // toEqual compares the whole answer, so a refusal must carry its code and message and no data.
  expect(await ask(name, ...args)).toEqual({ ok: false, code: 'invalid-input', error });
});

test('the classroom feedback is turned off, whatever is sent', async () => {
  const ask = await signedIn();
  const refused = { ok: false, code: 'forbidden', error: 'The classroom feedback is turned off.' };
  expect(await ask('getFeedbackStatus')).toEqual(refused);
  // Well-formed or not, the content does not matter: the answer is the same refusal as for the
  // status.
  expect(await ask('submitFeedback', { rating: 9 }, 0)).toEqual(refused);
});

test('what the window sets is what it reads', async () => {
  const ask = await signedIn();
  const preferences = { weather: true, city: 'Kiel', digest: false, motion: 'system' };
  // The extra cityName is sent along and must be missing from the answer, since the window does
  // not decide what a place is called.
  expect(await ask('setDailyPreferences', { ...preferences, cityName: 'x' })).toEqual({ ok: true, data: preferences });
  expect(await ask('getDailyPreferences')).toEqual({ ok: true, data: preferences });
  // The answer to setting one favorite is the whole list, the same that getMailFavorites gives
  // next.
  expect(await ask('setMailFavorite', '7', true)).toEqual({ ok: true, data: ['7'] });
  expect(await ask('getMailFavorites')).toEqual({ ok: true, data: ['7'] });
  expect(await ask('setOnboarding', 'completed')).toEqual({ ok: true, data: null });
  // Onboarding has no request of its own for reading; it shows in the account part of the
  // snapshots.
  expect(await ask('getSnapshots')).toMatchObject({ ok: true, data: { account: { onboarding: 'completed' } } });
  expect(await ask('checkNow', 'inbox')).toEqual({ ok: true, data: { started: false, reason: 'off' } });
});
