import { expect, test } from './app';

test('the app opens its window and shows its first words', async ({ running: { page } }) => {
  await expect(page.getByRole('heading', { name: 'Ein Zugang. Dein ganzer Ausbildungstag.' })).toBeVisible();
});

test('the frame of the window follows the colours of the system', async ({ running: { app } }) => {
  const colours = await app.evaluate(({ BrowserWindow, nativeTheme }) => {
    const given: string[] = [];
    for (const window of BrowserWindow.getAllWindows()) window.setBackgroundColor = (colour) => given.push(colour);
    nativeTheme.emit('updated');
    return given;
  });
  expect(colours).toEqual(['#d9dce1']);
});

test('the window never leaves its page, and links out of it open in the system’s browser', async ({
  running: { app, page },
}) => {
  await app.evaluate(({ shell }) => {
    const opened: string[] = [];
    Object.assign(globalThis, { opened });
    shell.openExternal = (url) => Promise.resolve(void opened.push(url));
  });
  // An untouched page opens nothing.
  await page.keyboard.press('Shift');
  await page.evaluate(() => {
    location.href = 'https://elsewhere.test/';
    for (const url of ['mailto:someone@elsewhere.test', 'https://elsewhere.test/help']) window.open(url);
  });
  await expect
    .poll(() => app.evaluate(() => (globalThis as unknown as { opened: string[] }).opened))
    .toEqual(['https://elsewhere.test/help']);
  await expect(page.getByRole('heading', { name: 'Ein Zugang. Dein ganzer Ausbildungstag.' })).toBeAttached();
  expect(await app.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows().length)).toBe(1);
});

test('the window asks the main process and gets an envelope', async ({ running: { page } }) => {
  const answers = await page.evaluate(async () => [await window.api.getSession(), await window.api.getDailyFeedback()]);
  expect(answers).toEqual([
    { ok: true, data: { status: 'signed-out', generation: 0, workspace: 0 } },
    { ok: false, code: 'forbidden', error: 'The classroom feedback is turned off.' },
  ]);
});
