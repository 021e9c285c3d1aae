import type { Chats } from './chats';
import type { People } from './people';

/** One question and its answer each, a few hours or days old. */
const amirasTopics: readonly (readonly [title: string, hoursAgo: number, question: string])[] = [
  ['Angriffsarten auf E-Mails', 5, 'Worin unterscheiden sich Phishing und Spear-Phishing?'],
  ['VLAN 20 kommt am Trunk nicht an', 26, 'Warum kommt VLAN 20 auf dem zweiten Switch nicht an?'],
  ['Laborprotokoll gliedern', 29, 'Wie gliedere ich ein Laborprotokoll?'],
  ['Unterschied Hub, Switch und Router', 74, 'Was unterscheidet Hub, Switch und Router?'],
  ['Übung Lernfeld 3', 98, 'Stell mir drei Fragen zu Lernfeld 3.'],
  ['Fragen zu Betriebssystemen', 122, 'Was ist der Unterschied zwischen Prozess und Thread?'],
  ['Englische E-Mail an einen Lieferanten', 290, 'Wie frage ich höflich auf Englisch nach einem Liefertermin?'],
  ['Binärzahlen schnell umrechnen', 480, 'Wie rechne ich Binärzahlen schnell im Kopf um?'],
  ['Projektauftrag Firmennetz', 620, 'Was gehört in einen Projektauftrag?'],
  ['DHCP Schritt für Schritt', 700, 'Erkläre mir DORA beim DHCP.'],
  ['DNS-Einträge verstehen', 760, 'Wofür sind A-, CNAME- und MX-Einträge da?'],
  ['RAID 5 oder RAID 6', 830, 'Wann lohnt sich RAID 6?'],
  ['Rechte unter Linux', 900, 'Was bedeutet chmod 750?'],
  ['PowerShell: Benutzer anlegen', 970, 'Wie lege ich zehn Benutzer auf einmal an?'],
  ['Backup nach 3-2-1', 1040, 'Was sagt die 3-2-1-Regel?'],
  ['IPv6 kurz schreiben', 1110, 'Wie kürze ich eine IPv6-Adresse?'],
  ['Netzteil berechnen', 1190, 'Wie viel Watt braucht dieser PC?'],
  ['Datenschutz im Betrieb', 1260, 'Welche Daten sind personenbezogen?'],
  ['Kabelkategorien', 1330, 'Reicht Cat 6 für 10 Gbit/s?'],
  ['Firewall-Regeln lesen', 1400, 'In welcher Reihenfolge gelten Firewall-Regeln?'],
  ['Angebote vergleichen', 1480, 'Wie rechne ich den Bezugspreis aus?'],
  ['Kündigungsfristen in der Ausbildung', 1550, 'Welche Fristen gelten in der Probezeit?'],
  ['WLAN-Kanäle planen', 1620, 'Welche Kanäle überlappen sich nicht?'],
  ['Virtuelle Maschinen', 1690, 'Was ist ein Typ-1-Hypervisor?'],
  ['Ticket gut beschreiben', 1760, 'Was gehört in ein gutes Ticket?'],
  ['Präsentation für das Fachgespräch', 1840, 'Wie baue ich die Präsentation auf?'],
];

const jonasTopics: readonly string[] = [
  'Klassendiagramm prüfen',
  'Vererbung oder Komposition',
  'Schleifen in Java',
  'NullPointerException finden',
  'SQL: JOIN verstehen',
  'Normalformen',
  'Git: Merge-Konflikt lösen',
  'Unit-Tests schreiben',
  'Struktogramm zeichnen',
  'Regex für Postleitzahlen',
  'JSON einlesen',
  'Sortieren nach zwei Feldern',
  'Rekursion erklären',
  'Schnittstellen in Java',
  'Exceptions sinnvoll fangen',
  'Nutzwertanalyse',
  'Pflichtenheft und Lastenheft',
  'HTML-Formular prüfen',
  'CSS: Grid oder Flexbox',
  'REST kurz erklärt',
  'Primärschlüssel wählen',
  'Scrum: Rollen',
  'Aufwand schätzen',
  'Code kommentieren',
  'Binäre Suche',
  'Datentypen in SQL',
  'Arrays und Listen',
];

