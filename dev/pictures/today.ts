/*
 * Prepares the Today area for a chosen day and hour, with weather, a course plan and news. The
 * function today sets the world, the clock and the preferences, reloads the page, and only then
 * gives the plan and brings the news. Learning time is different: learn sends made-up totals
 * straight to the window, so it has to run after today, whose reload would discard them. The
 * remaining places scroll, open or hover over something on the finished page.
 */
import { notificationChannels } from '../../bridge/notifications';
import { giveCoursePlan, setDay } from '../coursePlan';
import { checkNews } from '../checkNews';
import { untilTrue, type RunningApp } from '../runningApp';
import { chooseArea } from './frame';
import { bringFiles, learnAll } from './news';
import type { GoTo, Places } from './places';

/** A day on which something came of every kind. */
async function bringNews(running: RunningApp): Promise<void> {
  const { page, servers } = running;
  const { repository, classPages } = servers.world;
  await learnAll(running);
  bringFiles(servers.world, 'Arbeitsblatt Routing', 'Lösung Routing');
  await checkNews(running, 'materials');
  const notices = classPages.of(repository.titled('FISI 25-A').refId)?.notices[0];
  // Replaces the first entry in the very array the served page holds, so the refresh below fetches
  // a changed text.
  notices?.splice(0, 1, 'Am Donnerstag findet der Unterricht in Raum 3.07 statt.');
  await page.locator('[data-nav="class"]:enabled').click();
  await page.getByRole('button', { name: /^(Aktualisieren|Refresh)$/ }).click();
  // The click on refresh doesn't tell when the news has been taken in, so the stored snapshots are
  // asked until a notice is among what needs attention.
  await untilTrue(page, async () => {
    const known = await window.api.getSnapshots();
    return known.ok && known.data.account?.attention.some(({ kind }) => kind === 'notices') === true;
  });
}

const today =
  (day: 'class' | 'Saturday', hour: number, icon = 'clear-day'): GoTo =>
  async (running) => {
    const { weather } = running.servers.world;
    weather.values = { ...weather.values, icon };
    await setDay(running, day, hour);
    const preferences = { weather: true, city: 'Leipzig', digest: true, motion: 'system' } as const;
    await running.page.evaluate((chosen) => window.api.setDailyPreferences(chosen), preferences);
    // The reload makes the page start afresh with the day, weather and preferences set above.
    await running.page.reload();
    await running.page.locator('[data-nav="class"]:enabled').waitFor();
    await giveCoursePlan(running);
    await bringNews(running);
    await running.page.locator('[data-nav="today"]').click();
    await running.page.locator('#today-class').waitFor();
  };

/** A week's learning time, as the main process would tell it. */
async function learn({ app, page }: RunningApp): Promise<void> {
  const known = await page.evaluate(() => window.api.getLearningTime());
  if (!known.ok) throw new Error(known.error);
  const { days, today: now } = known.data;
  // Gives the days up to today uneven times between 900 and 4899 seconds, the same on every run.
  // The first four get 900, 2600, 4300 and 2000, since 3 * 1700 = 5100 leaves 1100 after the
  // remainder. Later days get 0 and so drop out of activity.
  const learned = days.map(({ date }, at) => ({ date, seconds: date <= now ? 900 + ((at * 1700) % 4000) : 0 }));
  const activity = learned.filter(({ seconds }) => seconds > 0);
  const weekSeconds = activity.reduce((total, { seconds }) => total + seconds, 0);
  const todaySeconds = learned.find(({ date }) => date === now)?.seconds ?? 0;
  const totals = { ...known.data, days: learned, activity, weekSeconds, todaySeconds, attendance: [now] };
  // The callback runs in the main process and can't see the variables here, so the channel and
  // totals are handed over as an argument.
  await app.evaluate(
    ({ BrowserWindow }, [channel, data]) => BrowserWindow.getAllWindows()[0]?.webContents.send(channel, data),
    [notificationChannels.learningTimeChanged, totals] as const,
  );
}

export const places: Places = {
  'today-learning-time': async (running) => {
    await today('class', 9)(running);
    await learn(running);
    await running.page.locator('#today-learning-time').scrollIntoViewIfNeeded();
  },
  'today-attendance': async (running) => {
    await today('class', 9)(running);
    await learn(running);
    await running.page.getByText(/^(Monatsübersicht|Monthly overview)$/).click();
    await running.page.locator('#today-class').scrollIntoViewIfNeeded();
  },
  'today-class': today('class', 9),
  'today-evening': today('class', 18, 'rain'),
  'today-weekend': today('Saturday', 12),
  'today-class-day': async (running) => {
    const { page } = running;
    await chooseArea(running, 'berichtsheft');
    await page.locator('.report-page .row-list').waitFor();
    await today('class', 9)(running);
    // The space after the 2 keeps days such as 20 or 21 from matching.
    await page.getByRole('button', { name: /^(Tag|Open day) 2 / }).hover();
    await page.getByRole('tooltip').locator('li').first().waitFor();
  },
  'today-no-plan': async (running) => {
    // Skips today on purpose of its result: no course plan is given, so the area appears without
    // one.
    await chooseArea(running, 'today');
    await running.page.locator('#today-class').waitFor();
  },
  'today-below': async (running) => {
    await today('class', 9)(running);
    await running.page.locator('#today-inbox').scrollIntoViewIfNeeded();
  },
};
