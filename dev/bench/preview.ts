import { mkdtemp, readdir, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { parseMarkdown } from '../../renderer/markdown/parse';
import { pdfOf } from '../files/pdf';
import { chooseArea } from '../pictures/frame';
import { openGallery } from '../pictures/kit';
import { root, signIn, startApp, type RunningApp } from '../runningApp';
import { timed, type Rows } from './rows';

/** Loads the styles of all areas, as if each had been on screen. */
async function loadAllStyles({ page }: RunningApp): Promise<void> {
  const folder = path.join(root, 'out/renderer/assets');
  const styles = (await readdir(folder)).filter((file) => file.endsWith('.css'));
  await page.evaluate(async (files) => {
    const loads = files.map(async (file) => {
      const link = document.createElement('link');
      link.rel = 'stylesheet';
      link.href = new URL(`assets/${file}`, document.baseURI).href;
      const loaded = new Promise((resolve, reject) => {
        link.onload = resolve;
        link.onerror = reject;
      });
      document.head.append(link);
      await loaded;
    });
    await Promise.all(loads);
  }, styles);
}

export const rows: Rows = {
  // 100 kB of each character that opens something, which nothing ever closes: the slowest of them.
  'markdown.hostile': {
    unit: 'ms',
    runs: 9,
    prepare: () => {
      const texts = ['*', '[', '`'].map((opener) => `x${opener.repeat(100_000)}`);
      const value = async (): Promise<number> => {
        const times: number[] = [];
        for (const text of texts) times.push(await timed(() => parseMarkdown(text)));
        return Math.max(...times);
      };
      return Promise.resolve({ value });
    },
  },
  // The first page of 200 with its text, from the moment the file is there; beside the renderer alone.
  'preview.pdf': {
    unit: 'ms',
    runs: 9,
    prepare: async () => {
      const folder = await mkdtemp(path.join(tmpdir(), 'tovilo-pdf-'));
      const file = path.join(folder, 'long.pdf');
      await writeFile(file, pdfOf({ pages: 200 }));
      const running = await startApp();
      const { page } = running;
      const show = async (viewer: 'pdf' | 'bare'): Promise<number> => {
        // A fresh page for each, so that both start the same way.
        await openGallery(running, 'preview/gallery/index.html');
        const shown = page.evaluate(
          (id) =>
            new Promise<number>((resolve) => {
              let start = 0;
              document.getElementById(id)?.addEventListener('change', () => (start = performance.now()));
              new MutationObserver((_, observer) => {
                if (!document.body.textContent.includes('1.40 Ein Netz')) return;
                observer.disconnect();
                resolve(performance.now() - start);
              }).observe(document.body, { childList: true, subtree: true });
            }),
          viewer,
        );
        await page.locator(`#${viewer}`).setInputFiles(file);
        return shown;
      };
      const close = async (): Promise<void> => {
        await running.close();
        await rm(folder, { recursive: true, force: true });
      };
      return { value: () => show('pdf'), beside: () => show('bare'), close };
    },
  }, // The course plan where the trainee reads it, from the click until all its text can be selected. Whatever the styles of
  // other areas cost there counts as well.
  'preview.plan': {
    unit: 'ms',
    runs: 5,
    prepare: async () => {
      const running = await startApp();
      await signIn(running);
      await loadAllStyles(running);
      await chooseArea(running, 'courses');
      const main = running.page.locator('.view:not([hidden]) main');
      for (const name of [/^FISI 25-A/, 'Organisation', 'Kursablaufplan']) {
        await main.getByRole('option', { name }).first().click();
      }
      await main.getByRole('button', { name: 'Vorschau laden' }).click();
      const value = async (): Promise<number> => {
        await main.locator('[data-preview-for]').waitFor();
        const duration = await running.page.evaluate(async () => {
          const start = performance.now();
          document.querySelector<HTMLElement>('[data-preview-for]')?.click();
          const lastPage = '.view:not([hidden]) main [data-page="2"]';
          do await new Promise((painted) => requestAnimationFrame(() => setTimeout(painted)));
          while (!document.querySelector(lastPage)?.textContent.includes('IHK2'));
          return performance.now() - start;
        });
        await running.page.keyboard.press('Escape');
        return duration;
      };
      return { value, close: running.close };
    },
  },
};
