/*
 * Answers the channels of the weekly reports: the handlers load when the late callback runs, and
 * take the save dialog and the given report lines along with the ground.
 */
import { berichtsheftChannels } from '../../bridge/requests/berichtsheft';
import { askWhereToSave } from '../app/window/askWhereToSave';
import type { ClassReportLines } from '../requests/berichtsheft';
import type { Ground } from './ground';

/** The weekly reports. */
export const berichtsheftFeature = (ground: Ground, reportLines: ClassReportLines) => ({
  answers: ground.wrappers.late(berichtsheftChannels, async () => {
    const { berichtsheftAnswers } = await import('../requests/berichtsheft');
    return berichtsheftAnswers(ground.wrappers, { ...ground, askWhereToSave, reportLines });
  }),
});
