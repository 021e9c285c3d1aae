import type { Input, WebContents } from 'electron';

/**
 * Keys that lead out of a page of the window into another one, also while a site has the keyboard. The Tab key leads around
 * within each page; as in a browser, F6 leads from part to part of the window.
 */
export const onPaneKey =
  (next: () => WebContents | undefined) =>
  (event: Pick<Event, 'preventDefault'>, { type, key, alt, control, meta, shift }: Input): void => {
    if (type !== 'keyDown' || key !== 'F6' || alt || control || meta || shift) return;
    const page = next();
    if (!page) return;
    event.preventDefault();
    page.focus();
  };
