import { closeAllDialogs } from '../kit/page/dialogs';

/** A tour points at the window, and nothing may lie over it. */
export function startTour(): void {
  closeAllDialogs();
  window.dispatchEvent(new Event('tovilo:start-app-tour'));
}
