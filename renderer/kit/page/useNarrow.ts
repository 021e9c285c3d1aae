import { useSyncExternalStore } from 'react';

const narrow = matchMedia('(max-width: 980px)');

const follow = (changed: () => void): (() => void) => {
  narrow.addEventListener('change', changed);
  return () => narrow.removeEventListener('change', changed);
};

/** Whether the window has no room for the details beside the list. */
export const useNarrow = (): boolean => useSyncExternalStore(follow, () => narrow.matches);
