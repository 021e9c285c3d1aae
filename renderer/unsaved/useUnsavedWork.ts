import { createContext, useContext, useEffect, useLayoutEffect, useRef } from 'react';
import type { UnsavedWorkKind, UnsavedWorkStatus } from './unsavedWork';
import type { UnsavedWorkRegistry } from './UnsavedWorkRegistry';

export const UnsavedWorkContext = createContext<UnsavedWorkRegistry | null>(null);

/**
 * Registers the screen's unsaved work for as long as the screen lives, so that nothing ends it unasked. Gives the
 * function to call when the status changed without a redraw.
 */
export function useUnsavedWork(
  kind: UnsavedWorkKind,
  status: () => UnsavedWorkStatus,
  save: () => Promise<boolean>,
): () => void {
  const registry = useContext(UnsavedWorkContext);
  if (!registry) throw new Error('useUnsavedWork() needs the Shell around it.');
  const latest = useRef({ status, save });
  useLayoutEffect(() => {
    latest.current = { status, save };
  });
  useEffect(
    () => registry.register({ kind, status: () => latest.current.status(), save: () => latest.current.save() }),
    [registry, kind],
  );
  useEffect(() => registry.changed());
  return registry.changed;
}
