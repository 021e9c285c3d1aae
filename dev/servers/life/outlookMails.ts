/*
 * Opens accounts for two trainees and gives both mailboxes the same set of mail, with only names
 * and addresses differing. Accounts and mailboxes are kept apart: an account owns folders only
 * after it was also opened in `mailboxes`. Folders, files and mails draw their numbers from one
 * shared counter there, so an added or moved call shifts the numbers of whatever is made after it.
 */
import { pdf, png, text } from './files';
import type { MicrosoftAccounts } from './microsoftAccounts';
import type { OutlookAddress, OutlookMailboxes } from './outlookMailboxes';
import type { People } from './people';

const school = 'schule.test';

/**
 * These senders get no account below. Mail sent to them from the app therefore ends up in the
 * sender's sent items, but in nobody's inbox.
 */
const office: OutlookAddress = { name: 'ZUZ Personal', address: `personal@${school}` };
const service: OutlookAddress = { name: 'IT-Service', address: `it-service@${school}` };
const canteen: OutlookAddress = { name: 'Kantine', address: `kantine@${school}` };
const trainer: OutlookAddress = { name: 'Katrin Brandt', address: `katrin.brandt@${school}` };
const library: OutlookAddress = { name: 'Bibliothek', address: `bibliothek@${school}` };

/** As programs write it: a whole document, its lines in a table. */
const inTable = (heading: string, rows: readonly (readonly string[])[]): string =>
  `<table border="0" cellpadding="4" style="font-family:Calibri"><tbody><tr><th colspan="3" style="text-align:left">${heading}</th></tr>${rows
    .map((cells) => `<tr>${cells.map((cell) => `<td style="padding:4px">${cell}</td>`).join('')}</tr>`)
    .join('')}</tbody></table>`;

/**
 * Three cells in each row, to match the heading of `inTable`, which spans three columns.
 */
const week = [
  ['Montag', '08:00', 'Raum 12'],
  ['Dienstag', '08:00', 'Raum 12'],
  ['Mittwoch', '09:45', 'Labor 3'],
  ['Donnerstag', '08:00', 'Raum 2.14'],
  ['Freitag', '08:00', 'zu Hause'],
] as const;

/** What comes again and again fills more than one page. */
const series: readonly (readonly [OutlookAddress, string, string])[] = [
  [canteen, 'Speiseplan der Woche', '<p>Guten Appetit! Der Plan hängt auch am Eingang.</p>'],
  [
    service,
    'Wartung der Anmeldung am Wochenende',
    '<p>Am Samstag ist die Anmeldung von 6 bis 8 Uhr nicht möglich.</p>',
  ],
  [library, 'Neue Bücher in der Bibliothek', '<p>Frisch eingetroffen: drei Bände über Netzwerke.</p>'],
  [trainer, 'Erinnerung an dein Berichtsheft', '<p>Denk bitte an die Abgabe bis Freitag.</p>'],
];

