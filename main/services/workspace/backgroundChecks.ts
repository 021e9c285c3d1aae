import { targetText, type Target } from '../../../bridge/navigation';
import type { AttentionKind, Source } from '../../../bridge/workspace';
import type { SessionLease } from '../../session';
import { withNews, withRecentMaterials } from './newsChanges';
import { storedId, withMaterialsScan, withStock } from './recordChanges';
import { storedFolderOf } from './sourceReadings';
import type { Readings } from './sourceSnapshots';
import type { WorkspaceData } from './workspaceData';

// What the background checks report to the workspace, and what they ask of it.

export interface SourceReporter<Reading> {
  started(): void;
  finished(reading: Reading): void;
  failed(failure: unknown): void;
}

/** Takes what a check of this source comes to, as long as the sign-in lasts on which it runs. */
export function reporter<Name extends Source>(
  workspace: WorkspaceData,
  lease: SessionLease,
  source: Name,
): SourceReporter<Readings[Name]> {
  const whileCurrent = (report: () => void): void => {
    if (workspace.isCurrent(lease)) report();
  };
  return {
    started: () => whileCurrent(() => workspace.sources.readStarted(source)),
    finished: (reading) =>
      whileCurrent(() => {
        workspace.sources.readFinished(source, reading);
        workspace.afterRead(source);
      }),
    failed: (failure) => whileCurrent(() => workspace.sources.readFailed(source, failure)),
  };
}

/**
 * What the check of a source had seen when the app last ran. Only a record that is there and holds nothing of it says
 * that it never ran.
 */
export type KeptStock = ReadonlySet<string> | 'first-run' | 'unavailable';

export async function keptStock(workspace: WorkspaceData, lease: SessionLease, source: Source): Promise<KeptStock> {
  const record = await workspace.loaded(lease);
  if (!record) return 'unavailable';
  const stock = record.stocks[source];
  return stock ? new Set(stock) : 'first-run';
}

export function keepStock(workspace: WorkspaceData, lease: SessionLease, source: Source, ids: Iterable<string>): void {
  workspace.change(lease, (record) => withStock(record, source, ids));
}

/** Whether the courses are too large to be looked through: the walk through them finds out, and asks before the next. */
export const materialsCapability = (workspace: WorkspaceData, lease: SessionLease) => ({
  /** What was there in an earlier run is kept on this computer. */
  knowsEarlier: async (): Promise<boolean> => typeof (await keptStock(workspace, lease, 'materials')) === 'object',
  tooLarge: async (): Promise<boolean> => (await workspace.loaded(lease)) !== undefined && workspace.tooLarge,
  foundTooLarge: (limit: number): void => {
    const mark = { state: 'too-large', detectedAt: workspace.now(), limit } as const;
    workspace.change(lease, (record) => withMaterialsScan(record, mark));
  },
  foundAvailable: (): void => workspace.change(lease, (record) => withMaterialsScan(record, null)),
});

/** One thing that a background check found for the first time. */
export interface FoundNews {
  readonly id: string;
  readonly kind: Exclude<AttentionKind, 'notices'>;
  readonly target: Target;
  readonly timestamp: number;
}

/** Remembers what a background check found until the trainee opens it; the lease is the one that it ran on. */
export function news(workspace: WorkspaceData, lease: SessionLease, events: readonly FoundNews[]): void {
  const items = events.map(({ id, kind, target, timestamp }) => ({
    id: storedId(id),
    kind,
    target: targetText(target),
    firstSeen: timestamp,
  }));
  const materials = items.filter(({ kind }) => kind === 'materials');
  const folders = Object.fromEntries(
    materials.flatMap(({ id }) => {
      const folder = workspace.sources.file(id.slice('material:'.length))?.folder;
      return folder ? [[folder.refId, storedFolderOf(folder)]] : [];
    }),
  );
  workspace.change(lease, (record) => withRecentMaterials(withNews(record, items, folders), materials, folders));
}
