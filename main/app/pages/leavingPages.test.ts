import { EventEmitter } from 'node:events';
import type { BrowserWindow, WebContents } from 'electron';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { LeavingPages } from './leavingPages';

const asked = vi.hoisted(() => vi.fn<() => Promise<{ response: number }>>());
vi.mock('electron', () => ({ dialog: { showMessageBox: asked } }));

const [leave, stay] = [0, 1];
const answers = (response: number): void => void asked.mockResolvedValue({ response });
beforeEach(() => asked.mockReset());
afterEach(() => vi.useRealTimers());

/** A page that objects to being left for as long as something in it is unsaved. */
class Page extends EventEmitter {
  unsaved = true;
  url = 'https://zudirav.test/';
  readonly isDestroyed = () => false;
  readonly isCrashed = () => false;
  readonly getURL = () => this.url;
  executeJavaScript = () => Promise.resolve(this.unsaved);
}

function start({ refused = false } = {}) {
  const page = new Page();
  const contents = page as unknown as WebContents;
  const window = { webContents: page, isDestroyed: () => false, show: () => undefined } as unknown as BrowserWindow;
  const app = { refused };
  const leaving = new LeavingPages({ texts: { t: (key) => key }, refused: () => app.refused });
  const stays = vi.fn();
  /** Loads another page, as Electron does it: an objection is told first, and then the load has failed. */
  const load = vi.fn(() => {
    if (page.unsaved && !leaving.goesAhead(contents, window, stays)) return Promise.reject(new Error('ERR_FAILED'));
    page.emit('did-navigate');
    return Promise.resolve();
  });
  return { app, page, contents, window, leaving, stays, load };
}

test('a page that objects is led on once the person agrees, and the next one may object anew', async () => {
  const { contents, leaving, load, stays, window } = start();
  answers(leave);
  await leaving.lead(contents, load);
  expect([load.mock.calls.length, asked.mock.calls.length, stays.mock.calls.length]).toEqual([2, 1, 0]);
  answers(stay);
  expect(leaving.goesAhead(contents, window, stays)).toBe(false);
  await vi.waitFor(() => expect(stays).toHaveBeenCalledOnce());
});

test('a load that fails for another reason fails, also once its page is there and leads on by itself', async () => {
  const { contents, leaving, page } = start();
  await expect(leaving.lead(contents, () => Promise.reject(new Error('ERR_CONNECTION')))).rejects.toThrow('CONNECTION');
  const leadsOn = (): Promise<void> => {
    page.emit('did-navigate');
    return Promise.reject(new Error('ERR_ABORTED'));
  };
  await expect(leaving.lead(contents, leadsOn)).rejects.toThrow('ABORTED');
  expect(asked).not.toHaveBeenCalled();
});

test.each<readonly [string, (scene: ReturnType<typeof start>) => unknown]>([
  [
    'the app wanted to end, and the page kept it',
    ({ app, contents, leaving, window }) => {
      app.refused = true;
      leaving.goesAhead(contents, window);
      app.refused = false;
    },
  ],
  ['it led to another place of the same document', ({ page }) => page.emit('did-navigate-in-page')],
  ['it led nowhere', () => vi.advanceTimersByTime(60_000)],
])('the way that the app last took from a page is not taken again by a link: %s', async (_, happens) => {
  vi.useFakeTimers();
  const scene = start();
  const { contents, leaving, page, window } = scene;
  const [way, press] = [vi.fn(), vi.spyOn(page, 'executeJavaScript')];
  leaving.isLeftBy(contents, way);
  happens(scene);
  answers(leave);
  leaving.goesAhead(contents, window);
  await vi.waitFor(() => expect(press).toHaveBeenCalledOnce());
  expect(way).not.toHaveBeenCalled();
});

test.each([
  ['an unsaved answer, given up', { url: '?cmdClass=iltestplayerfixedquestionsetgui' }, false, true, 1],
  ['an unsaved answer while the app ends', { url: '?cmdClass=iltestplayerfixedquestionsetgui' }, true, true, 1],
  ['a saved answer', { url: '?cmdClass=iltestplayerfixedquestionsetgui', unsaved: false }, false, true, 0],
  ['another page', {}, false, true, 0],
])('a window with %s', async (_, state, refused, may, questions) => {
  const { leaving, page, window } = start({ refused });
  Object.assign(page, state);
  answers(leave);
  expect(await leaving.mayClose(window)).toBe(may);
  expect(asked).toHaveBeenCalledTimes(questions);
});
