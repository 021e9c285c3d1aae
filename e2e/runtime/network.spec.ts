/*
 * Checks how sessions download, keep cookies, follow redirects and repeat requests, against small
 * servers that each test sets up for itself. Most of the work happens inside the app's process,
 * through evaluate, and comes back as plain values that are compared at the end. Where an event
 * matters, its listener is in place before the request that causes it, since a missed one would
 * leave the test waiting.
 */
import { readFile } from 'node:fs/promises';
import path from 'node:path';
import { expect, test } from './probe';

test('a download arrives where the app wants it', async ({ app, home, page, serve }) => {
  const site = await serve((_request, response) => {
    response.setHeader('content-disposition', 'attachment; filename="report.txt"').end('all is well');
  });
  const target = path.join(home, 'kept.txt');
  // The app listens before the page begins.
  const download = await app.evaluateHandle(
    ({ session }, file) => ({
      done: new Promise((told) => {
        session.defaultSession.once('will-download', (_event, item) => {
          // The path has to be set within this event; otherwise the runtime would choose one
          // itself or ask with a dialog.
          item.setSavePath(file);
          item.once('done', (_done, state) => told({ state, name: item.getFilename(), size: item.getReceivedBytes() }));
        });
      }),
    }),
    target,
  );
  await page.evaluate((url) => location.assign(url), site);
  // The promise travels inside an object, because evaluateHandle would have awaited a bare one
  // before the page had asked for anything. The size is that of 'all is well', 11 bytes.
  expect(await download.evaluate(({ done }) => done)).toEqual({ state: 'completed', name: 'report.txt', size: 11 });
  expect(await readFile(target, 'utf8')).toBe('all is well');
  // An address that turns into a download does not replace the page.
  await expect(page.getByRole('heading')).toHaveText('Ready');
});

test('a download lies under its name from the start', async ({ app, home, page, serve }) => {
  let finish = (): void => undefined;
  const site = await serve((_request, response) => {
    // Sends a first part and leaves the response open until the test calls finish.
    response.write('half');
    finish = () => response.end(', and whole');
  });
  const target = path.join(home, 'long.txt');
  await page.waitForLoadState();
  // Kept as a promise, since the download cannot complete before finish is called further down.
  const done = app.evaluate(
    ({ session }, [url, file]) =>
      new Promise((told) => {
        session.defaultSession.once('will-download', (_event, item) => {
          item.setSavePath(file);
          item.once('done', (_done, state) => told(state));
        });
        session.defaultSession.downloadURL(url);
      }),
    [site, target] as const,
  );
  // Until the file exists, reading it fails. That counts as empty, so the poll goes on.
  const content = () => readFile(target, 'utf8').catch(() => '');
  // The first half is already readable at the final path while the download is still running.
  await expect.poll(content).toBe('half');
  finish();
  expect(await done).toBe('completed');
  expect(await content()).toBe('half, and whole');
});

test('a refused download leaves nothing, one that the app starts arrives', async ({ app, home, page, serve }) => {
  const site = await serve((_request, response) => response.end('bytes'));
  await page.waitForLoadState();
  const states = await app.evaluate(
    async ({ session }, [url, file]) => {
      const browser = session.defaultSession;
      const download = (refuse: boolean): Promise<string> =>
        new Promise((told) => {
          browser.once('will-download', (event, item) => {
            item.setSavePath(file);
            item.once('done', (_done, state) => told(state));
            if (refuse) {
              event.preventDefault();
              // Settles the promise at once. Should a 'done' event still follow, it changes
              // nothing, as a promise settles only once.
              told('refused');
            }
          });
          browser.downloadURL(url);
        });
      // One after the other, because both wait for the next download of the same session and name
      // the same file. The content found there at the end is that of the second.
      return [await download(true), await download(false)];
    },
    [`${site}/a.bin`, path.join(home, 'a.bin')] as const,
  );
  expect(states).toEqual(['refused', 'completed']);
  expect(await readFile(path.join(home, 'a.bin'), 'utf8')).toBe('bytes');
});

test('a sign-in in a second window is known to its session, and to no other', async ({ app, page, serve }) => {
  const site = await serve((request, response) => {
    if (request.url === '/login') response.setHeader('set-cookie', 'sid=42; Path=/; HttpOnly');
    // The page shows the cookie that came with its request, which tells who the server thinks is
    // asking.
    response.setHeader('content-type', 'text/html').end(`<h1>${request.headers.cookie ?? 'nobody'}</h1>`);
  });
  await page.waitForLoadState();
  const known = await app.evaluate(async ({ BrowserWindow, session }, url) => {
    const partition = 'persist:sign-in';
    const window = new BrowserWindow({ show: false, webPreferences: { partition } });
    await window.loadURL(`${url}/login`);
    const signedIn = session.fromPartition(partition);
    // HttpOnly hides the cookie from scripts in a page, not from the app. It has no expiry, so it
    // is reported as a session cookie.
    const [cookie] = await signedIn.cookies.get({ url });
    const ask = async (browser: Electron.Session): Promise<string> => (await browser.fetch(url)).text();
    // Same address, two sessions: the one that shares the window's partition sends sid=42, the
    // default one sends nothing.
    const answers = [await ask(signedIn), await ask(session.defaultSession)];
    await signedIn.clearStorageData();
    window.destroy();
    return {
      cookie: [cookie?.name, cookie?.value, cookie?.httpOnly, cookie?.session],
      answers,
      left: await signedIn.cookies.get({}),
    };
  }, site);
  expect(known).toEqual({
    cookie: ['sid', '42', true, true],
    answers: ['<h1>sid=42</h1>', '<h1>nobody</h1>'],
    left: [],
  });
});

