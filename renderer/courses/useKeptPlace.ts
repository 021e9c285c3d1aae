import { useCallback, useEffect, useLayoutEffect, useRef, useState, type RefObject } from 'react';
import { openLevel, type Path } from './model/screenState';

interface KeptPlace {
  readonly listing: RefObject<HTMLDivElement | null>;
  readonly heading: RefObject<HTMLHeadingElement | null>;
  /** How far down the level was scrolled when it was left, in pixels; it is shown at that place. */
  readonly scrolledTo: number;
  /** Call it before the path changes. */
  readonly leave: (next: Path) => void;
}

/**
 * Where the focus goes when the level is there: for the keyboard to the folder one comes from, else to the first item.
 * After a click the list itself has it, so that arrow keys choose from it and nothing is marked that nobody chose.
 */
interface FocusWish {
  readonly byKeyboard: boolean;
  readonly folder: string | undefined;
}

const levelKey = (path: Path): string => openLevel({ path }) ?? '';

/** Going up leads back to where the list was scrolled, and the keyboard to the folder that it was in. */
export function useKeptPlace(path: Path, ready: boolean): KeptPlace {
  const listing = useRef<HTMLDivElement>(null);
  const heading = useRef<HTMLHeadingElement>(null);
  const offsets = useRef(new Map<string, number>());
  const scrollTo = useRef<number>(null);
  const [scrolledTo, setScrolledTo] = useState(0);
  const wish = useRef<FocusWish>(null);

  const leave = useCallback(
    (next: Path) => {
      const from = listing.current?.scrollTop ?? 0;
      offsets.current.set(levelKey(path), from);
      const goesUp = next.length < path.length;
      const to = goesUp ? (offsets.current.get(levelKey(next)) ?? 0) : 0;
      // Scrolling makes the browser lay out the new list at once, so only where it is needed.
      scrollTo.current = from === to ? null : to;
      setScrolledTo(to);
      const focused = document.activeElement;
      const byKeyboard = focused?.matches(':focus-visible') === true;
      // Who was led here from elsewhere stays on the heading.
      const stays = focused === heading.current && !byKeyboard;
      // The way back in the top bar ends at the courses, and takes the focus with it.
      wish.current =
        focused?.closest('main, .location') && !stays
          ? { byKeyboard, folder: goesUp ? path[next.length]?.refId : undefined }
          : null;
    },
    [path],
  );

  // Before it is painted, so that nobody sees the list jump.
  useLayoutEffect(() => {
    if (scrollTo.current === null) return;
    listing.current?.scrollTo({ top: scrollTo.current, behavior: 'instant' });
    scrollTo.current = null;
  }, [path]);

  useEffect(() => {
    if (!wish.current) return;
    const focused = document.activeElement;
    const lost = focused === document.body || focused?.matches(':disabled') === true;
    if (!lost && focused !== heading.current) {
      wish.current = null;
      return;
    }
    if (!ready) {
      heading.current?.focus({ preventScroll: true });
      return;
    }
    const { byKeyboard, folder } = wish.current;
    wish.current = null;
    if (!byKeyboard) {
      const list = listing.current?.querySelector<HTMLElement>('[role="listbox"]');
      (list ?? heading.current)?.focus({ preventScroll: true });
      return;
    }
    const cameFrom = folder && listing.current?.querySelector<HTMLElement>(`[data-folder-id="${CSS.escape(folder)}"]`);
    const target = cameFrom || listing.current?.querySelector<HTMLElement>('[role="option"][tabindex="0"]');
    (target || heading.current)?.focus({ preventScroll: target !== cameFrom });
  }, [path, ready]);

  return { listing, heading, scrolledTo, leave };
}
