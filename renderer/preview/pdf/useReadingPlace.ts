import { useEffect, useEffectEvent, useState, type RefObject } from 'react';
import { flushSync } from 'react-dom';
import { pageAt } from './layout';
import { scrollerOf } from './scroller';

/** Where in the window one reads. */
const readingLine = (): number => window.innerHeight * 0.34;

/** Which part of the pages' width stands in the middle of the window, from 0 to 1. */
const middleOf = (area: HTMLElement | null): number =>
  area ? (area.scrollLeft + area.clientWidth / 2) / area.scrollWidth : 0.5;

interface Layout {
  readonly tops: readonly number[];
  readonly heights: readonly number[];
}

interface ReadingPlace {
  readonly page: number;
  readonly goTo: (page: number) => void;
  /** Makes a change that moves or resizes the pages, and leads back to where one was reading. */
  readonly keepThrough: (change: () => void) => void;
}

/** Follows the page that is being read, and leads to others. */
export function useReadingPlace(area: RefObject<HTMLElement | null>, { tops, heights }: Layout): ReadingPlace {
  const [page, setPage] = useState(1);

  /** The reading line's distance below the top of the first page. */
  const position = (): number => readingLine() - (area.current?.getBoundingClientRect().top ?? 0);

  /** Scrolls so that a place of a page, from 0 to 1, comes to stand at a height of the window. */
  const bring = (number: number, fraction: number, height: number): void => {
    const target = area.current?.querySelector(`[data-page="${number}"]`);
    if (!target) return;
    const box = target.getBoundingClientRect();
    scrollerOf(target).scrollBy({ top: box.top + fraction * box.height - height, behavior: 'instant' });
  };

  const follow = useEffectEvent(() => setPage(pageAt(tops, position())));
  const ready = tops.length > 0;
  useEffect(() => {
    if (!area.current || !ready) return;
    let frame = 0;
    const moved = (): void => {
      frame ||= requestAnimationFrame(() => {
        frame = 0;
        follow();
      });
    };
    const scroller = scrollerOf(area.current);
    // The document itself reports its scrolling only to the window.
    const target = scroller === document.documentElement ? window : scroller;
    target.addEventListener('scroll', moved, { passive: true });
    window.addEventListener('resize', moved);
    // One may have scrolled already, as soon as the pages were there.
    moved();
    return () => {
      cancelAnimationFrame(frame);
      target.removeEventListener('scroll', moved);
      window.removeEventListener('resize', moved);
    };
  }, [area, ready]);

  const keepThrough = (change: () => void): void => {
    const at = position();
    const number = pageAt(tops, at);
    const fraction = (at - (tops[number - 1] ?? 0)) / (heights[number - 1] ?? 1);
    const middle = middleOf(area.current);
    flushSync(change);
    const left = (middle - middleOf(area.current)) * (area.current?.scrollWidth ?? 0);
    area.current?.scrollBy({ left, behavior: 'instant' });
    // Above the first page nothing is being read yet.
    if (at > 0) bring(number, Math.min(1, fraction), readingLine());
  };

  const goTo = (wanted: number): void => {
    const next = Math.min(tops.length, Math.max(1, wanted));
    bring(next, 0, Math.max(12, readingLine() - 48));
    setPage(next);
  };
  return { page, goTo, keepThrough };
}
