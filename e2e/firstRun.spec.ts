/*
 * Takes new and returning people through the setup, from choosing a course and checking its plan
 * to the finished app. Most tests get an app of their own from the fixture; the one that restarts
 * keeps a home and starts the app twice. What the servers offer is arranged before the step that
 * reads it, and a step counts as reached once its heading has the focus. Between them the tests
 * cover the keyboard, a plan that replaces another, leaving and resuming, and a sign-in that ends
 * midway.
 */
import type { Locator } from '@playwright/test';
import { chooseFile, keepEarlierPlan, planOfClass, setDay } from '../dev/coursePlan';
import { planPdf } from '../dev/servers/life/plans';
import { expect, signIn, signInAgain, startApp, test, type RunningApp } from './app';
import { keepHome } from './home';

/**
 * Given to each `signIn` here, after which the tests expect the setup or the invitation to it.
 */
const greeted = { greeted: true } as const;

/** What somebody does in the setup. */
function inSetup(running: RunningApp) {
  const { page } = running;
  const steps = page.getByRole('list', { name: 'Einrichtungsschritte' });
  // Recognised by the list of steps inside it, so the settings or another dialog is not taken for
  // the setup.
  const dialog = page.getByRole('dialog').filter({ has: steps });
  // Waiting for the focus keeps the next press from landing on the step before.
  const step = (name: string) => expect(dialog.getByRole('heading', { level: 2, name })).toBeFocused();
  const press = (name: string | RegExp) => dialog.getByRole('button', { name }).click();
  // Starts at the welcome and ends at the choice of a plan.
  const chooseCourse = async (name: RegExp) => {
    await press('Einrichtung starten');
    await dialog.getByRole('radio', { name }).check();
    await press('Weiter');
    await step('Dein Kursablaufplan');
  };
  return { dialog, step, press, chooseCourse };
}

test('someone new is led to the plan by keyboard alone, and Today knows the module at once', async ({ running }) => {
  const { page, servers } = running;
  // A plan without its issue details causes the warning that has to be confirmed below. It must be
  // in place before the app looks for plans.
  servers.world.repository.titled('Kursablaufplan').file = planPdf('FISI 25-A', { issued: false });
  // Set to a day with class, so that Today has a module to name at the end.
  await setDay(running, 'class', 9);
  await signIn(running, 'azeidler', greeted);
  const { dialog, step } = inSetup(running);

  // Presses Tab only until the control has the focus, which may be not at all. The limit of 40
  // turns an unreachable control into a failed check instead of an endless loop.
  const reach = async (control: Locator) => {
    await expect(control).toBeEnabled();
    const isThere = () => control.evaluate((element) => element === document.activeElement);
    for (let tabs = 0; tabs < 40 && !(await isThere()); tabs++) await page.keyboard.press('Tab');
    await expect(control).toBeFocused();
  };
  const enter = async (name: string) => {
    await reach(dialog.getByRole('button', { name }));
    await page.keyboard.press('Enter');
  };
  const tick = async (box: Locator) => {
    await reach(box);
    await page.keyboard.press('Space');
    await expect(box).toBeChecked();
  };

  await step('Willkommen bei Tovilo');
  await enter('Einrichtung starten');
  await step('Wähle deinen Kurs');
  await reach(dialog.getByRole('radio').first());
  const ownClass = dialog.getByRole('radio', { name: /^FISI 25-A/ });
  // Tab stops only once in a group of radio buttons; the arrow keys move the choice within it. Ten
  // presses at most, then the step cannot go on and the test fails.
  for (let steps = 0; steps < 10 && !(await ownClass.isChecked()); steps++) await page.keyboard.press('ArrowDown');
  await enter('Weiter');
  await step('Dein Kursablaufplan');
  await tick(dialog.getByRole('radio', { name: /^Kursablaufplan FISI 25-A → Organisation/ }));
  await enter('Auswahl prüfen');

  await step('Überprüfe deinen Kursablaufplan');
  await enter('Original-PDF ansehen');
  await expect(dialog.getByRole('document')).toContainText('Fachinformatik Systemintegration 25-A');
  await expect(dialog.getByRole('table').getByRole('row')).toHaveCount(48);
  await expect(dialog.getByRole('list').last()).toHaveText('Kein eindeutiger Dokumentstand erkannt.');
  // Stays disabled until the warnings have been confirmed.
  await expect(dialog.getByRole('button', { name: 'Kursplan übernehmen' })).toBeDisabled();
  await tick(dialog.getByRole('checkbox', { name: /^Ich habe die Warnungen/ }));
  await enter('Kursplan übernehmen');

  await step('Deine Verbindungen');
  await expect(page.locator('.course-chip')).toHaveAttribute('title', /Fachinformatik Systemintegration 25-A$/);
  await enter('Weiter');
  await step('Mach Tovilo zu deinem');
  await reach(dialog.getByRole('textbox', { name: 'Bevorzugter Anzeigename' }));
  await page.keyboard.type(' und noch viel mehr als hineinpasst');
  await enter('Einrichtung abschließen');
  // A name that is too long is refused, and the setup stays on this step with the field still
  // there to correct.
  await expect(dialog.getByRole('alert')).toContainText('Der Anzeigename konnte nicht übernommen werden.');
  await reach(dialog.getByRole('textbox', { name: 'Bevorzugter Anzeigename' }));
  // Selects the refused name, so that typing replaces it rather than adding to it.
  await page.keyboard.press('Control+A');
  await page.keyboard.type('Ami');
  await enter('Einrichtung abschließen');
  await step('Tovilo ist bereit');
  await enter('Zu Tovilo');
  await expect(dialog).toHaveCount(0);
  await expect(page.getByRole('region', { name: 'Heute im Unterricht' })).toContainText(
    'Netzwerke planen und einrichten',
  );
});

