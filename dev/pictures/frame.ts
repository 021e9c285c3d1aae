import type { RunningApp } from '../runningApp';
import type { GoTo, Places } from './places';

/** Chooses an area in the sidebar, by the name that the app uses for it in its code. */
export async function chooseArea({ page }: Pick<RunningApp, 'page'>, area: string): Promise<void> {
  await page.locator(`[data-nav="${area}"]`).click();
  await page.locator('.view:not([hidden]) h1').waitFor({ state: 'attached' });
}

const area =
  (name: string): GoTo =>
  (running) =>
    chooseArea(running, name);

export const places: Places = {
  today: area('today'),
  courses: area('courses'),
  search: async ({ page }) => {
    await page.locator('.search-trigger').click();
    await page.getByRole('dialog').waitFor();
  },
  notifications: async ({ page }) => {
    await page.locator('.bell > button').click();
    await page.locator('.bell-menu').waitFor();
  },
};
