import { pdf } from './files';
import type { Mailboxes } from './mailboxes';
import type { People } from './people';

/** A few ordinary weeks of mail for both accounts. */
export function fillMailboxes(mailboxes: Mailboxes, people: People, now: Date): void {
  for (const person of people.all) mailboxes.open(person);
  const ago = (hours: number): Date => new Date(now.getTime() - hours * 3_600_000);
  const from = (login: string) => people.named(login);
  const [amira, jonas] = [from('azeidler'), from('joezdemir')];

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
  mailboxes.deliver(amira, {
    from: from('dneumann'),
    subject: 'Unterlagen zu VLAN und Routing',
    text: 'Hallo zusammen,\n\nanbei der Spickzettel zu morgen. Bringt bitte euer Laborprotokoll mit.\n\nDirk Neumann',
    at: ago(26),
    read: true,
    attachments: [pdf('Spickzettel VLAN.pdf', [['VLAN', 'access: ein VLAN. trunk: viele.']])],
  });
  mailboxes.deliver(jonas, {
    from: from('shoffmann'),
    subject: 'Rückmeldung zu deinem Klassendiagramm',
    text: 'Hallo Jonas,\n\nsauber gelöst! Schau dir noch einmal die Kardinalitäten an.\n\nSvenja Hoffmann',
    at: ago(5),
  });
}
