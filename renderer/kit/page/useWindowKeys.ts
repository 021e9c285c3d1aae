import { useEffect, useEffectEvent } from 'react';

/** Hears every key of the window while enabled, as a screen does that is on display. */
export function useWindowKeys(enabled: boolean, onKey: (event: KeyboardEvent) => void): void {
  const typed = useEffectEvent(onKey);
  useEffect(() => {
    if (!enabled) return;
    const hear = (event: KeyboardEvent) => typed(event);
    window.addEventListener('keydown', hear);
    return () => window.removeEventListener('keydown', hear);
  }, [enabled]);
}
