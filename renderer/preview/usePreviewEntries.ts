import { useCallback, useState } from 'react';
import { versionOf, type PreviewItem } from '../../bridge/preview';
import { startOperation } from '../kit/session/operation';
import { useSessionGeneration } from '../kit/session/useSessionGeneration';
import type { PreviewEntry } from './KmPreviewPaper';
import { storePreview, type PreviewCache } from './previewCache';
import type { PreviewAnswer } from './useMaterialPreview';

export interface PreviewEntries {
  readonly entryOf: (item: PreviewItem) => PreviewEntry;
  /** Loads an item's preview, unless that is going on already. */
  readonly load: (item: PreviewItem) => void;
  /** Keeps an answer that was loaded elsewhere. */
  readonly keep: (item: PreviewItem, answer: PreviewAnswer) => void;
}

const idle: PreviewEntry = { state: 'idle' };

/** The previews that a screen has loaded in this sign-in; its small and its large view share them. */
export function usePreviewEntries(): PreviewEntries {
  const generation = useSessionGeneration();
  const [cache, setCache] = useState<PreviewCache>({ generation, entries: new Map() });
  const entries = cache.generation === generation ? cache.entries : undefined;

  const store = useCallback(
    (item: PreviewItem, entry: PreviewEntry) =>
      setCache((last) => storePreview(last, versionOf(item), entry, generation)),
    [generation],
  );
  const keep = useCallback(
    (item: PreviewItem, result: PreviewAnswer) => store(item, { state: 'done', result }),
    [store],
  );
  const entryOf = (item: PreviewItem): PreviewEntry => entries?.get(versionOf(item)) ?? idle;
  const load = (item: PreviewItem): void => {
    if (entryOf(item).state === 'loading') return;
    store(item, { state: 'loading' });
    const { operationId } = startOperation(generation);
    void window.api.previewMaterial(item.id, operationId, generation).then((result) => keep(item, result));
  };
  return { entryOf, load, keep };
}
