// The least that an app can be. The tests ask the rest of it.
const path = require('node:path');
const {
  app,
  BrowserWindow,
  ipcMain,
  nativeImage,
  Notification,
  protocol,
  safeStorage,
  screen,
  Tray,
} = require('electron');

protocol.registerSchemesAsPrivileged([{ scheme: 'probe', privileges: { standard: true, secure: true } }]);

/** What the runtime says to somebody who cannot wait until the app is ready. */
const early = [() => screen.getPrimaryDisplay(), () => new Tray(nativeImage.createEmpty()), () => new Notification()];
globalThis.early = early.map((use) => {
  try {
    return typeof use();
  } catch {
    return 'refused';
  }
});
void safeStorage.isAsyncEncryptionAvailable().then((can) => globalThis.early.push(can));

ipcMain.handle('echo', (event, ...values) => [event.senderFrame.url, ...values]);
ipcMain.handle('fail', () => {
  throw new TypeError('not today');
});

if (!app.requestSingleInstanceLock()) app.quit();

void app.whenReady().then(() => {
  protocol.handle('probe', ({ method, url }) => {
    const headers = { 'content-type': 'text/html' };
    return new Response(`<p>${method} ${url}</p><script>localStorage.clear()</script>`, { headers });
  });
  const window = new BrowserWindow({ webPreferences: { preload: path.join(__dirname, 'preload.cjs') } });
  void window.loadFile('index.html');
});
