import type { KeyboardEvent } from 'react';
import { wrapTab } from './wrapTab';

/** Makes a dialog of a panel that lies over its page in a narrow window: it keeps the focus, and Escape closes it. */
export const overPage = (onClose: () => void) =>
  ({
    role: 'dialog',
    'aria-modal': true,
    onKeyDown: (event: KeyboardEvent<HTMLElement>) => {
      wrapTab(event);
      if (event.key !== 'Escape') return;
      event.preventDefault();
      event.stopPropagation();
      onClose();
    },
  }) as const;
