import { isDialogOpen } from '../kit/dialogs';
import { textFields } from '../kit/textFields';
import { useWindowKeys } from '../kit/useWindowKeys';

/** Where the arrow keys have a meaning of their own. */
const ownArrows = `${textFields}, select, [role="menu"], [role="tablist"]`;

/** The arrow keys open the next and the previous mail. */
export const useMailKeys = (enabled: boolean, onMove: (step: 1 | -1) => boolean): void =>
  useWindowKeys(enabled, (event) => {
    const isArrow = event.key === 'ArrowDown' || event.key === 'ArrowUp';
    if (!isArrow || event.defaultPrevented || event.altKey || event.ctrlKey || event.metaKey || isDialogOpen()) return;
    if (event.target instanceof Element && event.target.closest(ownArrows)) return;
    if (onMove(event.key === 'ArrowDown' ? 1 : -1)) event.preventDefault();
  });
