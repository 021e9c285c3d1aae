/*
 * Checks, against the small app that the probe starts, how the runtime treats a page: what crosses
 * between page and app, who may copy, and how loads, crashes, closing and navigation end.
 * Callbacks given to app.evaluate run in the app's main process and those given to page.evaluate
 * run in the page, so neither sees the test's variables; what they need goes in as an argument.
 * Where an event is awaited, its listener is armed before the act that fires it, since a late one
 * would wait until the test times out. Tests that need real addresses get a local server from
 * serve.
 */
import type { JSHandle } from '@playwright/test';
import { expect, test, untilKnown } from './probe';

test('values cross between page and app as they are', async ({ page }) => {
  const result = await page.evaluate(async () => {
    const { probe } = window as unknown as { probe: { echo: (...values: unknown[]) => Promise<unknown[]> } };
    const sent = [
      undefined,
      null,
      Number.NaN,
      7n,
      new Date(5),
      [1, { $: 'a' }],
      new Map([[1, 'x']]),
      new Uint8Array([0, 255]),
    ];
    // The answer begins with an address, which must equal page.url(), followed by the sent values
    // in their order.
    const [url, ...got] = await probe.echo(...sent);
    // Object.prototype.toString gives "[object Map]", and slice(8, -1) leaves "Map". This is done
    // in the page because the way back to the test is a second crossing, which must not blur the
    // result of the first.
    const kinds = got.map((value) => Object.prototype.toString.call(value).slice(8, -1));
    const [, , notNumber, big, date, list, map, bytes] = got as [
      0,
      0,
      number,
      bigint,
      Date,
      unknown,
      Map<number, string>,
      Uint8Array,
    ];
    // Reduces the values to strings, numbers and plain lists before they leave the page. A date
    // that had arrived as a string would already fail here, at getTime.
    return { url, kinds, values: [String(notNumber), String(big), date.getTime(), list, map.get(1), [...bytes]] };
  });
  expect(result).toEqual({
    url: page.url(),
    kinds: ['Undefined', 'Null', 'Number', 'BigInt', 'Date', 'Array', 'Map', 'Uint8Array'],
    values: ['NaN', '7', 5, [1, { $: 'a' }], 'x', [0, 255]],
  });
});

test('a page copies to the clipboard as long as no request for it is denied, whatever a check says', async ({
  app,
  page,
}) => {
  // Makes one attempt from a clean start: the reload drops the click listener and the title of the
  // attempt before, so an old "copied" cannot be taken for a new one.
  const copy = async (): Promise<string> => {
    await page.reload();
    await page.evaluate(() => {
      const tell = (how: string) => () => (document.title = how);
      // Writes inside the click handler, so that the attempt follows a real user action. The title
      // carries the outcome to the test, which waits for either word.
      addEventListener('click', () => void navigator.clipboard.writeText('text').then(tell('copied'), tell('refused')));
    });
    await page.mouse.click(5, 5);
    await expect(page).toHaveTitle(/copied|refused/);
    return page.title();
  };
  // Sets the one request handler of the default session; a second call replaces the first, so the
  // last answer given holds.
  const answerRequests = (granted: boolean): Promise<void> =>
    app.evaluate(
      ({ session }, answer) =>
        session.defaultSession.setPermissionRequestHandler((_page, _permission, decide) => decide(answer)),
      granted,
    );
  expect(await copy()).toBe('copied');
  await answerRequests(false);
  expect(await copy()).toBe('refused');
  // From here every permission check is answered with no while requests are granted again. The
  // copy that then succeeds shows that the request decides.
  await app.evaluate(({ session }) => session.defaultSession.setPermissionCheckHandler(() => false));
  await answerRequests(true);
  expect(await copy()).toBe('copied');
});

