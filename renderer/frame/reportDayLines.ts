export interface ReportDay {
  /** "YYYY-MM-DD". */
  readonly date: string;
  readonly lines: readonly string[];
}

/** The first lines of the report of each day, for Today. The day read last stands last. */
export type ReportDayLines = ReadonlyMap<string, readonly string[]>;

const mostDays = 84;
const mostLines = 2;

/** Takes in the days of a week that was read, and forgets those read longest ago. */
export function withReportDays(known: ReportDayLines, days: readonly ReportDay[]): ReportDayLines {
  const next = new Map(known);
  for (const { date, lines } of days) {
    next.delete(date);
    const filled = lines.map((line) => line.trim()).filter((line) => line !== '');
    next.set(date, filled.slice(0, mostLines));
  }
  return new Map([...next].slice(-mostDays));
}
