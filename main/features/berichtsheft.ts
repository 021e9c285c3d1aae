import { berichtsheftChannels } from '../../bridge/requests/berichtsheft';
import { askWhereToSave } from '../app/window/askWhereToSave';
import type { ClassReportLines } from '../requests/berichtsheft';
import type { Ground } from './ground';

/** No class is offered proposals yet. */
const noReportLines: ClassReportLines = {
  lines: () => Promise.resolve(undefined),
  cachedLines: () => Promise.resolve(undefined),
};

/** The weekly reports. */
export const berichtsheftFeature = (ground: Ground) => ({
  answers: ground.wrappers.late(berichtsheftChannels, async () => {
    const { berichtsheftAnswers } = await import('../requests/berichtsheft');
    return berichtsheftAnswers(ground.wrappers, { ...ground, askWhereToSave, reportLines: noReportLines });
  }),
});
