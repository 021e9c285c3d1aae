import { readFile } from 'node:fs/promises';
import path from 'node:path';
import { expect, keepMessages, signIn, signInAgain, startApp, test, type RunningApp } from './app';

let running: RunningApp;
test.beforeAll(async () => {
  running = await startApp();
  running.servers.world.content.reportLines = undefined;
  await signIn(running);
  await keepMessages(running.page);
  await running.page.locator('[data-nav="berichtsheft"]').click();
});
test.afterAll(() => running.close());

const book = () => running.page.locator('.report-page');
const button = (name: string) => book().getByRole('button', { name, exact: true });
const row = (text: string) => book().locator('.row', { hasText: text });

test('a week that was handed in is saved as a PDF, where the person says', async () => {
  const { app, home, page } = running;
  await app.evaluate(({ dialog }) => {
    const choose = ({ defaultPath = '' }: Electron.SaveDialogOptions) =>
      Promise.resolve({ canceled: false, filePath: defaultPath });
    Object.assign(dialog, {
      showSaveDialog: (_window: unknown, options: Electron.SaveDialogOptions) => choose(options),
    });
  });
  await row('Eingereicht')
    .getByRole('button', { name: /^PDF von KW/ })
    .click();
  const saved = page.getByText(/^Ausbildungsnachweis_KW_\w+\.pdf gespeichert$/).first();
  await expect(saved).toBeVisible();
  const name = (await saved.innerText()).replace(/ gespeichert$/, '');
  expect((await readFile(path.join(home, 'Downloads', 'Tovilo', name))).subarray(0, 5).toString()).toBe('%PDF-');
});

test('a submission that arrived while the sign-in ended is found after the next one, and was sent once', async () => {
  const { people, reports, signIns } = running.servers.world;
  const [week] = reports.of(people.named('azeidler'));
  for (const day of week?.days ?? []) day.hours = '0';
  const submissions = () => reports.received.filter((form) => form.button === 'submit');
  // The proposed number is saved first.
  reports.afterForm = () => {
    if (submissions().length > 0) signIns.endAll();
  };
  await row('Neu').click();
  await button('Einreichen').click();
  await running.page.getByRole('dialog').getByRole('button', { name: 'Einreichen', exact: true }).click();
  await expect(button('Status prüfen')).toBeVisible();
  await signInAgain(running);
  await expect(running.page.getByText('Du bist wieder angemeldet.')).toBeVisible();
  await button('Status prüfen').click();
  await expect(book()).toContainText('es wurde nicht erneut gesendet');
  expect(submissions().map(({ id }) => id)).toEqual([week?.id]);
});

test('whoever hands in an emoji sees first what zUdirav has made of it', async () => {
  const { people, reports } = running.servers.world;
  const report = reports.of(people.named('azeidler'))[3];
  reports.afterForm = () => undefined;
  const line = book().getByRole('textbox', { name: 'Montag: Zeile 1' });
  const submit = async () => {
    await button('Einreichen').click();
    await running.page.getByRole('dialog').getByRole('button', { name: 'Einreichen', exact: true }).click();
  };
  await running.page.keyboard.press('Alt+ArrowLeft');
  await running.page.locator('[data-nav="berichtsheft"]').click();
  await row('Abgelehnt').click();
  await book().getByRole('button', { name: /^Mo / }).click();
  await line.fill('Netzplan fertig 🎉');
  await submit();
  await expect(book()).toContainText(/woanders geändert: Mo\. Hier steht der neue Stand/);
  await expect(line).toHaveValue('Netzplan fertig ?');
  await submit();
  await expect(book()).toContainText('Status in zUdirav: Eingereicht');
  expect([report?.state, report?.days[0]?.lines[0]]).toEqual(['submitted', 'Netzplan fertig ?']);
});
