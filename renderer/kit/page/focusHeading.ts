/** Gives the focus to the heading of what is on screen, for whoever has nothing else to go back to. */
export const focusHeading = (): void =>
  document.querySelector<HTMLElement>('.view:not([hidden]) main:not([hidden]) h1')?.focus({ preventScroll: true });

/**
 * Runs an action that takes what was pressed off the screen; the heading comes next, be it the page's or a nearer one,
 * unless the person has gone elsewhere.
 */
export function goOnAtHeading(act: () => void, toHeading = focusHeading): void {
  act();
  requestAnimationFrame(() => {
    if (document.activeElement === document.body) toHeading();
  });
}
