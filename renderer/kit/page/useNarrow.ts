import { useSyncExternalStore } from 'react';

/** Makes a hook that tells whether the window is at most so wide. */
function upTo(width: number) {
  const query = matchMedia(`(max-width: ${width}px)`);
  const follow = (changed: () => void): (() => void) => {
    query.addEventListener('change', changed);
    return () => query.removeEventListener('change', changed);
  };
  return function useWidth(): boolean {
    return useSyncExternalStore(follow, () => query.matches);
  };
}

/** Whether the window has no room for the details beside the list. */
export const useNarrow = upTo(980);

/** Whether the top bar has no room for words on its buttons: with large letters, the sidebar leaves it little. */
export const useShortTopBar = upTo(1180);

/** Whether large letters leave a list no room between two columns. */
export const useLittleRoomForLetters = upTo(1180);
