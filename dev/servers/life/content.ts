import { addDays, todayInBerlin } from '../../../main/ecampus/berlin';
import type { PlanLinksFile } from '../../../main/services/content/feed/planLinks';
import type { ReportLinesFile } from '../../../main/services/content/feed/reportLines';
import { weeksSoFar, type ClassName } from './plans';
import { lessonsOf } from './reports';

/** What the maker has for a class. A test may change a file, or take it away. */
export interface Content {
  reportLines: ReportLinesFile | undefined;
  planLinks: PlanLinksFile | undefined;
}

const className: ClassName = 'FISI 25-A';

const plans: PlanLinksFile['plans'] = [
  { id: 'NetPlan0000000000001', title: 'Netzwerke planen und einrichten' },
  { id: 'ItSicher000000000002', title: 'Grundlagen der IT-Sicherheit' },
  { id: 'Datenbank00000000003', title: 'Datenbanken entwerfen und abfragen' },
  { id: 'WirtSozial0000000004', title: 'Wirtschafts- und Sozialprozesse: Ausbildung, Betrieb und Recht' },
];

/** The days in class up to today, with what was done. */
const daysSoFar = (today: string): ReportLinesFile['days'] =>
  weeksSoFar(className, today)
    .filter(({ code }) => code !== 'U')
    .flatMap((week) =>
      lessonsOf(week).map((lines, at) => ({ date: addDays(week.monday, at) ?? '', module: week.title, lines, week })),
    )
    .filter(({ date, week }) => date <= today && date !== week.dayOff)
    .map(({ date, module, lines }) => ({ date, module, lines }));

export function makeContent(now: Date): Content {
  const head = { schema: 1, class: className, updatedAt: now.toISOString() } as const;
  return {
    reportLines: { kind: 'tovilo-report-lines', ...head, days: daysSoFar(todayInBerlin(now)) },
    planLinks: { kind: 'tovilo-plan-links', ...head, plans },
  };
}
