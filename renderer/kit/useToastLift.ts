import { useCallback } from 'react';

const lift = '--toast-lift';

/** Keeps the toasts above a bar of buttons at the window's lower edge, for as long as it is on screen. */
export const useToastLift = () =>
  useCallback((bar: HTMLElement | null) => {
    if (!bar) return;
    const { style } = document.documentElement;
    // It has no height while its area is not on screen.
    const size = new ResizeObserver(() => style.setProperty(lift, `${bar.offsetHeight}px`));
    size.observe(bar);
    return () => {
      size.disconnect();
      style.removeProperty(lift);
    };
  }, []);
