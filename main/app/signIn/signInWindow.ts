import { setTimeout as wait } from 'node:timers/promises';
import { BrowserWindow, net, screen, session, type Session, type WebContents } from 'electron';
import { hasSignInForm, isErrorPage, isMaintenancePage, isPublicCatalogue, isWholePage } from '../../ecampus/answers';
import { AppError } from '../../errors';
import { isOn } from '../../urls';
import type { EcampusPages } from '../pages/ecampusPages';
import { partitions } from '../pages/partitions';
import { windowBounds } from '../window/windowBounds';

const aborted = -3;
const sessionCheckMs = 20_000;
const mostBeginnings = 3;
/** After these, whoever still is on a page that leads nowhere gets another beginning so often. */
const rareBeginningMs = 30_000;
/** A platform that takes longer to answer is shown, so that the person can give up. */
const longestUnseenMs = 20_000;

/** Pages of the platform: nothing of the app or of the operating system is within their reach. */
export const ecampusWebPreferences = {
  partition: partitions.ecampus,
  sandbox: true,
  contextIsolation: true,
  nodeIntegration: false,
} as const;

/** Later than this, the window opens: there the person sees that the platform takes its time. */
const longestQuestionMs = 3000;

/**
 * Whether the platform still knows the browser session of the last visit, which spares the window. Nobody is asked when
 * there is nothing to be signed in with.
 */
export async function stillSignedIn(pages: EcampusPages): Promise<boolean> {
  const browser = session.fromPartition(partitions.ecampus);
  const kept = await browser.cookies.get({ url: pages.origin });
  return kept.length > 0 && (await askForDashboard(browser, pages, longestQuestionMs)) === 'signed-in';
}

/**
 * Shows the platform's sign-in page until the platform counts the browser session as signed in. A session that still is
 * ends the wait before the window was ever shown.
 */
export function waitForEcampusSignIn(parent: Electron.BrowserWindow | undefined, pages: EcampusPages): Promise<void> {
  const around = parent?.getBounds();
  const { workArea } = around ? screen.getDisplayMatching(around) : screen.getPrimaryDisplay();
  const window = new BrowserWindow({
    ...windowBounds({ width: 520, height: 720 }, workArea, around),
    show: false,
    autoHideMenuBar: true,
    // Windows puts a minimised child into a corner of the screen, and its parent cannot be used meanwhile.
    ...(parent ? { parent, modal: true, minimizable: false } : {}),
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
    let shownPages = 0;
    let isCatalogue = false;
    let beginnings = 0;
    /** Loads the sign-in page in place of what leads nowhere. At once a few times only: it may be what ends there. */
    const beginAgain = (): boolean => {
      if (beginnings === mostBeginnings) return false;
      beginnings += 1;
      window.loadURL(pages.signIn).catch(() => undefined);
      return true;
    };
    /** An error of the server leads nowhere. One that has passed is nobody's business; else the person learns of it. */
    const leaveError = async (status: number, isShown: () => boolean): Promise<void> => {
      const answer = await askForDashboard(session.fromPartition(partitions.ecampus), pages);
      if (!isShown()) return;
      if (answer === 'signed-in') {
        end(resolve);
      } else if (answer !== 'signed-out' || !beginAgain()) {
        end(() => reject(new AppError('ecampus-unavailable', `zUdirav answered with HTTP ${status}.`)));
      }
    };
    const follow = async (url: string, status: number): Promise<void> => {
      if (isCatalogue || isPublicCatalogue(url)) {
        // To a visitor the platform shows its public catalogue in place of the sign-in page, unless that is insisted on.
        // Not at once: it would sign out whoever still is signed in.
        isCatalogue = false;
        window.loadURL(`${pages.signIn}&cmd=force_login`).catch(() => undefined);
        return;
      }
      const number = ++shownPages;
      const isShown = (): boolean => waiting && number === shownPages;
      if (!isOn(pages.origin, url)) {
        // On the way over another host there may be something to fill in.
        show();
        return;
      }
      if (isTrouble(status)) {
        await leaveError(status, isShown);
        return;
      }
      let troubles = 0;
      const onTrouble = (): void => {
        troubles += 1;
        show();
      };
      const browser = session.fromPartition(partitions.ecampus);
      if (await hasIliasSession(browser, pages, { goOn: isShown, onTrouble })) end(resolve);
      if (!isShown()) return;
      // In a trouble a bare sentence may have come. Any other page stays: somebody may be writing there.
      const leadsNowhere = isNotice(url) || (troubles > 0 && (await isBareSentence(window.webContents)));
      if (!isShown() || (leadsNowhere && beginAgain())) return;
      show();
      if (!leadsNowhere) return;
      await wait(rareBeginningMs);
      if (isShown()) window.loadURL(pages.signIn).catch(() => undefined);
    };
    // A window that is destroyed tells nothing but this.
    window.on('closed', () => end(() => reject(new AppError('cancelled', 'Sign-in was cancelled.'))));
    // A catalogue that opens as a tree is one redirect further, where its address no longer tells.
    window.webContents.on('will-redirect', ({ url, isMainFrame }) => {
      if (isMainFrame && isPublicCatalogue(url)) isCatalogue = true;
    });
    window.webContents.on('did-navigate', (_event, url, status) => void follow(url, status));
    window.webContents.on('did-fail-load', (_event, code, description, _url, isMainFrame) => {
      if (!isMainFrame || code === aborted) return;
      end(() => reject(new AppError('offline', `Could not reach zUdirav: ${description}`)));
    });
    // A failure to load arrives as the event above, with its reason.
    window.loadURL(pages.signIn).catch(() => undefined);
  });
}

