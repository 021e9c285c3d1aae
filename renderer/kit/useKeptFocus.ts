import { useLayoutEffect, useRef, type RefObject } from 'react';

/**
 * A button that is disabled while its work runs loses the focus. It gets it back with the work's end, unless the person
 * has gone elsewhere.
 */
export function useKeptFocus(disabled: boolean): RefObject<HTMLButtonElement | null> {
  const button = useRef<HTMLButtonElement>(null);
  const hadFocus = useRef(false);
  useLayoutEffect(() => {
    // The browser takes the focus away a moment after this.
    if (disabled) hadFocus.current = document.activeElement === button.current;
    else if (hadFocus.current && document.activeElement === document.body) button.current?.focus();
  }, [disabled]);
  return button;
}
