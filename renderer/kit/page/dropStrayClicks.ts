/** What a click on this element is for. */
const meantBy = (clicked: Element): Element =>
  clicked.closest('label')?.control ?? clicked.closest('a, button, input, summary, [role]') ?? clicked;

/**
 * The second click of a double click was meant for what the first one has replaced: whoever double-clicks "open the inbox"
 * must not open, and so mark as read, the mail that then stands there. What is still there takes both.
 */
export function dropStrayClicks(page: Document): void {
  let before: Element | undefined;
  const follow = (event: MouseEvent): void => {
    // What code clicks by itself is no press.
    if (!event.isTrusted || !(event.target instanceof Element)) return;
    const meant = meantBy(event.target);
    // Whoever goes on clicking means it.
    const isStray = event.detail === 2 && meant !== before;
    before = meant;
    if (!isStray) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  page.addEventListener('click', follow, { capture: true });
}
