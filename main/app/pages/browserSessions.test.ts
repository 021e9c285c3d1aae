import { EventEmitter } from 'node:events';
import type { Session, WebContents } from 'electron';
import { expect, test, vi } from 'vitest';
import { prepareBrowserSessions } from './browserSessions';
import { partitions } from './partitions';

type Ask = NonNullable<Parameters<Session['setPermissionRequestHandler']>[0]>;

type Check = NonNullable<Parameters<Session['setPermissionCheckHandler']>[0]>;

const asked = vi.hoisted(() => new Map<string, Ask>());
const checked = vi.hoisted(() => new Map<string, Check>());
const spelled = vi.hoisted(() => ({ languages: ['en-US'] }));

vi.mock('electron', () => {
  const browser = (name: string) => ({
    setUserAgent: () => undefined,
    on: () => undefined,
    setPermissionRequestHandler: (ask: Ask) => asked.set(name, ask),
    setPermissionCheckHandler: (check: Check) => checked.set(name, check),
    setDevicePermissionHandler: () => undefined,
    availableSpellCheckerLanguages: ['da', 'de', 'en-US'],
    getSpellCheckerLanguages: () => spelled.languages,
    setSpellCheckerLanguages: (languages: string[]) => (spelled.languages = languages),
  });
  return { session: { defaultSession: browser('own'), fromPartition: browser } };
});

const prepare = (): void =>
  prepareBrowserSessions({
    userAgent: 'Browser',
    isAppUrl: () => false,
    isMainPage: () => false,
    isEmbeddedSite: () => false,
  });

test.each([
  [['en-US'], ['en-US', 'de']],
  [['de'], ['de']],
  [['de-AT'], ['de-AT']],
])('German words count as right on a PC whose languages are %j', (known, now) => {
  spelled.languages = known;
  prepare();
  expect(spelled.languages).toEqual(now);
});

test('pages get nothing but the few permissions that they need', () => {
  const page = (): WebContents => new EventEmitter() as unknown as WebContents;
  const pages = { window: page(), site: page(), other: page() };
  prepareBrowserSessions({
    userAgent: 'Browser',
    isAppUrl: (url) => url === 'app',
    isMainPage: (asking) => asking === pages.window,
    isEmbeddedSite: (asking) => asking === pages.site,
  });
  const granted = (browser: string, asking: WebContents, frame = { requestingUrl: 'app', isMainFrame: true }) =>
    (['fullscreen', 'clipboard-sanitized-write', 'clipboard-read', 'media', 'notifications'] as const).filter(
      (permission) => {
        const answers: boolean[] = [];
        asked.get(browser)?.(asking, permission, (answer) => answers.push(answer), frame);
        return answers[0];
      },
    );
  expect(granted('own', pages.window)).toEqual(['fullscreen', 'clipboard-sanitized-write']);
  expect(granted('own', pages.window, { requestingUrl: 'app', isMainFrame: false })).toEqual([]);
  expect(granted('own', pages.window, { requestingUrl: 'elsewhere', isMainFrame: true })).toEqual([]);
  expect(granted('own', pages.site)).toEqual([]);
  for (const browser of [partitions.ecampus, partitions.techChat]) {
    expect(granted(browser, pages.site)).toEqual(['fullscreen', 'clipboard-sanitized-write']);
    expect(granted(browser, pages.other)).toEqual([]);
  }
  expect(granted(partitions.outlookWeb, pages.other)).toEqual(['clipboard-sanitized-write']);

  // Some things are not asked for but only checked, and allowed where nobody says no.
  const allowed = (browser: string) =>
    (['clipboard-sanitized-write', 'notifications'] as const).filter(
      (permission) => checked.get(browser)?.(pages.site, permission, '', { isMainFrame: true }) !== false,
    );
  expect([partitions.ecampus, partitions.techChat].flatMap(allowed)).toEqual(
    Array(2).fill('clipboard-sanitized-write'),
  );
});
