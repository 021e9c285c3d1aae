import { useEffect, useState } from 'react';

const tickMs = 20_000;

/** The current time, for as long as the area is on screen; behind it the clock stands still. */
export function useNow(active: boolean): number {
  const [now, setNow] = useState(() => Date.now());
  useEffect(() => {
    if (!active) return;
    const tick = () => setNow(Date.now());
    // Whoever comes back after hours must not read the countdowns of then.
    const first = setTimeout(tick);
    const timer = setInterval(tick, tickMs);
    return () => {
      clearTimeout(first);
      clearInterval(timer);
    };
  }, [active]);
  return now;
}
