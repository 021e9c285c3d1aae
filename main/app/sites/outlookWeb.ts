import type { Event, WebContents } from 'electron';
import { parseUrl } from '../../urls';

/** What an address is to the view of Outlook on the web. */
export type OutlookWebDestination = 'mail' | 'authentication' | 'unsupported';

interface Hosts {
  readonly mailHosts: readonly string[];
  readonly signInHosts: readonly string[];
}

export function outlookWebDestination(address: string, { mailHosts, signInHosts }: Hosts): OutlookWebDestination {
  const url = parseUrl(address);
  if (url?.protocol !== 'https:' || url.username || url.password || url.port) return 'unsupported';
  if (mailHosts.includes(url.hostname)) return 'mail';
  return signInHosts.includes(url.hostname) ? 'authentication' : 'unsupported';
}

interface Rules {
  readonly destinationOf: (address: string) => OutlookWebDestination;
  /** A link of a mail, as such pages open it. */
  readonly openWindow: (address: string) => void;
  /** The page led somewhere else, or was lost. */
  readonly onUnsupported: () => void;
}

/** Keeps the view of Outlook on the web with the mail and Microsoft's sign-in. */
export function guardOutlookWeb(page: WebContents, { destinationOf, openWindow, onUnsupported }: Rules): void {
  const hold = (event: Event<{ readonly url: string; readonly isMainFrame: boolean }>): void => {
    if (!event.isMainFrame || destinationOf(event.url) !== 'unsupported') return;
    event.preventDefault();
    onUnsupported();
  };
  page.on('will-navigate', hold);
  page.on('will-redirect', hold);
  page.on('will-attach-webview', (event) => event.preventDefault());
  page.on('render-process-gone', onUnsupported);
  page.setWindowOpenHandler(({ url }) => {
    if (destinationOf(url) === 'unsupported') {
      openWindow(url);
      onUnsupported();
    } else {
      // What can't be loaded is told by the page's own event.
      page.loadURL(url).catch(() => undefined);
    }
    return { action: 'deny' };
  });
}
