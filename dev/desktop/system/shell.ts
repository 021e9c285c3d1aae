import { spawn } from 'node:child_process';
import path from 'node:path';
import type { Shell as Official } from 'electron';
import { settings } from '../settings';

/** Hands things to the person's own programs, where there is a person; without windows nothing is opened. */
function open(what: string): Promise<void> {
  if (!settings.windows) return Promise.resolve();
  return new Promise((done, failed) => {
    const opener = spawn('xdg-open', [what], { detached: true, stdio: 'ignore' });
    opener.on('error', failed);
    opener.on('spawn', done);
    opener.unref();
  });
}

export const shell: Pick<Official, 'openExternal' | 'openPath' | 'showItemInFolder'> = {
  openExternal: (url) => open(url),
  openPath: (file) =>
    open(file).then(
      () => '',
      (error: unknown) => String(error),
    ),
  showItemInFolder: (file) => {
    void shell.openPath(path.dirname(file));
  },
};
