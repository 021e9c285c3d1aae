/*
 * Runs an exam in the app's window and answers the player's requests. The service is built in the
 * late callback, along with the modules that it needs, and stored in `player`. `isOpen`, `leave`
 * and `follow` read that variable at each call, so they can be used earlier: the first then gives
 * false, the others do nothing.
 */
import { playerChannels } from '../../bridge/requests/player';
import { closeEcampusWindows } from '../app/pages/ecampusWindow';
import { logAs } from '../log';
import type { ExamPlayerService } from '../services/exams/examPlayerService';
import type { ExamReadings } from '../services/exams/examReadings';
import type { Ground } from './ground';

/** Taking an exam in the window. */
export function examPlayerFeature(ground: Ground, readings: ExamReadings) {
  const { origin, wrappers } = ground;
  let player: ExamPlayerService | undefined;
  return {
    isOpen: () => player?.isOpen === true,
    /** The window's page has gone, and the exam that it showed with it. */
    leave: () => player?.leave(),
    follow: (generation: number) => player?.follow(generation),
    answers: wrappers.late(playerChannels, async () => {
      const [{ playerAnswers }, { ExamPlayerService }, { examPlayerTransport }, { playerRoute }, exams] =
        await Promise.all([
          import('../requests/player'),
          import('../services/exams/examPlayerService'),
          import('../ecampus/exams/player/examSend'),
          import('../ecampus/exams/player/route'),
          import('../ecampus/exams/exams'),
        ]);
      player = new ExamPlayerService({
        transportOf: examPlayerTransport,
        holdBackground: (client) => client.holdBackground(),
        // Windows are matched by address: one counts when `playerRoute` finds a route for this
        // refId at the platform's origin, and does not when it gives undefined.
        closeEcampusWindows: (refId) => closeEcampusWindows((url) => playerRoute(url, origin, refId) !== undefined),
        examsChanged: exams.outdateExamReadings,
        log: logAs('[ExamPlayer]'),
      });
      return playerAnswers(wrappers, { ...ground, readings, player });
    }),
  };
}
