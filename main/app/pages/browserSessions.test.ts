import { EventEmitter } from 'node:events';
import type { Session, WebContents } from 'electron';
import { expect, test, vi } from 'vitest';
import { prepareBrowserSessions } from './browserSessions';
import { partitions } from './partitions';

type Ask = NonNullable<Parameters<Session['setPermissionRequestHandler']>[0]>;

const asked = vi.hoisted(() => new Map<string, Ask>());

vi.mock('electron', () => {
  const browser = (name: string) => ({
    setUserAgent: () => undefined,
    on: () => undefined,
    setPermissionRequestHandler: (ask: Ask) => asked.set(name, ask),
    setPermissionCheckHandler: () => undefined,
    setDevicePermissionHandler: () => undefined,
  });
  return { session: { defaultSession: browser('own'), fromPartition: browser } };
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
  expect(granted('own', pages.window)).toEqual(['fullscreen']);
  expect(granted('own', pages.window, { requestingUrl: 'app', isMainFrame: false })).toEqual([]);
  expect(granted('own', pages.window, { requestingUrl: 'elsewhere', isMainFrame: true })).toEqual([]);
  expect(granted('own', pages.site)).toEqual([]);
  for (const browser of [partitions.ecampus, partitions.techChat]) {
    expect(granted(browser, pages.site)).toEqual(['fullscreen', 'clipboard-sanitized-write']);
    expect(granted(browser, pages.other)).toEqual([]);
  }
  expect(granted(partitions.outlookWeb, pages.other)).toEqual(['clipboard-sanitized-write']);
});
