// Runs in the app that `npm start -- --watch` has started, and does there what the command asks for.
const { existsSync, readFileSync, rmSync, writeFileSync } = require('node:fs');
const path = require('node:path');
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

const isApp = (page) => page.getURL().startsWith('file:');
const appPages = () =>
  BrowserWindow.getAllWindows()
    .map(({ webContents }) => webContents)
    .filter(isApp);

/** Names the area to which the window comes back. */
const areaFile = () => path.join(app.getPath('userData'), 'watched-area');

async function keepArea() {
  const current = `document.querySelector('[data-nav][aria-current]')?.dataset.nav ?? ''`;
  const areas = await Promise.all(appPages().map((page) => page.executeJavaScript(current)));
  const area = areas.find((name) => name !== '');
  if (area) writeFileSync(areaFile(), area);
}

/** Runs in the page: its sidebar comes with the sign-in, which may take a press. */
const choose = (area) => `new Promise((resolve) => {
  const timer = setInterval(() => {
    const row = document.querySelector('[data-nav="${area}"]:enabled');
    if (!row) return;
    clearInterval(timer);
    row.click();
    resolve();
  }, 50);
})`;

app.on('web-contents-created', (_event, page) => {
  page.on('dom-ready', () => {
    if (!isApp(page) || !existsSync(areaFile())) return;
    page.executeJavaScript(choose(readFileSync(areaFile(), 'utf8'))).then(
      () => rmSync(areaFile(), { force: true }),
      // It is loaded anew once more.
      () => undefined,
    );
  });
});

process.on('message', (wish) => {
  const kept = keepArea().catch(() => undefined);
  if (wish === 'reload') {
    void kept.then(() => {
      for (const page of appPages()) page.reload();
    });
  } else if (wish === 'end') {
    void kept.then(keepSignIn).finally(() => app.exit());
  }
});