/** Where the platform leads everybody while it cannot answer. */
const isNotice = (url: string): boolean => isErrorPage({ url }) || isMaintenancePage(url);

/** Maintenance without a page of its own puts a sentence without any tag in the place of every other. */
const isBareSentence = (page: WebContents): Promise<boolean> =>
  page.executeJavaScript('document.querySelector("head > *, body > *") === null').then(Boolean, () => false);

interface Asking {
  /** Whether the answer is still wanted. */
  readonly goOn: () => boolean;
  /** The platform could not answer; it is asked again. */
  readonly onTrouble: () => void;
}

/** The last pause holds for as long as the answer is wanted: nobody else would ask again. */
const troublePausesMs = [500, 1000, 2000, 4000, 8000, 15_000, 30_000];

/** Whether the platform shows this browser session its dashboard. A trouble that may pass is no answer yet. */
export async function hasIliasSession(browser: Session, pages: EcampusPages, asking: Asking): Promise<boolean> {
  for (let troubles = 0; ; troubles++) {
    const answer = await askForDashboard(browser, pages);
    if (answer !== 'trouble') return answer === 'signed-in';
    if (!asking.goOn()) return false;
    asking.onTrouble();
    await wait(troublePausesMs[troubles] ?? Math.max(...troublePausesMs));
    if (!asking.goOn()) return false;
  }
}

/** The server cannot answer just now, whoever asks. */
const isTrouble = (status: number): boolean => status >= 500 || status === 429;

type DashboardAnswer = 'signed-in' | 'signed-out' | 'trouble';

function askForDashboard(browser: Session, pages: EcampusPages, ms = sessionCheckMs): Promise<DashboardAnswer> {
  return new Promise((resolve) => {
    // `fetch` does not tell of redirects, and a redirect is how the platform says no.
    const request = net.request({
      url: pages.dashboard,
      session: browser,
      useSessionCookies: true,
      redirect: 'manual',
    });
    const answer = (given: DashboardAnswer): void => {
      clearTimeout(overdue);
      resolve(given);
      request.abort();
    };
    const overdue = setTimeout(answer, ms, 'trouble');
    request.on('redirect', (_status, _method, url) => answer(isNotice(url) ? 'trouble' : 'signed-out'));
    request.on('response', (response) => {
      const { statusCode } = response;
      if (statusCode !== 200) {
        answer(isTrouble(statusCode) ? 'trouble' : 'signed-out');
        return;
      }
      const parts: Buffer[] = [];
      response.on('data', (part) => parts.push(part));
      response.on('end', () => {
        const text = Buffer.concat(parts).toString();
        // During maintenance there is only a sentence, for everybody.
        if (!isWholePage(text)) answer('trouble');
        // The other way to say no: the sign-in form in the dashboard's place.
        else answer(hasSignInForm(text) ? 'signed-out' : 'signed-in');
      });
      response.on('aborted', () => answer('trouble'));
      response.on('error', () => answer('trouble'));
    });
    request.on('error', () => answer('trouble'));
    request.end();
  });
}
