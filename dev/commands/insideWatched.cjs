// Runs in the app that `npm start -- --watch` has started, and does there what the command asks for.
const { app, BrowserWindow, session } = require('electron');

const weekInSeconds = 7 * 24 * 60 * 60;

/** The platform's cookies go with the app. With an end date they stay, and one press signs in again. */
async function keepSignIn() {
  const { cookies } = session.fromPartition('persist:ecampus-login');
  const expirationDate = Date.now() / 1000 + weekInSeconds;
  for (const { name, value, domain, path, secure, httpOnly } of await cookies.get({ session: true })) {
    const url = `https://${(domain ?? '').replace(/^\./, '')}${path ?? '/'}`;
    await cookies.set({ url, name, value, path, secure, httpOnly, expirationDate });
  }
  await cookies.flushStore();
}

process.on('message', (wish) => {
  if (wish === 'reload') {
    const isApp = ({ webContents }) => webContents.getURL().startsWith('file:');
    for (const window of BrowserWindow.getAllWindows().filter(isApp)) window.webContents.reload();
  } else if (wish === 'end') {
    void keepSignIn().finally(() => app.exit());
  }
});
