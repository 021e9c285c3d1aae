import type {
  BrowserWindow as OfficialWindow,
  Dialog as Official,
  MessageBoxOptions,
  MessageBoxReturnValue,
} from 'electron';
import { BrowserWindow } from '../windows/browserWindow';
import { messageBoxPage } from './messageBox';

const noFileDialogs = (): Promise<never> =>
  Promise.reject(new Error('There are no file dialogs here; a test answers in their place.'));

/** A small window with real buttons, which a person or a test can press. */
async function showMessageBox(
  first: OfficialWindow | MessageBoxOptions,
  second?: MessageBoxOptions,
): Promise<MessageBoxReturnValue> {
  const options = second ?? (first as MessageBoxOptions);
  const { cancelId = 0, signal } = options;
  const parent = second ? { parent: first as OfficialWindow, modal: true } : {};
  const box = new BrowserWindow({ ...parent, width: 460, height: 240, resizable: false, title: options.title ?? '' });
  const end = (): void => box.destroy();
  signal?.addEventListener('abort', end);
  if (signal?.aborted) end();
  const closed = new Promise<MessageBoxReturnValue>((done) => {
    if (box.isDestroyed()) done({ response: cancelId, checkboxChecked: false });
    box.once('closed', () => done({ response: cancelId, checkboxChecked: false }));
  });
  const chosen = box
    .loadURL(messageBoxPage(options))
    .then(() => box.webContents.executeJavaScript('chosen') as Promise<MessageBoxReturnValue>)
    .catch(() => closed);
  const answer = await Promise.race([chosen, closed]);
  signal?.removeEventListener('abort', end);
  end();
  return answer;
}

export const dialog = {
  showMessageBox,
  showOpenDialog: noFileDialogs,
  showSaveDialog: noFileDialogs,
  showErrorBox: (title: string, content: string) => {
    process.stderr.write(`${title}\n${content}\n`);
  },
} satisfies Partial<Record<keyof Official, unknown>>;
