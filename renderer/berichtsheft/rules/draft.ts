import type {
  BerichtsheftReport,
  DraftDay,
  ReportChanges,
  ReportDayChanges,
  ReportDraft,
} from '../../../bridge/berichtsheft';

export type { DraftDay, ReportDraft };

export const draftOf = ({ number, section, external, remarks, days }: BerichtsheftReport): ReportDraft => ({
  number,
  section,
  external,
  remarks,
  days: days.map(({ date, lines, hours }) => ({ date, lines, hours })),
});

/** Chooses the value of one place; `of` tells what a draft has there. */
type Choice = <Value extends string | boolean>(of: (draft: ReportDraft) => Value) => Value;

/** A draft with the days of the given one, put together place by place. */
export function chosen(shape: ReportDraft, choose: Choice): ReportDraft {
  return {
    number: choose((draft) => draft.number),
    section: choose((draft) => draft.section),
    external: choose((draft) => draft.external),
    remarks: choose((draft) => draft.remarks),
    days: shape.days.map(({ date, lines, hours }, at) => ({
      date,
      lines: lines.map((line, row) => choose((draft) => draft.days[at]?.lines[row] ?? line)),
      hours: choose((draft) => draft.days[at]?.hours ?? hours),
    })),
  };
}

/**
 * A draft that was sent, once the platform has answered what it stored: that holds, but for what was changed meanwhile.
 * A blank at the end, which the platform drops, stays before the word that comes next.
 */
export function afterSaving(
  sent: ReportDraft,
  now: ReportDraft,
  stored: ReportDraft,
): { readonly saved: ReportDraft; readonly draft: ReportDraft } {
  const saved = chosen(stored, (of) => {
    const before = of(sent);
    return typeof before === 'string' && before.trimEnd() === of(stored) ? before : of(stored);
  });
  return { saved, draft: chosen(stored, (of) => (of(now) === of(sent) ? of(saved) : of(now))) };
}

export const isBlank = (text: string): boolean => text.trim() === '';

/** Whether the form's field takes so long a text. */
export const fits = (text: string, longest: number | undefined): boolean =>
  longest === undefined || text.length <= longest;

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
