/** The heading of what the area shows. */
export function headingIn(area: HTMLElement): HTMLElement | null {
  const regions = [...area.querySelectorAll('main')];
  return regions.find((region) => region.checkVisibility())?.querySelector('h1') ?? null;
}

/**
 * The first answer often brings another page with a heading of its own. It takes the focus along from the one that it
 * replaces, unless the person has gone elsewhere since.
 */
export function keepHeadingFocus(area: HTMLElement, first: HTMLElement): void {
  let heading = first;
  const moved = new AbortController();
  const { signal } = moved;
  const changes = new MutationObserver(() => {
    if (heading.isConnected) return;
    const next = headingIn(area);
    if (!next) return;
    heading = next;
    next.focus({ preventScroll: true });
  });
  changes.observe(area, { childList: true, subtree: true });
  signal.addEventListener('abort', () => changes.disconnect());
  document.addEventListener('focusin', ({ target }) => target !== heading && moved.abort(), { signal });
  document.addEventListener('pointerdown', () => moved.abort(), { signal });
}
