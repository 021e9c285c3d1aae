import { useLayoutEffect, useRef, type RefObject } from 'react';

/**
 * A button that is disabled while its work runs loses the focus. It gets it back with the work's end, unless the person
 * has gone elsewhere.
 */
export function useKeptFocus(disabled: boolean): RefObject<HTMLButtonElement | null> {
  const button = useRef<HTMLButtonElement>(null);
  const wasDisabled = useRef(false);
  const hadFocus = useRef(false);
  // Asked while the button is drawn: some browsers take the focus away as soon as it is disabled.
  const focused = document.activeElement;
  useLayoutEffect(() => {
    if (disabled === wasDisabled.current) return;
    wasDisabled.current = disabled;
    if (disabled) hadFocus.current = focused === button.current;
    else if (hadFocus.current && document.activeElement === document.body) button.current?.focus();
  });
  return button;
}
