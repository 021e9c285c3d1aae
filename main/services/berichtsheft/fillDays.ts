import type { ReportFillDay } from '../../../bridge/berichtsheft';

/** What a class did on a day, ready for its reports. */
export interface ReportLinesDay {
  readonly date: string;
  /** The module's name. */
  readonly module: string;
  readonly lines: readonly string[];
}

/** The proposals for these days. Declined ones stay among them: what becomes of them is the window's to say. */
export function reportFillDays(
  known: readonly ReportLinesDay[],
  dates: readonly string[],
  declined: ReadonlySet<string>,
): readonly ReportFillDay[] {
  const byDate = new Map(known.map((day) => [day.date, day]));
  return dates.map((date): ReportFillDay => {
    const day = byDate.get(date);
    if (!day) return { date, status: 'missing', lines: [], moduleCode: null, moduleName: null };
    const found = { date, status: 'found', lines: day.lines, moduleCode: null, moduleName: day.module } as const;
    return declined.has(date) ? { ...found, declined: true } : found;
  });
}
