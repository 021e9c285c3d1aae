import { useEffect } from 'react';

const product = 'Tovilo';

/** Names the window after what it shows, the most special part first, for as long as the screen is active. */
export function useWindowTitle(active: boolean, parts: readonly string[]): void {
  const title = [...parts, product].join(' – ');
  useEffect(() => {
    if (!active) return;
    document.title = title;
    return () => {
      document.title = product;
    };
  }, [active, title]);
}