test('without a plan in the course there are other ways to one, and nothing is replaced unseen', async ({
  running,
}) => {
  const { world } = running.servers;
  const { id } = world.people.named('azeidler');
  const own = { from: '2024-01-08', to: '2024-01-12', code: 'ICH1', title: 'Von mir', kind: 'module' } as const;
  // Stored before the sign-in, so the app finds it as a plan from earlier times.
  await keepEarlierPlan(running, id, { title: 'Mein Plan', entries: [own] });
  await signIn(running, 'azeidler', greeted);
  const { dialog, press, step, chooseCourse } = inSetup(running);
  // Whoever had a plan before there was a setup is only asked.
  await running.page.getByRole('button', { name: 'Einrichtung starten' }).click();
  await chooseCourse(/^Betriebssysteme und Dienste/);
  await expect(dialog.getByRole('paragraph').filter({ hasText: 'noch keinen möglichen Plan' })).toBeVisible();
  await press('Weitere Ablagen durchsuchen');
  await press('Andere PDFs anzeigen (1)');
  await dialog.getByRole('radio', { name: /^Rechte unter Linux/ }).check();
  await press('Auswahl prüfen');
  // A PDF that is no course plan is refused at this point and does not reach the review.
  await expect(dialog.getByRole('alert')).toContainText('nicht vollständig als Kursplan gelesen');

  const { data, name } = planOfClass(world, 'FISI 25-A');
  // The file is laid ready before the press that asks for one. It also serves the second import
  // below, which does not set it again.
  await chooseFile(running, name, data);
  await press('Eigene PDF importieren');
  await step('Überprüfe deinen Kursablaufplan');
  await expect(dialog.getByRole('table', { name: 'Bisherige Zuordnung' }).getByRole('row')).toHaveCount(2);
  const after = dialog.getByRole('table', { name: 'Zuordnung nach der Übernahme' });
  // The person's own entry joins the new plan: 48 rows as in the test above, and one more.
  await expect(after.getByRole('row')).toHaveCount(49);
  await expect(after).toContainText('Von mir');
  await dialog.getByRole('checkbox', { name: /^Ich habe die Warnungen/ }).check();
  // Confirming the warnings is not enough where a plan is replaced; that needs a confirmation of
  // its own.
  await expect(dialog.getByRole('button', { name: 'Kursplan übernehmen' })).toBeDisabled();
  await dialog.getByRole('checkbox', { name: /^Ich bestätige/ }).check();
  await press('Kursplan übernehmen');
  await step('Deine Verbindungen');

  await press('Zurück');
  await press('Zurück zur Auswahl');
  await press('Eigene PDF importieren');
  // The same file a second time is recognised as the plan already assigned.
  await expect(dialog.getByText(/^Dieses Dokument ist diesem Kurs bereits zugeordnet/)).toBeVisible();
  await press('Zurück zur Auswahl');
  // Goes on without choosing anything from the list.
  await press('Keiner davon');
  await step('Deine Verbindungen');
  // Opening a service leaves the setup for its view, and resuming leads back to this same step.
  await press('Dienst öffnen: Lernzeitkonto');
  await expect(running.page.locator('[data-nav="lernzeitkonto"]')).toHaveAttribute('aria-current', 'page');
  await running.page.getByRole('button', { name: 'Einrichtung fortsetzen' }).click();
  await step('Deine Verbindungen');
});

