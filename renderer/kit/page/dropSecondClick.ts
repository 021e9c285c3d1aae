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
