import { mkdir, readdir, writeFile } from 'node:fs/promises';
import path from 'node:path';
import { startProxy } from '../dev/servers/proxy';
import { expect, signIn, startApp, test } from './app';
import { keepHome } from './home';

test('behind a proxy, with a certificate that only the system trusts, a whole day goes as anywhere', async () => {
  test.skip(process.platform !== 'linux', 'Elsewhere a certificate is trusted only once it is installed.');
  await using kept = await keepHome();
  const proxy = await startProxy(kept.servers);
  const certificate = path.join(kept.home, 'system.pem');
  await writeFile(certificate, kept.servers.certificate);
  const running = await startApp({
    ...kept,
    args: [`--proxy-server=${proxy.address}`],
    // Node is told nothing of the servers: it has to go where the browser goes.
    env: { TOVILO_SERVERS: '', SSL_CERT_FILE: certificate },
  });
  const { page } = running;
  await signIn(running);
  await page.locator('[data-nav="courses"]').click();
  const courses = page.locator('.view:not([hidden]) main');
  const item = (name: RegExp) => courses.getByRole('option', { name }).first();
  await expect(item(/^Netzwerke planen/)).toBeVisible();

  proxy.mood = 'refuses';
  proxy.drop();
  await item(/^Netzwerke planen/).click();
  await expect(courses.getByText('zUdirav ist momentan nicht erreichbar.').first()).toBeVisible();
  proxy.mood = 'connects';
  await page.getByRole('button', { name: 'Erneut versuchen' }).click();
  await item(/^Subnetze berechnen/).click();
  await page.getByRole('button', { name: 'Herunterladen', exact: true }).click();
  const downloads = path.join(kept.home, 'Downloads', 'Tovilo');
  await mkdir(downloads, { recursive: true });
  await expect.poll(() => readdir(downloads)).toEqual(['Subnetze berechnen – Arbeitsblatt 3.pdf']);
  await running.close();
  await proxy.close();
});
