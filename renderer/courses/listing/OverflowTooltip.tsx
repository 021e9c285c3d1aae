import type { ReactNode } from 'react';
import { createPortal } from 'react-dom';
import styles from './OverflowTooltip.module.css';

const gap = 6;
const margin = 12;

interface Size {
  readonly width: number;
  readonly height: number;
}

interface Place {
  readonly top: number;
  readonly left: number;
}

/** Below what it explains, or above where there is no room, and always inside the window. */
export function placeTooltip(anchor: Pick<DOMRect, 'top' | 'bottom' | 'left'>, tooltip: Size, inside: Size): Place {
  const below = anchor.bottom + gap;
  const fits = below + tooltip.height <= inside.height - margin;
  return {
    top: fits ? below : Math.max(margin, anchor.top - gap - tooltip.height),
    left: Math.max(margin, Math.min(anchor.left, inside.width - margin - tooltip.width)),
  };
}

interface OverflowTooltipProps {
  readonly anchor: DOMRect;
  readonly children: ReactNode;
}

/** Only for eyes: what reads the screen aloud has the whole name anyway. */
export function OverflowTooltip({ anchor, children }: OverflowTooltipProps) {
  const comeUp = (element: HTMLElement | null) => {
    if (!element) return;
    const { width, height } = element.getBoundingClientRect();
    const { top, left } = placeTooltip(anchor, { width, height }, { width: innerWidth, height: innerHeight });
    element.style.translate = `${left}px ${top}px`;
    element.style.visibility = 'visible';
  };
  return createPortal(
    <div ref={comeUp} className={styles.tooltip} aria-hidden>
      {children}
    </div>,
    document.body,
  );
}
