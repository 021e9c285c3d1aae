/*
 * Turns targets, the short names of things in the workspace, into requests that the window can
 * follow, and marks their news as seen. A target is first looked up in the record and the sources,
 * and where that finds nothing the request names just the area. Notifications carry a target as
 * query text, which is checked again when the click hands it back.
 */
import {
  areaOfTarget,
  parseTarget,
  targetText,
  type Area,
  type NavigationRequest,
  type Target,
} from '../../../bridge/navigation';
import type { SessionLease } from '../../session';
import { folderPath } from './accountSnapshot';
import { withAllSeen, withTargetSeen } from './newsChanges';
import type { WorkspaceData } from './workspaceData';

type Opened = NavigationRequest['target'];

/** What to open for a target; undefined when the workspace does not know the thing (any more). */
function openedBy({ kind, id }: Target, { sources, record }: Pick<WorkspaceData, 'sources' | 'record'>): Opened {
  switch (kind) {
    case 'mail':
      return { kind, mailId: id };
    case 'exam':
      return { kind, refId: id };
    case 'folder': {
      // Without a known path this answers undefined, and resolve falls back to the courses area.
      const path = folderPath(id, sources, record);
      return path && { kind, refId: id, path };
    }
    case 'class':
      return record?.classPage?.refId === id ? { kind, refId: id } : undefined;
    case 'report':
      return record?.berichtsheft?.reports.some(({ requestId }) => requestId === id)
        ? { kind, requestId: id }
        : undefined;
    case 'learn':
      return undefined;
  }
}

/** Where the window goes for a target: at least to its area. */
export function resolve(workspace: Pick<WorkspaceData, 'sources' | 'record'>, target: Target): NavigationRequest {
  const opened = openedBy(target, workspace);
  return { section: areaOfTarget[target.kind], ...(opened ? { target: opened } : {}) };
}

/**
 * Items are matched by the text of their target, so it has to be written in the same form as the
 * stored one.
 */
export const markSeen = (workspace: WorkspaceData, lease: SessionLease, target: Target): void =>
  workspace.change(lease, (record) => withTargetSeen(record, targetText(target)));

export const markAllSeen = (workspace: WorkspaceData, lease: SessionLease): void =>
  workspace.change(lease, withAllSeen);

/** What a click on a desktop notification asks for. */
export interface Launch {
  readonly section?: Area;
  readonly target?: Target;
}

/** The click as the operating system hands it back to the app. */
export const launchArguments = ({ section, target }: Launch): string =>
  new URLSearchParams({
    ...(section ? { section } : {}),
    ...(target ? { target: targetText(target) } : {}),
  }).toString();

/**
 * Targets of other kinds are dropped from a click, and the section beside them decides.
 */
const launchTargets: ReadonlySet<Target['kind']> = new Set(['mail', 'exam', 'folder', 'class']);
const launchSections = ['mail', 'exams', 'courses'] as const;

export function parseLaunchArguments(value: unknown): Launch {
  if (typeof value !== 'string') return {};
  const given = new URLSearchParams(value);
  const target = parseTarget(given.get('target'));
  // The area comes from the target, so a section that contradicts it has no effect.
  if (target && launchTargets.has(target.kind)) return { section: areaOfTarget[target.kind], target };
  // Searching the list, instead of casting the text, gives back a known area or undefined.
  const section = launchSections.find((area) => area === given.get('section'));
  return section ? { section } : {};
}
