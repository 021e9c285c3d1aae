/*
 * Measures how courses and folders open: the requests for a folder seen for the first time, and
 * the time until the files of a known course are on screen again. The courses are put into the
 * servers' repository before sign-in, and rows for known courses open theirs once in `prepare`,
 * then go back to the list. Each measurement ends by going back as well, since the next one starts
 * from that list. A bare list drawn in the same page serves as comparison for the longest course.
 */
import type { Page } from 'playwright';
import { chooseArea } from '../pictures/frame';
import { signIn, startApp, type RunningApp } from '../runningApp';
import type { NewObject } from '../servers/life/repository';
import type { Rows } from './rows';

const files = (count: number): readonly NewObject[] =>
  Array.from({ length: count }, (_, at) => ({
    kind: 'file' as const,
    title: `Arbeitsblatt ${at + 1} – Übungen zum Unterrichtstag`,
    file: { name: `Arbeitsblatt ${at + 1}.pdf`, mediaType: 'application/pdf', data: new Uint8Array(500) },
  }));

/** The signed-in app, looking at the trainee's courses, one of which holds these things. */
async function withCourse(title: string, inside: readonly NewObject[]): Promise<RunningApp> {
  const running = await startApp();
  const { people, repository } = running.servers.world;
  repository.add({ kind: 'crs', title, members: [people.named('azeidler')], inside });
  await signIn(running);
  await chooseArea(running, 'courses');
  return running;
}

/**
 * The name matches as a part, so "Arbeitsblatt 1" also fits "Arbeitsblatt 10"; `first` picks one.
 * Options outside the visible main area are left out.
 */
const option = ({ page }: RunningApp, name: string) =>
  page.locator('main:visible').getByRole('option', { name }).first();

async function openAndWait(running: RunningApp, name: string, expected: string): Promise<void> {
  await option(running, name).click();
  await option(running, expected).waitFor();
}

/** The time from a click on a course that was open before until so many files are on screen. */
async function openAgain(running: RunningApp, name: string, count: number): Promise<number> {
  const { page } = running;
  const duration = await page.evaluate(
    async ([title, expected]) => {
      // The selector fits the courses before the click as well as the files after it. The wait
      // therefore works only while there are fewer courses than `count`.
      const listed = '.view:not([hidden]) main [role="option"]';
      const start = performance.now();
      [...document.querySelectorAll<HTMLElement>(listed)]
        .find(({ textContent }) => textContent.includes(title))
        ?.click();
      // At least one frame is drawn before the first look, and the count is checked again after
      // each further one. The result thus includes the painting of the frame in which the last
      // file was added.
      do await new Promise((painted) => requestAnimationFrame(() => setTimeout(painted)));
      while (document.querySelectorAll(listed).length < expected);
      return performance.now() - start;
    },
    [name, count] as const,
  );
  await page.keyboard.press('Alt+ArrowLeft');
  // Going back is not timed, but it has to be finished, or the next call would find no course to
  // click.
  await option(running, name).waitFor();
  return duration;
}

/** The time in which a page draws these rows with nothing but their words. */
export const plainRows = (page: Page, words: readonly (readonly string[])[]): Promise<number> =>
  page.evaluate(async (texts) => {
    // The list is built outside the document and added in one go, so layout happens once. It
    // covers the window while it is measured and is removed afterwards, which leaves the app's
    // page as it was.
    const list = document.createElement('div');
    list.style.cssText = 'position: fixed; inset: 0; overflow: auto';
    const start = performance.now();
    for (const row of texts) {
      const line = document.createElement('div');
      for (const text of row) line.appendChild(document.createElement('span')).textContent = text;
      list.append(line);
    }
    document.body.append(list);
    await new Promise((painted) => requestAnimationFrame(() => setTimeout(painted)));
    const duration = performance.now() - start;
    list.remove();
    return duration;
  }, words);

export const rows: Rows = {
  // What the platform is asked for when a folder is opened for the first time.
  'courses.open.requests': {
    unit: 'requests',
    runs: 5,
    prepare: async () => {
      // Each call takes a folder from the end, "Ordner 6" first, because a folder opened twice
      // would no longer be new. Six names are enough for six calls, so `runs` cannot grow without
      // more folders.
      const names = Array.from({ length: 6 }, (_, at) => `Ordner ${at + 1}`);
      const folders = names.map((title) => ({ kind: 'fold' as const, title, inside: files(5) }));
      const running = await withCourse('Ordnung', folders);
      await openAndWait(running, 'Ordnung', 'Ordner 1');
      const value = async (): Promise<number> => {
        const before = running.servers.arrivals.length;
        await openAndWait(running, names.pop() ?? '', 'Arbeitsblatt 1');
        // Read before going back, so that requests caused by the return are not counted for this
        // folder.
        const asked = running.servers.arrivals.length - before;
        await running.page.keyboard.press('Alt+ArrowLeft');
        return asked;
      };
      return { value, close: running.close };
    },
  },
  'courses.again': {
    unit: 'ms',
    runs: 15,
    prepare: async () => {
      const running = await withCourse('Bekannt', files(60));
      await openAndWait(running, 'Bekannt', 'Arbeitsblatt 60');
      await running.page.keyboard.press('Alt+ArrowLeft');
      return { value: () => openAgain(running, 'Bekannt', 60), close: running.close };
    },
  },
  // Beside as many plain rows with the same words.
  'courses.list400': {
    unit: 'ms',
    runs: 15,
    prepare: async () => {
      const running = await withCourse('Alles', files(400));
      await openAndWait(running, 'Alles', 'Arbeitsblatt 400');
      await running.page.keyboard.press('Alt+ArrowLeft');
      // Four texts for each of 400 rows make 1,600 spans, the bare minimum for the same words.
      const words = Array.from({ length: 400 }, (_, at) => [
        `Arbeitsblatt ${at + 1} – Übungen zum Unterrichtstag`,
        'PDF',
        '30.12.2026 07:26',
        '500 Bytes',
      ]);
      const beside = (): Promise<number> => plainRows(running.page, words);
      return { value: () => openAgain(running, 'Alles', 400), beside, close: running.close };
    },
  },
};
