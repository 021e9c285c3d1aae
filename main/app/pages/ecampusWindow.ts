import { BrowserWindow, screen, type DownloadItem, type Event, type WebContents } from 'electron';
import { AppError } from '../../errors';
import { ecampusWebPreferences } from '../signIn/signInWindow';
import { windowBounds } from '../window/windowBounds';
import { staysInEcampusWindow, type EcampusHosts } from './ecampusPages';
import type { LeavingPages } from './leavingPages';
import { isHttps } from './navigationGuard';
import type { Presses } from './presses';
import { isTestPage } from './unsavedAnswer';

const aborted = -3;

interface Options extends EcampusHosts {
  readonly openExternal: (url: string) => void;
  /** Told of each page that the window asks for, which may end in another one, and of each that it has loaded. */
  readonly onPage: (url: string) => void;
  readonly leavingPages: Pick<LeavingPages, 'isLeftBy' | 'mayClose'>;
  readonly presses: Pick<Presses, 'spend'>;
}

/**
 * Opens a page of the platform in a window of its own; what leads elsewhere opens in the system's browser. Ends with the
 * first answer: a window that only passed on is closed again, and it fails when nothing could be shown.
 */
export function openEcampusWindow(url: string, options: Options): Promise<void> {
  const window = new BrowserWindow({
    ...windowBounds({ width: 1200, height: 850 }, screen.getPrimaryDisplay().workArea),
    autoHideMenuBar: true,
    webPreferences: ecampusWebPreferences,
  });
  const page = window.webContents;
  return new Promise((resolve, reject) => {
    let shown = false;
    // Not from within one of its own events.
    const close = (): void =>
      void setImmediate(() => {
        if (!window.isDestroyed()) window.destroy();
      });
    const giveUp = (failure: AppError): void => {
      if (shown) return;
      shown = true;
      reject(failure);
      close();
    };
    const stayOrLeave = (event: Event<{ readonly url: string; readonly isMainFrame: boolean }>): void => {
      if (!event.isMainFrame) return;
      if (staysInEcampusWindow(event.url, options)) {
        options.onPage(event.url);
        return;
      }
      event.preventDefault();
      if (!isHttps(event.url)) {
        giveUp(new AppError('forbidden', 'zUdirav led to an address that cannot be opened safely.'));
        return;
      }
      if (shown) {
        if (options.presses.spend(page)) options.openExternal(event.url);
        return;
      }
      options.openExternal(event.url);
      shown = true;
      resolve();
      close();
    };
    page.on('will-navigate', stayOrLeave);
    page.on('will-redirect', stayOrLeave);
    page.on('did-navigate', (_event, address) => options.onPage(address));
    // A file that comes in place of the first page leaves an empty window, which goes with it.
    const closeAfter = (_event: Event, file: DownloadItem, from: WebContents): void => {
      if (from !== page) return;
      file.once('done', (_done, state) => {
        // Were it gone after a download that broke off, the file would seem to be there.
        if (state !== 'interrupted') close();
      });
    };
    const browser = page.session;
    const stopFollowing = (): void => void browser.off('will-download', closeAfter);
    browser.on('will-download', closeAfter);
    window.once('closed', stopFollowing);
    page.once('did-navigate', () => {
      stopFollowing();
      shown = true;
      resolve();
    });
    window.on('close', (event) => {
      if (!isTestPage(page.getURL())) {
        options.leavingPages.isLeftBy(page, close);
        return;
      }
      event.preventDefault();
      void options.leavingPages.mayClose(window).then((may) => {
        if (may) close();
      });
    });
    window.once('closed', () => {
      // The person did not want to wait.
      shown = true;
      resolve();
    });
    page.on('did-fail-load', (_event, code, _description, _url, isMainFrame) => {
      if (isMainFrame && code !== aborted) giveUp(new AppError('offline', 'zUdirav could not be reached.'));
    });
    options.onPage(url);
    // What cannot be loaded arrives as the event above. A file to save ends the load too, under more than one name: its
    // dialog belongs to the window.
    window.loadURL(url).catch(() => resolve());
  });
}

const windowsAt = (isMeant: (url: string) => boolean): readonly Electron.BrowserWindow[] =>
  BrowserWindow.getAllWindows().filter((window) => !window.isDestroyed() && isMeant(window.webContents.getURL()));

/** Whether a test is being taken in a window of the platform; what is answered there is known to its page alone. */
export const isTestInWindow = (): boolean => windowsAt(isTestPage).length > 0;

/** Closes the windows whose page is such a one, whatever it would do before it goes. */
export function closeEcampusWindows(isMeant: (url: string) => boolean): void {
  for (const window of windowsAt(isMeant)) window.destroy();
}

/** Whether these windows may be closed: the person decides about an answer that was never saved. */
export async function mayCloseEcampusWindows(
  isMeant: (url: string) => boolean,
  leavingPages: Pick<LeavingPages, 'mayClose'>,
): Promise<boolean> {
  for (const window of windowsAt(isMeant)) if (!(await leavingPages.mayClose(window))) return false;
  return true;
}
