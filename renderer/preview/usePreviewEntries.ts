import { useCallback, useState } from 'react';
import { startOperation } from '../kit/session/operation';
import { useSessionGeneration } from '../kit/session/useSessionGeneration';
import type { PreviewEntry } from './KmPreviewPaper';
import { storePreview, type PreviewCache } from './previewCache';
import type { PreviewAnswer } from './useMaterialPreview';

export interface PreviewEntries {
  readonly entryOf: (id: string) => PreviewEntry;
  /** Loads an item's preview, unless that is going on already. */
  readonly load: (id: string) => void;
  /** Keeps an answer that was loaded elsewhere. */
  readonly keep: (id: string, answer: PreviewAnswer) => void;
}

const idle: PreviewEntry = { state: 'idle' };

/** The previews that a screen has loaded in this sign-in; its small and its large view share them. */
export function usePreviewEntries(): PreviewEntries {
  const generation = useSessionGeneration();
  const [cache, setCache] = useState<PreviewCache>({ generation, entries: new Map() });
  const entries = cache.generation === generation ? cache.entries : undefined;

  const store = useCallback(
    (id: string, entry: PreviewEntry) => setCache((last) => storePreview(last, id, entry, generation)),
    [generation],
  );
  const keep = useCallback((id: string, result: PreviewAnswer) => store(id, { state: 'done', result }), [store]);
  const entryOf = (id: string): PreviewEntry => entries?.get(id) ?? idle;
  const load = (id: string): void => {
    if (entryOf(id).state === 'loading') return;
    store(id, { state: 'loading' });
    const { operationId } = startOperation(generation);
    void window.api.previewMaterial(id, operationId, generation).then((result) => keep(id, result));
  };
  return { entryOf, load, keep };
}
