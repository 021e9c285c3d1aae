import { expect, keepMessages, signIn, startApp, test, type RunningApp } from './app';

let running: RunningApp;

test.beforeAll(async () => {
  running = await startApp();
  await running.app.evaluate(({ shell }) => {
    const opened: string[] = [];
    Object.assign(globalThis, { opened });
    shell.openExternal = (url) => {
      opened.push(url);
      return Promise.resolve();
    };
  });
  await signIn(running);
  await keepMessages(running.page);
  await running.page.locator('[data-nav="courses"]').click();
  await courses()
    .getByRole('option', { name: /^FISI 25-A/ })
    .click();
});
test.afterAll(() => running.close());

const courses = () => running.page.locator('.view:not([hidden]) main');
const enter = (building: string) => courses().getByRole('button', { name: building }).first().click();
const says = (text: string | RegExp) => expect(running.page.getByText(text).first()).toBeVisible();
/** What the system was asked to open since the last question. */
const opened = () =>
  running.app.evaluate(() => (globalThis as unknown as { readonly opened: string[] }).opened.splice(0));

test('one press leads into a building, and the system gets one address', async () => {
  const held = running.servers.faults.hold('calldirectlink');
  await enter('Unterrichtsgebäude');
  await held.arrived;
  const dialog = running.page.getByRole('dialog', { name: 'LearnSpace wird geöffnet …' });
  await expect(dialog).toContainText('Unterrichtsgebäude');
  held.release();
  await says(/^LearnSpace-Start übergeben: Unterrichtsgebäude/);
  await expect(dialog).toBeHidden();
  expect(await opened()).toEqual([expect.stringMatching(/^ls3d:\/\/start\?backend=s16\.learnspace\.test/)]);
});

test('the tree leads into a building too', async () => {
  await running.page.getByRole('button', { name: 'Ordnerbaum einblenden' }).click();
  await courses().getByRole('navigation').getByRole('button', { name: 'Tutorengebäude', exact: true }).click();
  await says(/^LearnSpace-Start übergeben: Tutorengebäude/);
  expect(await opened()).toEqual([expect.stringMatching(/^ls3d:\/\/start\?backend=s17\.learnspace\.test/)]);
});

test('without the program, the message says what is missing', async () => {
  await running.app.evaluate(({ shell }) => {
    shell.openExternal = () => Promise.reject(new Error('No application'));
  });
  await enter('Tutorengebäude');
  await says(/Ist der LearnSpace-3D-Client von ZUZ auf diesem PC installiert\?/);
});

test('a sign-in that ends on the way starts nothing, and can be renewed', async () => {
  running.servers.world.learnSpace.endsAt = 'signIn';
  await enter('Tutorengebäude');
  await says('DazadUrere 3R konnte nicht gestartet werden.');
  await expect(running.page.getByRole('button', { name: 'Neu anmelden' })).toBeVisible();
  expect(await opened()).toEqual([]);
});
