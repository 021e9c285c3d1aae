/*
 * Bundles the app with Vite in up to three parts, each described by an inline configuration made
 * from the build options and the compile-time constants. The main process and the preload script
 * share one recipe for Node, while the page has its own for the browser. The parts are built side
 * by side, each into a folder of its own under `out`, so that none empties another's. The first
 * picture is written into the page only after these builds have succeeded.
 */
import { builtinModules } from 'node:module';
import path from 'node:path';
import react from '@vitejs/plugin-react';
import { build, type InlineConfig } from 'vite';
import { drawFirstPicture } from './firstPicture';
import { lazyTexts } from './lazyTexts';
import { settingsOf, type BuildOptions } from './settings';

const root = path.join(import.meta.dirname, '../..');
const out = path.join(root, 'out');
/**
 * An external module is matched by the name in the import, so both spellings are listed: `fs` and
 * `node:fs`.
 */
const outside = ['electron', ...builtinModules, ...builtinModules.map((name) => `node:${name}`)];

/**
 * With `configFile: false` no Vite configuration lying in the project is merged in: what stands
 * here is all that applies.
 */
const quiet: InlineConfig = { root, configFile: false, logLevel: 'warn', publicDir: false };

/** What ships to people names the authors of all that it holds. */
const licences = ({ people }: BuildOptions) => (people ? { fileName: 'licences.md' } : false);

/** Scripts that run in Node: the main process with its workers, and the preload script. */
function node(
  folder: string,
  entries: Readonly<Record<string, string>>,
  define: Record<string, string>,
  options: BuildOptions,
): InlineConfig {
  // Packages are bundled in, and Electron and Node's own modules are still required at run time.
  // The ending `.cjs` makes Node read the output as CommonJS whatever the nearest package.json
  // says.
  return {
    ...quiet,
    define,
    plugins: [lazyTexts],
    resolve: { conditions: ['node', 'import', 'module', 'default'], mainFields: ['module', 'main'] },
    ssr: { noExternal: true, external: ['electron'] },
    build: {
      ssr: true,
      target: 'node20',
      outDir: path.join(out, folder),
      emptyOutDir: true,
      minify: false,
      sourcemap: true,
      license: licences(options),
      rolldownOptions: {
        input: Object.fromEntries(Object.entries(entries).map(([name, file]) => [name, path.join(root, file)])),
        external: outside,
        output: { format: 'cjs', entryFileNames: '[name].cjs', chunkFileNames: '[name]-[hash].cjs' },
      },
    },
  };
}

/** The window's page, made to load from `file:`. */
const page = (options: BuildOptions, define: Record<string, string>): InlineConfig => ({
  ...quiet,
  root: path.join(root, 'renderer'),
  base: './',
  define,
  plugins: [react(), lazyTexts],
  worker: { format: 'es' },
  build: {
    target: 'chrome140',
    outDir: path.join(out, 'renderer'),
    emptyOutDir: true,
    sourcemap: true,
    license: licences(options),
    assetsInlineLimit: 0,
    chunkSizeWarningLimit: 4000,
    rolldownOptions: {
      input: ['index.html', ...(options.people ? [] : ['kit/gallery/index.html', 'preview/gallery/index.html'])].map(
        (file) => path.join(root, 'renderer', file),
      ),
      // Files that every page needs are read side by side.
      output: {
        codeSplitting: {
          groups: [
            { name: 'react', test: /node_modules[\\/](react|react-dom|scheduler)[\\/]/ },
            { name: 'texts', test: /(?<!kit)[\\/]texts[\\/]texts\.ts$|node_modules[\\/]i18next[\\/]/ },
          ],
        },
      },
    },
  },
});

/**
 * The keys become file names: `docxWorker` comes out as `out/main/docxWorker.cjs`. Renaming a key
 * therefore renames the built script.
 */
const mainScripts = {
  index: 'main/index.ts',
  docxWorker: 'main/workers/docx.ts',
  mailWorker: 'main/workers/mail.ts',
  planWorker: 'main/workers/plan.ts',
};

const parts = {
  main: (options: BuildOptions, define: Record<string, string>) => node('main', mainScripts, define, options),
  preload: (options: BuildOptions, define: Record<string, string>) =>
    node('preload', { preload: 'bridge/preload.ts' }, define, options),
  page,
};
export type AppPart = keyof typeof parts;

/** Builds the app, or those of its parts that have changed. */
export async function buildApp(
  options: BuildOptions,
  wanted: readonly AppPart[] = ['main', 'preload', 'page'],
): Promise<void> {
  // Vite puts these values into the code as source text, so a string needs its own quotes: a bare
  // `production` would be read as a variable.
  const define = { ...settingsOf(options), 'process.env.NODE_ENV': JSON.stringify('production') };
  await Promise.all(wanted.map((part) => build(parts[part](options, define))));
  // This has to wait for the page's build, which empties the folder and writes the index.html that
  // is changed here. The same constants go in, so the picture is rendered with the values the page
  // has.
  if (wanted.includes('page')) await drawFirstPicture(path.join(out, 'renderer'), define);
}
