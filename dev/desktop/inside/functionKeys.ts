import type { Line } from './line';

/** In a real window the app hears of a function key first; the page gets it when the app lets it pass. */
export function offerFunctionKeys(line: Line): void {
  const offer = (event: KeyboardEvent): void => {
    const { key, target, altKey, ctrlKey, metaKey, shiftKey, repeat } = event;
    if (!event.isTrusted || !/^F\d+$/.test(key)) return;
    event.stopImmediatePropagation();
    event.preventDefault();
    const held = { alt: altKey, control: ctrlKey, meta: metaKey, shift: shiftKey, isautorepeat: repeat };
    const modifiers = Object.entries(held).flatMap(([name, isHeld]) => (isHeld ? [name as keyof typeof held] : []));
    const again = new KeyboardEvent('keydown', event);
    void line.ask({ kind: 'may-press', key, modifiers }).then((may) => may && target?.dispatchEvent(again));
  };
  addEventListener('keydown', offer, true);
}
