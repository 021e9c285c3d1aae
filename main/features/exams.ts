/*
 * Answers the requests for listing, reviewing, taking and practising exams over shared stores. The
 * readings work on the remembered listing and go to the handlers of all four; review and practice
 * share the details cache as well. The handlers form three late groups, each with its own imports.
 * The returned `player` exists before its service does, and forwards to it once the player group
 * has been built.
 */
import { examsChannels } from '../../bridge/requests/exams';
import { playerChannels } from '../../bridge/requests/player';
import { practiceChannels } from '../../bridge/requests/practice';
import { closeEcampusWindows, mayCloseEcampusWindows } from '../app/pages/ecampusWindow';
import { logAs } from '../log';
import { ExamDetailsCache, readExamDetails, unitedExamDetails } from '../services/exams/examDetailsCache';
import type { ExamPlayerService } from '../services/exams/examPlayerService';
import { ExamReadings } from '../services/exams/examReadings';
import { ExamsMemory, readExamsDocument, unitedExams } from '../services/exams/examsMemory';
import type { Ground } from './ground';

/** The trainee's exams: found on the platform, remembered, taken, looked through and practised. */
export function examsFeature(ground: Ground) {
  const { files, leavingPages, workspace, wrappers } = ground;
  // The same memory goes to the readings and to the caller, so both see one listing.
  const memory = new ExamsMemory(
    files.open('exam-listing.json', {
      parse: readExamsDocument,
      unite: unitedExams,
      log: logAs('[ExamsMemory]'),
    }),
  );
  const readings = new ExamReadings({ memory, workspace });
  const details = new ExamDetailsCache(
    files.open('exam-details.json', {
      parse: readExamDetails,
      unite: unitedExamDetails,
      log: logAs('[ExamDetailsCache]'),
      allowPlaintext: true,
    }),
  );
  // Set by the player group below. The functions of the returned `player` must read it at each
  // call; a value taken while the feature is built would stay undefined.
  let player: ExamPlayerService | undefined;
  return {
    memory,
    readings,
    details,
    /** The exam that is being taken; there is none before the window has asked for one. */
    player: {
      // Without a service, `undefined ?? false` gives false, so callers get a plain boolean.
      isOpen: (): boolean => player?.isOpen ?? false,
      // A generation that comes before there is a service is not kept for later.
      follow: (generation: number) => player?.follow(generation),
      leave: () => player?.leave(),
    },
    answers: {
      ...wrappers.late(examsChannels, async () => {
        const [{ examsAnswers }, { reviewAnswers }] = await Promise.all([
          import('../requests/exams'),
          import('../requests/review'),
        ]);
        // Two sets of handlers share one group of channels, so loading the listing brings in the
        // review too.
        return {
          ...examsAnswers(wrappers, { ...ground, readings }),
          ...reviewAnswers(wrappers, { readings, details }),
        };
      }),
      ...wrappers.late(playerChannels, async () => {
        const [{ playerAnswers }, { makeExamPlayer }] = await Promise.all([
          import('../requests/player'),
          import('../services/exams/makeExamPlayer'),
        ]);
        player = makeExamPlayer({
          origin: ground.origin,
          closeWindows: closeEcampusWindows,
          // Binds in the app's `leavingPages`, through which a page with something unsaved is left
          // only when the person agrees.
          mayCloseWindows: (shows) => mayCloseEcampusWindows(shows, leavingPages),
        });
        return playerAnswers(wrappers, { ...ground, readings, player });
      }),
      ...wrappers.late(practiceChannels, async () => {
        const [{ practiceAnswers }, { PracticeService }] = await Promise.all([
          import('../requests/practice'),
          import('../services/practice/practiceService'),
        ]);
        return practiceAnswers(wrappers, new PracticeService({ readings, details, log: logAs('[PracticeExam]') }));
      }),
    },
  };
}
