import { useEffect, useState } from 'react';

const tickMs = 20_000;

/** The current time, for as long as the area is on screen; behind it the clock stands still. */
export function useNow(active: boolean): number {
  const [now, setNow] = useState(() => Date.now());
  useEffect(() => {
    if (!active) return;
    const timer = setInterval(() => setNow(Date.now()), tickMs);
    return () => clearInterval(timer);
  }, [active]);
  return now;
}
