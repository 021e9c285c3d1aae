/*
 * Searches places for the typed text after a short pause. Each answer carries its query, so the
 * hook returns only what belongs to the current text.
 */
import { useEffect, useState } from 'react';
import type { WeatherPlace } from '../../../bridge/weatherPlaces';

interface Found {
  readonly query: string;
  readonly places: readonly WeatherPlace[] | 'failed';
}

const typingPauseMs = 120;

async function search(query: string): Promise<Found> {
  try {
    // Loaded on demand; a failed import ends as 'failed' too.
    const { findPlaces, placeIndex } = await import('./placeIndex');
    return { query, places: findPlaces(placeIndex, query) };
  } catch {
    return { query, places: 'failed' };
  }
}

/** The places that are found for what is typed; null while they are searched. */
export function usePlaceSearch(query: string, active: boolean): Found['places'] | null {
  const [found, setFound] = useState<Found | null>(null);
  useEffect(() => {
    if (!active) return;
    let wanted = true;
    const start = setTimeout(() => {
      void search(query).then((places) => {
        if (wanted) setFound(places);
      });
    }, typingPauseMs);
    return () => {
      // Drops a late answer to an older query, which clearing the timer cannot stop once the
      // search runs.
      wanted = false;
      clearTimeout(start);
    };
  }, [query, active]);
  return found?.query === query ? found.places : null;
}
