import { BrowserWindow, type Event } from 'electron';
import { staysInEcampusWindow, type EcampusHosts } from './ecampusPages';
import { isHttps } from './navigationGuard';
import { ecampusWebPreferences } from '../signIn/signInWindow';

interface Options extends EcampusHosts {
  readonly openExternal: (url: string) => void;
  /** Told of each page that the window has loaded. */
  readonly onPage: (url: string) => void;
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
  window.webContents.on('did-navigate', (_event, address) => options.onPage(address));
  // A page that does not load leaves the window empty, and the person closes it.
  window.loadURL(url).catch(() => undefined);
}
