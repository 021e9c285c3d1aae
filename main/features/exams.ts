import { closeEcampusWindows } from '../app/pages/ecampusWindow';
import { outdateExamReadings } from '../ecampus/exams/exams';
import { examPlayerTransport } from '../ecampus/exams/player/examSend';
import { playerRoute } from '../ecampus/exams/player/route';
import { logAs } from '../log';
import { examsAnswers } from '../requests/exams';
import { playerAnswers } from '../requests/player';
import { reviewAnswers } from '../requests/review';
import { ExamDetailsCache, readExamDetails } from '../services/exams/examDetailsCache';
import { ExamPlayerService } from '../services/exams/examPlayerService';
import { ExamReadings } from '../services/exams/examReadings';
import { ExamsMemory, readExamsDocument } from '../services/exams/examsMemory';
import type { Ground } from './ground';

/** The trainee's exams: found on the platform, remembered, taken and looked through. */
export function examsFeature(ground: Ground) {
  const { files, origin, workspace, wrappers } = ground;
  const memory = new ExamsMemory(
    files.open('exam-listing.json', { parse: readExamsDocument, log: logAs('[ExamsMemory]') }),
  );
  const readings = new ExamReadings({ memory, workspace });
  const details = new ExamDetailsCache(
    files.open('exam-details.json', {
      parse: readExamDetails,
      log: logAs('[ExamDetailsCache]'),
      allowPlaintext: true,
    }),
  );
  const player = new ExamPlayerService({
    transportOf: examPlayerTransport,
    holdBackground: (client) => client.holdBackground(),
    closeEcampusWindows: (refId) => closeEcampusWindows((url) => playerRoute(url, origin, refId) !== undefined),
    examsChanged: outdateExamReadings,
    log: logAs('[ExamPlayer]'),
  });
  return {
    memory,
    readings,
    details,
    player,
    answers: {
      ...examsAnswers(wrappers, { ...ground, readings }),
      ...playerAnswers(wrappers, { ...ground, readings, player }),
      ...reviewAnswers(wrappers, { readings, details }),
    },
  };
}
