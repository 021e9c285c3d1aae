/*
 * Brings the running app to the states of the class's page, and to the members of a course. The
 * function tab opens the page at one tab, and the places go on from there. Where the servers' data
 * or answers change, the app reads the page first and is then made to refresh, so that it meets
 * the change as something new.
 */
import { chooseArea } from './frame';
import type { GoTo, Places } from './places';

/** The class's page with one of its tabs. */
const tab =
  (name: RegExp): GoTo =>
  async (running) => {
    const { page } = running;
    // The entry is clicked once it is enabled, so a class that is still being looked up is waited
    // for.
    await page.locator('[data-nav="class"]:enabled').click();
    await page.getByRole('tab', { name }).click();
    await page.locator('.view:not([hidden]) .class-sections').waitFor();
  };

export const places: Places = {
  class: async (running) => {
    await tab(/^(Mitglieder|Members)$/)(running);
    await running.page.getByRole('button', { name: /^Sophie Müller/ }).click();
  },
  'class-notices': async (running) => {
    const { repository, classPages } = running.servers.world;
    // Waits until the app knows the class, so that the notice below changes after that and not
    // before.
    await running.page.locator('[data-nav="class"]:enabled').waitFor();
    classPages
      .of(repository.titled('FISI 25-A').refId)
      ?.notices[0]?.splice(
        0,
        1,
        'Am Donnerstag findet der Unterricht in Raum 3.07 statt. Bitte bringt euer Laborprotokoll mit.',
      );
    await tab(/^(Informationen|Information)$/)(running);
    await running.page.getByRole('button', { name: /^(Aktualisieren|Refresh)$/ }).click();
    // The second chip is awaited, not the first, as the sign that the refreshed notices are there.
    await running.page.locator('.class-sections .chip').nth(1).waitFor();
  },
  'class-everyone': async (running) => {
    await tab(/^(Informationen|Information)$/)(running);
    await running.page.getByRole('button', { name: /Kursteilnehmer anzeigen$|class members$/ }).click();
    await running.page.getByRole('dialog').getByText('Sophie Müller').waitFor();
  },
  'class-feedback': tab(/^Feedback$/),
  'class-failed': async (running) => {
    const { page, servers } = running;
    await tab(/^(Informationen|Information)$/)(running);
    // Added after the tab has loaded, so the failure hits the refresh and the alert appears on a
    // page that was already filled.
    servers.faults.status(`ref_id=${servers.world.repository.titled('FISI 25-A').refId}`, 500);
    await page.getByRole('button', { name: /^(Aktualisieren|Refresh)$/ }).click();
    await page.getByRole('alert').waitFor();
  },
  'courses-members': async (running) => {
    const { page } = running;
    await chooseArea(running, 'courses');
    // Several entries can bear this name; the first is taken, since a click on more than one match
    // would throw.
    await page.getByRole('option', { name: 'Netzwerke planen und einrichten' }).first().click();
    await page.getByRole('tab', { name: /^(Mitglieder|Members)$/ }).click();
    await page.getByText('Sophie Müller').waitFor();
  },
};
