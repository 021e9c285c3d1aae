import { EventEmitter } from 'node:events';
import type { BrowserWindow, WebContents } from 'electron';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { LeavingPages, type Refusal } from './leavingPages';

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

function start({ refused }: { readonly refused?: Refusal | undefined } = {}) {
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
    async ({ app, contents, leaving, stays, window }) => {
      app.refused = 'first';
      answers(stay);
      leaving.goesAhead(contents, window, stays);
      await vi.waitFor(() => expect(stays).toHaveBeenCalledOnce());
      app.refused = undefined;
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
  await happens(scene);
  answers(leave);
  leaving.goesAhead(contents, window);
  await vi.waitFor(() => expect(press).toHaveBeenCalledOnce());
  expect(way).not.toHaveBeenCalled();
});

test('an app that wanted to end is kept by the first page that objects, which is asked about and left the way it was', async () => {
  const first = start({ refused: 'first' });
  const way = vi.fn();
  first.leaving.isLeftBy(first.contents, way);
  answers(leave);
  expect(first.leaving.goesAhead(first.contents, first.window)).toBe(false);
  await vi.waitFor(() => expect(way).toHaveBeenCalledOnce());
  // Whoever has agreed to leave a page is not kept by it.
  expect(first.leaving.goesAhead(first.contents, first.window)).toBe(true);
  const later = start({ refused: 'later' });
  expect(later.leaving.goesAhead(later.contents, later.window)).toBe(false);
  expect(asked).toHaveBeenCalledOnce();
});

const testPage = '?cmdClass=iltestplayerfixedquestionsetgui';
test.each([
  ['an unsaved answer, given up', { url: testPage }, undefined, true, 1],
  ['an unsaved answer while the app ends', { url: testPage }, 'first', true, 1],
  ['an unsaved answer while another window keeps the app', { url: testPage }, 'later', false, 0],
  ['a saved answer', { url: testPage, unsaved: false }, undefined, true, 0],
  ['another page', {}, undefined, true, 0],
] as const)('a window with %s', async (_, state, refused, may, questions) => {
  const { leaving, page, window } = start({ refused });
  Object.assign(page, state);
  answers(leave);
  expect(await leaving.mayClose(window)).toBe(may);
  expect(asked).toHaveBeenCalledTimes(questions);
});
