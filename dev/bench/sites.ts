/*
 * Measures what a learning site costs while it is open: the work of the window's own page when
 * nobody does anything, and the wait until the site is back on screen. Both rows start from
 * learning, which signs in to the app first and then to the site. The idle row compares the page's
 * work in the learning area with that in the settings; the other leaves the area and presses its
 * button again.
 */
import type { WebContentsView } from 'electron';
import { setTimeout as wait } from 'node:timers/promises';
import { chooseArea } from '../pictures/frame';
import { signInToSite } from '../pictures/sites';
import { signIn, startApp, type RunningApp } from '../runningApp';
import type { Rows } from './rows';

/** simpleclub, open and on screen. */
async function learning(): Promise<RunningApp> {
  const running = await startApp();
  await signIn(running);
  await chooseArea(running, 'learn');
  await signInToSite(running, 'simpleclub');
  return running;
}

/** How long the window's page works in a second in which nobody does anything, in milliseconds. */
async function workInSecond({ page }: RunningApp): Promise<number> {
  const browser = await page.context().newCDPSession(page);
  await browser.send('Performance.enable');
  const worked = async (): Promise<number> => {
    const { metrics } = await browser.send('Performance.getMetrics');
    // TaskDuration is a running total in seconds, so only the difference of two readings tells
    // anything: 2.31 and then 2.35 make 40 ms.
    return (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? NaN) * 1000;
  };
  // What was drawn last has settled.
  await wait(500);
  const before = await worked();
  await wait(1000);
  const duration = (await worked()) - before;
  await browser.detach();
  return duration;
}

/** From the press on "Lernen" until the site is back on screen. */
async function comesBack(running: RunningApp): Promise<number> {
  const { app, page } = running;
  await chooseArea(running, 'today');
  await app.evaluate(({ BrowserWindow }) => {
    const view = BrowserWindow.getAllWindows()[0]?.contentView.children[0] as WebContentsView;
    const show = view.setVisible.bind(view);
    // Put in place before the press, so that the moment cannot be missed. The first call that
    // shows the view notes the time after the view was shown and puts the former function back;
    // calls that hide it just pass through.
    const shownAt = new Promise<number>((resolve) => {
      view.setVisible = (visible) => {
        show(visible);
        if (!visible) return;
        view.setVisible = show;
        resolve(Date.now());
      };
    });
    // The promise is kept in the main process and not returned, since evaluate would wait for it
    // and the press that fulfils it would never come.
    Object.assign(globalThis, { shownAt });
  });
  const pressedAt = await page.evaluate(() => {
    // The press and the showing happen in two processes, whose performance clocks start at
    // different moments. Date.now is common to both, in whole milliseconds.
    const now = Date.now();
    document.querySelector<HTMLElement>('[data-nav="learn"]')?.click();
    return now;
  });
  return (await app.evaluate(() => Reflect.get(globalThis, 'shownAt') as Promise<number>)) - pressedAt;
}

export const rows: Rows = {
  'sites.idle': {
    unit: 'ms',
    runs: 9,
    prepare: async () => {
      const running = await learning();
      return {
        value: async () => {
          // Value and yardstick take turns in one app, so each has to choose its own area first.
          await chooseArea(running, 'learn');
          return workInSecond(running);
        },
        beside: async () => {
          await chooseArea(running, 'settings');
          return workInSecond(running);
        },
        close: running.close,
      };
    },
  },
  'sites.again': {
    unit: 'ms',
    runs: 9,
    prepare: async () => {
      const running = await learning();
      return { value: () => comesBack(running), close: running.close };
    },
  },
};
