/*
 * Fills mailboxes that are still empty: each person gets the standard folders, then two accounts
 * get mail in them. Ages are counted back from the one `now` passed in, and since folders are
 * listed by time, the order of the calls below doesn't decide the order on screen. It does decide
 * the ids, which count up with each folder and each mail.
 */
import { pdf, text } from './files';
import type { Mailboxes } from './mailboxes';
import type { People } from './people';

/** A few ordinary weeks of mail for both accounts. */
export function fillMailboxes(mailboxes: Mailboxes, people: People, now: Date): void {
  // Has to run first: `deliver` and `folderOf` throw for an owner without folders. With 24 people
  // and five folders each, folders made later start after 120 others.
  for (const person of people.all) mailboxes.open(person);
  const ago = (hours: number): Date => new Date(now.getTime() - hours * 3_600_000);
  const from = (login: string) => people.named(login);
  const [amira, jonas] = [from('azeidler'), from('joezdemir')];

  // Without `to`, `deliver` names the owner of the inbox as the only recipient. `read` starts as
  // false, so only the first of these three mails is unread.
  for (const person of [amira, jonas]) {
    const greeting = `Hallo ${person.firstName},`;
    mailboxes.deliver(person, {
      from: from('kursbetreuung'),
      subject: 'Raumwechsel am Donnerstag',
      text: `${greeting}\n\nam Donnerstag findet der Unterricht in Raum 2.14 statt.\n\nViele Grüße\nDeine Kursbetreuung`,
      at: ago(1),
    });
    mailboxes.deliver(person, {
      from: from('kursbetreuung'),
      subject: 'Berichtsheft: Abgabe bis Freitag',
      text: `${greeting}\n\nbitte gib dein Berichtsheft der letzten Woche bis Freitag ab.`,
      at: ago(70),
      read: true,
    });
    mailboxes.deliver(person, {
      from: from('technikhilfe'),
      subject: 'Wartung am Wochenende',
      text: 'Am Samstag ist zUdirav von 6 bis 10 Uhr nicht erreichbar.',
      at: ago(260),
      read: true,
    });
  }
  mailboxes.deliver(amira, {
    from: from('pruefungsbuero'),
    subject: 'Dein Ergebnis: Betriebssysteme',
    text: 'Hallo Amira,\n\ndein Ergebnis der Modulprüfung steht jetzt in zUdirav.\n\nPrüfungsbüro',
    at: ago(3),
  });
  // The `to` given here replaces the default recipient, so the mail names the whole class. It
  // still lies in Amira's inbox only, as `deliver` makes no copies for the others.
  mailboxes.deliver(amira, {
    from: from('dneumann'),
    to: [...people.classes.fisi],
    cc: [from('kursbetreuung')],
    subject: 'Unterlagen zu VLAN und Routing',
    text: [
      'Hallo zusammen,',
      '',
      'die Unterlagen für morgen liegen jetzt im Kurs: das Arbeitsblatt 3 zum Berechnen von Subnetzen und die Folien zu Tag 8.',
      '',
      'Bitte bringt den fertigen Netzplan aus der letzten Übung mit. Wer mag, probiert es vorher hier aus: https://netzlabor.example/vlan',
      '',
      '> Können wir die Folien schon am Vortag bekommen? Dann fällt das Mitschreiben leichter.',
      '',
      'Ja, ab jetzt immer bis 15 Uhr am Tag davor.',
      '',
      'Viele Grüße',
      'Dirk Neumann',
    ].join('\n'),
    at: ago(26),
    read: true,
    attachments: [pdf('Übungsblatt VLAN.pdf', [['VLAN', 'access: ein VLAN. trunk: viele.']])],
  });
  mailboxes.deliver(amira, {
    from: from('smueller'),
    subject: 'Lerngruppe am Mittwoch?',
    text: 'Hi Amira,\n\nhast du am Mittwoch nach dem Unterricht Zeit? Wir gehen die Subnetze noch einmal durch.\n\nSophie',
    at: ago(30),
  });
  mailboxes.deliver(amira, {
    from: from('ahartwig'),
    subject: 'Mitschrift von gestern',
    text: 'Hier ist meine Mitschrift, und der Netzplan dazu.',
    at: ago(98),
    read: true,
    attachments: [text('Mitschrift.txt', 'Trunk: 802.1Q'), pdf('Netzplan.pdf', [['Netzplan', 'Etage 2']])],
  });
  // `from` is required even here; `fromSystem` is what marks the mail as one that nobody can
  // answer.
  mailboxes.deliver(amira, {
    from: from('technikhilfe'),
    fromSystem: true,
    subject: 'Sie wurden in den Kurs „Netzwerke planen und einrichten“ aufgenommen',
    text: 'Diese Nachricht wurde automatisch erstellt.',
    at: ago(420),
    read: true,
  });

  // `deliver` knows only the inbox, so other folders are filled with `put`. That has no default
  // recipient: `to` stays empty unless it is given.
  mailboxes.put(mailboxes.folderOf(amira, 'sent'), {
    from: amira,
    to: [from('dneumann')],
    subject: 'Frage zu Aufgabe 4',
    text: 'Hallo Herr Neumann,\n\ngilt die Maske auch für das Gästenetz?\n\nAmira Zeidler',
    at: ago(52),
    read: true,
  });
  mailboxes.put(mailboxes.folderOf(amira, 'drafts'), {
    from: amira,
    to: [from('smueller')],
    subject: 'Re: Lerngruppe am Mittwoch?',
    text: 'Hi Sophie,\n\nja, ab 16 Uhr.',
    at: ago(20),
    read: true,
  });
  // `addFolder` returns the new folder, so it can be filled at once.
  mailboxes.put(mailboxes.addFolder(amira, 'user', 'Bewerbung'), {
    from: from('kursbetreuung'),
    subject: 'Bescheinigung für das Deutschlandticket',
    text: 'Hallo Amira,\n\ndeine Bescheinigung liegt im Büro bereit.',
    at: ago(700),
    read: true,
  });
  mailboxes.deliver(jonas, {
    from: from('shoffmann'),
    subject: 'Rückmeldung zu deinem Klassendiagramm',
    text: 'Hallo Jonas,\n\nsauber gelöst! Schau dir noch einmal die Kardinalitäten an.\n\nSvenja Hoffmann',
    at: ago(5),
  });
}
