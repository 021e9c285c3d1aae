import type { MessageBoxOptions } from 'electron';
import type { Page } from '@playwright/test';
import { windowAt } from '../dev/runningApp';
import { expect, signIn, startApp, test, type RunningApp } from './app';

/** The system's questions, which wait inside the app until the test answers them. */
interface Questions {
  readonly open: { readonly message: string; readonly answer: (button: string) => void }[];
}

let running: RunningApp;
test.beforeAll(async () => {
  running = await startApp();
  await running.app.evaluate(({ dialog }) => {
    const questions: Questions = { open: [] };
    Object.assign(globalThis, { questions });
    dialog.showMessageBox = (...given: unknown[]) =>
      new Promise((resolve) => {
        const { buttons = [], message } = given.at(-1) as MessageBoxOptions;
        const answer = (button: string): void => resolve({ response: buttons.indexOf(button), checkboxChecked: false });
        questions.open.push({ message, answer });
      });
  });
  await signIn(running);
});
test.afterAll(async () => {
  await running.app.evaluate(({ app }) => void setImmediate(() => app.exit()));
  await running.close();
});

/** What the trainee is being asked. */
const asked = () =>
  running.app.evaluate(() => (Reflect.get(globalThis, 'questions') as Questions).open.map(({ message }) => message));
const answer = (button: string) =>
  running.app.evaluate((_electron, label) => {
    for (const question of (Reflect.get(globalThis, 'questions') as Questions).open.splice(0)) question.answer(label);
  }, button);
/**
 * Closes the window of the platform as a person does: the app knows by then which page it shows. A test can see a page
 * before the app hears of it, and would close the window over the page before.
 */
async function closeWindow(): Promise<void> {
  const { app } = running;
  await expect
    .poll(async () => {
      const known = await app.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows()[1]?.webContents.getURL());
      return app.windows().some((page) => page.url() === known);
    })
    .toBe(true);
  await app.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows()[1]?.close());
}

const examOf = (title: string): string => {
  const { repository } = running.servers.world;
  return repository.inside(repository.titled('Prüfungen FISI 25-A').refId).find((each) => each.title.includes(title))
    ?.refId as string;
};

async function openResults(): Promise<Page> {
  await running.page.evaluate((refId) => window.api.openExam(refId, 'results'), examOf('Netzwerke und Dienste'));
  return windowAt(running.app, 'https://zudirav.test/');
}

test('while a page of zUdirav asks whether to be left, Tovilo works on; it is left as it was meant to be', async () => {
  const platform = await openResults();
  await platform.evaluate(() => addEventListener('beforeunload', (event) => event.preventDefault()));
  const heading = platform.getByText('Übersicht der Testdurchläufe');
  await heading.click();
  await closeWindow();
  await expect.poll(asked).toEqual(['Seite verlassen?']);
  expect(await running.page.evaluate(() => window.api.getDashboard())).toMatchObject({ ok: true });
  await answer('Bleiben');
  await expect(heading).toBeVisible();

  const link = platform.getByRole('link', { name: 'Info' });
  await link.click();
  await expect.poll(asked).toEqual(['Seite verlassen?']);
  await answer('Verlassen');
  await expect(heading).toHaveCount(0);

  await platform.evaluate(() => addEventListener('beforeunload', (event) => event.preventDefault()));
  await platform.locator('body').click();
  const closed = platform.waitForEvent('close');
  await closeWindow();
  await expect.poll(asked).toEqual(['Seite verlassen?']);
  await answer('Verlassen');
  await closed;
});

test('who ends Tovilo over a page of zUdirav that asks whether to be left learns that, and Tovilo runs on', async () => {
  const platform = await openResults();
  await platform.evaluate(() => addEventListener('beforeunload', (event) => event.preventDefault()));
  await platform.getByText('Übersicht der Testdurchläufe').click();
  const quit = async (decision: string): Promise<void> => {
    await running.app.evaluate(({ app }) => void setImmediate(() => app.quit()));
    await expect.poll(asked).toEqual(['Seite verlassen?']);
    await answer(decision);
  };
  await quit('Bleiben');
  const closed = platform.waitForEvent('close');
  await quit('Verlassen');
  await closed;
  expect(await running.page.evaluate(() => window.api.getDashboard())).toMatchObject({ ok: true });
});

