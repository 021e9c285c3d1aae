import { BrowserWindow, type Event } from 'electron';
import { isHttps } from './navigationGuard';
import { ecampusWebPreferences } from './signInWindow';
import { parseUrl } from '../urls';

interface Options {
  readonly origin: string;
  /** Hosts that the platform's sign-in passes through, with their subdomains. */
  readonly signInHosts: readonly string[];
  readonly openExternal: (url: string) => void;
}

/** Opens a page of the platform in a window of its own; what leads elsewhere opens in the system's browser. */
export function openEcampusWindow(url: string, options: Options): void {
  const window = new BrowserWindow({
    width: 1200,
    height: 850,
    autoHideMenuBar: true,
    webPreferences: ecampusWebPreferences,
  });
  const stayOrLeave = (event: Event<{ readonly url: string; readonly isMainFrame: boolean }>): void => {
    if (!event.isMainFrame || staysInEcampusWindow(event.url, options)) return;
    event.preventDefault();
    if (isHttps(event.url)) options.openExternal(event.url);
  };
  window.webContents.on('will-navigate', stayOrLeave);
  window.webContents.on('will-redirect', stayOrLeave);
  // A page that does not load says so itself.
  window.loadURL(url).catch(() => undefined);
}

export function staysInEcampusWindow(url: string, { origin, signInHosts }: Omit<Options, 'openExternal'>): boolean {
  const asked = parseUrl(url);
  if (asked?.protocol !== 'https:') return false;
  return (
    asked.origin === origin ||
    signInHosts.some((host) => asked.hostname === host || asked.hostname.endsWith(`.${host}`))
  );
}
