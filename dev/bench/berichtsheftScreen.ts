import { places } from '../pictures/berichtsheft';
import { signIn, startApp } from '../runningApp';
import type { Rows } from './rows';

export const rows: Rows = {
  // From a key in a line of a full week, with all its days on screen, until the letter is painted.
  'berichtsheft.type': {
    unit: 'ms',
    runs: 31,
    prepare: async () => {
      const running = await startApp();
      await signIn(running);
      await places['berichtsheft-all-days']?.(running);
      const lines = running.page.locator('[data-scrolls-area] section input');
      await lines.nth(20).waitFor();
      const value = () =>
        lines.nth(20).evaluate(async (line) => {
          if (!(line instanceof HTMLInputElement)) throw new Error('This is no line.');
          const text = line.value.length > 40 ? '' : `${line.value}x`;
          const start = performance.now();
          // React only notices a value that is set past its own setter.
          Reflect.set(HTMLInputElement.prototype, 'value', text, line);
          line.dispatchEvent(new Event('input', { bubbles: true }));
          await new Promise((painted) => requestAnimationFrame(() => setTimeout(painted)));
          if (line.value !== text) throw new Error('The letter is missing.');
          return performance.now() - start;
        });
      const close = async (): Promise<void> => {
        // Closing would ask about the letters.
        await running.page.locator('.action-bar').getByRole('button', { name: 'Verwerfen' }).click();
        await running.page.getByRole('dialog').getByRole('button', { name: 'Verwerfen' }).click();
        await running.close();
      };
      return { value, close };
    },
  },
};