test('a link of the notices to zUdirav opens there signed in, and a page there opens nothing untouched', async () => {
  const { app, page, servers } = running;
  const opened = () => app.evaluate(() => (Reflect.get(globalThis, 'opened') as string[]).join(' '));
  await app.evaluate(({ shell }) => {
    const addresses: string[] = [];
    Object.assign(globalThis, { opened: addresses });
    shell.openExternal = (url) => Promise.resolve(void addresses.push(url));
  });
  const { refId } = servers.world.repository.titled('FISI 25-A');
  for (const address of ['https://tovilo.test/plan', `https://zudirav.test/goto.php?target=grp_${refId}`]) {
    expect(await page.evaluate((url) => window.api.openNoticeLink(url), address)).toEqual({ ok: true, data: null });
  }
  const platform = await windowAt(app, 'https://zudirav.test/');
  await expect(platform.getByRole('heading', { name: 'FISI 25-A', exact: true })).toBeVisible();
  for (let at = 0; at < 3; at++)
    await platform.evaluate((to) => void (location.href = `https://tovilo.test/${to}`), at);
  await platform.evaluate(() => {
    document.body.innerHTML = '<a href="https://tovilo.test/link">Mehr</a>';
  });
  await platform.getByRole('link').click();
  await expect.poll(opened).toBe('https://tovilo.test/plan https://tovilo.test/link');
  const closed = platform.waitForEvent('close');
  await closeWindow();
  await closed;
});

test('a draft that zUdirav opened behind its error page keeps its text when another one is saved in Tovilo', async () => {
  const { app, page, servers } = running;
  const { controls, mailboxes, people } = servers.world;
  const amira = people.named('azeidler');
  const folder = mailboxes.folderOf(amira, 'drafts');
  mailboxes.put(folder, { from: amira, subject: 'Praktikum', text: 'Lange überlegt', at: new Date() });
  const address = `https://zudirav.test/${controls.address(['ilMailGUI', 'ilMailFolderGUI'], { mobj_id: folder.id })}`;
  await page.evaluate((url) => window.api.openNoticeLink(url), address);
  const platform = await windowAt(app, 'https://zudirav.test/');
  servers.faults.errorPage('type=draft', { acted: true });
  await platform.getByRole('link', { name: 'Praktikum' }).click();
  await expect(platform.getByText('Entschuldigung, es ist ein Fehler aufgetreten.')).toBeVisible();
  const draft = { to: [], cc: [], bcc: [], subject: 'Lerngruppe', message: 'Am Montag?' };
  expect(await page.evaluate((mail) => window.api.saveMailDraft(mail), draft)).toMatchObject({ ok: true });
  expect(mailboxes.in(folder).map(({ text }) => text)).toEqual(
    expect.arrayContaining(['Lange überlegt', 'Am Montag?']),
  );
  const closed = platform.waitForEvent('close');
  await closeWindow();
  await closed;
});

test('a link of the notices to a file saves it, and leaves no empty window behind', async () => {
  const { app, page, servers } = running;
  const { refId } = servers.world.repository.titled('switch-1.txt');
  await app.evaluate(({ session }) => {
    const saved = new Promise((done) => {
      session.fromPartition('persist:ecampus-login').once('will-download', (_event, file) => {
        file.once('done', (_done, state) => done([state, file.getFilename()]));
      });
    });
    Object.assign(globalThis, { saved });
  });
  const address = `https://zudirav.test/goto.php?target=file_${refId}_download`;
  expect(await page.evaluate((url) => window.api.openNoticeLink(url), address)).toEqual({ ok: true, data: null });
  expect(await app.evaluate(() => Reflect.get(globalThis, 'saved') as unknown)).toEqual(['completed', 'switch-1.txt']);
  await expect.poll(() => app.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows().length)).toBe(1);
});

