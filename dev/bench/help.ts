import { signIn, startApp } from '../runningApp';
import type { Rows } from './rows';

export const rows: Rows = {
  /** From the key until one can type, once it has been open before. */
  'help.open': {
    unit: 'ms',
    runs: 9,
    prepare: async () => {
      const running = await startApp();
      await signIn(running);
      const { page } = running;
      const value = async (): Promise<number> => {
        const duration = await page.evaluate(async () => {
          const start = performance.now();
          window.dispatchEvent(new KeyboardEvent('keydown', { key: 'F1' }));
          while (document.activeElement?.matches('dialog:modal [type="search"]') !== true)
            await new Promise(requestAnimationFrame);
          return performance.now() - start;
        });
        await page.keyboard.press('Escape');
        // Gone from the screen, it still has to be told that it is closed: a key in between would open nothing.
        await page.locator('.help-entry[aria-expanded="false"]').waitFor();
        return duration;
      };
      return { value, close: running.close };
    },
  },
};
