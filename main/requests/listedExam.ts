import type { ExamRecord } from '../../bridge/exams';
import { getExam } from '../ecampus/exams/exams';
import { AppError } from '../errors';
import type { ExamReadings } from '../services/exams/examReadings';
import type { SessionLease } from '../session';

/** The exam that the platform lists under this ref id; where nothing is listed yet, it is read first. */
export async function listedExam(
  readings: Pick<ExamReadings, 'listedExams'>,
  lease: SessionLease,
  refId: string,
): Promise<ExamRecord> {
  const exam = getExam(await readings.listedExams(lease, refId), refId);
  if (!exam) throw new AppError('not-found', 'Unknown exam. Refresh the exams and try again.');
  return exam;
}
