import path from 'node:path';
import { pathToFileURL } from 'node:url';
import { app, BrowserWindow } from 'electron';
import { addresses } from './addresses';
import { SessionManager } from './app/session';
import { IliasClient } from './ecampus/client';
import { AppError } from './errors';
import { registerIpcHandlers, unbuilt } from './requests';
import { requestChannels } from '../bridge';
import { RequestWrappers } from './requests/wrappers';

const pageFile = path.join(import.meta.dirname, '../renderer/index.html');
const preloadFile = path.join(import.meta.dirname, '../preload/preload.cjs');
const log = (text: string): void => {
  console.warn(text);
};

const spareClient = new IliasClient(addresses.ecampus);
const sessions = new SessionManager({ onChange: () => undefined, accountOf: () => undefined });
const wrappers = new RequestWrappers({
  sessions,
  isAppUrl: (url) => new URL(url).pathname === pathToFileURL(pageFile).pathname,
  readAccount: () =>
    Promise.reject(
      new AppError('session-expired', `Nobody is signed in at ${spareClient.baseUrl} whose data this could be.`),
    ),
  log,
});

void app.whenReady().then(() => {
  registerIpcHandlers({
    ...unbuilt(wrappers, requestChannels),
    getSession: wrappers.handle(() => sessions.state),
  });
  const window = new BrowserWindow({
    width: 1280,
    height: 800,
    webPreferences: { preload: preloadFile, sandbox: true, contextIsolation: true },
  });
  void window.loadFile(pageFile);
});
