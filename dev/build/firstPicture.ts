import { readFile, writeFile } from 'node:fs/promises';
import path from 'node:path';
import { pathToFileURL } from 'node:url';
import react from '@vitejs/plugin-react';
import { build, type InlineConfig, type Rolldown } from 'vite';

const renderer = path.join(import.meta.dirname, '../../renderer');

const common: InlineConfig = { root: renderer, configFile: false, logLevel: 'warn', publicDir: false };

/** What React shows first, as HTML. Styles have the names here that they have in the page. */
async function picture(define: Record<string, string>, folder: string): Promise<string> {
  const script = path.join(folder, 'firstPicture.mjs');
  await build({
    ...common,
    define,
    plugins: [react()],
    ssr: { noExternal: true },
    build: {
      ssr: 'shell/firstPicture.tsx',
      outDir: folder,
      emptyOutDir: true,
      rolldownOptions: { output: { format: 'es', entryFileNames: path.basename(script), codeSplitting: false } },
    },
  });
  // A watched build imports it again and again.
  const address = `${pathToFileURL(script).href}?${Date.now()}`;
  const { firstPicture } = (await import(address)) as { readonly firstPicture: () => string };
  return firstPicture();
}

async function firstScript(): Promise<string> {
  const input = path.join(renderer, 'first.ts');
  const built = await build({ ...common, build: { write: false, target: 'chrome140', rolldownOptions: { input } } });
  const { output } = built as Rolldown.RolldownOutput;
  return output[0].code;
}

/**
 * Writes the first picture into the built page, with a small script that gives it language and appearance and then
 * loads the app. The app's scripts are not loaded ahead: the picture would wait for them.
 */
export async function drawFirstPicture(folder: string, define: Record<string, string>): Promise<void> {
  const page = path.join(folder, 'index.html');
  const [html, drawn, first] = await Promise.all([
    readFile(page, 'utf8'),
    picture(define, path.join(folder, '../firstPicture')),
    firstScript(),
  ]);
  const app = /<script type="module"[^>]* src="([^"]+)"><\/script>/;
  const preload = /\s*<link rel="modulepreload"[^>]* href="([^"]+)">/g;
  const parts = Array.from(html.matchAll(preload), ([, part]) => part);
  const place = '<div id="root"></div>';
  if (!app.test(html) || !html.includes(place)) throw new Error('The built page has no place for its first picture.');
  await Promise.all([
    writeFile(path.join(folder, 'first.js'), first),
    writeFile(
      page,
      html
        .replace(app, (_tag, main: string) => {
          const scripts = [main, ...parts].join(' ');
          return `<script type="module" blocking="render" src="./first.js" data-app="${scripts}"></script>`;
        })
        .replace(preload, '')
        .replace(place, () => `<div id="root">${drawn}</div>`),
    ),
  ]);
}
