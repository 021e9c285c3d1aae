import type { ChannelsOf } from '../contract';
import type { ExamRecord } from '../exams';
import type { KnownExamDetails, QuestionSolution } from '../review';

export interface ExamsRequests {
  getExams(operationId: string, fresh: boolean): readonly ExamRecord[];
  openExam(refId: string, page: 'info' | 'results'): null;
  /** With `refresh` the platform is asked again, and the answers kept of this attempt are dropped. */
  getExamEvaluation(refId: string, activeId: string, pass: number, refresh: boolean): KnownExamDetails;
  /**
   * What is known of the attempt once a trainer's corrections are in it. The platform is asked behind everything else, and
   * once for each listing of the exams: after that, the answer is null.
   */
  getExamCorrections(refId: string, activeId: string, pass: number): KnownExamDetails | null;
  getQuestionSolution(refId: string, activeId: string, pass: number, questionId: string): QuestionSolution;
  /** A picture of the platform's texts as a data address. */
  fetchExamImage(address: string): string;
}

export const examsChannels = {
  getExams: 'exams:getExams',
  openExam: 'exams:openExam',
  getExamEvaluation: 'exams:getExamEvaluation',
  getExamCorrections: 'exams:getExamCorrections',
  getQuestionSolution: 'exams:getQuestionSolution',
  fetchExamImage: 'exams:fetchExamImage',
} as const satisfies ChannelsOf<ExamsRequests>;
