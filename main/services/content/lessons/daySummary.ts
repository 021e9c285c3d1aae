/*
 * Turns a day pack into the flat summary that a reader gets, and tells from the same pack which of
 * its parts hold something to show. Both functions only read the pack, and the lists of the
 * summary are copies.
 */
import type { PackParts } from './contentIndex';
import type { DayPack } from './dayPack';
import { feedKeyOf } from './learningKey';
import type { Section } from './summary';

/** What the class learned on a day, to read. */
export interface DaySummary {
  readonly key: string;
  readonly moduleCode: string;
  readonly moduleArea: string;
  readonly moduleName: string;
  readonly dayNumber: number;
  readonly date: string;
  readonly title: string;
  readonly topic: string | null;
  readonly lead: string | null;
  readonly reportLines: readonly string[];
  /**
   * It is `empty` exactly when `reportLines` has no entry; `sections` may still hold blocks then.
   */
  readonly reportState: 'found' | 'empty';
  readonly sections: readonly Section[];
  readonly omittedFigures: number;
  readonly truncated: false;
}

export function summaryOfPack({ module, day, date, title, reportLines, summary }: DayPack): DaySummary {
  return {
    key: feedKeyOf(module.code, day, date),
    moduleCode: module.code,
    moduleArea: module.area,
    moduleName: module.name,
    dayNumber: day,
    date,
    title,
    topic: summary.topic,
    lead: summary.lead,
    reportLines: [...reportLines],
    reportState: reportLines.length > 0 ? 'found' : 'empty',
    sections: structuredClone(summary.sections),
    omittedFigures: summary.omittedFigures,
    truncated: false,
  };
}

/**
 * One of sections, lead or report lines is enough for a summary; a pack with nothing but a topic
 * counts as having none.
 */
export const packParts = ({ reportLines, summary, trainer }: DayPack): PackParts => ({
  summary: summary.sections.length > 0 || summary.lead !== null || reportLines.length > 0,
  trainer: trainer.areas.length > 0,
});
