import { isDialogOpen } from './dialogs';
import { textFields } from './textFields';
import { useWindowKeys } from './useWindowKeys';

/** Where the arrow keys have a meaning of their own. */
const ownArrows = `${textFields}, select, [role="menu"], [role="tablist"]`;

/** The arrow keys lead to the next and the previous thing in a list, wherever the focus is. */
export const useArrowKeys = (enabled: boolean, onMove: (step: 1 | -1) => boolean): void =>
  useWindowKeys(enabled, (event) => {
    const isArrow = event.key === 'ArrowDown' || event.key === 'ArrowUp';
    if (!isArrow || event.defaultPrevented || event.altKey || event.ctrlKey || event.metaKey || isDialogOpen()) return;
    if (event.target instanceof Element && event.target.closest(ownArrows)) return;
    if (onMove(event.key === 'ArrowDown' ? 1 : -1)) event.preventDefault();
  });
