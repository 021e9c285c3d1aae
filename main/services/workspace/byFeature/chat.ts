import type { SessionLease } from '../../../session';
import type { ZuzChatFiles } from '../accountRecord';
import { withZuzChatFiles } from '../recordChanges';
import type { WorkspaceData } from '../workspaceData';

/** The assistant told which files it takes: their types by file name extension, or none. */
export function zuzChatFiles(workspace: WorkspaceData, lease: SessionLease, types: ReadonlyMap<string, string>): void {
  const readAt = workspace.now();
  const files: ZuzChatFiles = types.size > 0 ? { state: 'on', readAt, types: [...types] } : { state: 'off', readAt };
  workspace.change(lease, (record) => withZuzChatFiles(record, files));
}
