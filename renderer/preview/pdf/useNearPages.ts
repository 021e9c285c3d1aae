import { useEffect, useState, type RefObject } from 'react';
import { scrollerOf } from './scroller';

const firstPage: ReadonlySet<number> = new Set([1]);

/** The pages on screen and up to two screens above and below it. */
export function useNearPages(area: RefObject<HTMLElement | null>, count: number): ReadonlySet<number> {
  const [near, setNear] = useState(firstPage);

  useEffect(() => {
    if (!area.current || count === 0) return;
    const seen = new Set<number>();
    const observer = new IntersectionObserver(
      (entries) => {
        for (const { target, isIntersecting } of entries) {
          const page = target instanceof HTMLElement ? Number(target.dataset['page']) : 0;
          if (isIntersecting) seen.add(page);
          else seen.delete(page);
        }
        setNear(new Set(seen));
      },
      // The margin widens only the root itself, which must therefore be what clips the pages.
      { root: scrollerOf(area.current), rootMargin: '200% 0px' },
    );
    for (const page of area.current.querySelectorAll('[data-page]')) observer.observe(page);
    return () => observer.disconnect();
  }, [area, count]);

  return near;
}
