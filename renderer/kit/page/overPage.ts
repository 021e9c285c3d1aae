import type { KeyboardEvent } from 'react';

const stops = 'button:enabled, a[href], [tabindex="0"]';

/** Tab goes round inside the panel. */
function keepFocus(event: KeyboardEvent<HTMLElement>): void {
  const all = [...event.currentTarget.querySelectorAll<HTMLElement>(stops)];
  const [from, to] = event.shiftKey ? [all[0], all.at(-1)] : [all.at(-1), all[0]];
  // The control library has moved the focus on by now, hence the event's own target.
  if (event.target !== from || !to) return;
  event.preventDefault();
  to.focus();
}

/** Makes a dialog of a panel that lies over its page in a narrow window: it keeps the focus, and Escape closes it. */
export const overPage = (onClose: () => void) =>
  ({
    role: 'dialog',
    'aria-modal': true,
    onKeyDown: (event: KeyboardEvent<HTMLElement>) => {
      if (event.key === 'Tab') keepFocus(event);
      if (event.key !== 'Escape') return;
      event.preventDefault();
      event.stopPropagation();
      onClose();
    },
  }) as const;
