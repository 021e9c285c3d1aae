import { useSyncExternalStore } from 'react';
import type { Watched } from '../kit/watched';

/** One fact of a watched value; the component draws again only when that changes. */
export const useChosen = <Value, Fact extends string | number | boolean | null | undefined>(
  watched: Watched<Value>,
  choose: (value: Value) => Fact,
): Fact => useSyncExternalStore(watched.subscribe, () => choose(watched.get()));
