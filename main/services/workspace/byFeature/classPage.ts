import type { ClassBuildings, FeedAudience } from '../../../../bridge/workspace';
import type { SessionLease } from '../../../session';
import { classPageOf, withClassPage, type ClassNoticesReading } from '../classPage';
import type { WorkspaceData } from '../workspaceData';

/** The class page was read. */
export function classNotices(workspace: WorkspaceData, lease: SessionLease, notices: ClassNoticesReading): void {
  workspace.change(lease, (record) => withClassPage(record, classPageOf(notices), workspace.now()));
}

export const classBuildings = ({ record }: Pick<WorkspaceData, 'record'>): ClassBuildings | undefined =>
  record?.classPage?.buildings;

/** Whether content is offered to the class of this sign-in; waits until the account's memory is there. */
export const feedAudienceFor = async (workspace: WorkspaceData, lease: SessionLease): Promise<FeedAudience> =>
  (await workspace.loaded(lease)) ? workspace.feedAudience : 'unknown';
