import { useEffect, useState } from 'react';
import type { WindowSizingState } from '../../../bridge';

/** The window's size state as the main process tells it; null until it is known. */
export function useWindowSizing(): WindowSizingState | null {
  const [sizing, setSizing] = useState<WindowSizingState | null>(null);
  useEffect(() => {
    let open = true;
    const take = (next: WindowSizingState) => {
      // What the main process reports by itself is newer than the answer that is still on its way.
      open = false;
      setSizing(next);
    };
    const stop = window.api.onWindowSizingChanged(take);
    void window.api.getWindowSizing().then((answer) => {
      if (open && answer.ok) setSizing(answer.data);
    });
    return () => {
      open = false;
      stop();
    };
  }, []);
  return sizing;
}
