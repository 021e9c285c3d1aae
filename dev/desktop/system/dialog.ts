import { spawnSync } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import type { BrowserWindow as OfficialWindow, MessageBoxOptions, MessageBoxReturnValue } from 'electron';
import { settings } from '../settings';
import { BrowserWindow } from '../windows/browserWindow';
import { cancelOf, messageBoxPage } from './messageBox';

/** The app names the window that the box belongs to, or only what the box says. */
type Asked = readonly [OfficialWindow, MessageBoxOptions] | readonly [MessageBoxOptions];

function read(asked: Asked): MessageBoxOptions & { readonly parent?: OfficialWindow } {
  return asked.length === 2 ? { ...asked[1], parent: asked[0] } : asked[0];
}

/** A small window with real buttons, which a person or a test can press. */
async function showMessageBox(...asked: Asked): Promise<MessageBoxReturnValue> {
  const { parent, signal, ...options } = read(asked);
  const cancelled = { response: cancelOf(options), checkboxChecked: false };
  if (signal?.aborted) return cancelled;
  const owner = parent ? { parent, modal: true } : {};
  const box = new BrowserWindow({ ...owner, width: 460, height: 240, resizable: false, title: options.title ?? '' });
  const end = (): void => box.destroy();
  signal?.addEventListener('abort', end);
  const closed = new Promise<MessageBoxReturnValue>((done) => box.once('closed', () => done(cancelled)));
  const chosen = box
    .loadURL(messageBoxPage(options))
    .then(() => box.webContents.executeJavaScript('chosen') as Promise<MessageBoxReturnValue>)
    .catch(() => closed);
  const answer = await Promise.race([chosen, closed]);
  signal?.removeEventListener('abort', end);
  end();
  return answer;
}

/** Nobody answers a test's question: whoever asks so must not go unnoticed, nor hang for good. */
const unansweredMs = 30_000;

/**
 * Nothing here can wait for a window, so another process shows the box. Either way it holds up the whole app, as on
 * Windows; without windows it is cancelled in the end.
 */
function showMessageBoxSync(...asked: Asked): number {
  const { buttons, defaultId, detail, message, title, ...options } = read(asked);
  const cancelId = cancelOf({
    ...options,
    message,
    ...(buttons ? { buttons } : {}),
    ...(defaultId === undefined ? {} : { defaultId }),
  });
  if (!settings.windows) {
    Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, unansweredMs);
    return cancelId;
  }
  const question = JSON.stringify({ buttons, cancelId, defaultId, detail, message, title });
  const home = mkdtempSync(path.join(tmpdir(), 'message-box-'));
  const env = { ...process.env, XDG_CONFIG_HOME: home };
  const { stdout } = spawnSync(__filename, [`--message-box=${question}`], { env, encoding: 'utf8' });
  rmSync(home, { recursive: true, force: true });
  return stdout === '' ? cancelId : Number(stdout);
}

const noFileDialogs = (): Promise<never> =>
  Promise.reject(new Error('There are no file dialogs here; a test answers in their place.'));

export const dialog = {
  showMessageBox,
  showMessageBoxSync,
  showOpenDialog: noFileDialogs,
  showSaveDialog: noFileDialogs,
  showErrorBox: (title: string, content: string) => {
    process.stderr.write(`${title}\n${content}\n`);
  },
};
