import type { RunningApp } from '../runningApp';
import type { GoTo, Places } from './places';

/** Leads the app's window from its own page to one that only builds for developing have. */
export async function openGallery({ app, page }: RunningApp, file: string): Promise<void> {
  // The window lets nobody leave the app's page, so the main process leads it there.
  await app.evaluate(async ({ BrowserWindow }, place) => {
    const [window] = BrowserWindow.getAllWindows();
    await window?.loadURL(window.webContents.getURL().replace(/(?<=\/renderer\/).*/, place));
  }, file);
  await page.waitForSelector('.gallery');
}

/** Opens the page of the whole kit. */
export const openKit = (running: RunningApp, hash = ''): Promise<void> =>
  openGallery(running, `kit/gallery/index.html${hash}`);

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
