import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { parseMarkdown } from '../../renderer/markdown/parse';
import { pdfOf } from '../files/pdf';
import { openGallery } from '../pictures/kit';
import { startApp } from '../runningApp';
import { timed, type Rows } from './rows';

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
  },
};