test('the app hears where somebody wants a menu, and edits for it', async ({ app, page }) => {
  await page.evaluate(() => {
    document.body.innerHTML = '<textarea>Ein Hauss am See</textarea><p>Text</p>';
  });
  const field = page.getByRole('textbox');
  /** Right-clicks; answers what the app hears. */
  const menuAt = async (selector: string): Promise<unknown> => {
    // The app listens before anybody clicks.
    const menu = await app.evaluateHandle(({ BrowserWindow }) => ({
      told: new Promise((done) => {
        // The promise is wrapped in an object because evaluateHandle would wait for a bare one,
        // and the click that settles it comes only after the handle is there.
        BrowserWindow.getAllWindows()[0]?.webContents.once('context-menu', (_event, params) => {
          const { canCopy, canCut, canPaste } = params.editFlags;
          done({ isEditable: params.isEditable, canCut, canCopy, canPaste });
        });
      }),
    }));
    await page.locator(selector).click({ button: 'right', position: { x: 5, y: 5 } });
    // Here the promise itself is returned, so this call does wait until the menu event has been
    // heard.
    return menu.evaluate(({ told }) => told);
  };
  const edit = (act: 'cut' | 'copy' | 'paste'): Promise<void> =>
    app.evaluate(({ BrowserWindow }, how) => BrowserWindow.getAllWindows()[0]?.webContents[how](), act);
  // Leaves canCopy out of the comparison: for plain text without a selection the test makes no
  // claim about it.
  expect(await menuAt('p')).toMatchObject({ isEditable: false, canCut: false, canPaste: false });
  // Without a selection there would be nothing to cut or copy, and the next expectation asks for
  // both.
  await field.selectText();
  expect(await menuAt('textarea')).toEqual({ isEditable: true, canCut: true, canCopy: true, canPaste: true });
  await edit('cut');
  await expect(field).toHaveValue('');
  // The first paste refills the emptied field and the second adds at the caret, hence the sentence
  // twice in a row. It also proves that the cut reached the clipboard.
  await edit('paste');
  await edit('paste');
  await expect(field).toHaveValue('Ein Hauss am SeeEin Hauss am See');
});

test('a failure in the app reaches the page that asked', async ({ page }) => {
  const failure = await page.evaluate(() =>
    (window as unknown as { probe: { fail: () => Promise<void> } }).probe
      .fail()
      .catch((error: unknown) => String(error)),
  );
  // Three layers: "Error:" comes from String in the page, the middle part from Electron's invoke,
  // and the end is the app's own error as text. The page thus gets a plain Error, and the
  // TypeError survives just as words.
  expect(failure).toBe("Error: Error invoking remote method 'fail': TypeError: not today");
});

test('a page that leads on by itself ends the load that brought it', async ({ app, page, serve }) => {
  const site = await serve(({ url }, response) => {
    response.setHeader('content-type', 'text/html');
    // The first page is never there as a whole.
    if (url === '/') response.write('<h1>First</h1><script>location.href = "/next"</script>');
    else response.end('<h1>Next</h1>');
  });
  await page.waitForLoadState();
  const failure = await app.evaluate(async ({ BrowserWindow }, url) => {
    const window = new BrowserWindow({ show: false });
    // Turns the rejection into its code while still in the app, because an extra property such as
    // code may not outlive the way to the test.
    return window.loadURL(url).then(
      () => 'loaded',
      (reason: unknown) => Reflect.get(reason as object, 'code') as unknown,
    );
  }, site);
  expect(failure).toBe('ERR_ABORTED');
});

test('a killed page is told, and comes back when it is loaded again', async ({ app, page }) => {
  const crashed = page.waitForEvent('crash');
  const told = await app.evaluate(async ({ BrowserWindow }) => {
    const contents = BrowserWindow.getAllWindows()[0]?.webContents;
    if (!contents) return undefined;
    const gone = new Promise<void>((done) => contents.once('render-process-gone', () => done()));
    contents.forcefullyCrashRenderer();
    await gone;
    // Has to be read before the reload, which gives the page a new process and resets the answer.
    const isCrashed = contents.isCrashed();
    const back = new Promise<void>((done) => contents.once('did-finish-load', () => done()));
    contents.reload();
    await back;
    // Running a script in the page proves more than the flag does: the new process really holds
    // the document again.
    return {
      isCrashed,
      isCrashedNow: contents.isCrashed(),
      text: (await contents.executeJavaScript('document.body.innerText')) as unknown,
    };
  });
  await crashed;
  expect(told).toEqual({ isCrashed: true, isCrashedNow: false, text: 'Ready' });
});

