import { session, type Session, type WebContents } from 'electron';
import type { Freedom } from './navigationGuard';
import { partitions } from './partitions';

interface Rules {
  /** What platform pages take the app for. */
  readonly userAgent: string;
  readonly isMainPage: (page: WebContents) => boolean;
  readonly isAppUrl: (url: string) => boolean;
  /** Whether the page belongs to the view of an embedded site. */
  readonly isEmbeddedSite: (page: WebContents) => boolean;
}

/** Gives every browser session its name and its limits, before any page opens in it. */
export function prepareBrowserSessions(rules: Rules): void {
  const ecampus = session.fromPartition(partitions.ecampus);
  const techChat = session.fromPartition(partitions.techChat);
  ecampus.setUserAgent(rules.userAgent);
  techChat.setUserAgent(rules.userAgent);
  techChat.on('will-download', (event) => event.preventDefault());
  session.fromPartition(partitions.presence).setUserAgent('Tovilo');
  limitOutlook(session.fromPartition(partitions.outlookWeb));
  spellGerman(session.defaultSession);
  limitPermissions(session.defaultSession, rules, []);
  limitPermissions(ecampus, rules, ['fullscreen', 'clipboard-sanitized-write']);
  limitPermissions(techChat, rules, ['fullscreen', 'clipboard-sanitized-write']);
  refuseNotifications(ecampus);
  refuseNotifications(techChat);
}

const isGerman = (language: string): boolean => /^de\b/.test(language);

/** Electron heeds no "lang" of a field, but the language of Windows: an English one would underline every German word. */
function spellGerman(browser: Session): void {
  const known = browser.getSpellCheckerLanguages();
  const german = browser.availableSpellCheckerLanguages.find(isGerman);
  if (german !== undefined && !known.some(isGerman)) browser.setSpellCheckerLanguages([...known, german]);
}

/** How freely the pages of a browser session may navigate. */
export function freedomOf({ session: browser }: WebContents): Freedom {
  if (browser === session.fromPartition(partitions.outlookWeb)) return 'anywhere';
  return browser === session.fromPartition(partitions.ecampus) ? 'https' : 'app-page-only';
}

const appPageMay: readonly string[] = ['fullscreen', 'clipboard-sanitized-write'];

/** The window's own page may fill the screen and copy, embedded sites what the list says; nothing else is granted. */
function limitPermissions(browser: Session, rules: Rules, sitesMay: readonly string[]): void {
  browser.setPermissionRequestHandler((page, permission, decide, details) => {
    const fromAppPage = rules.isMainPage(page) && details.isMainFrame && rules.isAppUrl(details.requestingUrl);
    const fromSite = rules.isEmbeddedSite(page) && sitesMay.includes(permission);
    decide((fromAppPage && appPageMay.includes(permission)) || fromSite);
  });
}

/** Electron grants what is only checked and has no rule: this is its own rule, but for notifications. */
function refuseNotifications(browser: Session): void {
  browser.setPermissionCheckHandler(
    (_page, permission) => permission !== 'notifications' && permission !== 'deprecated-sync-clipboard-read',
  );
}

/** Outlook on the web may write to the clipboard and do nothing else beyond showing itself. */
function limitOutlook(browser: Session): void {
  const allowed = 'clipboard-sanitized-write';
  browser.setPermissionRequestHandler((_page, permission, decide) => decide(permission === allowed));
  browser.setPermissionCheckHandler((_page, permission) => permission === allowed);
  browser.setDevicePermissionHandler(() => false);
}
