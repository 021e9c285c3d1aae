import { signIn, startApp } from '../runningApp';
import type { Rows } from './rows';

export const rows: Rows = {
  'today.places': {
    unit: 'ms',
    runs: 7,
    prepare: async () => {
      const running = await startApp();
      const { page } = running;
      await signIn(running);
      /** The first search for a place since the window began, from the last letter until its places are there. */
      const value = async (): Promise<number> => {
        await page.reload();
        await page.locator('[data-nav="settings"]').click();
        await page.getByRole('tab', { name: 'Darstellung' }).click();
        await page.getByRole('button', { name: 'Anpassen' }).click();
        await page.getByRole('checkbox', { name: 'Wetter anzeigen' }).check();
        return page.getByRole('searchbox', { name: 'Ort suchen' }).evaluate(async (field) => {
          const start = performance.now();
          // As typing does it: React does not notice what is only assigned.
          Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set?.call(field, 'Neustadt');
          field.dispatchEvent(new Event('input', { bubbles: true }));
          while (!/\d+ Orte/.test(document.querySelector('dialog[open] [role="status"]')?.textContent ?? ''))
            await new Promise((painted) => requestAnimationFrame(painted));
          return performance.now() - start;
        });
      };
      return { value, close: running.close };
    },
  },
};
