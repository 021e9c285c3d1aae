import type { NavigationRequest } from '../../../bridge/navigation';
import { resolve, type Launch } from './navigation';
import type { WorkspaceData } from './workspaceData';

interface ShownWindow {
  show(): void;
  /** The page, once it has loaded. */
  readonly listeningPage: unknown;
  send(name: 'navigate', request: NavigationRequest): void;
}

/** A desktop notification was clicked: the window comes forward and, when it is listening, opens what was named. */
export function openFromToast(
  { section, target }: Launch,
  mainWindow: ShownWindow,
  workspace: Pick<WorkspaceData, 'sources' | 'record'>,
): void {
  mainWindow.show();
  const request = target ? resolve(workspace, target) : section && { section };
  if (request && mainWindow.listeningPage) mainWindow.send('navigate', request);
}
