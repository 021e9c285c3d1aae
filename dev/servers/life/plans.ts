import { addDays, todayInBerlin } from '../../../main/ecampus/berlin';
import { tablePdf } from '../../files/tablePdf';
import type { StoredFile } from './repository';

/** What a class does for some weeks; `off` is a day without class in the middle of it. */
interface Block {
  readonly code: string;
  readonly title: string;
  readonly weeks: number;
  readonly off?: readonly [day: number, title: string];
  /** The class is there now, and today is in its second week. */
  readonly now?: true;
}

const module = (code: string, title: string, weeks: number, off?: Block['off']): Block => ({
  code,
  title,
  weeks,
  ...(off ? { off } : {}),
});
const vacation = (title: string, weeks: number): Block => ({ code: 'U', title, weeks });

const beginning: readonly Block[] = [
  module('ORG1', 'Ankommen und Lernen lernen', 1),
  module('IT1', 'Grundlagen der Informationstechnik', 3),
  module('WISO1', 'Ausbildung, Betrieb und Recht', 2, [8, 'Feiertag']),
  module('AP1', 'Arbeitsplätze nach Kundenwunsch ausstatten', 3),
  module('DOK1', 'Protokolle und Dokumentationen schreiben', 1),
  vacation('Ferien', 2),
  module('ENG1', 'Englisch für IT-Berufe', 2),
  module('BS1', 'Betriebssysteme', 3),
  module('ITS1', 'Grundlagen der IT-Sicherheit', 3, [4, 'Feiertag']),
];

const ending: readonly Block[] = [
  module('PM1', 'Projekte planen und steuern', 2),
  module('WISO2', 'Wirtschafts- und Sozialprozesse', 2, [8, 'Feiertag']),
  vacation('Ferien', 2),
  module('DS1', 'Datenschutz und Datensicherheit in Unternehmen und öffentlichen Einrichtungen', 2),
  module('QS1', 'Qualität sichern', 1),
  module('BER1', 'Kunden beraten', 1),
  module('VOR1', 'Vorbereitung auf die Abschlussprüfung Teil 1', 3),
  { code: 'IHK1', title: 'Abschlussprüfung Teil 1', weeks: 1 },
  module('CLD1', 'Cloud-Dienste', 3, [11, 'Feiertag']),
  module('SKR1', 'Skripte und Automatisierung', 3, [10, 'Feiertag']),
  { code: 'PRAK1', title: 'Betriebliches Praktikum', weeks: 12 },
  { code: 'F/U', title: 'Feiertage und Ferien', weeks: 2 },
  module('PRJ1', 'Projektarbeit und Dokumentation', 4),
  module('WISO3', 'Arbeitsrecht und soziale Sicherung', 2, [3, 'Feiertag']),
  module('VOR2', 'Vorbereitung auf die Abschlussprüfung Teil 2', 4, [14, 'Feiertag']),
  { code: 'IHK2', title: 'Abschlussprüfung Teil 2', weeks: 1 },
];

const courses = {
  'FISI 25-A': {
    title: 'Fachinformatik Systemintegration',
    blocks: [
      ...beginning,
      module('NET1', 'Netzwerke verstehen', 3),
      { ...module('NET2', 'Netzwerke planen und einrichten', 3), now: true as const },
      module('DB1', 'Datenbanken entwerfen', 2),
      module('LIN1', 'Linux-Server und ihre Dienste', 3, [7, 'Feiertag']),
      module('WIN1', 'Windows-Server und Verzeichnisdienste', 3),
      module('VIRT1', 'Virtualisierung', 2),
      ...ending,
    ],
  },
  'FIAE 25-B': {
    title: 'Fachinformatik Anwendungsentwicklung',
    blocks: [
      ...beginning,
      module('PRG1', 'Programmieren lernen', 3),
      { ...module('OOP1', 'Objektorientiert programmieren', 3), now: true as const },
      module('DB1', 'Datenbanken entwerfen', 2),
      module('WEB1', 'Webanwendungen entwickeln', 3, [7, 'Feiertag']),
      module('UML1', 'Software entwerfen', 3),
      module('TST1', 'Software testen', 2),
      ...ending,
    ],
  },
} as const satisfies Readonly<Record<string, { readonly title: string; readonly blocks: readonly Block[] }>>;

