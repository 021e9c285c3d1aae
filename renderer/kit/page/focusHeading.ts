/** Gives the focus to the heading of what is on screen, for whoever has nothing else to go back to. */
export const focusHeading = (): void =>
  document.querySelector<HTMLElement>('.view:not([hidden]) main h1')?.focus({ preventScroll: true });
