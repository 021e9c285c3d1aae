/*
 * Holds the request for the daily preferences against the one for the session, both made from the
 * page of a signed-in app. The hundred calls of a round wait for each other, so a figure is the
 * mean of one full trip: 50 ms in all gives 0.5.
 */
import { signIn, startApp } from '../runningApp';
import type { Rows } from './rows';

/** Each takes a hundred in a row, since one is too short for the page's clock. */
export const rows: Rows = {
  'request.session': {
    unit: 'ms',
    runs: 9,
    prepare: async () => {
      const running = await startApp();
      await signIn(running);
      const { page, close } = running;
      const value = (): Promise<number> =>
        page.evaluate(async () => {
          const start = performance.now();
          for (let i = 0; i < 100; i++) await window.api.getDailyPreferences();
          return (performance.now() - start) / 100;
        });
      const beside = (): Promise<number> =>
        page.evaluate(async () => {
          const start = performance.now();
          for (let i = 0; i < 100; i++) await window.api.getSession();
          return (performance.now() - start) / 100;
        });
      return { value, beside, close };
    },
  },
};
