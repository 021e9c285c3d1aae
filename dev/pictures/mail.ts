/*
 * Shows the mailbox in its different states. The places go through open, which opens one known
 * mail and then runs a further step. Those steps either use the page as a reader would or change
 * the simulated servers first, so that the next request of the app meets the change.
 */
import type { RunningApp } from '../runningApp';
import { chooseArea } from './frame';
import type { GoTo, Places } from './places';

const main = ({ page }: RunningApp) => page.locator('.view:not([hidden]) main');
/**
 * The text may be any part of the row, so the beginning of a subject is enough.
 */
const row = (running: RunningApp, subject: string) => main(running).locator('[data-mail-id]', { hasText: subject });

const folder = (running: RunningApp, name: string): Promise<void> =>
  main(running).locator('.mail-folders').getByRole('button', { name }).click();

/** The words of a place where there are no mails. */
const told = (running: RunningApp): Promise<void> => main(running).locator('.state-message').first().waitFor();

/** The mailbox with a mail open, and then something more. */
const open =
  (more: GoTo = () => Promise.resolve()): GoTo =>
  async (running) => {
    await chooseArea(running, 'mail');
    await row(running, 'Unterlagen').click();
    await main(running).getByRole('article').waitFor();
    await more(running);
  };

export const places: Places = {
  mail: open(async (running) => {
    await main(running)
      .getByRole('button', { name: /^(Als Favorit merken|Mark as favourite)$/ })
      .click();
    // Being attached is enough here: the word need not be visible in the row.
    await row(running, 'Unterlagen')
      .getByText(/^(Favorit|Favourite)$/)
      .waitFor({ state: 'attached' });
  }),
  'mail-search': open(async (running) => {
    await running.page.getByRole('searchbox').fill('muller');
  }),
  'mail-no-favourites': open(({ page }) => page.getByRole('button', { name: /^(Favoriten|Favourites)/ }).click()),
  'mail-trash': open(async (running) => {
    await main(running)
      .getByRole('button', { name: /^(In den Papierkorb|Move to trash)$/ })
      .click();
    // The row has to leave the present list first. The same subject is looked up again in the
    // trash, and the click could otherwise hit the old row.
    await row(running, 'Unterlagen').waitFor({ state: 'detached' });
    await folder(running, 'Papierkorb');
    await row(running, 'Unterlagen').click();
    await main(running).getByRole('article').waitFor();
  }),
  'mail-empty': open(async (running) => {
    await folder(running, 'Papierkorb');
    await told(running);
  }),
  'mail-gone': open(async (running) => {
    // Takes the mail away on the server while the app still shows it, so the move that follows
    // concerns a mail that is gone.
    const { mailboxes } = running.servers.world;
    mailboxes.mails = mailboxes.mails.filter(({ subject }) => !subject.startsWith('Unterlagen'));
    await main(running)
      .getByRole('button', { name: /^(In den Papierkorb|Move to trash)$/ })
      .click();
    await row(running, 'Unterlagen').waitFor({ state: 'detached' });
  }),
  'mail-loading': open(async (running) => {
    // Held only after the mailbox has loaded, or open would never finish. Waiting for the arrival
    // makes sure that the folder is being loaded when the picture is taken.
    const held = running.servers.faults.hold('mtable_trows');
    await folder(running, 'Gesendet');
    await held.arrived;
  }),
  'mail-failed': open(async (running) => {
    running.servers.faults.status('mtable_trows', 503);
    await folder(running, 'Gesendet');
    await told(running);
  }),
  'mail-expired': open(async (running) => {
    // Ends the sign-ins behind the app's back. It can notice this only with its next request,
    // which opening another folder causes.
    running.servers.world.signIns.endAll();
    await folder(running, 'Gesendet');
    await told(running);
  }),
};
