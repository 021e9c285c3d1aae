import { readFile } from 'node:fs/promises';
import path from 'node:path';
import type { Locator } from '@playwright/test';
import { connectOutlook, openedBy } from '../dev/connectOutlook';
import { chooseMicrosoftAccount } from '../dev/microsoftBrowser';
import type { OutlookFolderKind } from '../dev/servers/life/outlookMailboxes';
import { endApp } from '../dev/runningApp';
import { expect, keepMessages, signIn, signInAgain, startApp, test, type RunningApp } from './app';

const amira = 'amira.zeidler@schule.test';
const jonas = 'jonas.oezdemir@schule.test';

const mailbox = ({ page }: RunningApp) => page.locator('#mail-outlook');
const row = (running: RunningApp, text: string) => mailbox(running).locator('[data-mail-id]').filter({ hasText: text });
const press = (within: Locator, name: string) => within.getByRole('button', { name, exact: true }).click();
const composer = ({ page }: RunningApp) => page.getByRole('dialog', { name: 'Neue Outlook-Nachricht' });
const text = (running: RunningApp) => composer(running).getByRole('textbox', { name: 'Nachricht' });
const status = (running: RunningApp, words: string) =>
  // It is said as well, for a moment.
  expect(composer(running).getByText(words, { exact: true }).first()).toBeVisible();

const stored = ({ servers }: RunningApp, kind: OutlookFolderKind, subject: string) => {
  const { accounts, mailboxes } = servers.world.outlook;
  return mailboxes.in(accounts.at(amira), kind).filter((mail) => mail.subject === subject);
};

/** Begins a message to Jonas, as far as its text. */
async function write(running: RunningApp, subject: string, words = 'Hallo Jonas'): Promise<void> {
  await press(running.page.locator('.mail-page'), 'Neue Outlook-Nachricht');
  await composer(running).getByRole('textbox', { name: 'An' }).fill(jonas);
  await composer(running).getByRole('textbox', { name: 'Betreff' }).fill(subject);
  await text(running).click();
  await running.page.keyboard.type(words);
}

/** The answer is lost: the server has not acted, or it has. */
const lost = { before: { kind: 'break-off' }, after: { kind: 'break-off', after: 0 } } as const;

