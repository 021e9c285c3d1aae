import { archive, pdf, png, text, word } from './files';
import type { People, Person } from './people';
import { planPdf, type ClassName } from './plans';
import type { NewObject, Repository, StoredFile } from './repository';

const file = (title: string, stored: StoredFile, updatedAt: Date, more: Partial<NewObject> = {}): NewObject => ({
  kind: 'file',
  title,
  file: stored,
  updatedAt,
  ...more,
});

const fold = (title: string, inside: readonly NewObject[], description?: string): NewObject => ({
  kind: 'fold',
  title,
  inside,
  ...(description === undefined ? {} : { description }),
});

const exercises = [
  'Ein Betrieb hat vier Abteilungen. Teile das Netz 192.168.40.0/24 so auf,',
  'dass jede Abteilung ein eigenes Subnetz erhält.',
  '',
  'Verwaltung: 60 Geräte     Lager: 28 Geräte',
  'Werkstatt: 12 Geräte      Ausbildung: 25 Geräte',
  '',
  'Gib je Subnetz Netzadresse, erste und letzte Hostadresse und Broadcast an.',
];

function networkCourse(ago: (days: number, time: string) => Date, members: readonly Person[]): NewObject {
  return {
    kind: 'crs',
    title: 'Netzwerke planen und einrichten',
    description: 'Modul LF 3 und LF 9, 15 Unterrichtstage',
    members,
    favouriteOf: ['azeidler'],
    inside: [
      fold('VLAN und Routing', [
        fold(
          'Tag 08',
          [
            file(
              'Tag 08 – Routing zwischen VLANs',
              pdf('Tag 08 – Routing zwischen VLANs.pdf', [
                [
                  'Routing zwischen VLANs',
                  'Ein VLAN trennt ein Netz auf Schicht 2.',
                  'Zwischen zwei VLANs vermittelt ein Router.',
                ],
                ['Router on a Stick', 'Ein Trunk, mehrere Subinterfaces, je VLAN ein Gateway.'],
              ]),
              ago(0, '07:58'),
            ),
            file(
              'Laborprotokoll Vorlage',
              word('Laborprotokoll Vorlage.docx', ['Laborprotokoll', 'Name:', 'Aufbau:', 'Messung:', 'Ergebnis:']),
              ago(1, '16:40'),
            ),
          ],
          'Unterlagen und Übungen des Tages',
        ),
        file(
          'switch-1.txt',
          text('switch-1.txt', 'hostname switch-1\nvlan 10\n name Verwaltung\nvlan 20\n name Werkstatt\n'),
          ago(2, '09:12'),
        ),
      ]),
      fold('Laborübungen', [
        file(
          'Laborumgebung Konfigurationen',
          archive('Laborumgebung Konfigurationen.zip', {
            'router.cfg': 'hostname router\ninterface g0/0.10\n encapsulation dot1Q 10\n',
            'LIESMICH.txt': 'Erst den Switch, dann den Router einrichten.\n',
          }),
          ago(8, '10:15'),
        ),
      ]),
      fold('Verkabelung und Messtechnik', []),
      file(
        'Subnetze berechnen – Arbeitsblatt 3',
        pdf('Subnetze berechnen – Arbeitsblatt 3.pdf', [['Subnetze berechnen', ...exercises]]),
        ago(1, '08:20'),
      ),
      file(
        'Projektauftrag Firmennetz',
        word('Projektauftrag Firmennetz.docx', [
          'Projektauftrag Firmennetz',
          'Die Möbelwerkstatt Grünberg zieht um und braucht ein neues Netz.',
          'Plant es zu dritt, begründet eure Wahl und stellt sie am letzten Tag vor.',
        ]),
        ago(5, '13:05'),
      ),
      file(
        'Netzplan Schulungsraum',
        png('Netzplan Schulungsraum.png', [
          [210, 20, 0xc2410c],
          [60, 180, 0x334155],
          [210, 180, 0x334155],
          [360, 180, 0x334155],
        ]),
        ago(6, '11:30'),
      ),
      {
        kind: 'sess',
        title: 'Praxistag Labor',
        description: 'Raum 2.14',
        inside: [
          file(
            'Ablaufplan Praxistag',
            pdf('Ablaufplan Praxistag.pdf', [['Praxistag', '08:00 Einweisung', '09:00 Aufbau']]),
            ago(4, '15:30'),
          ),
        ],
      },
      { kind: 'tst', title: 'Lernkontrolle Subnetting', description: '12 Aufgaben, 30 Minuten' },
      { kind: 'webr', title: 'Subnetzrechner', link: 'https://tovilo.test/subnetz' },
      { kind: 'fold', title: 'Musterlösungen', description: 'Ab dem letzten Unterrichtstag', locked: true },
    ],
  };
}

