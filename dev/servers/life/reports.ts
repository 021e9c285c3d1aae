import { addDays } from '../../../main/ecampus/berlin';
import type { People, Person } from './people';
import { weeksSoFar, type ClassName, type ClassWeek } from './plans';
import { asStored } from './storedText';

export interface ReportDay {
  readonly date: string;
  /** One for each line of the form; a weekend day has none. */
  lines: string[];
  hours: string;
}

export type ReportState = 'new' | 'in-progress' | 'submitted' | 'accepted' | 'rejected';

export interface WeekReport {
  readonly id: string;
  readonly owner: Person;
  readonly monday: string;
  number: string;
  section: string;
  /** What the trainee writes below the days. */
  remarks: string;
  external: boolean;
  days: ReportDay[];
  state: ReportState;
  /** What it was before it was submitted. */
  before?: ReportState;
  /** What the trainer says about it. */
  verdict: string;
}

/** A form that has arrived. */
export interface ReceivedReport {
  readonly id: string;
  readonly button: 'save' | 'submit';
  readonly fields: Readonly<Record<string, string>>;
}

/** What the print file of a week is, or the archive; all but the first are mistakes. */
export type PrintedAs = 'file' | 'web-page' | 'archive' | 'too-large';

/** How somebody last looked at the list: its order, and the number of rows before the page. */
interface Turned {
  /** By period unless it says otherwise. */
  readonly by?: 'status';
  readonly ascending: boolean;
  readonly offset: number;
}

const linesOfDay = 5;

/** What the class did, by module; each text fills the lines of one day. */
const lessons: Readonly<Record<string, readonly (readonly string[])[]>> = {
  NET1: [
    ['OSI-Modell und TCP/IP-Modell verglichen', 'Schichten an einer Webanfrage erklärt'],
    ['Netzwerkkabel konfektioniert und gemessen', 'Messprotokoll geschrieben'],
    ['IPv4-Adressen und Netzmasken umgerechnet', 'Übungsblatt 2 verglichen'],
    ['Switch im Labor angeschlossen und eingerichtet', 'MAC-Adresstabelle untersucht'],
    ['Mitschnitt mit Wireshark ausgewertet', 'Woche wiederholt, offene Fragen geklärt'],
  ],
  NET2: [
    ['Anforderungen an ein Firmennetz aufgenommen', 'Netzplan mit vier Abteilungen gezeichnet'],
    ['Subnetze für vier Abteilungen berechnet (VLSM)', 'Adressplan für das Firmennetz erstellt'],
    ['VLANs auf zwei Switches eingerichtet', 'Trunk zwischen den Switches geprüft'],
    ['Statische Routen und OSPF verglichen', 'Routing im Labor eingerichtet'],
    ['DHCP und DNS im Labor in Betrieb genommen', 'Fehlersuche in der Gruppe geübt'],
  ],
  PRG1: [
    ['Variablen, Datentypen und Ausdrücke geübt', 'Kleinen Rechner geschrieben'],
    ['Verzweigungen und Schleifen angewendet', 'Struktogramme gezeichnet'],
    ['Methoden mit Parametern geschrieben', 'Programm mit dem Debugger untersucht'],
    ['Felder durchsucht und sortiert', 'Laufzeiten verglichen'],
    ['Übungsprojekt „Lagerliste“ begonnen', 'Code gegenseitig durchgesehen'],
  ],
  OOP1: [
    ['Klassen und Objekte am Beispiel einer Bibliothek erarbeitet', 'Klassendiagramm gezeichnet'],
    ['Konstruktoren und Kapselung angewendet', 'Klasse „Ausleihe“ geschrieben'],
    ['Vererbung und Schnittstellen verglichen', 'Übungsblatt 4 in der Gruppe gelöst'],
    ['Sammlungen und Generics eingesetzt', 'Suche nach Titeln ergänzt'],
    ['Unit-Tests für die Ausleihe geschrieben', 'Ergebnisse vorgestellt'],
  ],
};

const otherLessons = (title: string): readonly (readonly string[])[] => [
  [`Einführung in „${title}“`, 'Begriffe in der Gruppe geklärt'],
  ['Aufgaben in Partnerarbeit gelöst', 'Ergebnisse verglichen'],
  ['Fallbeispiel aus einem Betrieb bearbeitet', 'Zusammenfassung geschrieben'],
  ['Übungen am Rechner', 'Ergebnisse vorgestellt und besprochen'],
  ['Woche wiederholt', 'Fragen zur Modulprüfung gesammelt'],
];

/** What the class did in a week, from Monday to Friday. */
export const lessonsOf = ({ code, title }: Pick<ClassWeek, 'code' | 'title'>): readonly (readonly string[])[] =>
  lessons[code] ?? otherLessons(title);

const padded = (lines: readonly string[], count: number): string[] =>
  Array.from({ length: count }, (_, at) => lines[at] ?? '');

function daysOf({ monday, code, title, dayOff }: ClassWeek, filled: number): ReportDay[] {
  const texts = lessonsOf({ code, title });
  return Array.from({ length: 7 }, (_, at): ReportDay => {
    const date = addDays(monday, at) ?? monday;
    const isWeekend = at > 4;
    const isFree = isWeekend || date === dayOff || code === 'U';
    return {
      date,
      lines: padded(isFree || at >= filled ? [] : (texts[at] ?? []), isWeekend ? 0 : linesOfDay),
      hours: at >= filled ? '' : isFree ? '0' : '10',
    };
  });
}

