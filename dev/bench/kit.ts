/*
 * Compares how long the app's own controls and plain ones take to appear in large numbers. Both
 * are shown by clicks on the same page of one running app, and `show` differs between them only in
 * the button it presses.
 */
import { openKit } from '../pictures/kit';
import { startApp } from '../runningApp';
import type { Rows } from './rows';

export const rows: Rows = {
  // 1,000 buttons with tooltips and 250 fields, from the click that asks for them until they are on screen.
  'kit.1000': {
    unit: 'ms',
    runs: 9,
    prepare: async () => {
      const running = await startApp();
      await openKit(running, '#many');
      const show = (kind: 'kit' | 'plain'): Promise<number> =>
        running.page.evaluate(async (id) => {
          // The page is reset and drawn before the clock starts, so clearing the previous run's
          // controls is not counted.
          document.getElementById('none')?.click();
          await new Promise((painted) => requestAnimationFrame(() => setTimeout(painted)));
          const start = performance.now();
          document.getElementById(id)?.click();
          await new Promise((painted) => requestAnimationFrame(() => setTimeout(painted)));
          return performance.now() - start;
        }, kind);
      return { value: () => show('kit'), beside: () => show('plain'), close: running.close };
    },
  },
};
