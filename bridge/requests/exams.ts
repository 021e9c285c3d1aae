import type { ChannelsOf, Unbuilt } from '../contract';
import type { ExamRecord } from '../exams';

export interface ExamsRequests {
  getExams(operationId: string, fresh: boolean): readonly ExamRecord[];
  openExam(refId: string, page: 'info' | 'results'): null;
  getExamEvaluation: Unbuilt;
  getQuestionSolution: Unbuilt;
  /** A picture of the platform's texts as a data address. */
  fetchExamImage(address: string): string;
}

export const examsChannels = {
  getExams: 'exams:getExams',
  openExam: 'exams:openExam',
  getExamEvaluation: 'exams:getExamEvaluation',
  getQuestionSolution: 'exams:getQuestionSolution',
  fetchExamImage: 'exams:fetchExamImage',
} as const satisfies ChannelsOf<ExamsRequests>;
