import { keepHome } from './home';
import { expect, signIn, startApp, test, type RunningApp } from './app';

const today = ({ page }: RunningApp) => page.locator('.view:not([hidden]) main:not([hidden])');
const pane = (running: RunningApp, name: string) => today(running).getByRole('region', { name });
const hasLearned = ({ page }: RunningApp) =>
  page.evaluate(async () => {
    const answer = await window.api.getLearningTime();
    return answer.ok ? answer.data.todaySeconds > 0 : undefined;
  });

test('what was learned and marked is there again after a restart, and only for its trainee', async () => {
  await using kept = await keepHome();
  const first = await startApp(kept);
  await signIn(first);
  // Nobody touches this computer, and its clock stands still; the app is told otherwise.
  await first.app.evaluate(({ BrowserWindow, powerMonitor }) => {
    powerMonitor.getSystemIdleTime = () => 0;
    const [window] = BrowserWindow.getAllWindows();
    if (window) window.isFocused = () => true;
  });
  await first.page.evaluate(() => window.api.setLearningContext('practice'));
  await expect.poll(() => hasLearned(first)).toBe(true);
  await first.page.evaluate(() => window.api.setLearningContext(null));
  await expect(pane(first, 'Lokale Lernaktivität')).toBeVisible();

  const calendar = pane(first, 'Lern- und Anwesenheitskalender');
  await calendar.getByText('Monatsübersicht').click();
  const mark = calendar.getByRole('checkbox', { name: 'Anwesenheit eintragen' });
  await mark.click();
  await expect(mark).toBeChecked();
  await first.close();

  const second = await startApp(kept);
  await signIn(second);
  await expect.poll(() => hasLearned(second)).toBe(true);
  await pane(second, 'Lern- und Anwesenheitskalender').getByText('Monatsübersicht').click();
  await expect(pane(second, 'Lern- und Anwesenheitskalender').getByRole('checkbox')).toBeChecked();
  await second.page.evaluate(() => window.api.signOut());
  await signIn(second, 'joezdemir');
  await expect(pane(second, 'Klasse')).toBeVisible();
  expect(await hasLearned(second)).toBe(false);
  await second.close();
});
