import { EventEmitter } from 'node:events';
import { WebContentsView } from 'electron';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { MainWindow } from '../window/mainWindow';
import { EmbeddedViews, type SitePlace } from './embeddedViews';

/** A page as Electron has it: it runs on for a moment after it was closed, and may never give its picture. */
class Page extends EventEmitter {
  destroyed = false;
  readonly isDestroyed = () => this.destroyed;
  focused = false;
  readonly isFocused = () => this.focused;
  readonly focus = () => void (this.focused = true);
  readonly sendInputEvent = vi.fn();
  readonly isLoading = () => false;
  readonly getZoomFactor = () => 1;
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
    visible = true;
    readonly getVisible = () => this.visible;
    readonly setVisible = (visible: boolean) => void (this.visible = visible);
  },
}));

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

const interrupted: string[] = [];

function viewsInWindow(page?: Page): EmbeddedViews {
  const window = Object.assign(new EventEmitter(), {
    webContents: page ?? new EventEmitter(),
    contentView: { addChildView: () => undefined, removeChildView: () => undefined },
    getContentSize: () => [1280, 800],
    isDestroyed: () => false,
    isFocused: () => true,
  });
  const place: SitePlace = { start: 'https://site.test/', preferences: {}, background: '#ffffff' };
  return new EmbeddedViews({
    places: { simpleclub: place, lernzeitkonto: place, outlook: place, techchat: place },
    mainWindow: { window, page, send: () => undefined } as unknown as MainWindow,
    leavingPages: { goesAhead: () => false, lead: (_page, go) => Promise.resolve(go()).then(() => undefined) },
    quitting: () => false,
    guardOutlook: () => undefined,
    openWindow: () => undefined,
    onAddress: () => undefined,
    onEnd: () => undefined,
    interrupted: (site) => void interrupted.push(site),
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

test('F1 in a site opens the window’s help, and the site has the keyboard again afterwards', () => {
  const window = new Page();
  const views = viewsInWindow(window);
  views.createEmbeddedView('techchat');
  views.setStage('techchat', { x: 0, y: 0, width: 800, height: 600 });
  const site = views.pageOf('techchat') as unknown as Page;
  const press = (input: object) =>
    site.emit('before-input-event', { preventDefault: () => undefined }, { type: 'keyDown', key: 'F1', ...input });
  press({ control: true });
  expect(window.sendInputEvent).not.toHaveBeenCalled();
  press({});
  expect(window.focused).toBe(true);
  expect(window.sendInputEvent.mock.calls).toEqual([[{ type: 'keyDown', keyCode: 'F1' }]]);
  views.setCovered('techchat', true);
  expect(site.focused).toBe(false);
  views.setCovered('techchat', false);
  expect(site.focused).toBe(true);

  site.emit('enter-html-full-screen');
  press({});
  expect(window.sendInputEvent).toHaveBeenCalledTimes(1);
});

test('a site in which the app works is in sight and takes no keys, until it leaves the screen', () => {
  const window = new Page();
  const views = viewsInWindow(window);
  views.createEmbeddedView('simpleclub');
  const stage = { x: 0, y: 0, width: 800, height: 600 };
  views.setStage('simpleclub', stage);
  const site = views.pageOf('simpleclub') as unknown as Page;
  const veil = new WebContentsView();
  const enter = (): boolean => {
    window.emit('before-input-event', { preventDefault: () => undefined }, { type: 'keyDown', key: 'F6' });
    return site.focused;
  };
  // The dialog that began it still covers the site.
  views.setCovered('simpleclub', true);
  views.veilSimpleclub(veil);
  expect([veil.getVisible(), enter()]).toEqual([true, false]);
  views.setCovered('simpleclub', false);
  views.veilSimpleclub(undefined);
  expect(enter()).toBe(true);
  views.veilSimpleclub(veil);
  expect(window.focused).toBe(true);

  interrupted.length = 0;
  views.setStage('simpleclub', null);
  expect([interrupted, veil.getVisible()]).toEqual([['simpleclub'], false]);
  views.setStage('simpleclub', stage);
  views.clearStages();
  expect(interrupted.filter((name) => name === 'simpleclub')).toHaveLength(2);
});