/** The trainees' school accounts with some months of mail, and a private one that has no mailbox there. */
export function fillOutlook(
  { accounts, mailboxes }: { readonly accounts: MicrosoftAccounts; readonly mailboxes: OutlookMailboxes },
  people: People,
  now: Date,
): void {
  const ago = (hours: number): Date => new Date(now.getTime() - hours * 3_600_000);
  const amira = accounts.open(people.named('azeidler'), `amira.zeidler@${school}`);
  const jonas = accounts.open(people.named('joezdemir'), `jonas.oezdemir@${school}`);
  // The same person a second time, under another address. It is never passed to `mailboxes.open`,
  // so looking up a folder for it finds nothing.
  accounts.open(people.named('azeidler'), 'amira@privat.test', false);
  for (const account of [amira, jonas]) {
    // Has to come before the first `put`, which doesn't throw when a folder is missing: the mail
    // would be kept with an empty folder id and show up in no listing.
    mailboxes.open(account);
    const self = { name: account.name, address: account.address };
    const to = [self];
    // The greeting takes what stands before the first space of the full name: "Amira Zeidler"
    // becomes "Amira". The files are made before `put` runs, so their numbers are lower than the
    // mail's.
    mailboxes.put(account, 'inbox', {
      from: trainer,
      to,
      cc: [{ name: 'Dirk Neumann', address: `dirk.neumann@${school}` }],
      subject: 'Termin für das Gespräch zur Halbzeit',
      html: `<div class="WordSection1"><p class="MsoNormal">Hallo ${account.name.split(' ', 1)[0] ?? ''},<o:p></o:p></p><p class="MsoNormal">passt dir <b>Mittwoch um 10 Uhr</b>? Sieh dir vorher bitte die Unterlagen an und <a href="https://termine.example/halbzeit">trag dich ein</a>.</p><p class="MsoNormal">Viele Grüße<br>Katrin Brandt</p><img src="cid:logo@schule" width="120"></div>`,
      at: ago(2),
      files: [
        mailboxes.file({
          ...pdf('Gesprächsbogen.pdf', [['Gespräch zur Halbzeit', 'Was lief gut? Was fehlt dir?']]),
          type: 'application/pdf',
          inline: false,
        }),
        mailboxes.file({ ...png('logo.png', [[0, 0, 0xd06010]]), type: 'image/png', inline: true }),
      ],
    });
    mailboxes.put(account, 'inbox', {
      from: office,
      to,
      subject: 'Deine Räume in der nächsten Woche',
      html: `${inTable('Unterricht', week)}<p>Änderungen stehen im Kursplan.</p>`,
      at: ago(5),
    });
    // The subject is null, not an empty string, so whatever shows the listing has to cope with a
    // mail that has none.
    mailboxes.put(account, 'inbox', {
      from: { name: 'Sophie Müller', address: `sophie.mueller@${school}` },
      to,
      subject: null,
      html: '<div dir="auto">Kommst du mit in die Mensa?</div>',
      at: ago(7),
      read: true,
    });
    // Goes round the four entries of `series`, so each comes 15 times. Ages run from 30 hours to
    // 30 + 59 * 41 = 2449 hours, about 102 days, which keeps all of them below the three mails
    // above. They are read, leaving two unread mails in the inbox. The fallback after `??` is
    // never reached, as the remainder stays between 0 and 3; it only satisfies the type.
    for (let at = 0; at < 60; at++) {
      const [from, subject, html] = series[at % series.length] ?? [service, '', ''];
      mailboxes.put(account, 'inbox', { from, to, subject, html, at: ago(30 + at * 41), read: true });
    }
    mailboxes.put(account, 'sentitems', {
      from: self,
      to: [trainer],
      cc: [office],
      subject: 'Krankmeldung',
      html: '<p>Guten Morgen,</p><p>heute kann ich leider nicht kommen.</p>',
      at: ago(400),
      read: true,
    });
    // Lying in the drafts folder doesn't make a mail a draft: `put` sets `draft` to false unless
    // told otherwise. Sending clears the flag later.
    mailboxes.put(account, 'drafts', {
      from: self,
      to: [library],
      subject: 'Frage zur Leihfrist',
      html: '<p>Hallo,</p><p>kann ich das Buch noch eine Woche behalten?</p>',
      at: ago(50),
      read: true,
      draft: true,
      files: [mailboxes.file({ ...text('Ausleihe.txt', 'Netzwerke, Band 2'), type: 'text/plain', inline: false })],
    });
    mailboxes.put(account, 'deleteditems', {
      from: { name: 'Gewinnspiel', address: 'gewinn@werbung.test' },
      to,
      subject: 'Du hast gewonnen!',
      html: '<p>Klicke <a href="http://werbung.test/gewinn">hier</a>.</p>',
      at: ago(90),
      read: true,
    });
  }
}
