import path from 'node:path';
import { pathToFileURL } from 'node:url';
import { chromium, type Browser } from 'playwright';
import { findBrowser } from '../dev/desktop/chromium/program';
import { root } from '../dev/runningApp';
import { expect, test } from './app';

let browser: Browser;
test.beforeAll(async () => {
  browser = await chromium.launch({
    executablePath: findBrowser(false),
    // As in the app, a page from the disk may load scripts from there.
    args: ['--allow-file-access-from-files'],
  });
});
test.afterAll(() => browser.close());

interface Look {
  readonly theme: string;
  readonly fontSize: string;
  readonly language: string;
}

/** The start of the window in a browser, where the main process never answers; `still` is as long as no script of the app runs. */
async function pictureOf(look: Look, drawnBy: 'build' | 'React'): Promise<Buffer> {
  const page = await browser.newPage({ viewport: { width: 1280, height: 800 } });
  await page.addInitScript(
    ({ theme, fontSize, language, still }) => {
      localStorage.setItem('tovilo.theme', theme);
      localStorage.setItem('tovilo.fontSize', fontSize);
      localStorage.setItem('tovilo_language', language);
      // The app's scripts are loaded by these two.
      if (still) Object.assign(window, { requestAnimationFrame: () => 0, setTimeout: () => 0 });
      const silence = (name: string) => () => (/^on[A-Z]/.test(name) ? () => undefined : new Promise(() => undefined));
      Object.assign(window, { api: new Proxy({}, { get: (_target, name) => silence(String(name)) }) });
    },
    { ...look, still: drawnBy === 'build' },
  );
  await page.goto(pathToFileURL(path.join(root, 'out/renderer/index.html')).href);
  const frame = page.locator(drawnBy === 'build' ? `[data-still="${look.language}"]` : '#root > :not([data-still])');
  await expect(frame.locator('aside')).toBeVisible();
  // These words fade in.
  await frame.locator('main h1').evaluateAll((words) => words.forEach((word) => word.parentElement?.remove()));
  await page.evaluate(() => document.fonts.ready);
  const picture = await page.screenshot({ animations: 'disabled' });
  await page.close();
  return picture;
}

test('the app takes the place of the picture that the build has drawn, and nobody sees it', async () => {
  for (const look of [
    { theme: 'light', fontSize: 'standard', language: 'de' },
    { theme: 'dark', fontSize: 'large', language: 'en' },
    { theme: 'light', fontSize: 'medium', language: 'en' },
    { theme: 'dark', fontSize: 'standard', language: 'de' },
  ]) {
    const [still, drawn] = [await pictureOf(look, 'build'), await pictureOf(look, 'React')];
    expect(still.equals(drawn), JSON.stringify(look)).toBe(true);
  }
});
