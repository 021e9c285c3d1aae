import { logAs } from '../log';
import { examsAnswers } from '../requests/exams';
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
  return { memory, readings, answers: examsAnswers(wrappers, { ...ground, readings }) };
}
