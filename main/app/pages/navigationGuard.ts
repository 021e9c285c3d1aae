import type { Event, WebContents } from 'electron';
import { parseUrl } from '../../urls';

/** How freely a page may navigate, by the browser session that it belongs to. */
export type Freedom = 'app-page-only' | 'https' | 'anywhere';

interface Options {
  readonly isAppUrl: (url: string) => boolean;
  readonly freedomOf: (page: WebContents) => Freedom;
  readonly openExternal: (url: string) => void;
  /** Whether a page may open a window now. */
  readonly mayOpenWindow: (page: WebContents) => boolean;
  /** Whether a page that objects to being unloaded is unloaded all the same. */
  readonly unloadGoesAhead: (page: WebContents) => boolean;
}

export function mayNavigate(freedom: Freedom, url: string, isAppUrl: (url: string) => boolean): boolean {
  if (freedom === 'anywhere') return true;
  return freedom === 'https' ? isHttps(url) : isAppUrl(url);
}

export const isHttps = (url: string): boolean => parseUrl(url)?.protocol === 'https:';

/** Holds a page to its rules, whatever window or view it is in. */
export function guardPage(page: WebContents, options: Options): void {
  const { freedomOf, isAppUrl, mayOpenWindow, openExternal, unloadGoesAhead } = options;
  const guard = (event: Event<{ readonly url: string; readonly isMainFrame: boolean }>): void => {
    if (event.isMainFrame && !mayNavigate(freedomOf(page), event.url, isAppUrl)) event.preventDefault();
  };
  page.on('will-navigate', guard);
  page.on('will-redirect', guard);
  page.setWindowOpenHandler(({ url }) => {
    if (isHttps(url) && mayOpenWindow(page)) openExternal(url);
    return { action: 'deny' };
  });
  page.on('will-prevent-unload', (event) => {
    // Preventing this event's default unloads the page.
    if (unloadGoesAhead(page)) event.preventDefault();
  });
}
