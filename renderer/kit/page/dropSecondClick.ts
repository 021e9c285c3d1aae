import type { MouseEvent } from 'react';

/**
 * The second click of a double click was meant for what the first one has replaced: a question, a folder, a list. For
 * `onClickCapture` around whatever may lie there now.
 */
export function dropSecondClick(event: MouseEvent): void {
  if (event.detail !== 2) return;
  event.preventDefault();
  event.stopPropagation();
}

/** What a click on this element is for. */
const meantBy = (clicked: Element): Element =>
  clicked.closest('label')?.control ?? clicked.closest('a, button, input, summary, [role]') ?? clicked;

/**
 * The same for the whole window, where the first click has brought something else under the pointer: whoever
 * double-clicks "open the inbox" must not open, and so mark as read, the mail that then stands there.
 */
export function dropStrayClicks(page: Document): void {
  let before: Element | undefined;
  const follow = (event: globalThis.MouseEvent): void => {
    // What code clicks by itself is no press.
    if (!event.isTrusted || !(event.target instanceof Element)) return;
    const meant = meantBy(event.target);
    const isStray = event.detail > 1 && meant !== before;
    before = meant;
    if (!isStray) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  page.addEventListener('click', follow, { capture: true });
}
