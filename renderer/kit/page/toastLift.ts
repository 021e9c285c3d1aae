import { onDialogsChanged, topmostDialog } from './dialogs';

const marked = '[data-lifts-toasts]';

/** How high the bars of buttons at the window's lower edge reach, on each other or side by side. */
function heightOf(bars: readonly HTMLElement[]): number {
  const shown = bars.filter((bar) => bar.checkVisibility()).map((bar) => bar.getBoundingClientRect());
  if (shown.length === 0) return 0;
  const lowest = Math.min(innerHeight, Math.max(...shown.map(({ bottom }) => bottom)));
  return Math.max(0, Math.round(lowest - Math.min(...shown.map(({ top }) => top))));
}

/** From the window's edge to the toasts. */
const edge = 24;
const gap = 8;

/** In a dialog the toasts only go up where they would cover its buttons. */
function aboveButtons(buttons: Element | null | undefined, toasts: Element): number {
  if (!buttons) return 0;
  const { bottom, right, top } = buttons.getBoundingClientRect();
  const { height, left } = toasts.getBoundingClientRect();
  const covers = right > left && bottom > innerHeight - edge - height;
  const room = innerHeight - edge - height - gap;
  return covers ? Math.max(0, Math.round(Math.min(innerHeight - top + gap - edge, room))) : 0;
}

/**
 * Tells how far the toasts must go up to leave the buttons below them free, at once and whenever these come, go or grow;
 * gives the function that ends this.
 */
export function followToastLift(toasts: Element, follow: (height: number) => void): () => void {
  let bars: readonly HTMLElement[] = [];
  let dialog: Element | null = null;
  const buttons = () => dialog?.querySelector('footer');
  const measure = () => follow(dialog ? aboveButtons(buttons(), toasts) : heightOf(bars));
  // A bar whose area is hidden loses its size.
  const sizes = new ResizeObserver(measure);
  const observe = () => {
    sizes.disconnect();
    for (const element of dialog ? [toasts, dialog, buttons()] : bars)
      if (element) sizes.observe(element, { box: 'border-box' });
    measure();
  };
  const look = () => {
    const now = [...document.querySelectorAll<HTMLElement>(marked)];
    if (now.length === bars.length && now.every((bar, at) => bar === bars[at])) return;
    bars = now;
    observe();
  };
  const lookForDialog = () => {
    dialog = topmostDialog();
    observe();
  };
  const changes = new MutationObserver(look);
  changes.observe(document.body, { childList: true, subtree: true, attributeFilter: ['data-lifts-toasts'] });
  const stop = onDialogsChanged(lookForDialog);
  // A dialog moves with the window's size, and keeps its own.
  window.addEventListener('resize', measure);
  look();
  lookForDialog();
  return () => {
    stop();
    window.removeEventListener('resize', measure);
    changes.disconnect();
    sizes.disconnect();
  };
}