export type ClassName = keyof typeof courses;

const german = (day: string): string => day.split('-').reverse().join('.');

/** How many days from Monday to Friday lie between two days of a block, the first being its Monday. */
const classDays = (first: number, last: number): number =>
  Array.from({ length: last - first + 1 }, (_, at) => (first + at) % 7).filter((weekday) => weekday < 5).length;

/** A row as the document has it: first day, last day, code, title, days, exam. */
function rowsOf({ code, title, weeks, off }: Block, monday: string): readonly (readonly string[])[] {
  const friday = weeks * 7 - 3;
  const day = (number: number): string => german(addDays(monday, number) ?? '');
  const examined = !/^(?:U|F|PRAK|IHK)/.test(code);
  const row = (from: number, to: number, exam: boolean) => [
    day(from),
    day(to),
    code,
    title,
    String(classDays(from, to)),
    exam ? day(to) : '--',
  ];
  if (!off) return [row(0, friday, examined)];
  const [at, name] = off;
  const [before, after] = [at % 7 === 0 ? at - 3 : at - 1, at % 7 === 4 ? at + 3 : at + 1];
  return [row(0, before, false), [day(at), day(at), 'F', name, '1', '--'], row(after, friday, examined)];
}

/** The blocks of a class, each with its first Monday. On any weekday, class is on today. */
function dated(className: ClassName, today: string): readonly { readonly block: Block; readonly monday: string }[] {
  const blocks: readonly Block[] = courses[className].blocks;
  const weekday = (new Date(`${today}T00:00:00Z`).getUTCDay() + 6) % 7;
  const current = blocks.findIndex(({ now }) => now);
  const weeksBefore = blocks.slice(0, current).reduce((sum, { weeks }) => sum + weeks, 1);
  let monday = addDays(today, -weekday - 7 * weeksBefore) ?? today;
  return blocks.map((block) => {
    const begins = monday;
    monday = addDays(monday, 7 * block.weeks) ?? monday;
    return { block, monday: begins };
  });
}

export interface ClassWeek {
  readonly monday: string;
  readonly code: string;
  readonly title: string;
  /** Which week of its block it is, from 0. */
  readonly number: number;
  /** The day without class, where there is one. */
  readonly dayOff: string | undefined;
}

/** The weeks since the course began, with this one as the last. */
export const weeksSoFar = (className: ClassName, today = todayInBerlin()): readonly ClassWeek[] =>
  dated(className, today)
    .flatMap(({ block: { code, title, weeks, off }, monday }) =>
      Array.from({ length: weeks }, (_, number): ClassWeek => {
        const first = addDays(monday, 7 * number) ?? monday;
        const dayOff = off && Math.floor(off[0] / 7) === number ? addDays(monday, off[0]) : undefined;
        return { monday: first, code, title, number, dayOff };
      }),
    )
    .filter(({ monday }) => monday <= today);

interface PlanOptions {
  readonly today?: string;
  /** The document says from when it is; one that does not is read with a warning. */
  readonly issued?: boolean;
}

/** The course plan of a class as its office hands it out, 47 rows on two pages. */
export function planPdf(
  className: ClassName,
  { today = todayInBerlin(), issued = true }: PlanOptions = {},
): StoredFile {
  const { title } = courses[className];
  const rows = dated(className, today).flatMap(({ block, monday }) => rowsOf(block, monday));
  const data = tablePdf({
    above: [
      'Kursablaufplan',
      `${title} ${className.slice(-4)}`,
      ...(issued ? [`Stand: ${german(addDays(today, -60) ?? today)}`] : []),
      'Unterrichtszeiten: 8:00 - 16:15 Uhr',
    ],
    widths: [60, 60, 45, 230, 35, 80],
    header: ['Von', 'Bis', 'Kürzel', 'Titel', 'Tage', 'Modul-\nprüfung'],
    rows,
    borders: 'bars',
    shadedHeader: true,
    repeatHeader: true,
  });
  return { name: `Kursablaufplan_${className.replace(' ', '_')}.pdf`, mediaType: 'application/pdf', data };
}
