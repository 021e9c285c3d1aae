/*
 * Keeps a component in step with the browser's online state; `follow` is one constant function, so
 * React need not subscribe anew at each render.
 */
import { useSyncExternalStore } from 'react';

function follow(listener: () => void): () => void {
  window.addEventListener('online', listener);
  window.addEventListener('offline', listener);
  return () => {
    window.removeEventListener('online', listener);
    window.removeEventListener('offline', listener);
  };
}

/** Whether the computer has a network at all. */
export const useOnline = (): boolean => useSyncExternalStore(follow, () => navigator.onLine);
