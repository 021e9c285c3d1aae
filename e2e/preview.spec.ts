/*
 * Opens the files of one course in a running app and checks what their previews show. The setup
 * fills the servers' repository, signs in and opens the course. The tests then share that one app,
 * so each ends at the list, with the focus or the selection on a row that the next one can leave.
 * A preview is loaded by a button beside the list and can be enlarged to a page of its own. The
 * locators are functions that are evaluated anew at each use, since the page under them keeps
 * changing.
 */
import { greyScan } from '../dev/files/scan';
import { filesToRead } from '../dev/files/toRead';
import { expect, keepMessages, signIn, startApp, test, type RunningApp } from './app';

const scan = { name: 'Scan.pdf', mediaType: 'application/pdf', data: greyScan() };

let running: RunningApp;
test.beforeAll(async () => {
  running = await startApp();
  const { servers } = running;
  const { people, repository } = servers.world;
  // Blatt 1.txt to Blatt 30.txt make the list long, which gives its place something to lose on the
  // way back. One of them, Blatt 7.txt, is later replaced.
  const others = Array.from({ length: 30 }, (_, at) => ({ name: `Blatt ${at + 1}.txt`, data: Buffer.from('Blatt') }));
  repository.add({
    kind: 'crs',
    title: 'Zum Lesen',
    members: [people.named('azeidler')],
    inside: [...others.map((file) => ({ ...file, mediaType: 'text/plain' })), ...filesToRead, scan].map((file) => ({
      kind: 'file' as const,
      title: file.name,
      file,
    })),
  });
  await signIn(running);
  await keepMessages(running.page);
  await running.page.locator('[data-nav="courses"]').click();
  await running.page.getByRole('option', { name: 'Zum Lesen' }).click();
});
test.afterAll(() => running.close());

/**
 * More than one view can be in the page at once, so only the one that is not hidden counts.
 */
const area = () => running.page.locator('.view:not([hidden]) main');
const files = () => area().getByRole('listbox', { name: 'Dateien' });
/**
 * A string matches any part of a name. 'Blatt 7.txt' still finds a single row, since 'Blatt
 * 17.txt' does not contain it.
 */
const row = (name: string) => files().getByRole('option', { name });
const details = () => area().getByRole('complementary');
const heading = (name: string) => area().getByRole('heading', { level: 1, name });
const enlarge = (name: string) => details().getByRole('button', { name: `Vorschau vergrößern: ${name}` });

const refused = [
  { name: 'Klausur.pdf', why: 'Diese PDF ist mit einem Passwort geschützt.' },
  { name: 'Archiv.docx', why: 'Die Datei ist zu groß für die Vorschau.' },
  { name: 'Foto.jpg', why: 'Sie ist beschädigt oder nicht, was ihr Name sagt.' },
];
for (const { name, why } of refused) {
  test(`${name} says why it is not shown, and can be downloaded`, async () => {
    const { page } = running;
    await row(name).click();
    await details().getByRole('button', { name: 'Vorschau laden' }).click();
    await expect(details()).toContainText(why);
    await enlarge(name).click();
    // The reason may stand in more than one place, and an assertion on several matches fails,
    // hence the last one.
    await expect(area().getByText(why).last()).toBeVisible();
    await area().getByRole('button', { name: 'Herunterladen' }).last().click();
    await expect(page.getByText(`${name} gespeichert`)).toBeVisible();
    // Going back is part of the test and also its tidying up: the next one clicks a row in this
    // list.
    await page.keyboard.press('Alt+ArrowLeft');
    await expect(row(name)).toBeFocused();
  });
}

