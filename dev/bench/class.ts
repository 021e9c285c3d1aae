import { signIn, startApp } from '../runningApp';
import type { Rows } from './rows';

const refresh = /^(Aktualisieren|Refresh)$/;

export const rows: Rows = {
  // What the platform is asked for when the class's page is read once more.
  'class.again.requests': {
    unit: 'requests',
    runs: 5,
    prepare: async () => {
      const running = await startApp();
      const { page, servers } = running;
      await signIn(running);
      await page.locator('[data-nav="class"]:enabled').click();
      const again = page.getByRole('button', { name: refresh }).and(page.locator(':enabled'));
      await again.waitFor();
      const value = async (): Promise<number> => {
        const before = servers.arrivals.length;
        await again.click();
        await page.getByRole('button', { name: refresh }).and(page.locator('[aria-busy="false"]')).waitFor();
        return servers.arrivals.slice(before).filter(({ url }) => url.startsWith('https://zudirav.test/')).length;
      };
      return { value, close: running.close };
    },
  },
  // The same when a course's members are looked at a second time.
  'members.again.requests': {
    unit: 'requests',
    runs: 5,
    prepare: async () => {
      const running = await startApp();
      const { page, servers } = running;
      await signIn(running);
      await page.locator('[data-nav="courses"]').click();
      await page.getByRole('option', { name: 'Wirtschaft und Soziales' }).first().click();
      const [contents, members] = [/^(Inhalte|Contents)$/, /^(Mitglieder|Members)$/].map((name) =>
        page.getByRole('tab', { name }),
      );
      await members?.click();
      await page.getByText('Sophie Müller').waitFor();
      const value = async (): Promise<number> => {
        await contents?.click();
        await page.getByRole('option').first().waitFor();
        const before = servers.arrivals.length;
        await members?.click();
        await page.getByText('Sophie Müller').waitFor();
        return servers.arrivals.slice(before).filter(({ url }) => url.startsWith('https://zudirav.test/')).length;
      };
      return { value, close: running.close };
    },
  },
};
