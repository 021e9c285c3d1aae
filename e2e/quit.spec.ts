import { once } from 'node:events';
import { expect, startApp, test } from './app';
import { keepHome } from './home';

test('a closed window waits beside the clock, and comes back with a page however often that has crashed', async ({
  running: { app },
}) => {
  const visible = () =>
    app.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows().map((window) => window.isVisible()));
  const startAgain = () => app.evaluate(({ app: inside }) => void inside.emit('second-instance'));
  // Its page is there before the window is shown, and nobody closes what they don't see.
  await expect.poll(visible).toEqual([true]);
  await app.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows()[0]?.close());
  await expect.poll(visible).toEqual([false]);
  await startAgain();
  await expect.poll(visible).toEqual([true]);

  // Whoever works in it does not even have to close it.
  await app.evaluate(
    ({ BrowserWindow }) =>
      new Promise((done) => {
        const page = BrowserWindow.getAllWindows()[0]?.webContents;
        page?.once('did-finish-load', () => done(undefined));
        page?.forcefullyCrashRenderer();
      }),
  );
  // One that crashes again and again is not loaded for ever.
  await app.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows()[0]?.webContents.forcefullyCrashRenderer());
  // The test would learn of the crash before the app does.
  await expect
    .poll(() => app.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows()[0]?.webContents.isCrashed()))
    .toBe(true);
  await startAgain();
  await expect
    .poll(() =>
      app.evaluate(({ BrowserWindow }) =>
        BrowserWindow.getAllWindows()[0]?.webContents.executeJavaScript('document.querySelector("h1") !== null'),
      ),
    )
    .toBe(true);
});

test('an app with nothing unsaved goes when it is asked to', async () => {
  await using kept = await keepHome();
  const { app } = await startApp(kept);
  const gone = once(app.process(), 'exit');
  await app.evaluate(({ app: inside }) => void setImmediate(() => inside.quit()));
  expect((await gone)[0]).toBe(0);
});

test('an app whose window shows no more than its first picture waits for no answer from it', async () => {
  await using kept = await keepHome();
  const { app, page } = await startApp(kept);
  const logged: string[] = [];
  app.process().stderr?.on('data', (part: Buffer) => logged.push(String(part)));
  // The script behind the picture finds no app to load.
  await page.addInitScript(() => Object.defineProperty(HTMLScriptElement.prototype, 'dataset', { value: {} }));
  await page.reload();
  await expect(page.locator('[data-still]').first()).toBeAttached();
  const gone = once(app.process(), 'close');
  await app.evaluate(({ app: inside }) => void setImmediate(() => inside.quit()));
  expect((await gone)[0]).toBe(0);
  expect(logged.join('')).not.toContain('check for unsaved work');
});

test('a window that is loaded anew over its question about unsaved work does not keep the app from leaving', async () => {
  await using kept = await keepHome();
  const { app, page } = await startApp(kept);
  const gone = once(app.process(), 'exit');
  // A page whose question is all that it can still do.
  await page.addInitScript(() => Object.defineProperty(HTMLScriptElement.prototype, 'dataset', { value: {} }));
  await page.reload();
  await page.evaluate(async () => {
    window.api.onUnsavedWorkCheck(({ id }) => {
      void window.api.answerUnsavedWorkCheck(id, 'asking').then(() => location.reload());
    });
    await window.api.setUnsavedWork(true);
  });
  await app.evaluate(({ app: inside, dialog }) => {
    // A busy machine may take so long that the app asks by itself.
    dialog.showMessageBox = () => new Promise(() => undefined);
    setImmediate(() => inside.quit());
  });
  expect((await gone)[0]).toBe(0);
});

test('without a place beside the clock, closing the window ends the app', async () => {
  await using kept = await keepHome();
  const { app } = await startApp({ ...kept, args: ['--portable'] });
  const gone = once(app.process(), 'exit');
  await app.evaluate(({ BrowserWindow }) => void setImmediate(() => BrowserWindow.getAllWindows()[0]?.close()));
  expect((await gone)[0]).toBe(0);
});

test('logging off is held back only while something is unsaved', async () => {
  await using kept = await keepHome();
  const { app, page } = await startApp(kept);
  const gone = once(app.process(), 'exit');
  const held = await app.evaluate(({ BrowserWindow }) => {
    const ways: boolean[] = [];
    BrowserWindow.getAllWindows()[0]?.emit('query-session-end', { preventDefault: () => ways.push(true) });
    return ways;
  });
  expect(held).toEqual([]);
  await page.evaluate(() => window.api.setUnsavedWork(true));
  // Held back, the app asks its window, and goes by itself once that agrees; a window too slow to say so is overruled.
  const shown = await app.evaluate(({ BrowserWindow, dialog }) => {
    dialog.showMessageBox = () => Promise.resolve({ response: 1, checkboxChecked: false });
    const [window] = BrowserWindow.getAllWindows();
    // It waits beside the clock, where Windows would end it at once.
    window?.hide();
    const isShown = new Promise((done) => window?.once('show', () => done(true)));
    setImmediate(() => window?.emit('query-session-end', { preventDefault: () => undefined }));
    return isShown;
  });
  expect(shown).toBe(true);
  expect((await gone)[0]).toBe(0);
});

test('a window that hangs over unsaved work leaves the decision to the student', async () => {
  await using kept = await keepHome();
  const { app, page } = await startApp(kept);
  const gone = once(app.process(), 'exit');
  await app.evaluate(({ dialog }) => {
    const asked: unknown[] = [];
    Object.assign(globalThis, { asked });
    // The first time the student goes back, then leaves without saving.
    dialog.showMessageBox = (...given: unknown[]) => {
      asked.push((given.at(-1) as { readonly buttons: unknown }).buttons);
      return Promise.resolve({ response: asked.length === 1 ? 0 : 1, checkboxChecked: false });
    };
  });
  await page.evaluate(async () => {
    await window.api.setUnsavedWork(true);
    setTimeout(() => {
      for (;;);
    });
  });
  const quit = () => app.evaluate(({ app: inside }) => void setImmediate(() => inside.quit()));
  const asked = () => app.evaluate(() => (globalThis as unknown as { asked: unknown[] }).asked);
  await quit();
  await expect.poll(asked).toEqual([['Zurück', 'Ohne Speichern beenden']]);
  await quit();
  expect((await gone)[0]).toBe(0);
});
