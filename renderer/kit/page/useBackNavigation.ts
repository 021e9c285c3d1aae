/*
 * Turns the back gestures of keyboard and mouse into a call of goBack, with both listeners on the
 * window only while enabled.
 */
import { useEffect, useEffectEvent } from 'react';
import { isDialogOpen } from './dialogs';

const backButton = 3;

/** Lets Alt+←, the keyboard's and the mouse's back button lead back, while enabled. */
export function useBackNavigation(enabled: boolean, goBack: () => boolean): void {
  const typed = useEffectEvent((event: KeyboardEvent) => {
    const meant = (event.altKey && event.key === 'ArrowLeft') || event.key === 'BrowserBack';
    // An open dialog keeps goBack from being called at all. The key's default action is stopped
    // only when goBack returns true, so an unused key press stays with the browser.
    if (meant && !isDialogOpen() && goBack()) event.preventDefault();
  });
  const released = useEffectEvent((event: MouseEvent) => {
    if (event.button === backButton && !isDialogOpen()) goBack();
  });
  useEffect(() => {
    if (!enabled) return;
    const onKey = (event: KeyboardEvent) => typed(event);
    const onRelease = (event: MouseEvent) => released(event);
    window.addEventListener('keydown', onKey);
    window.addEventListener('mouseup', onRelease);
    return () => {
      window.removeEventListener('keydown', onKey);
      window.removeEventListener('mouseup', onRelease);
    };
  }, [enabled]);
}
