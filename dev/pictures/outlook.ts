/*
 * Leads through the Outlook mailbox: connecting it, reading, answering and what can go wrong when
 * sending. openMail builds on openMailbox, and write on openMail, so a place for sending begins
 * with a finished reply whose draft is on the server. Faults and changes to the server are made at
 * the point where the next action will meet them.
 */
import { connectOutlook } from '../connectOutlook';
import type { RunningApp } from '../runningApp';
import { chooseArea } from './frame';
import type { GoTo, Places } from './places';

const mail = ({ page }: RunningApp) => page.locator('.mail-page');
const dialog = ({ page }: RunningApp) => page.locator('dialog[open]');

/**
 * Stops before the connection is made; openMailbox goes through connectOutlook instead.
 */
const openTab: GoTo = async (running) => {
  await chooseArea(running, 'mail');
  await mail(running).getByRole('tab', { name: 'Outlook' }).click();
  await mail(running).getByRole('radio', { name: 'Outlook Graph' }).click();
};

const openMailbox: GoTo = async (running) => {
  await connectOutlook(running);
  await mail(running)
    .getByText(/^(Termin für das Gespräch)/)
    .first()
    .waitFor();
};

const openMail =
  (subject: RegExp): GoTo =>
  async (running) => {
    await openMailbox(running);
    // The id keeps the search within the Outlook panel, since rows of the other mailbox carry the
    // same attribute.
    await mail(running).locator('#mail-outlook [data-mail-id]').filter({ hasText: subject }).first().click();
    await mail(running).locator('#mail-outlook article a, #mail-outlook article p').last().waitFor();
  };

const write: GoTo = async (running) => {
  await openMail(/Termin/)(running);
  await mail(running)
    .getByRole('button', { name: /^(Antworten|Reply)$/ })
    .click();
  const text = dialog(running).getByRole('textbox', { name: /^(Nachricht|Message)$/ });
  // Moves the cursor to the start, so the typed words stand before any text already in the field.
  // fill would replace that text.
  await text.press('Control+Home');
  await text.pressSequentially('Hallo Frau Brandt, Mittwoch passt mir gut.');
  await dialog(running)
    .locator('input[type=file]')
    .setInputFiles([{ name: 'Halbzeit.txt', mimeType: 'text/plain', buffer: Buffer.from('Notizen') }]);
  await dialog(running).getByText('Halbzeit.txt').waitFor();
  // The draft must have reached the server before this ends: a later place changes the stored
  // draft, and finds none without this wait.
  await dialog(running)
    .getByText(/^(Serverentwurf gespeichert|Server draft saved)$/)
    .first()
    .waitFor();
};

export const places: Places = {
  'outlook-unconnected': openTab,
  'outlook-mailbox': openMailbox,
  'outlook-mail': openMail(/Termin/),
  'outlook-table': openMail(/Räume/),
  'outlook-compose': write,
  'outlook-lost-send': async (running) => {
    await write(running);
    // Added after the draft is saved. The pattern ends with the address, so it concerns the
    // sending and not the requests before it.
    running.servers.faults.add(/\/send$/, { kind: 'break-off' });
    await dialog(running)
      .getByRole('button', { name: /^(Senden|Send)$/ })
      .click();
    await dialog(running)
      .getByText(/Versandergebnis unklar|Send result uncertain/)
      .waitFor();
  },
  'outlook-other-files': async (running) => {
    await write(running);
    const { mailboxes } = running.servers.world.outlook;
    // Empties the files of the stored drafts, while the dialog still lists Halbzeit.txt. The two
    // no longer agree when Send is pressed. Inside the loop, mail is a stored mail and not the
    // function above.
    for (const mail of mailboxes.mails) if (mail.draft) mailboxes.change(mail, { files: [] });
    await dialog(running)
      .getByRole('button', { name: /^(Senden|Send)$/ })
      .click();
    await dialog(running)
      .getByText(/^(Noch nicht gesendet|Not sent yet)/)
      .waitFor();
  },
  'outlook-no-consent': async (running) => {
    // Has to be set before connecting, because that is when consent is asked for.
    running.servers.world.outlook.accounts.consent = 'refused';
    await connectOutlook(running);
    await mail(running)
      .getByText(/^(Zugriff nicht freigegeben|Access not granted)/)
      .first()
      .waitFor();
  },
  'outlook-settings': async (running) => {
    await openMailbox(running);
    await chooseArea(running, 'settings');
    await running.page
      .locator('.view:not([hidden])')
      .getByRole('tab', { name: /Outlook/ })
      .click();
  },
};