function classGroup(
  title: ClassName,
  members: readonly Person[],
  ago: (days: number, time: string) => Date,
): NewObject {
  return {
    kind: 'grp',
    title,
    description: 'Deine Klasse: Aushänge, Pläne, Formulare',
    members,
    inside: [
      fold('Organisation', [file('Kursablaufplan', planPdf(title), ago(60, '08:30'))]),
      fold('Formulare', [
        file(
          'Antrag auf Urlaub',
          word('Antrag auf Urlaub.docx', ['Antrag auf Urlaub', 'Name:', 'Von:', 'Bis:']),
          ago(90, '09:00'),
        ),
      ]),
      {
        kind: 'webr',
        refId: title.includes('FISI') ? '8771207' : '8771311',
        title: 'LearnSpace',
        description: 'Virtuelles Unterrichtsgebäude',
        link: 'https://learnspace.test/enter?room=unterricht',
      },
      { kind: 'webr', title: `Unterrichtsgebäude ${title}`, link: 'https://learnspace.test/enter?room=unterricht' },
      { kind: 'webr', title: 'Tutorengebäude', link: 'https://learnspace.test/enter?room=tutor' },
    ],
  };
}

/** The courses and groups of both classes, with their files. */
export function fillRepository(repository: Repository, people: People, now: Date): void {
  const ago = (days: number, time: string): Date => {
    const [hours = 0, minutes = 0] = time.split(':').map(Number);
    const day = new Date(now);
    day.setDate(day.getDate() - days);
    day.setHours(hours, minutes, 0, 0);
    // Nothing on the platform comes from the future, however early the day is.
    return day > now ? now : day;
  };
  const { fisi, fiae } = people.classes;
  const teachers = ['kbrandt', 'dneumann', 'shoffmann'].map((login) => people.named(login));
  repository.add(networkCourse(ago, [...fisi, ...teachers]));
  repository.add({
    kind: 'crs',
    title: 'Betriebssysteme und Dienste',
    description: 'Modul LF 4',
    members: [...fisi, ...teachers],
    inside: [
      fold('Linux', [
        fold('Dienste', [
          fold('Webserver', [
            file(
              'nginx.conf',
              text('nginx.conf', 'server {\n  listen 443 ssl;\n  server_name werkstatt.test;\n}\n'),
              ago(20, '14:22'),
            ),
          ]),
        ]),
        file(
          'Rechte unter Linux',
          pdf('Rechte unter Linux.pdf', [['Rechte unter Linux', 'rwx für Besitzer, Gruppe und alle anderen.']]),
          ago(24, '08:05'),
        ),
      ]),
      { kind: 'tst', title: 'Modulprüfung Betriebssysteme', description: '40 Aufgaben, 90 Minuten' },
    ],
  });
  repository.add({
    kind: 'crs',
    title: 'Objektorientiert programmieren',
    description: 'Modul LF 5 und LF 8',
    members: [...fiae, ...teachers],
    favouriteOf: ['joezdemir'],
    inside: [
      fold('Klassen und Objekte', [
        fold('Übungen', [
          file(
            'Konto.java',
            text(
              'Konto.java',
              'public class Konto {\n  private int stand;\n\n  void einzahlen(int betrag) {\n    stand += betrag;\n  }\n}\n',
            ),
            ago(0, '08:10'),
          ),
        ]),
        file(
          'Klassendiagramme lesen',
          pdf('Klassendiagramme lesen.pdf', [
            ['Klassendiagramme lesen', 'Name, Attribute, Methoden: drei Felder, eine Klasse.'],
          ]),
          ago(3, '12:45'),
        ),
      ]),
      { kind: 'tst', title: 'Lernkontrolle Vererbung' },
    ],
  });
  repository.add({
    kind: 'crs',
    title: 'Wirtschaft und Soziales',
    description: 'Für alle Klassen',
    members: [...fisi, ...fiae, ...teachers],
    inside: [
      file(
        'Der Ausbildungsvertrag',
        pdf('Der Ausbildungsvertrag.pdf', [['Der Ausbildungsvertrag', 'Rechte und Pflichten auf beiden Seiten.']]),
        ago(40, '09:30'),
      ),
    ],
  });
  repository.add({
    kind: 'crs',
    title: 'Prüfungen FISI 25-A',
    description: 'Alle Modulprüfungen der Klasse',
    members: [...fisi, ...teachers],
  });
  repository.add(classGroup('FISI 25-A', [...fisi, ...teachers], ago));
  repository.add(classGroup('FIAE 25-B', [...fiae, ...teachers], ago));
}