/** A "<" that could begin a tag gets a blank behind it. */
const withoutTags = (text: string): string => (/<\S/.test(text) ? text.replaceAll('<', '< ') : text);

/** Everybody's report books, and how the platform treats what it is sent. */
export class Reports {
  readonly weeks: WeekReport[] = [];
  /** Forms with a token that the platform knows, the latest last. */
  readonly received: ReceivedReport[] = [];
  /** Called when a form has been dealt with, before its answer leaves. */
  afterForm: () => void = () => undefined;

  readonly #turned = new Map<string, Turned>();
  /** The rows of a page, until somebody asks for another number. */
  pageLength = 10;
  /** Whether they may. */
  takesRows = true;
  /** Answers the first page whichever is asked for. */
  repeatsFirstPage = false;

  /** A form is refused when the hours of a day are no number. */
  wantsHours = true;
  /** What it says in place of taking the next form. */
  refusal: string | undefined;
  /** Fields that it does not store, by name. */
  readonly lostFields = new Set<string>();
  /** "7,5" comes back as "7.5". */
  writesPoints = false;
  /** Whether the list shows what has been submitted; what it hides shows as soon as it may. */
  showsSubmissions = true;
  printed: PrintedAs = 'file';
  /** The whole book as one file. */
  archive: 'zip' | 'pdf' | undefined = 'zip';

  turnedTo(person: Person): Turned {
    return this.#turned.get(person.id) ?? { ascending: false, offset: 0 };
  }

  /** Shows somebody the list like this from now on. */
  turn(person: Person, to: Turned): void {
    this.#turned.set(person.id, to);
  }

  /** The latest first. */
  of(person: Person): readonly WeekReport[] {
    return this.weeks
      .filter(({ owner }) => owner.id === person.id)
      .toSorted((one, other) => other.monday.localeCompare(one.monday));
  }

  get(id: string | null, person: Person): WeekReport | undefined {
    return this.weeks.find((week) => week.id === id && week.owner.id === person.id);
  }

  /** The state that the pages show. */
  shownState({ state, before }: WeekReport): ReportState {
    return state === 'submitted' && before && !this.showsSubmissions ? before : state;
  }

  /** Why a form is not taken. */
  refuses(fields: ReceivedReport['fields']): string | undefined {
    const { refusal } = this;
    this.refusal = undefined;
    const lacksHours = Object.entries(fields).some(
      ([name, value]) => name.endsWith('_hours') && /^\d/.test(name) && !/^\s*\d+(?:[.,]\d+)?\s*$/.test(value),
    );
    const incomplete = 'Einige Angaben sind unvollständig oder ungültig. Bitte korrigieren Sie Ihre Eingabe.';
    return refusal ?? (this.wantsHours && lacksHours ? incomplete : undefined);
  }

  submit(week: WeekReport): void {
    if (week.state !== 'submitted') week.before = week.state;
    week.state = 'submitted';
  }

  take(week: WeekReport, button: ReceivedReport['button'], fields: Readonly<Record<string, string>>): void {
    const sent = (name: string, before: string): string =>
      this.lostFields.has(name) ? before : asStored(withoutTags((fields[name] ?? '').trim()));
    week.number = sent('number', week.number);
    week.section = sent('section', week.section);
    week.remarks = sent('remarks', week.remarks);
    week.external = fields['external'] !== undefined;
    for (const day of week.days) {
      day.lines = day.lines.map((line, at) => sent(`${day.date}_text${at + 1}`, line));
      const hours = sent(`${day.date}_hours`, day.hours);
      day.hours = this.writesPoints ? hours.replace(',', '.') : hours;
    }
    if (button === 'submit') this.submit(week);
    else week.state = 'in-progress';
  }
}

const verdicts: Readonly<Record<number, string>> = {
  3: 'Bitte am Mittwoch genauer beschreiben,\nwas du selbst eingerichtet hast.',
  6: 'Sehr sorgfältig geführt.',
};

/** Half a year for each trainee who can sign in; this week's report is still to be written. */
export function fillReports(reports: Reports, { accounts, classes }: People): void {
  let id = 7301;
  for (const owner of accounts) {
    const className: ClassName = classes.fiae.some((one) => one.id === owner.id) ? 'FIAE 25-B' : 'FISI 25-A';
    const weeks = weeksSoFar(className);
    for (const [at, week] of weeks.entries()) {
      const ago = weeks.length - 1 - at;
      const states: readonly ReportState[] = ['new', 'in-progress', 'submitted', 'rejected'];
      reports.weeks.push({
        id: String(id++),
        owner,
        monday: week.monday,
        number: ago === 0 ? '' : String(at + 1).padStart(3, '0'),
        section: ago === 0 ? '' : week.title,
        remarks: '',
        external: false,
        days: daysOf(week, ago === 0 ? 0 : ago === 1 ? 3 : 7),
        state: states[ago] ?? 'accepted',
        verdict: verdicts[ago] ?? '',
      });
    }
  }
}