test.describe('a connected mailbox', () => {
  let running: RunningApp;
  test.beforeAll(async () => {
    running = await startApp();
    await signIn(running);
    await keepMessages(running.page);
    await connectOutlook(running);
    await expect(row(running, 'Termin')).toBeVisible();
  });
  test.afterAll(() => endApp(running));
  test.afterEach(() => running.servers.faults.clear());

  test('mails are read, sorted and answered, and the answer lies in Sent once', async () => {
    const { page, app, home, servers } = running;
    await expect(
      page.getByRole('navigation', { name: 'Ordner' }).getByRole('button', { name: 'Posteingang' }),
    ).toContainText('2');
    await row(running, 'Termin').click();
    const reader = mailbox(running).getByRole('article');
    await expect(reader).toContainText('passt dir Mittwoch um 10 Uhr?');
    await expect(
      page.getByRole('navigation', { name: 'Ordner' }).getByRole('button', { name: 'Posteingang' }),
    ).toContainText('1');

    const file = path.join(home, 'Bogen.pdf');
    await app.evaluate(({ dialog }, filePath) => {
      dialog.showSaveDialog = () => Promise.resolve({ canceled: false, filePath });
    }, file);
    await reader.getByRole('button', { name: /^Gesprächsbogen\.pdf · \d+ KB$/ }).click();
    await expect.poll(() => readFile(file, 'latin1').catch(() => '')).toMatch(/^%PDF-/);

    await expect(mailbox(running).locator('[data-mail-id]')).toHaveCount(50);
    await press(mailbox(running), 'Weitere laden');
    await expect(mailbox(running).locator('[data-mail-id]')).toHaveCount(63);
    await press(mailbox(running), 'In den Papierkorb');
    await expect(row(running, 'Termin')).toHaveCount(0);
    await page.getByRole('button', { name: 'Rückgängig' }).click();
    await expect(row(running, 'Termin')).toBeVisible();
    await expect(mailbox(running).locator('[data-mail-id]')).toHaveCount(63);

    await row(running, 'Termin').click();
    await press(mailbox(running), 'Antworten');
    await expect(text(running)).toBeFocused();
    await page.keyboard.type('Ja: ');
    await press(composer(running), 'Link einfügen');
    await page.getByRole('textbox', { name: 'HTTPS-Link eingeben' }).fill('https://termin.example/10');
    await page.keyboard.press('Enter');
    await expect(text(running).getByRole('link', { name: 'termin.example' })).toBeVisible();
    await press(composer(running), 'Aufzählung');
    await page.keyboard.press('End');
    await press(composer(running), 'Mehr');
    await composer(running)
      .getByLabel('Textfarbe')
      .evaluate((input: HTMLInputElement) => {
        input.value = '#c0242f';
        input.dispatchEvent(new Event('change'));
      });
    await page.keyboard.type(' rot');
    // The page takes no styles from markup, and shows the colour all the same.
    await expect(text(running).getByText('rot')).toHaveCSS('color', /^oklch/);
    await composer(running)
      .locator('input[type=file]')
      .setInputFiles([{ name: 'Notizen.txt', mimeType: 'text/plain', buffer: Buffer.from('Drei Fragen') }]);
    await expect(composer(running).getByText('Notizen.txt')).toBeVisible();
    await press(composer(running), 'Senden');
    await expect(composer(running)).toHaveCount(0);
    await expect(page.getByText('Microsoft hat die Nachricht zum Versand angenommen.')).toBeVisible();

    const subject = 'AW: Termin für das Gespräch zur Halbzeit';
    await expect.poll(() => stored(running, 'sentitems', subject).length).toBe(1);
    const [sent] = stored(running, 'sentitems', subject);
    expect(sent?.html).toMatch(
      /<ul><li>Ja:\s<a href="https:\/\/termin\.example\/10">https:\/\/termin\.example\/10<\/a>.*<\/li><\/ul>/,
    );
    expect(sent?.html).toMatch(/<span style="color:#c0242f">.*rot<\/span>/);
    expect(sent?.html).toContain('<b>Von:</b> Katrin Brandt');
    // The logo of the mail that was answered is no file of the answer.
    expect(sent?.files.map(({ name, data }) => [name, Buffer.from(data).toString()])).toEqual([
      ['Notizen.txt', 'Drei Fragen'],
    ]);
    expect(stored(running, 'drafts', subject)).toEqual([]);
    expect(servers.arrivals.filter(({ url }) => url.endsWith('/send'))).toHaveLength(1);
  });

  test('an answer that was saved by hand stays among the drafts, and one that nobody has touched leaves none', async () => {
    const drafts = () => stored(running, 'drafts', 'AW: Termin für das Gespräch zur Halbzeit').length;
    for (const isSaved of [false, true]) {
      await row(running, 'Termin').click();
      await press(mailbox(running), 'Antworten');
      await expect(text(running)).toBeFocused();
      expect(drafts()).toBe(1);
      if (isSaved) await press(composer(running), 'Entwurf speichern');
      await press(composer(running), 'Schließen');
      await expect(composer(running)).toHaveCount(0);
      expect(drafts()).toBe(isSaved ? 1 : 0);
    }
  });

  for (const moment of ['before', 'after'] as const) {
    test(`a first save, a file and a send whose answers are lost ${moment} the server acted happen once`, async () => {
      const subject = `Verloren ${moment}`;
      const { faults } = running.servers;
      // Whoever writes slowly has it saved several times, and the next save that works would take the message away.
      faults.add('/me/messages', lost[moment], 99);
      await write(running, subject);
      await expect(
        composer(running)
          .getByText(/^Outlook ist nicht erreichbar/)
          .first(),
      ).toBeVisible();
      faults.clear();
      await page().keyboard.type(', wie geht es?');
      await status(running, 'Serverentwurf gespeichert');
      expect(stored(running, 'drafts', subject)).toHaveLength(1);

      faults.add(/\/attachments$/, lost[moment]);
      await composer(running)
        .locator('input[type=file]')
        .setInputFiles([{ name: 'Plan.txt', mimeType: 'text/plain', buffer: Buffer.from('Plan') }]);
      await press(composer(running), 'Anhänge erneut hochladen');
      await expect(composer(running).locator('li:not([data-pending])', { hasText: 'Plan.txt' })).toBeVisible();
      expect(stored(running, 'drafts', subject)[0]?.files).toHaveLength(1);

      faults.add(/\/send$/, lost[moment]);
      await press(composer(running), 'Senden');
      if (moment === 'after') {
        // It is no draft any more, so it went out.
        await expect(composer(running)).toHaveCount(0);
        await expect.poll(() => stored(running, 'sentitems', subject).length).toBe(1);
      } else {
        await expect(composer(running).getByText(/Versandergebnis unklar/)).toBeVisible();
        await expect(composer(running).getByRole('button', { name: 'Senden' })).toBeDisabled();
        await press(composer(running), 'Schließen');
        await expect(composer(running)).toHaveCount(0);
        expect(stored(running, 'drafts', subject)).toHaveLength(1);
      }
    });
  }
  const page = () => running.page;

  test('a draft that went on elsewhere is sent as it stands on screen, or not at all', async () => {
    const { mailboxes } = running.servers.world.outlook;
    const begin = async (subject: string) => {
      await write(running, subject);
      await status(running, 'Serverentwurf gespeichert');
      const [draft] = stored(running, 'drafts', subject);
      if (!draft) throw new Error('The draft is missing.');
      return draft;
    };
    const isSent = async (subject: string) => {
      await press(composer(running), 'Senden');
      await expect(composer(running)).toHaveCount(0);
      await expect.poll(() => stored(running, 'sentitems', subject).length).toBe(1);
      expect(stored(running, 'sentitems', subject)[0]).toMatchObject({
        to: [{ address: jonas }],
        html: '<p>Hallo Jonas</p>',
      });
    };
    const other = { name: 'Jemand', address: 'jemand@schule.test' };
    mailboxes.change(await begin('Anderer Empfänger'), { to: [other] });
    await isSent('Anderer Empfänger');
    mailboxes.remove(await begin('Gelöscht'));
    await isSent('Gelöscht');

    const draft = await begin('Weitergeschrieben');
    mailboxes.change(draft, { html: '<p>Vom Handy</p>' });
    const looks = () => running.servers.arrivals.filter(({ url }) => url.endsWith('select=id,subject,body')).length;
    const before = looks();
    await press(composer(running), 'Senden');
    await expect(composer(running).getByText(/^Dieser Entwurf wurde woanders weitergeschrieben/)).toBeVisible();
    // It tries to save itself once more, and is not discarded meanwhile.
    await expect.poll(looks).toBe(before + 2);
    await status(running, 'Ungespeicherte Änderungen');
    await press(composer(running), 'Entwurf verwerfen');
    await press(page().getByRole('dialog', { name: 'Entwurf verwerfen' }), 'Entwurf verwerfen');
    await expect(composer(running)).toHaveCount(0);
    expect(stored(running, 'drafts', 'Weitergeschrieben')).toEqual([draft]);
    expect(draft.html).toBe('<p>Vom Handy</p>');
  });

  test('a mail runs nothing, reports nobody, and can be as much as it likes', async () => {
    const { outlook } = running.servers.world;
    const account = outlook.accounts.at(amira);
    outlook.mailboxes.put(account, 'inbox', {
      subject: 'Böse',
      html: `<script>document.title = 'übernommen'</script><img src="https://tovilo.test/gelesen" onerror="document.title = 'übernommen'"><form action="https://tovilo.test/"><input></form><p>Klick <a href="http://tovilo.test/">hier</a></p>`,
    });
    outlook.mailboxes.put(account, 'inbox', { subject: 'Endlos', html: `Ende${'<br>'.repeat(250_000)}` });
    outlook.mailboxes.put(account, 'inbox', { subject: 'Tief', html: `${'<div>'.repeat(10_000)}Ganz unten` });
    await press(page().locator('.mail-page'), 'Aktualisieren');
    const reader = mailbox(running).getByRole('article');
    for (const [subject, words] of [
      ['Endlos', 'Ende'],
      ['Tief', 'Ganz unten'],
      ['Böse', 'Klick hier'],
    ] as const) {
      await row(running, subject).click();
      await expect(reader).toContainText(words);
    }
    await expect(reader.locator('a, img, form, input, [role=link]')).toHaveCount(0);
    expect(await page().title()).not.toContain('übernommen');
    expect(running.servers.arrivals.filter(({ url }) => url.startsWith('https://tovilo.test'))).toEqual([]);
  });
});

