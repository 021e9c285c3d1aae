import { chmod, writeFile } from 'node:fs/promises';
import { builtinModules } from 'node:module';
import path from 'node:path';
import { build } from 'vite';
import { desktopFolder } from '../desktop';

const outside = [...builtinModules, ...builtinModules.map((name) => `node:${name}`)];

/** Builds the runtime that takes the place of Electron's program: `electron`, which starts, and what it loads. */
export async function buildDesktop(): Promise<void> {
  const source = path.join(import.meta.dirname, '../desktop');
  const out = desktopFolder();
  await build({
    root: source,
    configFile: false,
    logLevel: 'warn',
    publicDir: false,
    ssr: { noExternal: true },
    build: {
      ssr: true,
      target: 'node20',
      outDir: out,
      emptyOutDir: true,
      minify: false,
      rolldownOptions: {
        input: { electron: path.join(source, 'launcher.ts'), api: path.join(source, 'electron.ts') },
        external: outside,
        output: {
          format: 'cjs',
          entryFileNames: ({ name }) => (name === 'electron' ? name : `${name}.cjs`),
          chunkFileNames: '[name].cjs',
        },
      },
    },
  });
  // Without an ending, the launcher is read as what the nearest package.json says.
  await writeFile(path.join(out, 'package.json'), '{ "type": "commonjs", "private": true }\n');
  await chmod(path.join(out, 'electron'), 0o755);
}
