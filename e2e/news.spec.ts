import { untilTrue } from '../dev/runningApp';
import { checkNews } from '../dev/checkNews';
import { bringArchive, bringFiles, bringResult, examNobodyCanRead, learnAll } from '../dev/pictures/news';
import { chooseArea } from '../dev/pictures/frame';
import type { Mail } from '../dev/servers/life/mailboxes';
import type { World } from '../dev/servers/world';
import { expect, keepMessages, signIn, signInAgain, startApp, test, type RunningApp } from './app';
import { keepHome } from './home';

interface Shown {
  readonly title: string;
  readonly body: string;
  closed: boolean;
  click: () => void;
}

/** Keeps the notifications on the desktop where a test can see and click them. */
const catchNotifications = ({ app }: RunningApp): Promise<void> =>
  app.evaluate(({ Notification }) => {
    const shown: Shown[] = [];
    Object.assign(globalThis, { shownNotifications: shown });
    Notification.prototype.show = function show(this: Electron.Notification) {
      const { title, body } = this;
      const one: Shown = { title, body, closed: false, click: () => this.emit('click') };
      this.close = () => (one.closed = true);
      shown.push(one);
    };
  });

const shownBy = ({ app }: RunningApp): Promise<readonly string[]> =>
  app.evaluate(() => {
    const { shownNotifications } = globalThis as unknown as { shownNotifications: readonly Shown[] };
    return shownNotifications.map(({ title, body, closed }) => `${closed ? 'gone: ' : ''}${title} / ${body}`);
  });

const clickLast = ({ app }: RunningApp): Promise<void> =>
  app.evaluate(() => {
    const { shownNotifications } = globalThis as unknown as { shownNotifications: readonly Shown[] };
    shownNotifications.at(-1)?.click();
  });

function deliver({ mailboxes, people }: World, subject: string): Mail {
  const from = people.named('joezdemir');
  return mailboxes.deliver(people.named('azeidler'), { from, subject, text: 'Hallo Amira!', at: new Date() });
}

const told = (subject: string) => `Neue Nachricht / Von Jonas Özdemir: ${subject}`;
const bell = ({ page }: RunningApp, name: string | RegExp) => page.getByRole('button', { name });

test('a new mail is told on the desktop and in the window, once, and only to whom it was written', async () => {
  await using kept = await keepHome();
  const running = await startApp(kept);
  const { page, servers } = running;
  const { world } = servers;
  await catchNotifications(running);
  await signIn(running);
  await checkNews(running, 'inbox');
  deliver(world, 'Serverraum');
  await checkNews(running, 'inbox');
  await expect.poll(() => shownBy(running)).toEqual([told('Serverraum')]);
  await expect(page.locator('[data-nav="mail"]')).toContainText('4');
  await bell(running, 'Benachrichtigungen, 1 ungelesen').click();
  await expect(page.getByRole('menuitem')).toContainText(['Serverraum']);
  await page.keyboard.press('Escape');
  await clickLast(running);
  await expect(page.getByRole('article', { name: 'Serverraum' })).toBeVisible();

  // The sign-in ends and is renewed: what came in between is told, and nothing again.
  world.signIns.endAll();
  await page.evaluate(() => window.api.checkNow('inbox'));
  await expect(page.getByRole('button', { name: 'Neu anmelden' })).toBeVisible();
  deliver(world, 'Vertretung');
  await signInAgain(running);
  await checkNews(running, 'inbox');
  await expect.poll(() => shownBy(running)).toEqual([told('Serverraum'), told('Vertretung')]);

  await page.evaluate(() => window.api.signOut());
  await signIn(running, 'joezdemir');
  expect(await shownBy(running)).toEqual([told('Serverraum'), `gone: ${told('Vertretung')}`]);
  await expect(bell(running, 'Benachrichtigungen')).toHaveAccessibleName('Benachrichtigungen');
  await running.close();

  // What comes while the app is closed is told as one, without being asked for, and at the next start no more.
  deliver(world, 'Raumplan');
  deliver(world, 'Pausen');
  const start = async () => {
    const next = await startApp({ ...kept, env: { TOVILO_CHECKS: '' } });
    await catchNotifications(next);
    await signIn(next);
    return next;
  };
  const second = await start();
  await expect.poll(() => shownBy(second)).toEqual(['Neue Nachrichten / 2 neue Nachrichten']);
  await second.close();
  const third = await start();
  await untilTrue(third.page, async () => {
    const snapshots = await window.api.getSnapshots();
    return snapshots.ok && snapshots.data.inbox.checkedAt !== null;
  });
  expect(await shownBy(third)).toEqual([]);
  await third.close();
});

test('files and results are told too, once the courses are few enough to be looked through', async ({ signedIn }) => {
  const { page, servers } = signedIn;
  const { world } = servers;
  await keepMessages(page);
  await catchNotifications(signedIn);
  const archive = bringArchive(world);
  await chooseArea(signedIn, 'courses');
  await page.evaluate(() => window.api.checkNow('materials'));
  const paused = page
    .getByRole('main')
    .getByText('Automatische Datei-Neuigkeiten sind für dieses große Kursarchiv pausiert.');
  await expect(paused).toBeVisible();
  world.repository.remove(archive.refId);
  await page.getByRole('main').getByRole('button', { name: 'Erneut versuchen' }).click();
  await expect(page.getByText('Automatische Datei-Neuigkeiten sind wieder aktiv.')).toBeVisible();
  await expect(paused).toBeHidden();

  await learnAll(signedIn);
  examNobodyCanRead(world).broken = true;
  bringResult(world);
  await checkNews(signedIn, 'exams');
  const result = 'Neues Prüfungsergebnis / LF11 · Grundlagen der IT-Sicherheit';
  await expect.poll(() => shownBy(signedIn)).toEqual([result]);
  bringFiles(world, 'Arbeitsblatt', 'Lösung');
  await checkNews(signedIn, 'materials');
  const files = 'Neues Unterrichtsmaterial / 2 neue Dateien in: Tag 12: Routing';
  await expect.poll(() => shownBy(signedIn)).toEqual([result, files]);
  await clickLast(signedIn);
  await expect(page.getByRole('heading', { level: 1, name: 'Tag 12: Routing' })).toBeVisible();
  await expect(page.getByRole('option', { name: /Arbeitsblatt/ })).toContainText('neu');
});
