/*
 * Opens the help, or a tour that starts from it, and stops at the wanted point. The signed-in
 * places share openHelp; step puts the choice of an area before it and key presses after it. The
 * offer of a tour is different: it signs in by itself, with another greeting, and needs a toast on
 * the screen at the same time.
 */
import { signIn, type RunningApp } from '../runningApp';
import { chooseArea } from './frame';
import type { GoTo, Places } from './places';

async function openHelp({ page }: RunningApp): Promise<void> {
  await page.locator('.help-entry').click();
  await page.getByRole('dialog').getByRole('searchbox').waitFor();
}

/** A step of the tour of an area, or of the introduction. */
const step =
  (area: string, count: number, start = /^(Tour starten|Start tour)$/): GoTo =>
  async (running) => {
    const { page } = running;
    // The button that starts a tour has the same label in different areas, so the area must be
    // chosen before the help is opened.
    await chooseArea(running, area);
    await openHelp(running);
    await page.getByRole('button', { name: start }).click();
    await page.locator('#tour-title').waitFor();
    // Steps count from one and the tour opens at the first: a count of 3 presses the key twice, a
    // count of 1 not at all.
    for (let at = 1; at < count; at++) await page.keyboard.press('ArrowRight');
  };

const introduction = /^(Rundgang starten|Start the tour)$/;

export const places: Places = {
  help: async (running) => {
    await chooseArea(running, 'courses');
    await openHelp(running);
  },
  'help-search': async (running) => {
    await openHelp(running);
    // Sent to the page and not to a field, so the search field must have the focus once the help
    // is open.
    await running.page.keyboard.type('outlook');
  },
  'help-article': async (running) => {
    await openHelp(running);
    await running.page.locator('[data-article="preview"]').click();
  },
  'help-end': async (running) => {
    await openHelp(running);
    await running.page.getByText('Discord').first().scrollIntoViewIfNeeded();
  },
  'tour-center': step('today', 1, introduction),
  'tour-right': step('today', 3, introduction),
  'tour-bottom': step('today', 8, introduction),
  'tour-left': step('settings', 2),
  'tour-top': step('chatgpt', 2),
};

/** What greets a new account once the setup is over, while something else is told. */
export const beforeSignIn: Places = {
  'tour-offer': async (running) => {
    const { page } = running;
    await signIn(running, 'azeidler', { greeted: 'tour' });
    await page.getByRole('button', { name: /Unterrichtsgebäude|classroom/i }).click();
    await page.locator('.toast').waitFor();
    await page.getByRole('dialog', { name: /tour|Rundgang/ }).waitFor();
  },
};