test('clearing a session takes what its pages keep, and opens no window', async ({ app, page, serve }) => {
  const site = await serve((_request, response) =>
    response.setHeader('content-type', 'text/html').end('<h1>Site</h1>'),
  );
  await page.waitForLoadState();
  const windows: string[] = [];
  // Listens only after the first page has loaded, so the one window counted at the end is the one
  // this test opens itself.
  app.on('window', (window) => windows.push(window.url()));
  const kept = await app.evaluate(async ({ BrowserWindow, session }, url) => {
    const partition = 'site';
    const browser = session.fromPartition(partition);
    const window = new BrowserWindow({ webPreferences: { partition } });
    // Returns what the visit before has stored and leaves a mark for the next. Loading the page
    // anew each time also allows the script to declare its constant again.
    const visit = async (): Promise<unknown> => {
      await window.loadURL(url);
      return window.webContents.executeJavaScript("const last = localStorage.seen; localStorage.seen = 'yes'; last");
    };
    const visits = [await visit(), await visit()];
    // Clearing only cookies and databases spares the local storage, so the third visit still finds
    // 'yes'. After clearData the fourth finds nothing.
    await browser.clearStorageData({ storages: ['cookies', 'indexdb'] });
    visits.push(await visit());
    await browser.clearData();
    visits.push(await visit());
    // The same with no page open.
    window.destroy();
    // Set without a domain, the cookie belongs to this host alone. It must outlive the clearing of
    // the local storage.
    await browser.cookies.set({ url, name: 'sid', value: '42' });
    await browser.clearStorageData({ storages: ['localstorage'] });
    const [cookie] = await browser.cookies.get({ url });
    return [...visits, cookie?.value, cookie?.hostOnly];
  }, site);
  expect(kept).toEqual([undefined, 'yes', 'yes', undefined, '42', true]);
  await expect.poll(() => windows.length).toBe(1);
});

test('a request shows its redirects, and the app decides whether to follow', async ({ app, page, serve }) => {
  const site = await serve((request, response) => {
    if (request.url === '/old') response.writeHead(302, { location: '/new', 'set-cookie': 'seen=1' }).end();
    else response.end(`here: ${request.headers.cookie ?? ''}`);
  });
  await page.waitForLoadState();
  const outcomes = await app.evaluate(async ({ net, session }, url) => {
    // Resolves with the redirect itself if it is not followed, or with the text of the page it
    // leads to.
    const ask = (follow: boolean): Promise<string> =>
      new Promise((done) => {
        const request = net.request({
          url: `${url}/old`,
          session: session.defaultSession,
          useSessionCookies: true,
          redirect: 'manual',
        });
        request.on('redirect', (status, method, to) => {
          // In manual mode this has to be called during the event, or the request is cancelled.
          if (follow) request.followRedirect();
          else done(`${status} ${method} ${to.replace(url, '')}`);
        });
        request.on('response', (response) => {
          let text = '';
          response.on('data', (chunk) => (text += chunk.toString()));
          response.on('end', () => done(text));
        });
        // A redirect that is not followed ends in an error after the promise has settled. Without
        // a listener that event would be thrown.
        request.on('error', () => undefined);
        request.end();
      });
    // Unlike the request above, a fetch cannot hand a manual redirect to the app: it rejects, and
    // the message becomes the result.
    const refused = await session.defaultSession
      .fetch(`${url}/old`, { redirect: 'manual' })
      .catch((error: unknown) => String(error));
    return [await ask(false), await ask(true), refused];
  }, site);
  expect(outcomes).toEqual(['302 GET /new', 'here: seen=1', 'Error: Redirect was cancelled']);
});

test('what gets no answer is sent again on a used connection, and not on a new one', async ({ app, page, serve }) => {
  // Records what reaches the server, including what the runtime repeats by itself.
  const asked: string[] = [];
  const site = await serve((request, response) => {
    asked.push(request.url ?? '');
    // Answers /kept at once. Any other address loses its connection the first time and gets an
    // answer the second.
    if (request.url === '/kept') response.end('kept');
    else if (asked.filter((url) => url === request.url).length > 1) response.end('at last');
    else request.socket.destroy();
  });
  await page.waitForLoadState();
  const outcomes = await app.evaluate(async ({ session }, url) => {
    // A session of its own starts without connections left over from other requests.
    const browser = session.fromPartition('changes');
    const post = (path: string): Promise<string> =>
      browser.fetch(url + path, { method: 'POST', body: 'x' }).then(
        (answer) => answer.text(),
        () => 'lost',
      );
    // The first request opens a connection and the second reuses it. When that one breaks without
    // an answer, the runtime sends it again, although it is a POST.
    const used = [await post('/kept'), await post('/used')];
    // Forces /new onto a fresh connection, where the same break is reported as a failure.
    await browser.closeAllConnections();
    return [...used, await post('/new')];
  }, site);
  expect(outcomes).toEqual(['kept', 'at last', 'lost']);
  // /used arrived twice though it was posted once; /new arrived once and was lost.
  expect(asked).toEqual(['/kept', '/used', '/used', '/new']);
});
