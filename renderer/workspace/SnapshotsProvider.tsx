import { useEffect, useState, type ReactNode } from 'react';
import type { WorkspaceSnapshots } from '../../bridge/workspace';
import { SnapshotsContext } from './useSnapshots';

interface SnapshotsProviderProps {
  readonly workspace: number;
  readonly children: ReactNode;
}

/** Follows what the app knows of one workspace; what comes of another one is not for these screens. */
export function SnapshotsProvider({ workspace, children }: SnapshotsProviderProps) {
  const [snapshots, setSnapshots] = useState<WorkspaceSnapshots | null>(null);
  useEffect(() => {
    let asking = true;
    const take = (next: WorkspaceSnapshots) => {
      if (next.workspace !== workspace) return;
      asking = false;
      setSnapshots(next);
    };
    const stop = window.api.onSnapshotsChanged(take);
    void window.api.getSnapshots().then((answer) => {
      // A notification that came first is newer than the answer.
      if (asking && answer.ok) take(answer.data);
    });
    return () => {
      asking = false;
      stop();
    };
  }, [workspace]);
  return <SnapshotsContext value={snapshots?.workspace === workspace ? snapshots : null}>{children}</SnapshotsContext>;
}