const shown = [
  { name: 'Netzwerktechnik.pdf', text: '1.40 Ein Netz verbindet', facts: 'PDF · 589,8 KB · 200 Seiten' },
  { name: 'Laborbericht.docx', text: 'Der Aufbau bestand aus drei Switches', facts: 'Word-Dokument' },
  { name: 'Öffnungszeiten.txt', text: 'Montag bis Freitag, 8 – 16 Uhr', facts: 'Textdatei' },
  { name: 'Anleitung.md', text: 'Zwischen zwei VLANs vermittelt ein Router.', facts: 'Markdown-Text' },
];
for (const { name, text, facts } of shown) {
  test(`${name} is read beside the list and on a page of its own`, async () => {
    await row(name).click();
    await details().getByRole('button', { name: 'Vorschau laden' }).click();
    // The preview is announced as one image, yet its text is in the page and can be compared.
    await expect(details().getByRole('img', { name: `Vorschau von ${name}` })).toContainText(text);
    // The button that was pressed is gone.
    await expect(enlarge(name)).toBeFocused();
    await enlarge(name).click();
    await expect(heading(name)).toBeFocused();
    await expect(files()).toBeHidden();
    await expect(area()).toContainText(facts);
    await expect(area().getByText(text).last()).toBeVisible();
    await running.page.keyboard.press('Escape');
    await expect(row(name)).toBeFocused();
  });
}

test('a scanned page in JPEG 2000 is not blank', async () => {
  await row(scan.name).click();
  await details().getByRole('button', { name: 'Vorschau laden' }).click();
  // Reads the red part of one pixel inside the page. An untouched canvas would give 0 and a white
  // one 255, so 128 can only come from the drawn scan. Drawing goes on after the click, hence the
  // poll.
  const grey = () =>
    details()
      .locator('canvas')
      .evaluate((canvas: HTMLCanvasElement) => canvas.getContext('2d')?.getImageData(50, 50, 1, 1).data[0]);
  await expect.poll(grey).toBe(128);
});

test('a file that a trainer has replaced is shown as it is now', async () => {
  const { page, servers } = running;
  const name = 'Blatt 7.txt';
  const load = () => details().getByRole('button', { name: 'Vorschau laden' }).click();
  const preview = details().getByRole('img', { name: `Vorschau von ${name}` });
  await row(name).click();
  await load();
  await expect(preview).toContainText('Blatt');

  // Changes the file on the server behind the app's back, with a new time of change. The old and
  // new texts share no word that could let the old one pass: 'Blatt' becomes 'Berichtigt'.
  const stored = servers.world.repository.titled(name);
  stored.file = { name, mediaType: 'text/plain', data: Buffer.from('Berichtigt') };
  stored.updatedAt = new Date('2026-01-05T09:00:00Z');
  await page.getByRole('button', { name: 'Aktualisieren' }).click();
  // The row stays selected over the refresh, but its preview has to be loaded again.
  await load();
  await expect(preview).toContainText('Berichtigt');
  await enlarge(name).click();
  await expect(area().getByText('Berichtigt').last()).toBeVisible();
  await page.keyboard.press('Escape');
});

test('a picture shows, and every way back leads to the same place in the list', async () => {
  const { page } = running;
  await row('Netzplan.png').click();
  const place = () => row('Netzplan.png').evaluate((element) => Math.round(element.getBoundingClientRect().top));
  // Measured after the click, because clicking may itself scroll the row into view.
  const before = await place();
  // Button 3 is the back button of a mouse. Playwright can press only left, middle and right, so
  // that event is made in the page.
  const ways = [
    () => page.keyboard.press('Escape'),
    () => page.keyboard.press('Alt+ArrowLeft'),
    () => page.evaluate(() => window.dispatchEvent(new MouseEvent('mouseup', { button: 3 }))),
    () => page.getByRole('button', { name: 'Zurück zu Zum Lesen' }).click(),
  ];
  for (const goBack of ways) {
    // The row is still selected after each return, so the next round needs no click on it.
    await enlarge('Netzplan.png').click();
    await expect(area().getByRole('img', { name: 'Netzplan.png' })).toBeVisible();
    await expect(page).toHaveTitle('Netzplan.png – Zum Lesen – Tovilo');
    await expect(files()).toBeHidden();
    await goBack();
    await expect(row('Netzplan.png')).toBeFocused();
    // The focus may be back before the list has scrolled to its place, so the position is polled.
    await expect.poll(place).toBe(before);
  }
});
