/*
 * Answers the window's requests about the embedded sites: opening, placing, covering, capturing
 * and the commands of each. Every request checks the site's name before anything else. Opening has
 * one path: the lease decides whether the site may open, accountOf finds out whose sign-ins it
 * will meet, and a hash of that account goes along with the opening. Outlook has its own object
 * and its own commands; the other sites share theirs.
 */
import { createHash } from 'node:crypto';
import type { SitesRequests } from '../../bridge/requests/sites';
import type { EmbeddedSite } from '../../bridge/sites';
import type { EmbeddedSites } from '../app/sites/embeddedSites';
import type { EmbeddedViews } from '../app/sites/embeddedViews';
import type { OutlookWebAccess } from '../app/sites/outlookWebAccess';
import type { MainWindow } from '../app/window/mainWindow';
import type { IliasClient } from '../ecampus/client';
import { withPriority } from '../ecampus/lanes';
import { AppError, errorCode, SessionChangedError } from '../errors';
import { clientOf, type SessionLease, type SessionManager } from '../session';
import { parseUrl } from '../urls';
import { assertEmbeddedSite, assertInput } from './guards';
import type { AnswersOf, RequestWrappers } from './wrappers';

interface Options {
  readonly sessions: SessionManager;
  readonly mainWindow: Pick<MainWindow, 'page'>;
  readonly sites: EmbeddedSites;
  readonly outlook: OutlookWebAccess;
  readonly views: EmbeddedViews;
  readonly startOf: (site: EmbeddedSite) => string;
  readonly openExternal: (url: string) => Promise<void>;
  /** Asks the platform who is signed in. */
  readonly readAccount: (client: IliasClient) => Promise<string>;
}

/**
 * The kind is part of the hashed text: account 7 gives 'simpleclub-owner:7' for one and
 * 'outlook-web-owner:7' for the other, and so two unrelated marks. Changing a kind or the format
 * changes every mark, and none would match an earlier one any more.
 */
const markOf = (kind: string, account: string): string =>
  createHash('sha256').update(`${kind}:${account}`).digest('hex');

/** Marks of the account that the sites' sign-ins belong to: they are compared, never read. */
export const accountMark = (account: string): string => markOf('simpleclub-owner', account);
/**
 * For Outlook alone; accountMark serves all the other sites, whatever its kind says.
 */
export const outlookWebOwnerMark = (account: string): string => markOf('outlook-web-owner', account);

/** The platform did not get to say who is signed in. */
const unheard: ReadonlySet<string> = new Set([
  'offline',
  'ecampus-unavailable',
  'session-expired',
  'session-changed',
  'cancelled',
]);

/**
 * Whose sign-ins the site will find; null where the platform does not tell, which costs the trainee the stored ones. So
 * nobody is taken for unknown just because the app has not asked yet, or could not.
 */
async function accountOf(lease: SessionLease, readAccount: Options['readAccount']): Promise<string | null> {
  const known = lease.account();
  if (known !== undefined) return known;
  try {
    // The await keeps a rejection inside this try; a bare return would let it pass by the catch.
    // The client is taken inside as well, so an expired session is sorted like any other failure.
    return await withPriority('interactive', () => readAccount(clientOf(lease)));
  } catch (failure) {
    // These failures say nothing about the account, so the opening fails and can be tried again.
    // Any other failure means an unknown account, and the site opens with null.
    if (unheard.has(errorCode(failure))) throw failure;
    return null;
  }
}

export function sitesAnswers(
  { handle }: Pick<RequestWrappers, 'handle'>,
  { sessions, mainWindow, sites, outlook, views, startOf, openExternal, readAccount }: Options,
): AnswersOf<SitesRequests> {
  async function open(site: EmbeddedSite): Promise<void> {
    // One lease is taken for the whole opening, so that the later steps all speak of the session
    // it began with.
    const lease = sessions.lease();
    if (lease.status === 'signed-out') {
      throw new AppError('forbidden', 'A site opens for a signed-in student only.');
    }
    // The other sites open with an expired session too, as long as the account is known or can
    // still be read.
    if (site === 'lernzeitkonto' && lease.status !== 'signed-in') {
      const message = 'The Lernzeitkonto is reached through zUdirav, whose session has expired.';
      throw new AppError('session-expired', message);
    }
    // Handed to the opening, which can ask it after its own waiting; it compares the workspace of
    // that moment with the one at the start.
    const stillWanted = (): boolean => sessions.state.workspace === lease.workspace;
    const account = await accountOf(lease, readAccount);
    // Null is passed on as null and not hashed, so an unknown account cannot look like a known
    // one.
    const opened =
      site === 'outlook'
        ? outlook.open(account && outlookWebOwnerMark(account), stillWanted)
        : sites.open(site, account && accountMark(account), stillWanted);
    // False means that the opening was no longer wanted; the window hears of it as a changed
    // session.
    if (!(await opened)) throw new SessionChangedError();
  }

  const outlookCommands: Readonly<Record<string, () => unknown>> = {
    external: () => openExternal(startOf('outlook')),
    close: () => outlook.close(),
    'clear-session': () => outlook.clear(),
    // Without a current Outlook there is nothing to restart, so it goes through open with all its
    // checks.
    reload: () => (outlook.current ? views.restart('outlook') : open('outlook')),
  };

  // Built for the site in question. There is no 'clear-session' here, so that command is refused
  // for all sites but Outlook.
  const commands = (site: EmbeddedSite): typeof outlookCommands => ({
    close: () => sites.close(site),
    reload: () => views.reload(site),
    external: () => {
      // Without a view this is an empty address, which fails the https check below just as a blank
      // page does, and the start page is opened instead.
      const shown = views.pageOf(site)?.getURL() ?? '';
      // In simpleclub the trainee goes on where they are.
      const goesOn = site === 'simpleclub' && parseUrl(shown)?.protocol === 'https:';
      return openExternal(goesOn ? shown : startOf(site));
    },
  });

  return {
    openEmbedded: handle(async (_event, site) => {
      assertEmbeddedSite(site);
      await open(site);
      return null;
    }),
    getEmbeddedState: handle((_event, site) => {
      assertEmbeddedSite(site);
      return views.embeddedState(site);
    }),
    setEmbeddedStage: handle(({ sender }, site, stage) => {
      assertEmbeddedSite(site);
      // Compares the objects themselves, so no other page can place a site, even one that shows an
      // address of the app.
      if (sender !== mainWindow.page) throw new AppError('forbidden', 'Only the app window places a site.');
      views.setStage(site, stage);
      return null;
    }),
    captureEmbedded: handle((_event, site) => {
      assertEmbeddedSite(site);
      return views.capture(site);
    }),
    setEmbeddedCovered: handle((_event, site, covered) => {
      assertEmbeddedSite(site);
      assertInput(typeof covered === 'boolean', 'covered must be true or false.');
      views.setCovered(site, covered);
      return null;
    }),
    embeddedCommand: handle(async (_event, site, command) => {
      assertEmbeddedSite(site);
      // A map holds only the entries listed above. Looked up on the object itself, 'constructor'
      // would find an inherited function and run it.
      const known = new Map(Object.entries(site === 'outlook' ? outlookCommands : commands(site)));
      const run = known.get(String(command));
      assertInput(run !== undefined, 'No such command.');
      // Awaited so that a command's failure becomes the failure of the request; what it returns is
      // dropped.
      await run();
      return null;
    }),
  };
}
