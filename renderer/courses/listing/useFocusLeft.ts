import { useLayoutEffect, useRef, type RefObject } from 'react';

const idOf = ({ dataset }: HTMLElement): string | undefined => dataset.rowId ?? dataset.folderId;

/**
 * When what has the focus leaves its list, the first one left there takes it, or the search field when none is. For a
 * component that draws lists and stays while they change.
 */
export function useFocusLeft(searchRef: RefObject<HTMLInputElement | null>): void {
  const drawn = useRef(false);
  // Asked while the lists are drawn: what goes takes the focus along.
  const option = document.activeElement?.closest<HTMLElement>('[role="option"]');
  const list = option?.closest<HTMLElement>('[role="listbox"]');
  useLayoutEffect(() => {
    const isNew = !drawn.current;
    drawn.current = true;
    if (isNew || !option || option.isConnected || document.activeElement !== document.body) return;
    const left = list?.isConnected ? [...list.querySelectorAll<HTMLElement>('[role="option"]:enabled')] : [];
    // In a long list it may only have moved.
    const target = left.find((one) => idOf(one) === idOf(option)) ?? left[0] ?? searchRef.current;
    target?.focus();
  });
}
