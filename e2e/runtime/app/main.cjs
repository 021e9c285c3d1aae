// The least that an app can be. The tests ask the rest of it.
const path = require('node:path');
const { app, BrowserWindow, ipcMain } = require('electron');

ipcMain.handle('echo', (event, ...values) => [event.senderFrame.url, ...values]);
ipcMain.handle('fail', () => {
  throw new TypeError('not today');
});

if (!app.requestSingleInstanceLock()) app.quit();

void app.whenReady().then(() => {
  const window = new BrowserWindow({ webPreferences: { preload: path.join(__dirname, 'preload.cjs') } });
  void window.loadFile('index.html');
});
