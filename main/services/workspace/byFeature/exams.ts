import type { SessionLease } from '../../../session';
import type { ExamsListing } from '../sourceReadings';
import type { WorkspaceData } from '../workspaceData';

/** The exams were listed by a request that began at this time. */
export function examsListing(
  workspace: WorkspaceData,
  lease: SessionLease,
  listing: ExamsListing & { readonly startedAt: number },
): void {
  if (!workspace.isCurrent(lease)) return;
  workspace.sources.offerExams(listing, listing.startedAt);
  workspace.afterRead('exams');
}
