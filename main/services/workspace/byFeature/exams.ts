import type { ExamRecord } from '../../../../bridge/exams';
import type { SessionLease } from '../../../session';
import type { WorkspaceData } from '../workspaceData';

/** The exams were listed by a request that began at this time. */
export function examsListing(
  workspace: WorkspaceData,
  lease: SessionLease,
  exams: readonly ExamRecord[],
  foldersComplete: boolean,
  at: number,
): void {
  if (!workspace.isCurrent(lease)) return;
  workspace.sources.offerExams(exams, foldersComplete, at);
  workspace.afterRead('exams');
}
