import { areas } from '../bridge/navigation';
import { notificationChannels } from '../bridge/notifications';
import { expect, signIn, startApp, test, type RunningApp } from './app';

let running: RunningApp;
test.beforeAll(async () => {
  running = await startApp();
  await signIn(running);
});
test.afterAll(() => running.close());

const view = () => running.page.locator('.view:not([hidden])');
const row = (area: string) => running.page.locator(`[data-nav="${area}"]`);
const choose = async (area: string) => {
  await row(area).click();
  await expect(view().locator('h1')).toBeAttached();
};

test('every area is a click, a name or a key away', async () => {
  const { page } = running;
  for (const area of areas) {
    await choose(area);
    await expect(row(area)).toHaveAttribute('aria-current', 'page');
    await expect(page.locator('.topbar .location:visible')).toHaveCount(1);
  }
  for (const area of areas) {
    const name = (await row(area).locator('.sidebar-label').textContent()) ?? '';
    // Materials have a search of their own under the same keys.
    await choose('today');
    await page.keyboard.press('Control+k');
    await page.getByRole('searchbox', { name: 'Arbeitsbereiche durchsuchen' }).fill(name);
    await page.keyboard.press('Enter');
    await expect(row(area)).toHaveAttribute('aria-current', 'page');
    await expect(view().locator('h1')).toBeFocused();
  }
  await row('today').focus();
  for (const area of ['courses', 'learn', 'exams']) {
    await page.keyboard.press('Tab');
    await page.keyboard.press('Enter');
    await expect(row(area)).toHaveAttribute('aria-current', 'page');
  }
});

test('what was written and scrolled in an area is there when one comes back', async () => {
  const scroller = running.page.locator('.app-main');
  const scrolled = () => scroller.evaluate((element) => element.scrollTop);
  await choose('courses');
  const search = view().getByRole('searchbox');
  await search.fill('FISI');
  await view()
    .locator('main')
    .evaluate((area) => (area.style.minHeight = '3000px'));
  await scroller.evaluate((element) => element.scrollTo({ top: 700 }));

  await choose('mail');
  await expect.poll(scrolled).toBe(0);
  await choose('courses');
  await expect.poll(scrolled).toBe(700);
  await expect(search).toHaveValue('FISI');

  const column = view().locator('.km-listing');
  await column.evaluate((listing) => {
    const [first] = listing.children;
    if (first instanceof HTMLElement) first.style.minHeight = '3000px';
    listing.scrollTo({ top: 200 });
  });
  await choose('courses');
  await expect.poll(() => column.evaluate(({ scrollTop }) => scrollTop)).toBe(0);
  expect(await scrolled()).toBe(0);
});

/** What a click on a notification of the desktop does, too. */
async function leadToClassGroup(): Promise<void> {
  const { app, servers } = running;
  const { refId, title } = servers.world.repository.titled('FISI 25-A');
  const target = { kind: 'folder', refId, path: [{ refId, title, type: 'grp' }] };
  await app.evaluate(
    ({ BrowserWindow }, [channel, request]) => BrowserWindow.getAllWindows()[0]?.webContents.send(channel, request),
    [notificationChannels.navigate, { section: 'courses', target }] as const,
  );
  await expect(view().getByRole('heading', { level: 1, name: title })).toBeFocused();
}

test('the main process leads to an area, and there to what it names', async () => {
  await choose('mail');
  await leadToClassGroup();
  await expect(running.page).toHaveTitle('FISI 25-A – Tovilo');
});

test('an area that is not on screen reacts to no key and to no timer', async () => {
  const { page } = running;
  await leadToClassGroup();
  await choose('mail');
  const title = await page.title();
  await page.clock.install();
  // In the folder that is hidden now, these lead back and into its search.
  for (const key of ['Alt+ArrowLeft', 'Control+k']) await page.keyboard.press(key);
  await expect(page.getByRole('dialog')).toBeVisible();
  await page.keyboard.press('Escape');
  await page.clock.runFor('01:00:00');
  await expect(page).toHaveTitle(title);
  await expect(page.locator('.search-trigger')).toBeFocused();
  await choose('courses');
  await expect(view().getByRole('heading', { level: 1, name: 'FISI 25-A' })).toBeVisible();
});
