import type { KeyboardEvent } from 'react';

/** Where a key leads in a menu of so many items: from none (-1) or over an end to the other end. */
export function nextMenuIndex(key: string, current: number, count: number): number | null {
  if (count === 0) return null;
  switch (key) {
    case 'ArrowDown':
      return (current + 1) % count;
    case 'ArrowUp':
      return current <= 0 ? count - 1 : current - 1;
    case 'Home':
      return 0;
    case 'End':
      return count - 1;
    default:
      return null;
  }
}

/** Lets the arrow keys, Home and End walk a menu's items. Text fields keep their keys. */
export function moveMenuFocus(event: KeyboardEvent, container: HTMLElement | null, selector: string): void {
  if (event.target instanceof HTMLInputElement || event.target instanceof HTMLTextAreaElement) return;
  const items = [...(container?.querySelectorAll<HTMLElement>(selector) ?? [])];
  const current = items.findIndex((item) => item === document.activeElement);
  const next = nextMenuIndex(event.key, current, items.length);
  if (next === null) return;
  event.preventDefault();
  items[next]?.focus();
}
