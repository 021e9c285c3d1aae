import path from 'node:path';
import { pathToFileURL } from 'node:url';
import { expect, test } from 'vitest';
import { appUrlCheck } from '../window/appPage';
import { staysInEcampusWindow } from './ecampusPages';
import { mayNavigate } from './navigationGuard';
import { detectPortable } from '../portable';
import { answerViewRequest } from './viewScheme';
import { fixedWindowBounds } from '../window/windowBounds';

const isAppUrl = appUrlCheck('/opt/tovilo/renderer/index.html');
const appPage = pathToFileURL('/opt/tovilo/renderer/index.html').href;

test.each([
  [appPage, true],
  [`${appPage}?day=1#top`, true],
  ['file:///opt/tovilo/renderer/other.html', false],
  ['file://server/opt/tovilo/renderer/index.html', false],
  ['https://platform.test/opt/tovilo/renderer/index.html', false],
  ['', false],
])('%j is the app page: %s', (url, is) => {
  expect(isAppUrl(url)).toBe(is);
});

test('an app that was started as c:\\ knows its page at C:\\', () => {
  const started = process.platform === 'win32' ? 'c:\\tovilo\\index.html' : '/c:/tovilo/index.html';
  expect(appUrlCheck(started)('file:///C:/tovilo/index.html')).toBe(true);
});

test('pages go only where their browser session may go', () => {
  const addresses = [appPage, 'https://platform.test/', 'http://platform.test/', 'javascript:alert(1)'];
  const allowed = (['app-page-only', 'https', 'anywhere'] as const).map((freedom) =>
    addresses.map((url) => mayNavigate(freedom, url, isAppUrl)),
  );
  expect(allowed).toEqual([
    [true, false, false, false],
    [false, true, false, false],
    [true, true, true, true],
  ]);
});

test.each([
  ['https://platform.test/course', true],
  ['http://platform.test/course', false],
  ['https://login.test/', true],
  ['https://account.login.test/', true],
  ['https://badlogin.test/', false],
  ['https://platform.test.elsewhere.test/', false],
  ['nonsense', false],
])('a platform window shows %s itself: %s', (url, stays) => {
  expect(staysInEcampusWindow(url, { origin: 'https://platform.test', signInHosts: ['login.test'] })).toBe(stays);
});

test.each([
  [
    'a large display',
    { x: 0, y: 0, width: 1920, height: 1040 },
    undefined,
    { x: 320, y: 120, width: 1280, height: 800 },
  ],
  ['a small one', { x: 0, y: 0, width: 1366, height: 728 }, undefined, { x: 43, y: 0, width: 1280, height: 728 }],
  [
    'a corner of the second one',
    { x: 1920, y: 0, width: 1920, height: 1040 },
    { x: 3700, y: 900, width: 1280, height: 800 },
    { x: 2560, y: 240, width: 1280, height: 800 },
  ],
])('the window’s place on %s', (_name, workArea, around, bounds) => {
  expect(fixedWindowBounds(workArea, around)).toEqual(bounds);
});

test('the portable app is known by its starter, its switch or its file', () => {
  const installed = { environment: {}, commandLine: ['tovilo'], executable: '/opt/tovilo/tovilo', exists: () => false };
  expect([
    detectPortable(installed),
    detectPortable({ ...installed, environment: { PORTABLE_EXECUTABLE_DIR: 'E:\\' } }),
    detectPortable({ ...installed, commandLine: ['tovilo', '--portable'] }),
    detectPortable({ ...installed, exists: (file) => file === path.join('/opt/tovilo', '.portable') }),
  ]).toEqual([false, true, true, true]);
});

test('stored pages are cleared from the hosts that are being cleared, and from no other', () => {
  const hosts = new Set(['lesson']);
  const ask = (url: string, method = 'GET') => answerViewRequest({ method, url }, hosts);
  expect([
    ask('tovilo-view://lesson/forget-storage').status,
    ask('tovilo-view://other/forget-storage').status,
    ask('tovilo-view://lesson/').status,
    ask('tovilo-view://lesson/forget-storage', 'POST').status,
    ask('::').status,
  ]).toEqual([200, 404, 404, 405, 400]);
});
