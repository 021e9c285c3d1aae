import type { KeyboardEvent } from 'react';

const stops = 'a[href], button:enabled, input:enabled, select:enabled, textarea:enabled, [tabindex]';

const takesFocus = (element: HTMLElement): boolean =>
  element.tabIndex >= 0 && element.checkVisibility({ visibilityProperty: true });

/** Lets the Tab key go round inside the element that hears it. */
export function wrapTab(event: KeyboardEvent<HTMLElement>): void {
  if (event.key !== 'Tab') return;
  const { currentTarget: container, shiftKey } = event;
  const all = [...container.querySelectorAll<HTMLElement>(stops)].filter(takesFocus);
  const [end, to] = shiftKey ? [all[0], all.at(-1)] : [all.at(-1), all[0]];
  // The control library has moved the focus on by now, hence the event's own target.
  if (!to || (event.target !== end && event.target !== container)) return;
  event.preventDefault();
  to.focus();
}
