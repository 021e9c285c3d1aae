import { useCallback, useEffect, useRef, useState, type FocusEvent, type ReactNode, type RefCallback } from 'react';
import { OverflowTooltip } from './OverflowTooltip';

const hoverDelayMs = 450;

/** Put on an element whose text may be cut off. */
export const truncates = { 'data-truncates': true } as const;

/** Whether any text inside that may be cut off is cut off. */
function hasTruncatedText(anchor: Element): boolean {
  return [...anchor.querySelectorAll('[data-truncates]')].some(
    (text) => text.scrollWidth > text.clientWidth + 1 || text.scrollHeight > text.clientHeight + 1,
  );
}

interface AnchorProps<Anchor extends HTMLElement> {
  readonly ref: RefCallback<Anchor>;
  readonly onMouseEnter: () => void;
  readonly onMouseLeave: () => void;
  readonly onFocus: (event: FocusEvent) => void;
  readonly onBlur: () => void;
  readonly onPointerDown: () => void;
}

interface OverflowTooltipParts<Anchor extends HTMLElement> {
  readonly anchorProps: AnchorProps<Anchor>;
  readonly tooltip: ReactNode;
}

/** Shows a name in full while a pointer or the keyboard rests on it, if it is cut off. */
export function useOverflowTooltip<Anchor extends HTMLElement>(content: ReactNode): OverflowTooltipParts<Anchor> {
  const anchor = useRef<Anchor | null>(null);
  const pending = useRef<ReturnType<typeof setTimeout>>(undefined);
  const [place, setPlace] = useState<DOMRect | null>(null);
  const shown = place !== null;

  const hide = () => {
    clearTimeout(pending.current);
    setPlace(null);
  };
  const openIn = (delay: number) => {
    clearTimeout(pending.current);
    pending.current = setTimeout(() => {
      const element = anchor.current;
      if (element?.isConnected && hasTruncatedText(element)) setPlace(element.getBoundingClientRect());
    }, delay);
  };

  useEffect(() => () => clearTimeout(pending.current), []);
  useEffect(() => {
    if (!shown) return;
    const gone = () => setPlace(null);
    const typed = (event: KeyboardEvent) => {
      if (event.key === 'Escape') gone();
    };
    window.addEventListener('scroll', gone, true);
    window.addEventListener('resize', gone);
    window.addEventListener('keydown', typed);
    return () => {
      window.removeEventListener('scroll', gone, true);
      window.removeEventListener('resize', gone);
      window.removeEventListener('keydown', typed);
    };
  }, [shown]);

  return {
    anchorProps: {
      ref: useCallback((element: Anchor | null) => {
        anchor.current = element;
      }, []),
      onMouseEnter: () => openIn(hoverDelayMs),
      onMouseLeave: hide,
      onFocus: (event) => {
        if (event.currentTarget.matches(':focus-visible')) openIn(0);
      },
      onBlur: hide,
      onPointerDown: hide,
    },
    tooltip: place && <OverflowTooltip anchor={place}>{content}</OverflowTooltip>,
  };
}
