/*
 * Brings the running app to the states of writing a mail and of the mail settings. The function
 * write opens the mailbox with an empty mail and hands over to a further step, which is put
 * together from add, addUnknown, fill, send and told. Places that start from a reply, a draft or a
 * course find their own way to the dialog. What the servers should do differently is set before
 * the step that meets it, mostly right before sending.
 */
import type { Locator } from 'playwright';
import type { RunningApp } from '../runningApp';
import { chooseArea } from './frame';
import type { GoTo, Places } from './places';

/**
 * Dialogs can lie on top of each other; the last one in the page is taken as the one in use.
 */
const dialog = ({ page }: RunningApp): Locator => page.getByRole('dialog').last();
const field = (running: RunningApp, name: RegExp): Locator => dialog(running).getByRole('combobox', { name });
/**
 * Matches the end of a name in both languages, a name that closes with "An)" or "To)". Cc does not
 * match.
 */
const to = /(An|To)\)$/;

/**
 * Takes the first match, so a name that fits several buttons is no error, but the order in the
 * page then decides.
 */
const press = (where: Locator, name: RegExp): Promise<void> => where.getByRole('button', { name }).first().click();
const main = ({ page }: RunningApp): Locator => page.locator('.view:not([hidden]) main');

const text = [
  'Hallo Herr Neumann,',
  '',
  'Tobias und ich schreiben gerade das Laborprotokoll zu den VLANs. Am Trunk-Port zwischen den beiden Switches kommen nur die Pakete aus VLAN 10 an, die aus VLAN 20 nicht.',
  '',
  'Viele Grüße',
  'Amira Zeidler',
].join('\n');

/** The mailbox with a new mail, and then something more. */
const write =
  (more: GoTo): GoTo =>
  async (running) => {
    await chooseArea(running, 'mail');
    await press(main(running), /^(Verfassen|Compose)$/);
    await field(running, to).waitFor();
    await more(running);
  };

/** Adds people as one does: a few letters, and the first of those who are suggested. */
async function add(running: RunningApp, ...names: readonly string[]): Promise<void> {
  // One after the other, because all names go through the same field. Enter takes the first
  // suggestion, so it must not be pressed before one is there: 'tob' becomes a person just through
  // that list.
  for (const name of names) {
    await field(running, to).fill(name);
    await dialog(running).getByRole('option').first().waitFor();
    await field(running, to).press('Enter');
  }
}

/** Adds a username that is nobody's, once the address book is there to say so. */
async function addUnknown(running: RunningApp): Promise<void> {
  await field(running, to).fill('gibtesnicht');
  // Without this wait Enter could come before the address book has been read, and the name would
  // not yet be known as a stranger's.
  await dialog(running)
    .getByText(/^(Nicht im Adressbuch|Not in the address book)/)
    .waitFor();
  await field(running, to).press('Enter');
}

/**
 * Leaves the recipients alone, so it can be used before or after add, or without it.
 */
const fill = async (running: RunningApp): Promise<void> => {
  await dialog(running)
    .getByRole('textbox', { name: /^(Betreff|Subject)$/ })
    .fill('Laborprotokoll VLAN: Frage zum Trunk-Port');
  await dialog(running)
    .getByRole('textbox', { name: /^(Nachricht|Message)$/ })
    .fill(text);
};

const send = (running: RunningApp): Promise<void> => press(dialog(running), /^(Senden|Send)$/);
/**
 * The outcome of sending stands in the footer of the dialog, which therefore stays open in these
 * places.
 */
const told = (running: RunningApp): Promise<void> => dialog(running).locator('footer [role="alert"]').waitFor();

const openSettings: GoTo = async (running) => {
  await chooseArea(running, 'mail');
  // The signature is stored on the server before the settings open, so that they show it when they
  // are read.
  running.servers.world.mailboxes.writing.settingsOf(running.servers.world.people.named('azeidler')).signature =
    'Viele Grüße\nAmira Zeidler\nFISI 25-A';
  await press(running.page.locator('.topbar'), /^(Mail-Einstellungen|Mail settings)$/);
  await dialog(running).getByRole('radio').first().waitFor();
};

