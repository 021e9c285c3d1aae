import { closeWelcome, windowAt } from '../dev/runningApp';
import { expect, keepMessages, signIn, test } from './app';

test('a new person is greeted, told what went wrong, and told what an update brought', async ({ running }) => {
  const { page, servers } = running;
  await expect(page.getByRole('dialog', { name: 'Willkommen bei Tovilo' })).toBeVisible();
  await closeWelcome(running);
  const button = page.getByRole('button', { name: 'Bei zUdirav anmelden' });
  await expect(button).toBeFocused();

  servers.faults.add('login.php', { kind: 'break-off' }, 9);
  await button.press('Enter');
  await expect(page.getByRole('alert')).toContainText('zUdirav ist momentan nicht erreichbar.');
  await expect(button).toBeEnabled();

  await page.evaluate(() => localStorage.setItem('tovilo.lastSeenVersion', '2.5.0'));
  await page.reload();
  const news = page.getByRole('dialog', { name: /^Was ist neu in v/ });
  await expect(news.getByRole('heading', { name: 'v1.2.0' })).toBeAttached();
  await news.getByRole('button', { name: 'Alles klar' }).click();
  await expect(button).toBeVisible();
});

test('the workspace lasts through an expired sign-in, and ends with signing out', async ({ running }) => {
  const { app, page, servers } = running;
  const scripts = page.locator('script[src], link[rel="modulepreload"]');
  const atFirst = await scripts.count();
  await signIn(running);
  await keepMessages(page);
  await page.locator('[data-nav="settings"]').click();
  await page.getByRole('tab', { name: 'Daten' }).click();
  await expect(page.getByRole('button', { name: 'Abmelden' })).toBeVisible();
  // What only a signed-in window needs came with the sign-in.
  expect(await scripts.count()).toBeGreaterThan(atFirst);

  // Something of the account's own, by which the app learns whose sign-in it is.
  await page.evaluate(() => window.api.getMailFavorites());
  servers.world.signIns.endAll();
  await page.evaluate(() => window.api.getDashboard());
  await expect(page.getByText('Deine zUdirav-Sitzung ist abgelaufen.')).toBeVisible();
  await page.getByRole('button', { name: 'Neu anmelden' }).click();
  const platform = await windowAt(app, 'https://zudirav.test/');
  await platform.getByLabel('Benutzername').fill('azeidler');
  await platform.getByLabel('Passwort').fill(servers.world.people.named('azeidler').password ?? '');
  await platform.getByRole('button', { name: 'Anmelden', exact: true }).click();
  await expect(page.getByText('Du bist wieder angemeldet.')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Neu anmelden' })).toHaveCount(0);

  await page.getByRole('button', { name: 'Abmelden' }).click();
  await expect(page.getByText('Du bist abgemeldet.')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Bei zUdirav anmelden' })).toBeVisible();
});
