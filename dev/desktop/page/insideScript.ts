import { readFileSync } from 'node:fs';
import path from 'node:path';
import { settings } from '../settings';

/** What runs in every frame before its own scripts: the runtime's side of the page, and the app's preload script. */
export function insideScript(binding: string, preloadFile: string | undefined): string {
  const inside = readFileSync(path.join(__dirname, 'inside.js'), 'utf8');
  const preload = preloadFile === undefined ? '' : readFileSync(preloadFile, 'utf8');
  const { platform, versions } = process;
  const { chrome, electron } = versions;
  const options = {
    binding,
    isRealWindow: settings.windows,
    process: { platform, type: 'renderer', sandboxed: true, versions: { chrome, electron } },
  };
  const run = preload && `, preload: (require, module, exports, process) => {${preload}\n}`;
  return `(() => {${inside};inside.start({ ...${JSON.stringify(options)}${run} })})()`;
}