export const places: Places = {
  compose: write(async (running) => {
    await add(running, 'neumann', 'tob');
    await fill(running);
  }),
  'compose-suggestions': write(async (running) => {
    await add(running, 'neumann');
    await press(dialog(running), /^Cc$/);
    // The letters are typed but no suggestion is taken, which leaves the list open for the
    // picture.
    await field(running, to).fill('fisi');
    await dialog(running).getByRole('option').first().waitFor();
  }),
  'compose-reply': async (running) => {
    await chooseArea(running, 'mail');
    await main(running).locator('[data-mail-id]', { hasText: 'Unterlagen' }).click();
    await press(main(running), /^(Antworten|Reply)$/);
    await field(running, to).waitFor();
  },
  'compose-draft-copy': async (running) => {
    const { mailboxes, people } = running.servers.world;
    const from = people.named('azeidler');
    const attachments = [{ name: 'Netzplan.pdf', data: Buffer.from('%PDF') }];
    const draft = {
      from,
      to: [people.named('dneumann')],
      subject: 'Laborprotokoll',
      text,
      at: new Date(),
      attachments,
    };
    // The draft is laid straight into the folder on the server, before the mail area is opened and
    // reads it.
    mailboxes.put(mailboxes.folderOf(from, 'drafts'), { ...draft, read: true });
    await chooseArea(running, 'mail');
    await main(running).locator('.mail-folders').getByRole('button', { name: 'Entwürfe' }).click();
    await main(running).locator('[data-mail-id]', { hasText: 'Laborprotokoll' }).click();
    await press(main(running), /^(Kopie bearbeiten|Edit a copy)$/);
    await field(running, to).waitFor();
  },
  'compose-roles': async (running) => {
    // Begins at the members of a course, so write is not used: the dialog first asks for roles,
    // and the mail follows after one is checked.
    await chooseArea(running, 'courses');
    await main(running).getByRole('option', { name: 'Netzwerke planen' }).first().click();
    await main(running)
      .getByRole('tab', { name: /^(Mitglieder|Members)/ })
      .click();
    await press(main(running), /^(Mail an Mitglieder|Mail to members)$/);
    await dialog(running).getByRole('checkbox').first().check();
    await press(dialog(running), /^(Nachricht schreiben|Write message)$/);
    await addUnknown(running);
    await fill(running);
  },
  'compose-refused': write(async (running) => {
    await addUnknown(running);
    await fill(running);
    await send(running);
    await told(running);
  }),
  'compose-unconfirmed': write(async (running) => {
    await add(running, 'neumann');
    await fill(running);
    // Prepared for the next mail that is sent, so it has to be pushed before the click on send.
    running.servers.world.mailboxes.writing.nextAnswers.push('elsewhere');
    await send(running);
    await told(running);
  }),
  'compose-book-awaited': async (running) => {
    // Also the class is read from there.
    running.servers.faults.add('showMyGroups', { kind: 'wait', until: () => new Promise(() => undefined) }, 9);
    // The fault above never ends its wait, so add would be of no use: it waits for a suggestion.
    // The name is typed and left in the field, and the mail is sent while the address book is
    // still awaited.
    await write(async () => {
      await field(running, to).fill('neumann');
      await fill(running);
      await send(running);
      await told(running);
    })(running);
  },
  'compose-expired': write(async (running) => {
    await add(running, 'neumann');
    await fill(running);
    // The sign-ins end after the mail is complete, so that the loss shows at sending and not while
    // the mail is being written.
    running.servers.world.signIns.endAll();
    await send(running);
    await told(running);
  }),
  'compose-discard': write(async (running) => {
    await fill(running);
    // With subject and text filled in, Escape leads to a question, whose heading is awaited,
    // instead of closing at once.
    await running.page.keyboard.press('Escape');
    await dialog(running)
      .getByRole('heading', { name: /verwerfen|Discard/ })
      .waitFor();
  }),
  'mail-settings': openSettings,
  'mail-settings-locked': async (running) => {
    // Has to be set before the settings are opened, because openSettings returns with them already
    // shown.
    running.servers.world.mailboxes.writing.incomingLocked = true;
    await openSettings(running);
  },
};
