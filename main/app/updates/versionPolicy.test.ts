/*
 * Runs the version gate on a frozen clock, with a scripted fetch and a store held in memory, then
 * checks the parsing, comparing and error-naming functions on their own. `gate` returns a scene
 * next to the gate: the fake fetch and store read their answers from it, while decisions, log
 * lines and the number of fetches collect in it. A test can therefore change the scene between two
 * calls and see what the same gate makes of it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { VersionPolicyDecision } from '../../../bridge';
import {
  errorCategory,
  isVersionSupported,
  parsePolicyDocument,
  VersionPolicyGate,
  type CachedPolicy,
} from './versionPolicy';

const now = Date.UTC(2026, 2, 10);
const minutes = 60_000;

// The gate measures age with `Date.now()`, so a frozen clock lets a test stand exactly on the edge
// of the limit.
beforeEach(() => vi.useFakeTimers({ now }));
afterEach(() => vi.useRealTimers());

const offline = (): Promise<unknown> => Promise.reject(new Error('net::ERR_INTERNET_DISCONNECTED'));
const policy = (minimumVersion: string) => (): Promise<unknown> => Promise.resolve({ schema: 1, minimumVersion });

function gate(fetchPolicy: () => Promise<unknown>, kept?: CachedPolicy) {
  const scene = { fetchPolicy, fetches: 0, told: [] as VersionPolicyDecision[], logged: [] as string[], kept };
  const versions = new VersionPolicyGate({
    currentVersion: '2.7.1',
    // Looks up `scene.fetchPolicy` anew at each call, so a test that assigns another one changes
    // the next answer.
    fetchPolicy: () => {
      scene.fetches++;
      return scene.fetchPolicy();
    },
    store: {
      read: () => Promise.resolve(scene.kept),
      write: (written) => {
        scene.kept = written;
        return Promise.resolve();
      },
    },
    onChange: (decision) => scene.told.push(decision),
    log: (text) => scene.logged.push(text),
  });
  return { scene, versions };
}

const tooOld = { status: 'update-required', minimumVersion: '2.8.0' };
/**
 * Fetched in 1970 and so long stale, yet it still forbids: age decides when to ask again, not
 * whether a kept minimum counts.
 */
const keptTooOld = { minimumVersion: '2.8.0', checkedAt: 0 };

test.each([
  ['the server allows it', policy('2.7.1'), undefined, [{ status: 'allowed' }]],
  ['the server forbids it', policy('2.8.0'), undefined, [tooOld]],
  ['nothing can be asked and nothing is known', offline, undefined, [{ status: 'allowed' }]],
  ['nothing can be asked, but it was forbidden', offline, keptTooOld, [tooOld]],
  ['it was forbidden and no longer is', policy('2.7.0'), keptTooOld, [tooOld, { status: 'allowed' }]],
  [
    'the answer is no policy',
    () => Promise.resolve({ schema: 2, minimumVersion: '9.0.0' }),
    undefined,
    [{ status: 'allowed' }],
  ],
])('a start where %s', async (_name, fetchPolicy, kept, told) => {
  const { scene, versions } = gate(fetchPolicy, kept);
  await versions.start();
  expect(scene.told).toEqual(told);
});

test('signing in rests on a policy of the last quarter of an hour, asked for once', async () => {
  const { scene, versions } = gate(policy('2.7.0'));
  // All three calls overlap and must share one fetch.
  await Promise.all([versions.start(), versions.ensureFreshForAuth(), versions.ensureFreshForAuth()]);
  expect(scene.fetches).toBe(1);
  // An age of 899,999 ms is still fresh; at 900,000 ms the strict comparison fails and the policy
  // is fetched again.
  vi.setSystemTime(now + 15 * minutes - 1);
  await versions.ensureFreshForAuth();
  expect(scene.fetches).toBe(1);
  vi.setSystemTime(now + 15 * minutes);
  scene.fetchPolicy = policy('2.8.0');
  expect(await versions.ensureFreshForAuth()).toEqual(tooOld);
});

test.each([
  ['2.7.1', '2.7.1'],
  ['3.0.0-beta.1', '3.0.0-beta.1'],
  ['v2.7.1', undefined],
  [' 2.7.1', undefined],
  ['2.7.1 ', undefined],
  ['=2.7.1', undefined],
  ['2.7', undefined],
  [2, undefined],
])('the minimum %j is read as %j', (minimumVersion, read) => {
  expect(parsePolicyDocument({ schema: 1, minimumVersion })).toBe(read);
});

// A prerelease ranks below its release, and parts compare as numbers, so 10 beats 9. "development"
// is no version at all and passes any minimum.
test.each([
  ['2.7.1', '2.7.1-beta.1', true],
  ['2.7.1-beta.1', '2.7.1', false],
  ['2.10.0', '2.9.9', true],
  ['development', '9.0.0', true],
])('version %s where %s is the least: %s', (current, minimum, supported) => {
  expect(isVersionSupported(current, minimum)).toBe(supported);
});

test('the log learns what kind of failure it was and nothing else', () => {
  const denied = Object.assign(new Error("EACCES: '/home/amira/version-policy.json'"), { code: 'EACCES' });
  expect(
    [denied, new Error('net::ERR_FAILED'), new Error('The policy request timed out.'), new Error('https://a.test')].map(
      errorCategory,
    ),
  ).toEqual(['EACCES', 'net::ERR_FAILED', 'The policy request timed out.', 'error']);
});
