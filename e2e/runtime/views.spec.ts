/*
 * Checks what surrounds a page: views laid over the window, zoom and visibility, keys, file paths,
 * message boxes and full screen. Most tests change something in the main process and then read the
 * effect in the page, or the other way round. Effects that arrive on their own time are polled,
 * while a new page or box is awaited from before the act that opens it.
 */
import { expect, test } from './probe';

const red = 'data:text/html,<title>site</title><body style="margin:0;background:red"><button>Press</button>';

test('a view is a page of its own, laid over the window, and can be captured', async ({ app, page }) => {
  await page.waitForLoadState();
  // Both run together because the view's page appears while the app is still busy with it.
  // Playwright reports it as a window, although Electron goes on counting one.
  const [view, state] = await Promise.all([
    app.waitForEvent('window'),
    app.evaluate(async ({ BrowserWindow, WebContentsView }, url) => {
      const [window] = BrowserWindow.getAllWindows();
      const view = new WebContentsView({ webPreferences: { partition: 'site' } });
      window?.contentView.addChildView(view);
      view.setBounds({ x: 100, y: 100, width: 300, height: 200 });
      await view.webContents.loadURL(url);
      const picture = await view.webContents.capturePage();
      // The formats are told by their own marks: bytes 1 to 3 of a PNG read "PNG", and bytes 6 to
      // 9 of this JPEG read "JFIF".
      return {
        windows: BrowserWindow.getAllWindows().length,
        children: window?.contentView.children.length,
        size: picture.getSize(),
        formats: [picture.toPNG().toString('latin1', 1, 4), picture.toJPEG(88).toString('latin1', 6, 10)],
      };
    }, red),
  ]);
  expect(state).toEqual({ windows: 1, children: 1, size: { width: 300, height: 200 }, formats: ['PNG', 'JFIF'] });
  await view.getByRole('button', { name: 'Press' }).click();

  const closed = view.waitForEvent('close');
  await app.evaluate(({ BrowserWindow }) => {
    const [window] = BrowserWindow.getAllWindows();
    const [view] = (window?.contentView.children ?? []) as Electron.WebContentsView[];
    if (!window || !view) return;
    // Removing the view takes it off the window but does not end its page; the close that follows
    // does, and fires the event awaited below.
    window.contentView.removeChildView(view);
    view.webContents.close();
  });
  await closed;
  await expect(page.getByRole('heading')).toHaveText('Ready');
});

test('zooming gives the page fewer points, and hiding the window hides the page, which draws no more', async ({
  app,
  page,
}) => {
  const look = (): Promise<readonly [number, string]> =>
    page.evaluate(() => [Math.round(innerWidth), document.visibilityState] as const);
  const [width] = await look();
  await app.evaluate(({ BrowserWindow }) => {
    const [window] = BrowserWindow.getAllWindows();
    window?.webContents.setZoomFactor(2);
    window?.hide();
  });
  // Twice the zoom halves the width in points: a page 800 wide would report 400. Polled, since
  // zoom and visibility reach the page a little later.
  await expect.poll(look).toEqual([Math.round(width / 2), 'hidden']);
  const drawn = () => page.evaluate(() => Reflect.get(window, 'drawn') as unknown);
  await page.evaluate(async () => {
    // Asks for a frame while hidden. The mark stays unset through the 200 ms wait and appears once
    // the window is shown, so the request is held back and not lost.
    requestAnimationFrame(() => Reflect.set(window, 'drawn', true));
    await new Promise((done) => setTimeout(done, 200));
  });
  expect(await drawn()).toBeUndefined();
  await app.evaluate(({ BrowserWindow }) => {
    const [window] = BrowserWindow.getAllWindows();
    window?.webContents.setZoomFactor(1);
    window?.show();
  });
  await expect.poll(look).toEqual([width, 'visible']);
  await expect.poll(drawn).toBe(true);
});

test('the app can take a key before the page gets it', async ({ app, page }) => {
  await page.evaluate(() => {
    Reflect.set(window, 'pressed', []);
    addEventListener('keydown', ({ key }) => (Reflect.get(window, 'pressed') as string[]).push(key));
  });
  await app.evaluate(({ BrowserWindow }) => {
    const contents = BrowserWindow.getAllWindows()[0]?.webContents;
    contents?.on('before-input-event', (event, input) => {
      if (input.key === 'F11') event.preventDefault();
    });
    contents?.focus();
    // F11 goes first. If it got through, it would stand before "a" in the list, so the arrival of
    // "a" alone shows that it was taken.
    for (const keyCode of ['F11', 'a']) contents?.sendInputEvent({ type: 'keyDown', keyCode });
  });
  await expect.poll(() => page.evaluate(() => Reflect.get(window, 'pressed') as string[])).toEqual(['a']);
});

