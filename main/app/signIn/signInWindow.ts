import { BrowserWindow, net, session, type Session } from 'electron';
import { AppError } from '../../errors';
import { isOn } from '../../urls';
import type { EcampusPages } from '../pages/ecampusPages';
import { partitions } from '../pages/partitions';

const aborted = -3;
const sessionCheckMs = 20_000;
/** A platform that takes longer to answer is shown, so that the person can give up. */
const longestUnseenMs = 20_000;

/** Pages of the platform: nothing of the app or of the operating system is within their reach. */
export const ecampusWebPreferences = {
  partition: partitions.ecampus,
  sandbox: true,
  contextIsolation: true,
  nodeIntegration: false,
} as const;

/**
 * Shows the platform's sign-in page until the platform counts the browser session as signed in. A session that still is
 * ends the wait before the window was ever shown.
 */
export function waitForEcampusSignIn(parent: Electron.BrowserWindow | undefined, pages: EcampusPages): Promise<void> {
  const window = new BrowserWindow({
    width: 520,
    height: 720,
    show: false,
    autoHideMenuBar: true,
    ...(parent ? { parent, modal: true } : {}),
    webPreferences: ecampusWebPreferences,
  });
  return new Promise((resolve, reject) => {
    let waiting = true;
    const end = (outcome: () => void): void => {
      if (!waiting) return;
      waiting = false;
      clearTimeout(unseen);
      outcome();
      if (!window.isDestroyed()) window.close();
    };
    const show = (): void => {
      if (waiting && !window.isDestroyed() && !window.isVisible()) window.show();
    };
    const unseen = setTimeout(show, longestUnseenMs);
    const follow = async (url: string): Promise<void> => {
      if (isOn(pages.origin, url) && (await hasIliasSession(session.fromPartition(partitions.ecampus), pages))) {
        end(resolve);
      } else {
        // Also on the way over another host: there may be something to fill in.
        show();
      }
    };
    // A window that is destroyed tells nothing but this.
    window.on('closed', () => end(() => reject(new AppError('cancelled', 'Sign-in was cancelled.'))));
    window.webContents.on('did-navigate', (_event, url) => void follow(url));
    window.webContents.on('did-fail-load', (_event, code, description, _url, isMainFrame) => {
      if (!isMainFrame || code === aborted) return;
      end(() => reject(new AppError('offline', `Could not reach zUdirav: ${description}`)));
    });
    // A failure to load arrives as the event above, with its reason.
    window.loadURL(pages.signIn).catch(() => undefined);
  });
}

/** Whether the platform shows this browser session its dashboard. */
export function hasIliasSession(browser: Session, pages: EcampusPages): Promise<boolean> {
  return new Promise((resolve) => {
    // `fetch` does not tell of redirects, and a redirect is how the platform says no.
    const request = net.request({
      url: pages.dashboard,
      session: browser,
      useSessionCookies: true,
      redirect: 'manual',
    });
    const answer = (signedIn: boolean): void => {
      clearTimeout(overdue);
      resolve(signedIn);
      request.abort();
    };
    const overdue = setTimeout(answer, sessionCheckMs, false);
    request.on('redirect', () => answer(false));
    request.on('response', (response) => answer(response.statusCode === 200));
    request.on('error', () => answer(false));
    request.end();
  });
}
