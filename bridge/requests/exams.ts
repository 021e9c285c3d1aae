import type { ChannelsOf, Unbuilt } from '../contract';

export interface ExamsRequests {
  getExams: Unbuilt;
  openExam: Unbuilt;
  getExamEvaluation: Unbuilt;
  getQuestionSolution: Unbuilt;
  fetchExamImage: Unbuilt;
}

export const examsChannels = {
  getExams: 'exams:getExams',
  openExam: 'exams:openExam',
  getExamEvaluation: 'exams:getExamEvaluation',
  getQuestionSolution: 'exams:getQuestionSolution',
  fetchExamImage: 'exams:fetchExamImage',
} as const satisfies ChannelsOf<ExamsRequests>;
