import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, watch } from 'node:fs';
import path from 'node:path';
import { buildApp, type AppPart } from '../build/build';
import { root } from '../runningApp';
import { takeFolder } from './turn';

const all: readonly AppPart[] = ['main', 'preload', 'page'];
/** What may come out differently when a file of these folders has changed. */
const partsOf: Readonly<Record<string, readonly AppPart[]>> = {
  main: ['main'],
  renderer: ['page'],
  bridge: all,
  texts: all,
};

/** What the app has loaded once and for all when it started. */
function scripts(): string {
  const hash = createHash('sha256');
  for (const folder of ['main', 'preload']) {
    const built = path.join(root, 'out', folder);
    const names = readdirSync(built).filter((name) => name.endsWith('.cjs'));
    for (const name of names.sort()) hash.update(readFileSync(path.join(built, name)));
  }
  return hash.digest('hex');
}

interface Options {
  readonly say: (text: string) => void;
  /** The window's page has changed. */
  readonly reload: () => void;
  /** So has what runs beside it. */
  readonly restart: () => void;
}

/** Builds what has changed, as soon as nobody saves any more, and brings it into the running app. */
export function watchApp({ say, reload, restart }: Options): void {
  const waiting = new Set<AppPart>();
  let building = false;
  let timer: NodeJS.Timeout | undefined;
  let before = scripts();

  async function build(): Promise<void> {
    if (building || waiting.size === 0) return;
    building = true;
    const parts = [...waiting];
    waiting.clear();
    const start = Date.now();
    // Whoever tests in this folder meets a whole build, and waits no longer than it takes.
    const giveFolderBack = await takeFolder();
    try {
      await buildApp({ people: false }, parts);
      const after = scripts();
      const isNew = after !== before;
      before = after;
      if (isNew) restart();
      else reload();
      say(`${isNew ? 'Started anew' : 'Loaded anew'} after ${((Date.now() - start) / 1000).toFixed(1)} s.`);
    } catch (failure) {
      say(`Not built: ${failure instanceof Error ? failure.message : String(failure)}`);
    } finally {
      giveFolderBack();
      building = false;
    }
    await build();
  }

  for (const [folder, parts] of Object.entries(partsOf)) {
    watch(path.join(root, folder), { recursive: true }, (_event, file) => {
      if (file && /\.(test\.tsx?|md)$/.test(file)) return;
      for (const part of parts) waiting.add(part);
      clearTimeout(timer);
      timer = setTimeout(() => void build(), 100);
    });
  }
}
