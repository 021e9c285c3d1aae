const marked = '[data-lifts-toasts]';

/** How high the bars of buttons at the window's lower edge reach, on each other or side by side. */
function heightOf(bars: readonly HTMLElement[]): number {
  const shown = bars.filter((bar) => bar.checkVisibility()).map((bar) => bar.getBoundingClientRect());
  if (shown.length === 0) return 0;
  const lowest = Math.min(innerHeight, Math.max(...shown.map(({ bottom }) => bottom)));
  return Math.max(0, Math.round(lowest - Math.min(...shown.map(({ top }) => top))));
}

/** Tells how high those bars reach, at once and whenever one comes, goes or grows; gives the function that ends this. */
export function followToastLift(follow: (height: number) => void): () => void {
  let bars: readonly HTMLElement[] = [];
  const measure = () => follow(heightOf(bars));
  // A bar whose area is hidden loses its size.
  const sizes = new ResizeObserver(measure);
  const look = () => {
    const now = [...document.querySelectorAll<HTMLElement>(marked)];
    if (now.length === bars.length && now.every((bar, at) => bar === bars[at])) return;
    bars = now;
    sizes.disconnect();
    for (const bar of bars) sizes.observe(bar, { box: 'border-box' });
    measure();
  };
  const changes = new MutationObserver(look);
  changes.observe(document.body, { childList: true, subtree: true, attributeFilter: ['data-lifts-toasts'] });
  look();
  measure();
  return () => {
    changes.disconnect();
    sizes.disconnect();
  };
}