test('a page that objects keeps its window, until the app overrules it', async ({ app, page }) => {
  await page.evaluate(() => addEventListener('beforeunload', (event) => event.preventDefault()));
  const close = (overrule: boolean): Promise<boolean> =>
    app.evaluate(async ({ BrowserWindow }, overruled) => {
      const [window] = BrowserWindow.getAllWindows();
      if (!window) throw new Error('There is no window.');
      const objected = new Promise<void>((done) => {
        // Fires when the page objects. Calling preventDefault here overrules the page, so the
        // window closes; leaving it out lets the objection stand.
        window.webContents.once('will-prevent-unload', (event) => {
          if (overruled) event.preventDefault();
          done();
        });
      });
      const closed = new Promise<void>((done) => window.once('closed', done));
      window.close();
      // Waits for the objection in both cases. Otherwise isDestroyed could be read before the page
      // had been asked, and false would prove nothing.
      await objected;
      if (overruled) await closed;
      return window.isDestroyed();
    }, overrule);
  // Only a page that somebody has used may object.
  await page.mouse.click(5, 5);
  expect(await close(false)).toBe(false);
  // The page must still answer after the refused close. Its listener is still there too, so the
  // second close meets the same objection.
  await expect(page.getByRole('heading')).toHaveText('Ready');
  expect(await close(true)).toBe(true);
});

test('a page may object to being closed that nobody has ever used', async ({ app, page, serve }) => {
  const site = await serve((_request, response) => {
    response.setHeader('content-type', 'text/html');
    response.end('<script>addEventListener("beforeunload", (event) => event.preventDefault())</script>');
  });
  await page.waitForLoadState();
  const happened = await app.evaluate(async ({ BrowserWindow }, url) => {
    const window = new BrowserWindow({ show: false });
    await window.loadURL(url);
    // Whichever event comes first settles the promise; a later call of done changes nothing.
    const first = new Promise((done) => {
      window.webContents.once('will-prevent-unload', () => done('objected'));
      window.once('closed', () => done('closed'));
    });
    window.close();
    const what = await first;
    // Unlike close, destroy does not ask the page, so the window goes in spite of the objection.
    window.destroy();
    return what;
  }, site);
  expect(happened).toBe('objected');
});

for (const [way, arrives] of [
  ['reload', '/page'],
  ['loadURL', '/next'],
  ['goBack', '/first'],
] as const) {
  test(`a page that objects to "${way}" is left the same way at once when the app then wants it`, async ({
    app,
    page,
    serve,
  }) => {
    const site = await serve(({ url }, response) => {
      response.setHeader('content-type', 'text/html').end(`<h1>${url}</h1>`);
    });
    // Two visits build the history that goBack needs: from /page it leads to /first.
    await page.goto(`${site}/first`);
    await page.goto(`${site}/page`);
    await untilKnown(app, page);
    await page.evaluate(() => addEventListener('beforeunload', (event) => event.preventDefault()));
    // Only a page that somebody has used may object.
    await page.mouse.click(5, 5);
    const arrived = await app.evaluate(
      async ({ BrowserWindow }, { how, next }) => {
        const contents = BrowserWindow.getAllWindows()[0]?.webContents;
        if (!contents) throw new Error('There is no window.');
        // Picks one of three functions by name, so that the first try and the second are the very
        // same act.
        const go = {
          reload: () => contents.reload(),
          loadURL: () => contents.loadURL(next),
          goBack: () => contents.navigationHistory.goBack(),
        }[how];
        // The refused first try does not navigate, so the address heard here is that of the
        // second.
        const there = new Promise((done) => contents.once('did-navigate', (_event, url) => done(url)));
        const isLeft = new Promise((done) => {
          contents.once('will-prevent-unload', () => {
            // Armed inside the first handler, so it meets the next objection and not the current
            // one: the first is let stand, the second overruled.
            contents.once('will-prevent-unload', (event) => event.preventDefault());
            // The microtask starts the second try right after this handler instead of within it.
            // For loadURL, go() gives a promise, so isLeft then also waits for that load to end.
            queueMicrotask(() => done(go()));
          });
        });
        void go();
        await isLeft;
        return there;
      },
      { how: way, next: `${site}/next` },
    );
    expect(arrived).toBe(site + arrives);
  });
}