test('an answer in a window of zUdirav that was never saved is not lost on the way back to Tovilo', async () => {
  const { app, page, servers } = running;
  const { exams, people } = servers.world;
  const refId = examOf('Grundlagen der IT-Sicherheit');
  const view = page.locator('.view:not([hidden]) main');
  const isAsked = () => expect.poll(asked).toEqual(['Deine Antwort ist noch nicht gespeichert.']);
  const press = (name: string) => view.getByRole('button', { name }).click();
  await page.locator('[data-nav="exams"]').click();
  await view.getByRole('article', { name: 'Grundlagen der IT-Sicherheit' }).getByRole('button').first().click();
  await press('Prüfung starten');
  await press('Im zUdirav fortsetzen');
  await expect(view.getByRole('heading', { name: 'Im zUdirav-Fenster geöffnet' })).toBeVisible();
  const platform = await windowAt(app, 'https://zudirav.test/');
  const option = platform.getByRole('radio').nth(1);
  await option.check();

  const leaves = page.evaluate(() => window.api.signOut());
  await isAsked();
  await answer('Zurück zur Antwort');
  expect(await leaves).toMatchObject({ ok: false, code: 'cancelled' });
  const isLogOffHeld = await app.evaluate(
    ({ BrowserWindow }) =>
      new Promise((done) => {
        const [tovilo, withAnswer] = BrowserWindow.getAllWindows();
        let isHeld = false;
        // The trainee is led to what keeps the app from leaving.
        withAnswer?.once('focus', () => done(isHeld));
        tovilo?.emit('query-session-end', { preventDefault: () => (isHeld = true) });
      }),
  );
  expect(isLogOffHeld).toBe(true);
  await isAsked();
  await answer('Zurück zur Antwort');

  await press('Prüfung neu öffnen');
  await isAsked();
  await answer('Zurück zur Antwort');
  await expect(view.getByRole('button', { name: 'Prüfung neu öffnen' })).toBeEnabled();
  await expect(page.getByRole('alert').filter({ hasText: 'ließ sich nicht öffnen' })).toHaveCount(0);
  await closeWindow();
  await isAsked();
  await answer('Zurück zur Antwort');
  await expect(option).toBeChecked();

  await platform.getByRole('link', { name: 'Weiter', exact: true }).click();
  await expect(platform.getByText('Was macht ein Passwort am wirksamsten stark?')).toBeVisible();
  const closed = platform.waitForEvent('close');
  await press('Prüfung neu öffnen');
  await closed;
  await expect(view.getByRole('heading', { name: /^Frage 2 von/ })).toBeVisible();
  expect(await asked()).toEqual([]);
  const attempt = exams.participation(refId, people.named('azeidler')).attempts.at(-1);
  expect([...(attempt?.answers.values() ?? [])]).toEqual([['1']]);
});

for (const { title, thing, place, saved } of [
  { title: 'Vom Kabel zur Anwendung', thing: 'Frame', place: 'Paket', saved: ['3', '0', '1', '2'] },
  { title: 'Dienste und Ports', thing: 'SSH', place: '22', saved: ['2', '', ''] },
]) {
  test(`nor is one that was dragged together, which only zUdirav itself marks as changed: ${title}`, async () => {
    const { app, page, servers } = running;
    const { exams, people, repository } = servers.world;
    const { refId } = repository.titled('Lernkontrolle Subnetting');
    const attempt = exams.start(refId, people.named('azeidler'));
    await page.evaluate((to) => window.api.openNoticeLink(to), `https://zudirav.test/goto.php?target=tst_${refId}`);
    const platform = await windowAt(app, 'https://zudirav.test/');
    await platform.getByRole('button', { name: 'Test fortsetzen' }).click();
    const question = platform.getByRole('link', { name: title });
    await question.click();
    const mark = platform.getByText('(in Bearbeitung)');
    await expect(mark).toBeHidden();
    // Only then does the page follow what is dragged.
    await platform.waitForLoadState();
    await platform.getByText(thing, { exact: true }).dragTo(platform.getByText(place, { exact: true }));
    await expect(mark).toBeVisible();
    await closeWindow();
    await expect.poll(asked).toEqual(['Deine Antwort ist noch nicht gespeichert.']);
    await answer('Zurück zur Antwort');

    await platform.getByRole('link', { name: 'Weiter', exact: true }).click();
    await question.click();
    await expect(platform.getByText('Beantwortet', { exact: true })).toBeVisible();
    const closed = platform.waitForEvent('close');
    await closeWindow();
    await closed;
    expect(await asked()).toEqual([]);
    expect([...attempt.answers.values()]).toContainEqual(saved);
  });
}
