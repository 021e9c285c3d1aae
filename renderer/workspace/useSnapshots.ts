import { createContext, useContext } from 'react';
import type { WorkspaceSnapshots } from '../../bridge/workspace';

export const SnapshotsContext = createContext<WorkspaceSnapshots | null>(null);

/** All that the app knows of the workspace; null until it is there. */
export const useSnapshots = (): WorkspaceSnapshots | null => useContext(SnapshotsContext);
