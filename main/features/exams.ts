import { logAs } from '../log';
import { examsAnswers } from '../requests/exams';
import { reviewAnswers } from '../requests/review';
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
    answers: {
      ...examsAnswers(wrappers, { ...ground, readings }),
      ...reviewAnswers(wrappers, { readings, details }),
    },
  };
}
