const regions = '[role="status"], [role="alert"], [role="log"], [aria-live]';

/** Whether a reader is told of changes in here. What lies below a modal dialog is not there for it. */
function isLive(region: Element): boolean {
  const modal = [...document.querySelectorAll('dialog:modal')].at(-1);
  const isReachable = !modal || modal.contains(region);
  return isReachable && region.getAttribute('aria-live') !== 'off' && region.checkVisibility();
}

const textOf = (region: Element): string => (region.getAttribute('aria-label') ?? region.textContent).trim();

/** Every filled status: a reader takes them all for new when a dialog closes. */
export const filledStatuses = (): readonly string[] =>
  [...document.querySelectorAll('[role="status"]')]
    .filter(isLive)
    .map(textOf)
    .filter((text) => text !== '');

/** Writes down what whoever hears the screen is told, in its order, until the test ends. */
export function listen(): readonly string[] {
  const heard: string[] = [];
  const last = new Map(Array.from(document.querySelectorAll(regions), (region) => [region, textOf(region)]));
  const changes = new MutationObserver((records) => {
    const changed = new Set(
      records.flatMap(({ target, addedNodes }) => {
        const around = (target instanceof Element ? target : target.parentElement)?.closest(regions);
        const added = [...addedNodes].filter((node) => node instanceof Element);
        const inside = added.flatMap((node) => [
          ...node.querySelectorAll(regions),
          ...(node.matches(regions) ? [node] : []),
        ]);
        return [...(around ? [around] : []), ...inside];
      }),
    );
    for (const region of changed) {
      const text = textOf(region);
      if (text !== '' && text !== last.get(region) && isLive(region)) heard.push(text);
      last.set(region, text);
    }
  });
  changes.observe(document.body, { childList: true, subtree: true, characterData: true });
  return heard;
}
