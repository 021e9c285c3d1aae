import { EventEmitter } from 'node:events';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { MainWindow } from '../window/mainWindow';
import { EmbeddedViews, type SitePlace } from './embeddedViews';

/** A page as Electron has it: it runs on for a moment after it was closed, and may never give its picture. */
class Page extends EventEmitter {
  destroyed = false;
  readonly isDestroyed = () => this.destroyed;
  readonly isFocused = () => false;
  readonly isLoading = () => false;
  readonly getURL = () => 'https://site.test/';
  readonly loadURL = () => Promise.resolve();
  readonly setAudioMuted = () => undefined;
  readonly setWindowOpenHandler = () => undefined;
  readonly capturePage = () => new Promise(() => undefined);
  readonly close = () =>
    void setTimeout(() => {
      this.destroyed = true;
      this.emit('destroyed');
    }, 300);
}

vi.mock('electron', () => ({
  WebContentsView: class {
    readonly webContents = new Page();
    readonly setBackgroundColor = () => undefined;
    readonly setBounds = () => undefined;
    readonly setVisible = () => undefined;
  },
}));

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

function viewsInWindow(): EmbeddedViews {
  const window = Object.assign(new EventEmitter(), {
    webContents: new EventEmitter(),
    contentView: { addChildView: () => undefined, removeChildView: () => undefined },
    getContentSize: () => [1280, 800],
    isDestroyed: () => false,
  });
  const place: SitePlace = { start: 'https://site.test/', preferences: {}, background: '#ffffff' };
  return new EmbeddedViews({
    places: { simpleclub: place, lernzeitkonto: place, outlook: place, techchat: place },
    mainWindow: { window, page: undefined, send: () => undefined } as unknown as MainWindow,
    texts: { t: (key) => key },
    quitting: () => false,
    guardOutlook: () => undefined,
    openWindow: () => undefined,
    onAddress: () => undefined,
    onEnd: () => undefined,
    log: () => undefined,
  });
}

test('a site whose picture never comes gives way without it', async () => {
  const views = viewsInWindow();
  views.createEmbeddedView('simpleclub');
  views.setStage('simpleclub', { x: 0, y: 0, width: 800, height: 600 });
  const captured = views.capture('simpleclub');
  await vi.runAllTimersAsync();
  expect(await captured).toBeNull();
});

test('a view is gone only when its page is', async () => {
  const views = viewsInWindow();
  const surface = views.createEmbeddedView('simpleclub');
  const page = views.pageOf('simpleclub');
  surface.destroy();
  expect([surface.isDestroyed(), page?.isDestroyed()]).toEqual([true, false]);
  const gone = views.gone.then(() => page?.isDestroyed());
  await vi.runAllTimersAsync();
  expect(await gone).toBe(true);
});
