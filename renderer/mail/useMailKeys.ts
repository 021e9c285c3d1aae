import { useEffect, useEffectEvent } from 'react';
import { isDialogOpen } from '../kit/dialogs';

/** Where the arrow keys have a meaning of their own. */
const ownArrows =
  'input, textarea, select, [contenteditable]:not([contenteditable="false"]), [role="menu"], [role="tablist"]';

/** The arrow keys open the next and the previous mail. */
export function useMailKeys(enabled: boolean, onMove: (step: 1 | -1) => boolean): void {
  const typed = useEffectEvent((event: KeyboardEvent) => {
    const isArrow = event.key === 'ArrowDown' || event.key === 'ArrowUp';
    if (!isArrow || event.defaultPrevented || event.altKey || event.ctrlKey || event.metaKey || isDialogOpen()) return;
    if (event.target instanceof Element && event.target.closest(ownArrows)) return;
    if (onMove(event.key === 'ArrowDown' ? 1 : -1)) event.preventDefault();
  });
  useEffect(() => {
    if (!enabled) return;
    const onKey = (event: KeyboardEvent) => typed(event);
    window.addEventListener('keydown', onKey);
    return () => window.removeEventListener('keydown', onKey);
  }, [enabled]);
}
