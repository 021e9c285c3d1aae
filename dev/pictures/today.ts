import { giveCoursePlan, setDay } from '../coursePlan';
import type { RunningApp } from '../runningApp';
import { chooseArea } from './frame';
import type { GoTo, Places } from './places';

const waitUntilKnown = ({ page }: RunningApp, what: 'exams' | 'notices') =>
  page.waitForFunction(async (wanted) => {
    const known = await window.api.getSnapshots();
    if (!known.ok) return false;
    const { account, exams } = known.data;
    return wanted === 'exams' ? exams.data !== null : account?.attention.some(({ kind }) => kind === wanted);
  }, what);

/** What the window knows once exams, mails and the class's page were read. */
async function readAll(running: RunningApp): Promise<void> {
  const { page, servers } = running;
  const { repository, classPages } = servers.world;
  // One exam that can't be read leaves the first listing incomplete.
  repository.remove(repository.titled('Nachprüfung Datenbanken').refId);
  await chooseArea(running, 'exams');
  await waitUntilKnown(running, 'exams');
  await chooseArea(running, 'mail');
  await page.locator('.view:not([hidden]) [data-mail-id]').first().waitFor();
  const notices = classPages.of(repository.titled('FISI 25-A').refId)?.notices[0];
  notices?.splice(0, 1, 'Am Donnerstag findet der Unterricht in Raum 3.07 statt.');
  await page.locator('[data-nav="class"]:enabled').click();
  await page.getByRole('button', { name: /^(Aktualisieren|Refresh)$/ }).click();
  await waitUntilKnown(running, 'notices');
}

const today =
  (day: 'class' | 'Saturday', hour: number, icon = 'clear-day'): GoTo =>
  async (running) => {
    const { weather } = running.servers.world;
    weather.values = { ...weather.values, icon };
    await setDay(running, day, hour);
    const preferences = { weather: true, city: 'Leipzig', digest: true, motion: 'system' } as const;
    await running.page.evaluate((chosen) => window.api.setDailyPreferences(chosen), preferences);
    await running.page.reload();
    await running.page.locator('[data-nav="class"]:enabled').waitFor();
    await giveCoursePlan(running);
    await readAll(running);
    await running.page.locator('[data-nav="today"]').click();
    await running.page.locator('#today-class').waitFor();
  };

export const places: Places = {
  'today-class': today('class', 9),
  'today-evening': today('class', 18, 'rain'),
  'today-weekend': today('Saturday', 12),
  'today-class-day': async (running) => {
    const { page } = running;
    await chooseArea(running, 'berichtsheft');
    await page.locator('.report-page .row-list').waitFor();
    await today('class', 9)(running);
    await page.getByRole('button', { name: /^(Tag|Open day) 2 / }).hover();
    await page.getByRole('tooltip').locator('li').first().waitFor();
  },
  'today-no-plan': async (running) => {
    await chooseArea(running, 'today');
    await running.page.locator('#today-class').waitFor();
  },
  'today-below': async (running) => {
    await today('class', 9)(running);
    await running.page.locator('#today-inbox').scrollIntoViewIfNeeded();
  },
};
