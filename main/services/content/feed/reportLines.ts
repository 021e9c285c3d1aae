/*
 * Reads the file of what a class did on each day and takes it only when all of it fits the format.
 * The bytes go through parseFile, which calls validateReportLines once kind and schema are right.
 * The date of the last valid day is carried from entry to entry, which makes the days strictly
 * rising.
 */
import type { ReportLinesDay } from '../../berichtsheft/fillDays';
import { isDay, listOf } from '../../values';
import { parseFile, type FileFormat } from './files';
import { listFileProblems } from './listFile';
import { isLineOfText } from './values';

/** What a class did, day by day, as lines for the weekly reports. */
export interface ReportLinesFile {
  readonly kind: 'tovilo-report-lines';
  readonly schema: 1;
  /** The class's code. */
  readonly class: string;
  readonly updatedAt: string;
  /** From the first to the last. */
  readonly days: readonly ReportLinesDay[];
}

const format: FileFormat = {
  kind: 'tovilo-report-lines',
  schemas: [1],
  mostBytes: 1024 * 1024,
  called: 'The Berichtsheft lines are',
  label: 'The file of the Berichtsheft lines',
  otherKind: 'The file is not one of Berichtsheft lines.',
};
export const mostReportLinesBytes = format.mostBytes;

const most = { days: 1500, module: 120, lines: 4, line: 90 };

export const validateReportLines = (value: unknown): readonly string[] =>
  listFileProblems(value, {
    kind: format.kind,
    list: 'days',
    most: most.days,
    entry: 'Day',
    fields: ['date', 'module', 'lines'],
    check: () => {
      // Sorts before every date, so the first valid day counts as later. Dates written year first
      // compare rightly as texts.
      let last = '';
      return ({ date, module, lines }) => {
        const valid = isDay(date);
        const isLater = valid && date > last;
        if (valid) last = date;
        // What is not a list counts as an empty one: it fails the count below but not the check of
        // each line, which gives one problem instead of two.
        const all = listOf(lines) ?? [];
        return [
          valid && !isLater && `(${date}) is not after the day before it.`,
          !valid && 'has no calendar date.',
          !isLineOfText(module, most.module) && `has no module's name of at most ${most.module} characters.`,
          (all.length < 1 || all.length > most.lines) && `does not have one to ${most.lines} lines.`,
          !all.every((line) => isLineOfText(line, most.line)) &&
            `has a line that is not one line of at most ${most.line} characters.`,
        ];
      };
    },
  });

/**
 * The cast rests on the validation alone: a field added to the type must be checked there too.
 */
export const parseReportLinesBytes = (bytes: Uint8Array): ReportLinesFile =>
  parseFile(bytes, format, validateReportLines) as ReportLinesFile;
