import { useEffect, useRef, type RefObject } from 'react';
import styles from './Pdf.module.css';

interface SidewaysBarProps {
  readonly area: RefObject<HTMLElement | null>;
  /** How wide the area's content is. */
  readonly width: number;
}

/** The scroll bar of pages that are wider than the window, in sight at its bottom instead of below the last page. */
export function SidewaysBar({ area, width }: SidewaysBarProps) {
  const bar = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const [pages, own] = [area.current, bar.current];
    if (!pages || !own) return;
    const follow = (leader: Element, follower: Element) => () => {
      follower.scrollLeft = leader.scrollLeft;
    };
    const [pagesMoved, barMoved] = [follow(pages, own), follow(own, pages)];
    pagesMoved();
    pages.addEventListener('scroll', pagesMoved, { passive: true });
    own.addEventListener('scroll', barMoved, { passive: true });
    return () => {
      pages.removeEventListener('scroll', pagesMoved);
      own.removeEventListener('scroll', barMoved);
    };
  }, [area, width]);
  return (
    <div ref={bar} className={styles.sideways} aria-hidden>
      <div style={{ width }} />
    </div>
  );
}
