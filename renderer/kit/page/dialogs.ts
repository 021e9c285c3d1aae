const changed = 'tovilo:dialogs-changed';

const order = (dialog: HTMLDialogElement) => Number(dialog.dataset.order ?? 0);

/** The modal dialog that lies above all others, if one is open. */
export function topmostDialog(): HTMLDialogElement | null {
  const open = [...document.querySelectorAll<HTMLDialogElement>('dialog:modal')];
  return open.reduce<HTMLDialogElement | null>(
    (top, dialog) => (top && order(top) > order(dialog) ? top : dialog),
    null,
  );
}

export const isDialogOpen = (): boolean => topmostDialog() !== null;

/** Opens a dialog above all others. */
export function openDialog(dialog: HTMLDialogElement): void {
  const below = topmostDialog();
  dialog.returnValue = '';
  dialog.dataset.order = String(below ? order(below) + 1 : 1);
  dialog.showModal();
  window.dispatchEvent(new Event(changed));
}

/** Calls the listener after a dialog has opened or closed; gives the function that ends this. */
export function onDialogsChanged(listener: () => void): () => void {
  const closed = (event: Event) => {
    if (event.target instanceof HTMLDialogElement) listener();
  };
  window.addEventListener(changed, listener);
  // A dialog's "close" does not bubble, yet it passes here on its way down.
  window.addEventListener('close', closed, true);
  return () => {
    window.removeEventListener(changed, listener);
    window.removeEventListener('close', closed, true);
  };
}

/** Closes a dialog that is about to leave the page, so that what was moved into it can move on. */
export function closeDialog(dialog: HTMLDialogElement): void {
  if (dialog.open) dialog.close();
  window.dispatchEvent(new Event(changed));
}

/** Closes whatever lies over the window. */
export function closeAllDialogs(): void {
  for (const dialog of document.querySelectorAll<HTMLDialogElement>('dialog[open]')) dialog.close();
}
