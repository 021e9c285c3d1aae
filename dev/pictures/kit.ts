import type { RunningApp } from '../runningApp';
import type { GoTo, Places } from './places';

/** Opens the page of the whole kit in the app's window; only builds for developing have it. */
export async function openKit({ app, page }: RunningApp, hash = ''): Promise<void> {
  // The window lets nobody leave the app's page, so the main process leads it there.
  await app.evaluate(async ({ BrowserWindow }, place) => {
    const [window] = BrowserWindow.getAllWindows();
    await window?.loadURL(new URL(place, window.webContents.getURL()).href);
  }, `kit/gallery/index.html${hash}`);
  await page.waitForSelector('.gallery');
}

const kit =
  (fontSize: string, hash?: string): GoTo =>
  async (running) => {
    await running.page.evaluate((size) => localStorage.setItem('tovilo.fontSize', size), fontSize);
    await openKit(running, hash);
  };

const pressed =
  (...names: readonly string[]): GoTo =>
  async (running) => {
    await openKit(running);
    for (const name of names) await running.page.getByRole('button', { name }).click();
  };

export const beforeSignIn: Places = {
  kit: kit('standard'),
  'kit-medium': kit('medium'),
  'kit-large': kit('large'),
  'kit-long-texts': kit('standard', '#long'),
  'kit-dialog': pressed('useToast', 'ConfirmDialog'),
  'kit-notice': pressed('NoticeDialog'),
};
