import { useEffect, useEffectEvent, type RefObject } from 'react';

/**
 * Closes an open menu or popover when the person presses or goes on outside of it, and on Escape, which leads back to its
 * trigger.
 */
export function usePopoverDismiss(
  open: boolean,
  onDismiss: () => void,
  containerRef: RefObject<HTMLElement | null>,
  triggerRef: RefObject<HTMLElement | null>,
): void {
  const wentOn = useEffectEvent((event: Event) => {
    if (!(event.target instanceof Node && containerRef.current?.contains(event.target))) onDismiss();
  });
  const typed = useEffectEvent((event: KeyboardEvent) => {
    if (event.key !== 'Escape') return;
    event.preventDefault();
    onDismiss();
    triggerRef.current?.focus();
  });
  useEffect(() => {
    if (!open) return;
    const onGoingOn = (event: Event) => wentOn(event);
    const onKey = (event: KeyboardEvent) => typed(event);
    document.addEventListener('pointerdown', onGoingOn, true);
    document.addEventListener('focusin', onGoingOn);
    document.addEventListener('keydown', onKey);
    return () => {
      document.removeEventListener('pointerdown', onGoingOn, true);
      document.removeEventListener('focusin', onGoingOn);
      document.removeEventListener('keydown', onKey);
    };
  }, [open]);
}
