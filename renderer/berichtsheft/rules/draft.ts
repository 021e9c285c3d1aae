import type { BerichtsheftReport, ReportChanges, ReportDayChanges } from '../../../bridge/berichtsheft';

export interface DraftDay {
  /** "YYYY-MM-DD". */
  readonly date: string;
  /** One text for each line field of the week's form. */
  readonly lines: readonly string[];
  readonly hours: string;
}

/** The copy of a week that the trainee edits. */
export interface ReportDraft {
  readonly number: string;
  readonly section: string;
  readonly external: boolean;
  readonly remarks: string;
  readonly days: readonly DraftDay[];
}

export const draftOf = ({ number, section, external, remarks, days }: BerichtsheftReport): ReportDraft => ({
  number,
  section,
  external,
  remarks,
  days: days.map(({ date, lines, hours }) => ({ date, lines, hours })),
});

export const isBlank = (text: string): boolean => text.trim() === '';

export interface ReportDiff {
  readonly changes: ReportChanges;
  /** How many values differ. */
  readonly count: number;
}

export const noDiff: ReportDiff = { changes: {}, count: 0 };

const differingLines = (saved: DraftDay, day: DraftDay): number =>
  day.lines.filter((line, at) => line !== saved.lines[at]).length;

/** What a draft changes in the week as the platform holds it. */
export function diffOf(saved: ReportDraft, draft: ReportDraft): ReportDiff {
  let count = 0;
  const changed = <Value>(before: Value, now: Value): boolean => {
    if (before === now) return false;
    count += 1;
    return true;
  };
  const fields = {
    ...(changed(saved.number, draft.number) && { number: draft.number }),
    ...(changed(saved.section, draft.section) && { section: draft.section }),
    ...(changed(saved.remarks, draft.remarks) && { remarks: draft.remarks }),
    ...(changed(saved.external, draft.external) && { external: draft.external }),
  };
  const days = draft.days.flatMap((day, at): readonly ReportDayChanges[] => {
    const before = saved.days[at];
    if (!before || before === day) return [];
    const lines = differingLines(before, day);
    const hours = changed(before.hours, day.hours);
    count += lines;
    if (lines === 0 && !hours) return [];
    return [{ date: day.date, ...(lines > 0 && { lines: day.lines }), ...(hours && { hours: day.hours }) }];
  });
  return count === 0 ? noDiff : { changes: { ...fields, ...(days.length > 0 && { days }) }, count };
}