test('a page learns where a chosen file lies', async ({ page }) => {
  await page.evaluate(() => {
    const { probe } = window as unknown as {
      probe: { pathOf: (file: File) => string; countOf: (files: FileList | null) => unknown };
    };
    const input = Object.assign(document.createElement('input'), { type: 'file' });
    input.addEventListener('change', () => {
      // A file made in the page lies nowhere on disk, so its path is empty.
      const made = new File(['x'], 'made.txt');
      // A list of files arrives there without its length.
      const count = JSON.stringify(probe.countOf(input.files));
      document.title = [...[...(input.files ?? []), made].map(probe.pathOf), count].join('|');
    });
    document.body.append(input);
  });
  await page.locator('input').setInputFiles(import.meta.filename);
  // The parts are the chosen file's path, the empty path of the made one, hence the two bars, and
  // the count as JSON, which writes undefined in a list as null.
  await expect(page).toHaveTitle(`${import.meta.filename}||[null,1]`);
});

/**
 * Shared by two tests: cancelId 0 makes "Stay" the answer of a withdrawn box, and the angle
 * brackets show whether the detail is drawn as text and not read as markup.
 */
const question = { message: 'Leave?', detail: 'Unsaved <work>', buttons: ['Stay', 'Leave'], cancelId: 0 };

test('a message box can be withdrawn', async ({ app, page }) => {
  await page.waitForLoadState();
  const answer = await app.evaluate(({ dialog }, options) => {
    const controller = new AbortController();
    const answered = dialog.showMessageBox({ ...options, signal: controller.signal });
    // Withdraws the box after it has been asked for; the promise still resolves, with cancelId,
    // and does not reject.
    controller.abort();
    return answered;
  }, question);
  expect(answer.response).toBe(0);
});

test('a message box that is withdrawn counts as cancelled, by the buttons’ names where nothing else is said', async ({
  app,
  page,
}) => {
  await page.waitForLoadState();
  const answers = await app.evaluate(async ({ dialog }) => {
    // This signal is aborted before the box is even asked for, so nobody has to press anything. No
    // cancelId is given, which leaves the choice to Electron.
    const withdrawn = { message: 'Leave?', signal: AbortSignal.abort() };
    const ask = async (buttons: string[], defaultId?: number): Promise<number> =>
      (await dialog.showMessageBox({ ...withdrawn, buttons, ...(defaultId === undefined ? {} : { defaultId }) }))
        .response;
    // Expected are 2, the place of "Cancel"; then 1, as button 0 is the default and so not the way
    // out; then 0, where neither a name nor a default helps.
    return [await ask(['Leave', 'Wait', 'Cancel']), await ask(['Leave', 'Stay'], 0), await ask(['Leave', 'Stay'])];
  });
  expect(answers).toEqual([2, 1, 0]);
});

test('a page that fills the screen takes its window along', async ({ app, page }) => {
  const isFull = () => app.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows()[0]?.isFullScreen());
  await page.evaluate(() => {
    // A page may fill the screen only in answer to a user's act, so the request waits for the real
    // click below.
    addEventListener('click', () => void document.documentElement.requestFullscreen(), { once: true });
  });
  await page.mouse.click(5, 5);
  await expect.poll(isFull).toBe(true);
  await page.evaluate(() => document.exitFullscreen());
  await expect.poll(isFull).toBe(false);
});

test('a message box has real buttons', async ({ app, page }) => {
  test.skip(!process.env['ELECTRON_OVERRIDE_DIST_PATH'], "The boxes of Electron's own program are no pages.");
  await page.waitForLoadState();
  const opened = app.waitForEvent('window');
  // Not awaited yet: the promise stays open until a button is pressed, and that happens further
  // down.
  const answer = app.evaluate(({ dialog }, options) => dialog.showMessageBox(options), question);
  const box = await opened;
  await expect(box.getByText('Unsaved <work>')).toBeVisible();
  const pressed = box.getByRole('button', { name: 'Leave' }).click();
  // The box may be gone before the press is over.
  pressed.catch(() => undefined);
  expect(await answer).toEqual({ response: 1, checkboxChecked: false });
});
