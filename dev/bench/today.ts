/*
 * Measures two things about the page for today: how many requests it sends to the platform when
 * somebody returns to it, and how long the window stands still when the minute changes. The second
 * row depends on its order. The replaced timer has to be there before the page's scripts run, then
 * comes the sign-in, and then fill swaps in a long plan and many exams and news. After that, each
 * round fires the waiting minute by an event and watches the gaps between messages.
 */
import { notificationChannels } from '../../bridge/notifications';
import { planChannels } from '../../bridge/requests/plan';
import type { ClassSchedule } from '../../bridge/plan';
import type { WorkspaceSnapshots } from '../../bridge/workspace';
import { signIn, startApp, type RunningApp } from '../runningApp';
import type { Rows } from './rows';

const day = 24 * 60 * 60 * 1000;
/**
 * Gives a date of ten characters, counted in UTC; dayAt(-7) is the day a week ago.
 */
const dayAt = (days: number): string => new Date(Date.now() + days * day).toISOString().slice(0, 10);

/** A plan of 200 weeks, of which this is the hundredth. */
const schedule: ClassSchedule = {
  entries: Array.from({ length: 200 }, (_, at) => ({
    from: dayAt((at - 100) * 7),
    to: dayAt((at - 100) * 7 + 6),
    code: `FISI_M${at}`,
    title: `Modul ${at}`,
    kind: 'module',
    examDate: dayAt((at - 100) * 7 + 4),
  })),
};

/** The same workspace after a long time: 60 exams and 300 news. */
const grown = (known: WorkspaceSnapshots): WorkspaceSnapshots => ({
  ...known,
  exams: {
    ...known.exams,
    data: {
      exams: Array.from({ length: 60 }, (_, at) => ({
        refId: String(at + 1),
        title: `Prüfung ${at}`,
        moduleCode: `M${at + 70}`,
        folderRefId: '1',
        infoUrl: '',
        status: 'upcoming',
        examDate: dayAt((at - 30) * 7),
      })),
    },
  },
  account: known.account && {
    ...known.account,
    attention: Array.from({ length: 300 }, (_, at) => ({
      id: `material:${at}`,
      kind: 'materials',
      target: `folder:${at % 90}`,
      firstSeen: at,
    })),
  },
});

/** Lets the window know all that a trainee has after years. */
async function fill({ app, page }: RunningApp): Promise<void> {
  // The app's real snapshots are the base; grown replaces just the exams and the list of what is
  // new, so the rest keeps its true shape.
  const known = await page.evaluate(() => window.api.getSnapshots());
  if (!known.ok) throw new Error(known.error);
  const plan = { schedule, fileName: 'Plan.pdf', importedAt: new Date().toISOString() };
  await app.evaluate(
    ({ BrowserWindow, ipcMain }, [getSchedule, answer, changed, snapshots]) => {
      // A channel takes one handler, and handle throws while there is still another.
      ipcMain.removeHandler(getSchedule);
      ipcMain.handle(getSchedule, () => answer);
      for (const window of BrowserWindow.getAllWindows()) window.webContents.send(changed, snapshots);
    },
    [
      planChannels.getSchedule,
      { ok: true, data: { plan, earlierPlanHidden: false } },
      notificationChannels.snapshotsChanged,
      grown(known.data),
    ] as const,
  );
  // Sent after the handler was exchanged, so that a page that asks for the plan again gets the
  // long one.
  await page.evaluate(() => window.dispatchEvent(new Event('tovilo:curriculum-changed')));
  // Entry 100 begins at (100 - 100) * 7 = 0 days, which is today; entry 99 ended at -7 + 6 = -1,
  // yesterday. Once its title is there, the page shows the new plan.
  await page.getByText('Modul 100').first().waitFor();
}

/** Lets the minute be over at once: what waits for it runs when the window is told so. */
const hurriedMinute = (): void => {
  const start = window.setTimeout.bind(window);
  const waiting = new Set<() => void>();
  const later = (work: () => void, ms = 0, ...rest: unknown[]): number => {
    // Only waits of more than a second are noted. Shorter ones, such as the 400 ms in
    // longestOfMinute, run as usual.
    if (ms > 1000) waiting.add(work);
    return start(work, ms, ...rest);
  };
  Object.assign(window, { setTimeout: later });
  window.addEventListener('bench:minute', () => {
    // Copied and cleared before anything runs, because the work may set its next long wait at
    // once. That one belongs to the next round and would otherwise run in this one or be lost.
    const due = [...waiting];
    waiting.clear();
    for (const work of due) work();
  });
};

/** The longest time for which the window answers nothing while the minute changes. */
const longestOfMinute = ({ page }: RunningApp): Promise<number> =>
  page.evaluate(async () => {
    let [last, longest, measuring] = [performance.now(), 0, true];
    const { port1, port2 } = new MessageChannel();
    // The page posts to itself without pause, so a gap between two messages is time in which it
    // was busy. Nested timers would not do, since browsers stretch them to at least 4 ms.
    port1.onmessage = () => {
      const now = performance.now();
      longest = Math.max(longest, now - last);
      last = now;
      if (measuring) port2.postMessage(null);
    };
    port2.postMessage(null);
    window.dispatchEvent(new Event('bench:minute'));
    // Leaves time for what the minute sets off later, such as drawing, to be seen as well.
    await new Promise((resolve) => setTimeout(resolve, 400));
    measuring = false;
    return longest;
  });

export const rows: Rows = {
  'today.again.requests': {
    unit: 'requests',
    runs: 5,
    prepare: async () => {
      const running = await startApp();
      await signIn(running);
      const { page, servers } = running;
      // The first visit has to be on screen before the rounds begin, or its requests could be
      // counted.
      await page.locator('#today-class').waitFor();
      const value = async (): Promise<number> => {
        await page.locator('[data-nav="settings"]').click();
        const before = servers.arrivals.length;
        await page.locator('[data-nav="today"]').click();
        await page.locator('#today-class').waitFor();
        // What is asked late counts too.
        await page.waitForTimeout(500);
        // Only requests to the platform count; the other local servers are left out.
        return servers.arrivals.slice(before).filter(({ url }) => url.startsWith('https://zudirav.test/')).length;
      };
      return { value, close: running.close };
    },
  },
  'today.minute': {
    unit: 'ms',
    runs: 9,
    prepare: async () => {
      const running = await startApp();
      // An init script runs before the page's own at each load. This page is already loaded, hence
      // the reload.
      await running.page.addInitScript(hurriedMinute);
      await running.page.reload();
      await signIn(running);
      await running.page.locator('#today-class').waitFor();
      await fill(running);
      return { value: () => longestOfMinute(running), close: running.close };
    },
  },
};