export const longAnswer = `Beim **VLSM** bekommt jede Abteilung das kleinste Netz, in das ihre Geräte passen. Du fängst mit der größten Abteilung an.

1. **Zwei Adressen dazurechnen.** Netzadresse und Broadcast belegen je eine. Das Lager hat 28 Geräte, braucht also 30 Adressen.
2. **Die nächste Zweierpotenz suchen.** 2⁵ = 32 reicht. Fünf Bits bleiben für die Geräte, die anderen 27 gehören zum Netz: \`/27\`.
3. **Die Netze lückenlos aneinanderreihen.**

| Abteilung | Geräte | Netz | Broadcast |
| --- | --- | --- | --- |
| Verwaltung | 60 | 192.168.40.0/26 | 192.168.40.63 |
| Lager | 28 | 192.168.40.64/27 | 192.168.40.95 |
| Ausbildung | 25 | 192.168.40.96/27 | 192.168.40.127 |
| Empfang | 12 | 192.168.40.128/28 | 192.168.40.143 |

Auf dem Router trägst du das Netz des Lagers so ein:

\`\`\`
interface GigabitEthernet0/0.20
 encapsulation dot1Q 20
 ip address 192.168.40.65 255.255.255.224
\`\`\`

Welches Netz käme als nächstes, wenn noch eine Abteilung mit 5 Geräten dazukommt?`;

const shortAnswer = (topic: string): string =>
  `Gern. Das Wichtigste zu „${topic}“ in drei Punkten:\n\n- Worum es geht und wofür du es brauchst.\n- Woran du erkennst, dass es richtig ist.\n- Welcher Fehler am häufigsten passiert.\n\nSoll ich dir dazu eine Aufgabe stellen?`;

/** What the assistant answers when a test does not write the answer itself. */
export const usualAnswer = (question: string): string =>
  /subnetz|vlsm/i.test(question) ? longAnswer : shortAnswer(question.replace(/\s+/g, ' ').trim().slice(0, 60));

/** A few months of questions for both accounts. */
export function fillChats(chats: Chats, people: People, now: Date): void {
  const ago = (hours: number): Date => new Date(now.getTime() - hours * 3_600_000);
  const [amira, jonas] = [people.named('azeidler'), people.named('joezdemir')];

  chats.add(amira, 'Subnetze mit VLSM berechnen', ago(0.2), [
    {
      question:
        'Kannst du mir die Aufgabe Schritt für Schritt erklären? Ich verstehe nicht, warum das Lager ein /27 bekommt.',
      answer: longAnswer,
      files: [{ name: 'Subnetze berechnen – Arbeitsblatt 3.pdf', type: 'application/pdf' }],
    },
  ]);
  for (const [title, hours, question] of amirasTopics) {
    chats.add(amira, title, ago(hours), [{ question, answer: shortAnswer(title) }]);
  }
  // Longer than what the platform sends at once.
  const quiz = Array.from({ length: 24 }, (_, at) => ({
    question: `Frage ${at + 1}: Ist meine Antwort richtig?`,
    answer: `Antwort ${at + 1}: Ja, das stimmt. Weiter geht es mit der nächsten.`,
  }));
  chats.add(amira, 'Prüfungsvorbereitung Netzwerke', ago(52), quiz);
  chats.add(amira, '', ago(1900), [{ question: 'Hallo?', answer: 'Hallo! Wobei kann ich dir helfen?' }]);

  for (const [at, title] of jonasTopics.entries()) {
    chats.add(jonas, title, ago(3 + 30 * at), [{ question: `${title}: Wie geht das?`, answer: shortAnswer(title) }]);
  }
  chats.add(jonas, 'Schleifen üben', ago(40), quiz);
  chats.add(jonas, '', ago(1000), [
    {
      question: 'Was steht in dieser Datei?',
      answer: shortAnswer('Klassendiagramm'),
      files: [{ name: 'Klassendiagramm.png', type: 'image/png' }],
    },
  ]);
}
