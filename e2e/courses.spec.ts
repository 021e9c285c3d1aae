import { checkNews } from '../dev/checkNews';
import { bringFiles } from '../dev/pictures/news';
import { expect, signIn, signInAgain, startApp, test, type RunningApp } from './app';

let running: RunningApp;
test.beforeAll(async () => {
  running = await startApp();
  const { people, repository } = running.servers.world;
  repository.add({
    kind: 'crs',
    title: 'Alle Unterlagen',
    members: [people.named('azeidler')],
    inside: Array.from({ length: 400 }, (_, at) => ({
      kind: 'file' as const,
      title: `Blatt ${String(at + 1).padStart(3, '0')}`,
      file: { name: `Blatt ${at + 1}.pdf`, mediaType: 'application/pdf', data: new Uint8Array((at % 7) + 1) },
    })),
  });
  await signIn(running);
  await running.page.locator('[data-nav="courses"]').click();
});
test.afterAll(() => running.close());
test.beforeEach(async () => {
  // Where the last test left the mouse, a hint may lie over the way.
  await running.page.mouse.move(0, 0);
  const way = courses().getByRole('navigation', { name: 'Pfad' });
  if (await way.isVisible()) await way.getByRole('button', { name: 'Meine Kurse' }).click();
  await expect(heading('Meine Kurse')).toBeVisible();
});

const courses = () => running.page.locator('.view:not([hidden]) main');
const option = (name: string | RegExp) => courses().getByRole('option', { name });
const heading = (name: string) => courses().getByRole('heading', { level: 1, name });
const open = async (...names: readonly string[]) => {
  for (const name of names) {
    await option(new RegExp(`^${name}`)).click();
    await expect(heading(name)).toBeVisible();
  }
};

const way = ['Betriebssysteme und Dienste', 'Linux', 'Dienste', 'Webserver'] as const;

test('a folder three levels down is reached and left by mouse', async () => {
  const { page } = running;
  await open(...way);
  await expect(option(/nginx\.conf/)).toBeVisible();
  await expect(page).toHaveTitle('Webserver – Tovilo');
  await page.evaluate(() => window.dispatchEvent(new MouseEvent('mouseup', { button: 3 })));
  await expect(heading('Dienste')).toBeVisible();
  await page.getByRole('button', { name: 'Zurück zu Linux' }).click();
  await expect(heading('Linux')).toBeVisible();
});

test('the same way is open to the keyboard', async () => {
  const { page } = running;
  await option(/^Betriebssysteme/).focus();
  for (const name of way) {
    await page.keyboard.press('Enter');
    await expect(heading(name)).toBeVisible();
    await expect(courses().locator('[role="option"]:focus')).toBeVisible();
  }
  await expect(option(/nginx\.conf/)).toBeFocused();
  for (const name of way.toReversed()) {
    await page.keyboard.press('Alt+ArrowLeft');
    await expect(option(new RegExp(`^${name}`))).toBeFocused();
  }
});

test('a course of 400 files is searched, sorted and shown as a list or as tiles', async () => {
  const { page } = running;
  await open('Alle Unterlagen');
  await expect(option(/Blatt/)).toHaveCount(400);
  await option(/Blatt 001/).click();
  await page.keyboard.press('End');
  await expect(option(/Blatt 400/)).toBeFocused();
  await expect(option(/Blatt 400/)).toBeInViewport();
  await expect(courses().getByRole('complementary')).toContainText('Blatt 400');

  await courses().getByRole('searchbox').fill('39');
  await expect(option(/Blatt/)).toHaveCount(14);
  await courses().getByRole('combobox', { name: 'Sortierung' }).click();
  await page.getByRole('option', { name: 'Größe ↓' }).click();
  await expect(option(/Blatt/).first()).toContainText('Blatt 392');
  await courses().getByRole('searchbox').fill('Netz');
  await courses().getByRole('button', { name: 'Suche zurücksetzen' }).click();
  await expect(option(/Blatt/)).toHaveCount(400);

  await courses().getByRole('button', { name: 'Raster' }).click();
  await expect(courses().getByRole('button', { name: 'Raster' })).toHaveAttribute('aria-pressed', 'true');
  const [one, next] = [await option(/Blatt/).nth(0).boundingBox(), await option(/Blatt/).nth(1).boundingBox()];
  expect(next?.y).toBe(one?.y);
  await courses().getByRole('button', { name: 'Liste' }).click();
});

test('an empty and a forbidden folder say what they are', async () => {
  const { repository } = running.servers.world;
  await open('Netzwerke planen und einrichten', 'Verkabelung und Messtechnik');
  await expect(courses().getByText('Dieser Ordner ist leer.')).toBeVisible();
  await running.page.keyboard.press('Alt+ArrowLeft');
  await expect(option(/^Musterlösungen/)).toBeDisabled();

  const folder = repository.titled('Laborübungen');
  folder.locked = true;
  await open('Laborübungen');
  await expect(courses().getByRole('alert')).toContainText('Der Ordner konnte nicht geladen werden.');
  folder.locked = false;
  await courses().getByRole('button', { name: 'Erneut versuchen' }).click();
  await expect(option(/^Laborumgebung Konfigurationen/)).toBeVisible();
});

test('a folder that is as new as its files is in the course that tells of them', async () => {
  const { page, servers } = running;
  const course = 'Netzwerke planen und einrichten';
  await open(course);
  await expect(option(/^Laborübungen/)).toBeVisible();
  await page.keyboard.press('Alt+ArrowLeft');
  await checkNews(running, 'materials');
  const folder = bringFiles(servers.world, 'Arbeitsblatt', 'Lösung');
  await checkNews(running, 'materials');
  await expect(option(new RegExp(`^${course}`))).toContainText('2 neue Dateien darunter');
  await open(course, folder.title);
  await expect(option(/^Arbeitsblatt/)).toContainText('neu');
});

test('the tree shows the way and leads anywhere', async () => {
  const { page } = running;
  await page.getByRole('button', { name: 'Ordnerbaum einblenden' }).click();
  const tree = courses().getByRole('navigation', { name: 'Kurse und Ordner' });
  await open(way[0], way[1]);
  await expect(tree.getByRole('button', { name: 'Linux', exact: true })).toHaveAttribute('aria-current', 'page');
  await tree.getByRole('button', { name: /^FISI 25-A/ }).click();
  await expect(heading('FISI 25-A')).toBeVisible();
  await page.getByRole('button', { name: 'Ordnerbaum ausblenden' }).click();
  await expect(tree).toBeHidden();
});

test('a sign-in that ends in the middle keeps the place, and the folder comes after the next one', async () => {
  const { page, servers } = running;
  await open('FISI 25-A');
  await expect(option(/^Formulare/)).toBeVisible();
  // The workspace goes on only for the account that it knows.
  await page.evaluate(() => window.api.getMailFavorites());
  servers.world.signIns.endAll();
  await open('Formulare');
  await expect(courses().getByText('Deine zUdirav-Sitzung ist abgelaufen.')).toBeVisible();
  await signInAgain(running);
  await expect(option(/^Antrag auf Urlaub/)).toBeVisible();
  await expect(heading('Formulare')).toBeVisible();
});
