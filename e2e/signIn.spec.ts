import { expect, test } from './app';

const login = () => window.api.login();

test('signing in passes over the single sign-on and back', async ({ running: { app, page, servers } }) => {
  const opened = app.waitForEvent('window');
  const answer = page.evaluate(login);
  const platform = await opened;
  await platform.getByRole('link', { name: 'Mit ZUZ-Konto anmelden' }).click();
  await platform.getByLabel('Konto').fill('azeidler');
  await platform.getByLabel('Passwort').fill(servers.world.people.named('azeidler').password);
  await platform.getByRole('button', { name: 'Anmelden' }).click();
  expect(await answer).toEqual({ ok: true, data: null });
  expect(await page.evaluate(() => window.api.getSession())).toEqual({
    ok: true,
    data: { status: 'signed-in', generation: 1, workspace: 1 },
  });
});
