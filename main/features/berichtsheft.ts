import { askWhereToSave } from '../app/window/askWhereToSave';
import { berichtsheftAnswers, type ClassReportLines } from '../requests/berichtsheft';
import type { Ground } from './ground';

/** No class is offered proposals yet. */
const noReportLines: ClassReportLines = {
  lines: () => Promise.resolve(undefined),
  cachedLines: () => Promise.resolve(undefined),
};

/** The weekly reports. */
export const berichtsheftFeature = (ground: Ground) => ({
  answers: berichtsheftAnswers(ground.wrappers, { ...ground, askWhereToSave, reportLines: noReportLines }),
});
