import type { Input, WebContents } from 'electron';

type KeyEvent = Pick<Event, 'preventDefault'>;

const isKey = (wanted: string, { type, key, alt, control, meta, shift }: Input): boolean =>
  type === 'keyDown' && key === wanted && !(alt || control || meta || shift);

/**
 * Keys that lead out of a page of the window into another one, also while a site has the keyboard. The Tab key leads around
 * within each page; as in a browser, F6 leads from part to part of the window.
 */
export const onPaneKey =
  (next: () => WebContents | undefined) =>
  (event: KeyEvent, input: Input): void => {
    const page = isKey('F6', input) ? next() : undefined;
    if (!page) return;
    event.preventDefault();
    page.focus();
  };

/** F1 opens the window's help, also where the window does not hear it. */
export const onHelpKey =
  (window: () => WebContents | undefined) =>
  (event: KeyEvent, input: Input): void => {
    const page = isKey('F1', input) ? window() : undefined;
    if (!page) return;
    event.preventDefault();
    page.focus();
    page.sendInputEvent({ type: 'keyDown', keyCode: 'F1' });
  };
