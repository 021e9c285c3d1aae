import type { CourseTree, RepositoryItem } from '../../../../bridge/courses';
import type { FolderStep } from '../../../../bridge/navigation';
import type { SessionLease } from '../../../session';
import { oneOf } from '../../values';
import { withCourseLevel } from '../recordChanges';
import type { WorkspaceData } from '../workspaceData';

type Item = Pick<RepositoryItem, 'id' | 'title' | 'type' | 'locked'>;

function stepOf({ id, title, type: word, locked }: Item): FolderStep | undefined {
  const type = oneOf(['crs', 'grp', 'fold'], word);
  return type && !locked && /^\d+$/.test(id) ? { refId: id, title, type } : undefined;
}

/** A course or folder was listed: the folders that open are remembered for the course tree. */
export function courseLevel(
  workspace: WorkspaceData,
  lease: SessionLease,
  refId: string,
  items: readonly Item[],
): void {
  const folders = items.flatMap((item) => stepOf(item) ?? []);
  workspace.change(lease, (record) => withCourseLevel(record, refId, folders, workspace.now()));
}

/** The folders inside each course or folder that was ever listed, by its ref id. */
export async function courseTree(workspace: WorkspaceData, lease: SessionLease): Promise<CourseTree> {
  const levels = (await workspace.loaded(lease))?.courseTree ?? {};
  return Object.fromEntries(Object.entries(levels).map(([refId, { folders }]) => [refId, folders]));
}
