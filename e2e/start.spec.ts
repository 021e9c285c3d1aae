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

test('the window asks the main process and gets an envelope', async ({ running: { page } }) => {
  const answers = await page.evaluate(async () => [await window.api.getSession(), await window.api.sendMail()]);
  expect(answers).toEqual([
    { ok: true, data: { status: 'signed-out', generation: 0, workspace: 0 } },
    { ok: false, code: 'not-found', error: 'This is not there yet.' },
  ]);
});
