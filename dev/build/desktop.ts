import { chmod, readFile, writeFile } from 'node:fs/promises';
import { builtinModules, createRequire } from 'node:module';
import path from 'node:path';
import { build, type InlineConfig } from 'vite';
import { desktopFolder } from '../desktop';
import { localAddresses } from './addresses';

const source = path.join(import.meta.dirname, '../desktop');
const outside = [...builtinModules, ...builtinModules.map((name) => `node:${name}`)];

async function electronVersion(): Promise<string> {
  const about = createRequire(import.meta.url).resolve('electron/package.json');
  return (JSON.parse(await readFile(about, 'utf8')) as { readonly version: string }).version;
}

const quiet: InlineConfig = { root: source, configFile: false, logLevel: 'warn', publicDir: false };
const output = { outDir: desktopFolder(), emptyOutDir: false, minify: false } as const;

/** The program itself, which runs in Node. */
const program = (version: string): InlineConfig => ({
  ...quiet,
  define: { __ELECTRON_VERSION__: JSON.stringify(version) },
  ssr: { noExternal: true },
  build: {
    ...output,
    ssr: true,
    target: 'node20',
    rolldownOptions: {
      input: { electron: path.join(source, 'launcher.ts') },
      external: outside,
      output: { format: 'cjs', entryFileNames: '[name]', codeSplitting: false },
    },
  },
});

/** What runs in every page. */
const inside: InlineConfig = {
  ...quiet,
  build: {
    ...output,
    target: 'chrome140',
    lib: {
      entry: path.join(source, 'inside/index.ts'),
      formats: ['iife'],
      name: 'inside',
      fileName: () => 'inside.js',
    },
  },
};

/** Builds the runtime that takes the place of Electron's program: `electron`, which starts, and what it loads. */
export async function buildDesktop(): Promise<void> {
  await Promise.all([build(program(await electronVersion())), build(inside)]);
  const out = desktopFolder();
  // Without an ending, the launcher is read as what the nearest package.json says.
  await writeFile(path.join(out, 'package.json'), '{ "type": "commonjs", "private": true }\n');
  await chmod(path.join(out, 'electron'), 0o755);
  // An installed app finds here where its updates come from.
  await writeFile(
    path.join(out, 'app-update.yml'),
    `provider: generic\nurl: ${localAddresses.update}/tovilo/\nupdaterCacheDirName: tovilo-updater\n`,
  );
}
