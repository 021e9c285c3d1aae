import { useContext, useState, useSyncExternalStore } from 'react';
import type { UnsavedWorkRegistry } from './UnsavedWorkRegistry';
import { UnsavedWorkContext } from './useUnsavedWork';

export interface UnsavedReport {
  readonly label?: string | undefined;
  readonly changes?: number | undefined;
}

function unsavedReport(registry: UnsavedWorkRegistry): UnsavedReport | null {
  const found = registry
    .pending()
    .find(({ source, status }) => source.kind === 'berichtsheft' && status.state === 'unsaved');
  return found ? { label: found.status.label, changes: found.status.changes } : null;
}

/** Gives the last report again while it says the same, so that nothing draws anew for it. */
function keptReport(registry: UnsavedWorkRegistry): () => UnsavedReport | null {
  let kept: UnsavedReport | null = null;
  return () => {
    const report = unsavedReport(registry);
    const same = report?.label === kept?.label && report?.changes === kept?.changes && !report === !kept;
    if (!same) kept = report;
    return kept;
  };
}

/** The weekly report that holds unsaved changes, if one does. */
export function useUnsavedReport(): UnsavedReport | null {
  const registry = useContext(UnsavedWorkContext);
  if (!registry) throw new Error('useUnsavedReport() needs the Shell around it.');
  const [read] = useState(() => keptReport(registry));
  return useSyncExternalStore(registry.subscribe, read);
}