test('the setup goes on where it was left, and only greets those who are new', async () => {
  // Disposed of at the end of the test, even when a check fails.
  await using kept = await keepHome();
  const first = await startApp(kept);
  await signIn(first, 'azeidler', greeted);
  const before = inSetup(first);
  await before.chooseCourse(/^FISI 25-A/);
  await before.dialog.getByRole('radio', { name: /^Kursablaufplan/ }).check();
  await before.press('Auswahl prüfen');
  await before.step('Überprüfe deinen Kursablaufplan');
  await first.close();
  // The second start cannot rely on the old sign-in and has to ask for a new one.
  kept.servers.world.signIns.endAll();

  const second = await startApp(kept);
  const { page } = second;
  await signIn(second, 'azeidler', greeted);
  const { dialog, press, step } = inSetup(second);
  // It was left in the review but resumes one step earlier, at the choice of a plan, so the PDF
  // has to be checked again.
  await step('Dein Kursablaufplan');
  await page.keyboard.press('Escape');
  await expect(dialog).toHaveCount(0);
  await page.locator('.account-entry').click();
  await page.getByRole('tab', { name: 'Profil & Verbindungen' }).click();
  await page.getByRole('button', { name: 'Einrichtung starten' }).click();
  // Started from the settings after being closed, the setup begins at the welcome and not at the
  // step it was left on.
  await step('Willkommen bei Tovilo');
  await press('Später einrichten');
  await expect(page.getByRole('dialog', { name: 'Einstellungen' })).toBeVisible();

  // Whoever has as much as opened the report book has used the app before.
  await page.evaluate(() => window.api.signOut());
  await signIn(second, 'joezdemir', greeted);
  await step('Willkommen bei Tovilo');
  // This single call is enough: at the next sign-in the same person gets the invitation instead of
  // the setup.
  await page.evaluate(() => window.api.getBerichtsheft());
  await page.evaluate(() => window.api.signOut());
  await signIn(second, 'joezdemir', greeted);
  await expect(page.getByText('Möchtest du deine Einrichtung vervollständigen?')).toBeVisible();
  await expect(dialog).toHaveCount(0);
  await second.close();
});

test('a sign-in that ends is renewed in the setup, which goes on', async ({ running }) => {
  const { servers } = running;
  await signIn(running, 'azeidler', greeted);
  const { dialog, press, step } = inSetup(running);
  await press('Einrichtung starten');
  await dialog.getByRole('radio', { name: /^FISI 25-A/ }).check();
  // Ends between the choice of the course and the request for its plans, so that request is the
  // one that fails.
  servers.world.signIns.endAll();
  await press('Weiter');
  await expect(dialog.getByText('Anmeldung erforderlich')).toBeVisible();
  await signInAgain(running);
  const plan = dialog.getByRole('radio', { name: /^Kursablaufplan/ });
  // The plans appear after the sign-in without another press on the button.
  await plan.check();
  await press('Auswahl prüfen');
  await step('Überprüfe deinen Kursablaufplan');

  servers.world.signIns.endAll();
  // Any request would do; it only lets the app notice that the sign-in has ended while the review
  // is open.
  await running.page.evaluate(() => window.api.getDashboard());
  await expect(dialog.getByRole('alert')).toContainText('Prüfe den Plan erneut');
  await signInAgain(running);
  // What was reviewed before the new sign-in no longer counts, so the plan is chosen and checked
  // once more before it is taken over.
  await press('Zurück zur Auswahl');
  await plan.check();
  await press('Auswahl prüfen');
  await press('Kursplan übernehmen');
  await step('Deine Verbindungen');
});