test('a draft that was put away outlives the sign-in, another account, and nobody loses it by quitting', async ({
  signedIn: running,
}) => {
  const { app, page, servers } = running;
  await connectOutlook(running);
  await write(running, 'Weggelegt', 'Erster Satz.');
  await status(running, 'Serverentwurf gespeichert');

  const endSignIn = async () => {
    servers.world.signIns.endAll();
    await page.evaluate(() => window.api.getDashboard());
  };
  await endSignIn();
  // Marked to be copied, it is not written over.
  await page.keyboard.press('Control+A');
  await signInAgain(running);
  // Whoever signs in from inside the message goes on where they were.
  await expect(text(running)).toBeFocused();
  await page.keyboard.type(' Zweiter Satz.');
  await endSignIn();
  await expect(composer(running).getByText('Erneute Microsoft-Anmeldung erforderlich')).toBeVisible();
  await press(composer(running), 'Eingabe auf diesem Gerät offen halten');
  await expect(composer(running)).toHaveCount(0);
  await app.evaluate(({ app: inside }) => void setImmediate(() => inside.quit()));
  await expect(page.getByRole('dialog').filter({ hasText: 'Weggelegt' })).toBeVisible();
  await press(page.getByRole('dialog'), 'Zurück');

  await signInAgain(running);
  const reconnect = async (address: string) => {
    const url = await openedBy(running, () => press(mailbox(running), 'Outlook erneut verbinden'));
    await chooseMicrosoftAccount(servers, url, address);
  };
  await reconnect(jonas);
  await expect(mailbox(running).getByText(`Für deine offenen Entwürfe brauchst du ${amira}`)).toBeVisible();
  await reconnect(amira);
  await expect(row(running, 'Termin')).toBeVisible();
  await press(page.locator('.mail-page'), 'Offenen Outlook-Entwurf fortsetzen');
  await status(running, 'Serverentwurf gespeichert');
  expect(stored(running, 'drafts', 'Weggelegt').map(({ html }) => html)).toEqual(['<p>Erster Satz. Zweiter Satz.</p>']);
});

test('without a registration at Microsoft there is Outlook on the web and nothing else', async () => {
  const running = await startApp({ env: { TOVILO_OUTLOOK_CLIENT_ID: '' } });
  try {
    await signIn(running);
    await running.page.locator('[data-nav="mail"]').click();
    await running.page.getByRole('tab', { name: 'Outlook' }).click();
    await expect(running.page.getByRole('button', { name: 'Im Browser öffnen' })).toBeVisible();
    await expect(running.page.getByRole('radio')).toHaveCount(0);
  } finally {
    await running.close();
  }
});