test('a page that still loads when it is kept from leading on can be led elsewhere', async ({ app, page, serve }) => {
  const site = await serve(({ url }, response) => {
    // Leaves the image without an answer, which keeps the page loading for the whole test.
    if (url === '/never') return;
    response.setHeader('content-type', 'text/html').end('<img src="/never"><a href="/refused">Next</a>');
  });
  // Waiting for the load event would hang on that image, so the arrival of the document has to do.
  await page.goto(site, { waitUntil: 'commit' });
  const refused = await app.evaluateHandle(({ BrowserWindow }) => ({
    told: new Promise((done) => {
      BrowserWindow.getAllWindows()[0]?.webContents.once('will-navigate', (event) => {
        event.preventDefault();
        done(event.url);
      });
    }),
  }));
  await page.getByRole('link').click();
  expect(await refused.evaluate(({ told }) => told)).toBe(`${site}/refused`);
  // The load is not awaited: /other is served with the same endless image, so its promise would
  // stay open.
  await app.evaluate(({ BrowserWindow }, url) => void BrowserWindow.getAllWindows()[0]?.loadURL(url), `${site}/other`);
  await expect(page).toHaveURL(`${site}/other`);
});

test('a load that another one replaces ends alone', async ({ app, page, serve }) => {
  const asked: (string | undefined)[] = [];
  const site = await serve(({ url }, response) => {
    asked.push(url);
    // A request for /slow is recorded but gets no answer, so that load can end only by being
    // replaced.
    if (url !== '/slow') response.end('There');
  });
  const load = (path: string): Promise<JSHandle<{ end: Promise<string> }>> =>
    app.evaluateHandle(({ BrowserWindow }, url) => {
      const loaded = BrowserWindow.getAllWindows()[0]?.loadURL(url) ?? Promise.reject(new Error('There is no window.'));
      // The object lets the handle come back while the load still runs. Both outcomes become
      // strings, so an aborted load is a value to compare and not an unhandled rejection.
      return {
        end: loaded.then(
          () => 'loaded',
          (failure: unknown) => String(failure),
        ),
      };
    }, site + path);
  const slow = await load('/slow');
  // The second load must not start before the server has seen the first, or there might be no
  // running request to replace.
  await expect.poll(() => asked).toContain('/slow');
  const next = await load('/next');
  expect(await next.evaluate(({ end }) => end)).toBe('loaded');
  expect(await slow.evaluate(({ end }) => end)).toContain('ERR_ABORTED');
  await expect(page).toHaveURL(`${site}/next`);
});

test('the app refuses a navigation before anything is asked of the server', async ({ app, page, serve }) => {
  const asked: (string | undefined)[] = [];
  const site = await serve((request, response) => {
    asked.push(request.url);
    response.setHeader('content-type', 'text/html').end('<h1>Elsewhere</h1>');
  });
  await app.evaluate(({ BrowserWindow }) => {
    // Listens with on and not once, because it has to judge both links; only the address ending in
    // /refused is stopped.
    BrowserWindow.getAllWindows()[0]?.webContents.on('will-navigate', (event) => {
      if (event.url.endsWith('/refused')) event.preventDefault();
    });
  });
  // Clicks a link in the page because will-navigate is fired for navigation that the page starts,
  // not for loadURL.
  const follow = (path: string): Promise<void> =>
    page.evaluate((url) => {
      const link = document.createElement('a');
      link.href = url;
      link.click();
    }, site + path);
  await follow('/refused');
  await follow('/allowed');
  await expect(page.getByRole('heading')).toHaveText('Elsewhere');
  // The refused link was followed first, so its request would stand before /allowed. The icon is
  // left out because the browser may ask for it by itself.
  expect(asked.filter((url) => url !== '/favicon.ico')).toEqual(['/allowed']);
});

test('a page opens no window by itself; the app hears what it wanted', async ({ app, page }) => {
  await app.evaluate(({ BrowserWindow }) => {
    BrowserWindow.getAllWindows()[0]?.webContents.setWindowOpenHandler(({ url }) => {
      // Keeps the address on the main process's global object, where a later app.evaluate can read
      // it.
      Reflect.set(globalThis, 'wanted', url);
      return { action: 'deny' };
    });
  });
  await page.evaluate(() => window.open('https://nowhere.test/'));
  await expect
    .poll(() => app.evaluate(() => Reflect.get(globalThis, 'wanted') as unknown))
    .toBe('https://nowhere.test/');
  expect(await app.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows().length)).toBe(1);
});
