import type { ChildProcess } from 'node:child_process';
import { once } from 'node:events';
import { giveCoursePlan } from '../dev/coursePlan';
import type { WeekReport } from '../dev/servers/life/reports';
import { expect, keepMessages, signIn, signInAgain, startApp, test, type RunningApp } from './app';
import { keepHome, type KeptHome } from './home';

test.describe.configure({ mode: 'serial' });

let kept: KeptHome;
let running: RunningApp;
/** The last test ends it. */
let program: ChildProcess;
test.beforeAll(async () => {
  kept = await keepHome();
  // Proposals would stand where these tests write.
  kept.servers.world.content.reportLines = undefined;
  running = await startApp(kept);
  program = running.app.process();
  await signIn(running);
  await keepMessages(running.page);
  await giveCoursePlan(running);
});
test.afterAll(async () => {
  if (program.exitCode === null) {
    const gone = once(program, 'exit');
    // Closing would ask about what a failed test has left unsaved.
    await running.app.evaluate(({ app }) => void setImmediate(() => app.exit()));
    await gone;
  }
  await kept[Symbol.asyncDispose]();
});

const main = () => running.page.locator('.view:not([hidden]) main');
const button = (name: string | RegExp) => main().getByRole('button', { name });
const line = (day: string) => main().getByRole('textbox', { name: `${day}: Zeile 1` });
const hours = (day: string) => main().getByRole('textbox', { name: `${day}: Stunden / UE` });
const show = (area: string) => running.page.locator(`[data-nav="${area}"]`).click();
const save = () => running.page.keyboard.press('Control+s');
const said = (text: string | RegExp) => expect(main().getByText(text).first()).toBeVisible();

/** The trainee's week as the platform has it, so many weeks ago. */
function week(ago: number): WeekReport {
  const { people, reports } = kept.servers.world;
  const found = reports.of(people.named('azeidler'))[ago];
  if (!found) throw new Error(`There is no week ${ago} weeks ago.`);
  return found;
}

const submissionsOf = ({ id }: WeekReport): number =>
  kept.servers.world.reports.received.filter((form) => form.id === id && form.button === 'submit').length;

async function openWeek(status: string, day: RegExp): Promise<void> {
  await show('berichtsheft');
  await main().locator('button.row', { hasText: status }).click();
  await button(day).click();
}

async function submit(): Promise<void> {
  await button('Einreichen').click();
  await running.page.getByRole('dialog').getByRole('button', { name: 'Einreichen' }).click();
}

test('this week is written, corrected, saved and handed in with a change still open', async () => {
  const report = week(0);
  await show('berichtsheft');
  // By its number: when midnight passes on a Sunday, it is this week no more.
  const [number = ''] = /KW \d+ · /.exec(await main().locator('button.row', { hasText: 'Neu' }).innerText()) ?? [];
  await openWeek('Neu', /^Mo /);
  await line('Montag').fill('Subnetze berechnet');
  await hours('Montag').fill('7,5');
  await button('0 eintragen').click();
  await save();
  await said(/als Entwurf gespeichert$/);
  expect(report.days[0]).toMatchObject({ lines: ['Subnetze berechnet', '', '', '', ''], hours: '7.5' });

  await line('Montag').fill('Subnetze berechnet und im Labor geprüft');
  await submit();
  await said('Status in zUdirav: Eingereicht');
  expect([report.days[0]?.lines[0], submissionsOf(report)]).toEqual(['Subnetze berechnet und im Labor geprüft', 1]);
  await running.page.keyboard.press('Alt+ArrowLeft');
  const row = main().locator('.row', { hasText: number });
  await expect(row).toContainText('Eingereicht');
  await expect(row.getByRole('button', { name: /^PDF von KW/ })).toBeVisible();
});

test('a line that zUdirav loses stays here; a submission that it hides is found without a second one', async () => {
  const { reports } = kept.servers.world;
  const report = week(1);
  await openWeek('In Bearbeitung', /^Do /);
  await line('Donnerstag').fill('VLANs eingerichtet');
  await hours('Donnerstag').fill('10');
  await button('0 eintragen').click();
  reports.lostFields.add(`${report.days[3]?.date ?? ''}_text1`);
  await save();
  await said(/zUdirav hat nicht alle Änderungen übernommen/);
  await expect(line('Donnerstag')).toHaveValue('VLANs eingerichtet');
  reports.lostFields.clear();
  await button('Als Entwurf speichern').click();
  await said('Alles gespeichert');
  expect(report.days[3]?.lines[0]).toBe('VLANs eingerichtet');

  reports.showsSubmissions = false;
  await submit();
  await button('Status prüfen').click();
  await said(/zUdirav hat nicht bestätigt, dass es geklappt hat/);
  reports.showsSubmissions = true;
  await button('Status prüfen').click();
  await said(/es wurde nicht erneut gesendet/);
  expect(submissionsOf(report)).toBe(1);
});

test('what was written while the sign-in ended is saved after the next one', async () => {
  await running.page.keyboard.press('Alt+ArrowLeft');
  await openWeek('Abgelehnt', /^Mi /);
  await line('Mittwoch').fill('Trunk selbst eingerichtet');
  kept.servers.world.signIns.endAll();
  await save();
  await said(/konnte nicht gespeichert werden/);
  await signInAgain(running);
  await expect(running.page.getByText('Du bist wieder angemeldet.')).toBeVisible();
  await expect(line('Mittwoch')).toHaveValue('Trunk selbst eingerichtet');
  await save();
  await said('Alles gespeichert');
  expect(week(3).days[2]?.lines[0]).toBe('Trunk selbst eingerichtet');
});

test('signing out and quitting from elsewhere ask about the week, and can save it', async () => {
  const { app, page } = running;
  const { reports } = kept.servers.world;
  await line('Mittwoch').fill('Trunk und VLANs eingerichtet');
  await show('settings');
  await page.getByRole('tab', { name: 'Daten' }).click();
  await page.getByRole('button', { name: 'Abmelden' }).click();
  const dialog = page.getByRole('dialog');
  await expect(dialog).toContainText(/Berichtsheft KW \d+.*1 ungespeicherte Änderung/);
  reports.refusal = 'Bitte prüfen Sie Ihre Eingaben.';
  // A press right after the question came would not count.
  const press = (name: string) =>
    dialog
      .getByRole('button', { name })
      .click({ timeout: 1000 })
      .catch(() => undefined);
  const failure = dialog.getByText(/^Nicht alles ließ sich speichern/);
  await expect
    .poll(async () => {
      if (!(await failure.isVisible())) await press('Speichern und abmelden');
      return failure.isVisible();
    })
    .toBe(true);
  await dialog.getByRole('button', { name: 'Zurück' }).click();
  await expect(dialog).toHaveCount(0);

  reports.refusal = undefined;
  await app.evaluate(({ app: inside }) => void setImmediate(() => inside.quit()));
  await expect(dialog).toContainText('Wenn du Tovilo jetzt beendest');
  await expect
    .poll(async () => {
      if (program.exitCode === null) await press('Speichern und beenden');
      return program.exitCode;
    })
    .toBe(0);
  expect(week(3).days[2]?.lines[0]).toBe('Trunk und VLANs eingerichtet');
});
