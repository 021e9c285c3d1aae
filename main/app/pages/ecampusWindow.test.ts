import { EventEmitter } from 'node:events';
import type { BrowserWindow } from 'electron';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { OtherWindows } from '../leaving/otherWindows';
import { openEcampusWindow } from './ecampusWindow';
import { LeavingPages } from './leavingPages';

const asked = vi.hoisted(() => vi.fn(() => new Promise<never>(() => undefined)));

vi.mock('electron', () => ({
  BrowserWindow: function () {
    return new Window();
  },
  dialog: { showMessageBox: asked },
  screen: { getPrimaryDisplay: () => ({ workArea: { x: 0, y: 0, width: 1920, height: 1040 } }) },
}));

/** The browser session that all windows of the platform share. */
const browser = new EventEmitter();

class Page extends EventEmitter {
  url = '';
  readonly session = browser;
  readonly getURL = () => this.url;
  readonly isCrashed = () => false;
  readonly isDestroyed = () => false;
  readonly executeJavaScript = () => new Promise(() => undefined);
}

class Window extends EventEmitter {
  static latest: Window;
  readonly webContents = new Page();
  destroyed = false;
  readonly isDestroyed = () => this.destroyed;
  readonly show = () => undefined;
  /** No page comes. */
  readonly loadURL = () => Promise.reject(new Error('ERR_FAILED (-2) loading'));
  readonly close = () => {
    const event = new Event('close', { cancelable: true });
    this.emit('close', event);
    if (!event.defaultPrevented) this.destroy();
  };
  readonly destroy = () => {
    this.destroyed = true;
    this.emit('closed');
  };

  constructor() {
    super();
    Window.latest = this;
  }
}

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

const others = new OtherWindows();

async function open(onPage: (url: string) => void = () => undefined): Promise<Window> {
  await openEcampusWindow('https://zudirav.test/', {
    origin: 'https://zudirav.test',
    signInHosts: [],
    openExternal: () => undefined,
    onPage,
    leavingPages: new LeavingPages({ texts: { t: (key) => key }, refused: (page) => others.refused(page) }),
    presses: { spend: () => false },
  });
  return Window.latest;
}

test.each([
  ['was saved', 'completed', true],
  ['was not wanted after all', 'cancelled', true],
  ['broke off', 'interrupted', false],
])('a window that has brought nothing but a file goes with it: the file %s', async (_, state, goes) => {
  const waiting = () => browser.listenerCount('will-download');
  const before = waiting();
  const windows = [await open(), await open(), await open()] as const;
  const [window, another, withPage] = windows;
  withPage.webContents.emit('did-navigate', {}, 'https://zudirav.test/');
  const files = [window, withPage].map(({ webContents }) => {
    const file = new EventEmitter();
    browser.emit('will-download', {}, file, webContents);
    return file;
  });
  await vi.runAllTimersAsync();
  const gone = () => windows.map(({ destroyed }) => destroyed);
  // The system asks over the window where the file is to go.
  expect(gone()).toEqual([false, false, false]);
  for (const file of files) file.emit('done', {}, state);
  await vi.runAllTimersAsync();
  expect(gone()).toEqual([goes, false, false]);
  for (const each of [window, another]) each.destroy();
  expect(waiting()).toBe(before);
});

test('each page that the window asks for is told of, whichever comes in its place', async () => {
  const pages: string[] = [];
  const { webContents } = await open((url) => pages.push(url));
  const asked = ['https://zudirav.test/', 'https://zudirav.test/clicked', 'https://zudirav.test/led-to'];
  webContents.emit('will-navigate', { url: asked[1], isMainFrame: true });
  webContents.emit('will-navigate', { url: 'https://zudirav.test/inside', isMainFrame: false });
  webContents.emit('will-redirect', { url: asked[2], isMainFrame: true });
  expect(pages).toEqual(asked);
});

test('a window whose page cannot be loaded goes, and whoever opened it learns why', async () => {
  const opening = open();
  const { latest } = Window;
  latest.webContents.emit('did-fail-load', {}, -106, 'ERR_INTERNET_DISCONNECTED', 'https://zudirav.test/', true);
  await expect(opening).rejects.toMatchObject({ code: 'offline' });
  await vi.runAllTimersAsync();
  expect(latest.destroyed).toBe(true);
});

test('an app that ends asks about an answer in a page that hangs, before it would close the window by itself', async () => {
  const window = await open();
  window.webContents.url = 'https://zudirav.test/ilias.php?cmdClass=iltestplayerfixedquestionsetgui';
  const refusing = others.close([window as unknown as BrowserWindow]);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(asked).toHaveBeenCalledOnce();
  expect([await refusing, window.destroyed]).toEqual([window, false]);
  window.destroy();
});
