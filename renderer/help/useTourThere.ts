import { useSyncExternalStore } from 'react';
import { stepsOnScreen } from './onScreen';
import type { TourId } from './tours';

function onPageChanged(listener: () => void): () => void {
  const changes = new MutationObserver(listener);
  changes.observe(document.body, { subtree: true, childList: true, attributeFilter: ['hidden', 'inert'] });
  window.addEventListener('resize', listener);
  return () => {
    changes.disconnect();
    window.removeEventListener('resize', listener);
  };
}

/** Whether a tour has something to show: what still loads below the help may come any moment. */
export const useTourThere = (tour: TourId | null): boolean =>
  useSyncExternalStore(onPageChanged, () => tour !== null && stepsOnScreen(tour).length > 0);
