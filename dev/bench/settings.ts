/*
 * Measures how long the settings dialog takes to open in a running app. All rounds share one
 * window, so each closes the dialog that it opened.
 */
import { signIn, startApp } from '../runningApp';
import type { Rows } from './rows';

export const rows: Rows = {
  'settings.dialog': {
    unit: 'ms',
    runs: 9,
    prepare: async () => {
      const running = await startApp();
      const { page } = running;
      await signIn(running);
      /** From the press on the account button until the first setting can be used. */
      const value = (): Promise<number> =>
        page.evaluate(async () => {
          const start = performance.now();
          document.querySelector<HTMLElement>('.account-entry')?.click();
          // Looks once per frame, so the figure is only as fine as a frame, about 17 ms at 60 Hz.
          while (!document.querySelector('dialog[open] [role="tabpanel"] button:enabled'))
            await new Promise((painted) => requestAnimationFrame(painted));
          const duration = performance.now() - start;
          document.querySelector<HTMLDialogElement>('dialog[open]')?.close();
          // The page gets a frame to take in the closing before the next round presses again.
          await new Promise((painted) => requestAnimationFrame(painted));
          return duration;
        });
      return { value, close: running.close };
    },
  },
};
