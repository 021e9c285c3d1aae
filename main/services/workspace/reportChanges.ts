import type { BerichtsheftSummary } from '../../../bridge/workspace';
import { taken } from '../values';
import { limits, type AccountRecord, type ReportNumberMark } from './accountRecord';
import { declinedDays, isDate, reportNumberMark, summaryReport } from './readRecord';

/** A row of the platform's list of weekly reports, as far as it is remembered. */
export interface ListedReport {
  readonly requestId?: string;
  readonly periodStart?: string;
}

/** The newest reports, and older ones that still wait for something. */
export function berichtsheftSummary(entries: readonly ListedReport[], readAt: number): BerichtsheftSummary {
  const newest = 3;
  const reports = taken(entries, summaryReport).sort((one, other) => {
    const [first, second] = [one.periodStart ?? '', other.periodStart ?? ''];
    return first > second ? -1 : Number(first < second);
  });
  return {
    readAt,
    reports: reports.filter(({ status }, at) => at < newest || status !== 'accepted').slice(0, limits.reports),
  };
}

export const withBerichtsheft = (record: AccountRecord, summary: BerichtsheftSummary): AccountRecord =>
  record.berichtsheft && record.berichtsheft.readAt > summary.readAt ? record : { ...record, berichtsheft: summary };

/** The number of the latest week whose number is known. */
export function latestReportNumber(
  entries: readonly ListedReport[],
  numbers: ReadonlyMap<string, string>,
): ReportNumberMark | undefined {
  const marks = entries.flatMap(
    ({ requestId, periodStart }) =>
      reportNumberMark({ week: periodStart, number: requestId && numbers.get(requestId) }) ?? [],
  );
  return marks.reduce<ReportNumberMark | undefined>(
    (latest, mark) => (latest && latest.week >= mark.week ? latest : mark),
    undefined,
  );
}

export function withReportNumber(record: AccountRecord, mark: ReportNumberMark | undefined): AccountRecord {
  const valid = reportNumberMark(mark);
  const known = record.reportNumber;
  if (!valid) return record;
  if (known && (known.week > valid.week || (known.week === valid.week && known.number === valid.number))) return record;
  return { ...record, reportNumber: valid };
}

export function withDeclinedReportLines(record: AccountRecord, days: readonly string[]): AccountRecord {
  const known = record.reportLinesDeclined;
  const added = days.filter((day) => isDate(day) && !known.includes(day));
  return added.length === 0 ? record : { ...record, reportLinesDeclined: declinedDays([...known, ...added]) };
}
