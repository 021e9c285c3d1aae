import { readFileSync } from 'node:fs';
import path from 'node:path';

/** What runs in every frame before its own scripts: the runtime's side of the page, and the app's preload script. */
export function insideScript(binding: string, preloadFile: string | undefined): string {
  const inside = readFileSync(path.join(__dirname, 'inside.js'), 'utf8');
  const { platform, versions } = process;
  const about = {
    platform,
    type: 'renderer',
    sandboxed: true,
    versions: { chrome: versions['chrome'], electron: versions['electron'] },
  };
  const preload = preloadFile === undefined ? '' : readFileSync(preloadFile, 'utf8');
  const run = preload && `preload: (require, module, exports, process) => {${preload}\n}`;
  return `(() => {${inside};inside.start({ binding: ${JSON.stringify(binding)}, process: ${JSON.stringify(about)}, ${run} })})()`;
}
