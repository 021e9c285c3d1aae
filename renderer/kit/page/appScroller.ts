/** The one element in which the areas scroll. */
export const appScroller = (): HTMLElement | null => document.querySelector<HTMLElement>('.app-main');

/** Answers nothing: the promise that Chromium gives would pass for an effect's clean-up. */
export function scrollAppTo(options: ScrollToOptions): void {
  appScroller()?.scrollTo(options);
}

/** Leads the area on screen back to its top. One that scrolls in columns of its own marks those that belong to it. */
export function scrollAreaToTop(): void {
  scrollAppTo({ top: 0 });
  for (const column of document.querySelectorAll('.view:not([hidden]) [data-scrolls-area]'))
    column.scrollTo({ top: 0 });
}

export const appScrollTop = (): number => appScroller()?.scrollTop ?? 0;

export const appScrollHeight = (): number => appScroller()?.scrollHeight ?? 0;

export const appScrollClientHeight = (): number => appScroller()?.clientHeight ?? window.innerHeight;

/** The top of the scroller's visible part, in the window. */
export const appScrollViewportTop = (): number => appScroller()?.getBoundingClientRect().top ?? 0;

/** Whether an element can be seen from top to bottom. */
export function appScrollShows(element: Element): boolean {
  const { top, bottom } = element.getBoundingClientRect();
  const viewportTop = appScrollViewportTop();
  return top >= viewportTop && bottom <= viewportTop + appScrollClientHeight();
}

/** Whether the end can be seen, or is at most so many pixels away. */
export function appScrolledToEnd(slack = 0): boolean {
  const scroller = appScroller();
  return !scroller || scroller.scrollHeight - scroller.scrollTop - scroller.clientHeight <= slack;
}

/** Calls the listener whenever the areas scroll; gives the function that ends this. */
export function onAppScroll(listener: () => void): () => void {
  const scroller = appScroller();
  scroller?.addEventListener('scroll', listener, { passive: true });
  return () => scroller?.removeEventListener('scroll', listener);
}
