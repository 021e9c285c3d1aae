import { useLayoutEffect, useRef, type RefObject } from 'react';

/**
 * A button or field that is disabled while work runs loses the focus. It gets it back with the work's end, unless the
 * person has gone elsewhere.
 */
export function useKeptFocus<Control extends HTMLElement = HTMLButtonElement>(
  disabled: boolean,
): RefObject<Control | null> {
  const control = useRef<Control>(null);
  const wasDisabled = useRef(false);
  const hadFocus = useRef(false);
  // Asked while the button is drawn: some browsers take the focus away as soon as it is disabled.
  const focused = document.activeElement;
  useLayoutEffect(() => {
    if (disabled === wasDisabled.current) return;
    wasDisabled.current = disabled;
    if (disabled) hadFocus.current = focused === control.current;
    else if (hadFocus.current && document.activeElement === document.body) control.current?.focus();
  });
  return control;
}
