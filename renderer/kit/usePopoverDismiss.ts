import { useEffect, useEffectEvent, type RefObject } from 'react';

/** Closes an open menu or popover on a press outside of it and on Escape, which leads back to its trigger. */
export function usePopoverDismiss(
  open: boolean,
  onDismiss: () => void,
  containerRef: RefObject<HTMLElement | null>,
  triggerRef: RefObject<HTMLElement | null>,
): void {
  const pressed = useEffectEvent((event: PointerEvent) => {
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
    const onPress = (event: PointerEvent) => pressed(event);
    const onKey = (event: KeyboardEvent) => typed(event);
    document.addEventListener('pointerdown', onPress, true);
    document.addEventListener('keydown', onKey);
    return () => {
      document.removeEventListener('pointerdown', onPress, true);
      document.removeEventListener('keydown', onKey);
    };
  }, [open]);
}
