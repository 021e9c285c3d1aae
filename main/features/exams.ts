import { examsChannels } from '../../bridge/requests/exams';
import { logAs } from '../log';
import { ExamDetailsCache, readExamDetails } from '../services/exams/examDetailsCache';
import { ExamReadings } from '../services/exams/examReadings';
import { ExamsMemory, readExamsDocument } from '../services/exams/examsMemory';
import type { Ground } from './ground';

/** The trainee's exams: found on the platform, and remembered. */
export function examsFeature(ground: Ground) {
  const { files, workspace, wrappers } = ground;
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
  return {
    memory,
    readings,
    details,
    answers: wrappers.late(examsChannels, async () => {
      const [{ examsAnswers }, { reviewAnswers }] = await Promise.all([
        import('../requests/exams'),
        import('../requests/review'),
      ]);
      return {
        ...examsAnswers(wrappers, { ...ground, readings }),
        ...reviewAnswers(wrappers, { readings, details }),
      };
    }),
  };
}
