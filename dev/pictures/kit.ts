import type { GoTo, Places } from './places';

/** The page of the whole kit; only builds for developing have it. */
const kit =
  (fontSize: string, hash = ''): GoTo =>
  async ({ page }) => {
    await page.evaluate((size) => localStorage.setItem('tovilo.fontSize', size), fontSize);
    await page.goto(new URL(`kit/gallery/index.html${hash}`, page.url()).href);
    await page.waitForSelector('h1');
  };

const pressed =
  (...names: readonly string[]): GoTo =>
  async (running) => {
    await kit('standard')(running);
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
