import type { Session, WebContents } from 'electron';

interface Options {
  readonly isMainPage: (page: WebContents) => boolean;
  readonly isAppUrl: (url: string) => boolean;
  /** Whether the page belongs to the view of an embedded site. */
  readonly isEmbeddedSite: (page: WebContents) => boolean;
}

const embeddedSitesMay: ReadonlySet<string> = new Set(['fullscreen', 'clipboard-sanitized-write']);

/** The window's own page may fill the screen, embedded sites may also write to the clipboard; nothing else is granted. */
export function limitPermissions(
  browser: Session,
  embedded: 'with-embedded-sites' | 'app-page-only',
  { isAppUrl, isEmbeddedSite, isMainPage }: Options,
): void {
  browser.setPermissionRequestHandler((page, permission, decide, details) => {
    const fromAppPage = isMainPage(page) && details.isMainFrame && isAppUrl(details.requestingUrl);
    const fromSite = embedded === 'with-embedded-sites' && isEmbeddedSite(page);
    decide((permission === 'fullscreen' && fromAppPage) || (fromSite && embeddedSitesMay.has(permission)));
  });
}

/** Outlook on the web may write to the clipboard and do nothing else beyond showing itself. */
export function limitOutlookPermissions(browser: Session): void {
  const allowed = 'clipboard-sanitized-write';
  browser.setPermissionRequestHandler((_page, permission, decide) => decide(permission === allowed));
  browser.setPermissionCheckHandler((_page, permission) => permission === allowed);
  browser.setDevicePermissionHandler(() => false);
}
