import { session, type WebContents, type WebPreferences } from 'electron';
import type { EmbeddedSite } from '../../bridge/sites';
import { addresses } from '../addresses';
import type { QuitCoordinator } from '../app/leaving/quitCoordinator';
import { partitions } from '../app/pages/partitions';
import type { SignInWipe } from '../app/signIn/signInWipe';
import { EmbeddedSites } from '../app/sites/embeddedSites';
import { EmbeddedViews, type SitePlace } from '../app/sites/embeddedViews';
import { NoteCookies } from '../app/sites/noteCookies';
import { guardOutlookWeb, outlookWebDestination } from '../app/sites/outlookWeb';
import { OutlookWebAccess } from '../app/sites/outlookWebAccess';
import { SiteSignIns } from '../app/sites/siteSignIns';
import type { MainWindow } from '../app/window/mainWindow';
import { getAccountId } from '../ecampus/account/accountId';
import { errorDetail } from '../errors';
import { logAs } from '../log';
import { sitesAnswers } from '../requests/sites';
import type { CurrentJoin } from '../services/classPlans/currentJoin';
import { isOn, parseUrl } from '../urls';
import type { Ground } from './ground';

interface Needs {
  readonly mainWindow: MainWindow;
  readonly quit: Pick<QuitCoordinator, 'quitting'>;
  readonly outlookWebWipe: SignInWipe;
  /** The run that adds learning plans to simpleclub. */
  readonly joining: Pick<CurrentJoin, 'stop'>;
}

const shut: WebPreferences = {
  sandbox: true,
  contextIsolation: true,
  nodeIntegration: false,
  // A site that loads on would take the keyboard from whoever writes in another area.
  focusOnNavigation: false,
};

/** Web sites inside the window: simpleclub, the Lernzeitkonto, Outlook on the web and the chatbot for technology. */
export function sitesFeature(ground: Ground, { mainWindow, quit, outlookWebWipe, joining }: Needs) {
  const { leavingPages, openEcampusWindow, openExternal, origin, presses, sessions, wrappers } = ground;
  const log = logAs('[Embedded]');
  const logFailure =
    (what: string) =>
    (failure: unknown): void =>
      log(`${what} ${errorDetail(failure)}`);
  const inEcampus: WebPreferences = { ...shut, partition: partitions.ecampus };
  const places: Readonly<Record<EmbeddedSite, SitePlace>> = {
    simpleclub: { start: `${addresses.simpleclub.app}/`, preferences: inEcampus, background: '#121e26' },
    lernzeitkonto: {
      start: `${origin}/ilias.php?baseClass=ilLinkResourceHandlerGUI&ref_id=8575627&cmd=calldirectlink`,
      preferences: inEcampus,
      background: '#ffffff',
    },
    outlook: {
      start: addresses.outlookWeb.start,
      preferences: {
        ...shut,
        partition: partitions.outlookWeb,
        nodeIntegrationInSubFrames: false,
        nodeIntegrationInWorker: false,
        webSecurity: true,
        allowRunningInsecureContent: false,
        webviewTag: false,
        navigateOnDragDrop: false,
      },
      background: '#ffffff',
    },
    techchat: {
      start: addresses.techChat,
      preferences: { ...shut, partition: partitions.techChat },
      background: '#ffffff',
    },
  };

  const notes = new NoteCookies(() => session.fromPartition(partitions.ecampus).cookies);
  const signIns = new SiteSignIns({ browser: () => session.fromPartition(partitions.ecampus), notes, addresses });
  let techChatCleared: Promise<void> = Promise.resolve();

  const openWindow = (page: WebContents, address: string): void => {
    if (parseUrl(address)?.protocol !== 'https:' || !presses.spend(page)) return;
    const open = isOn(origin, address) ? openEcampusWindow : openExternal;
    open(address).catch(logFailure('A new window could not be opened:'));
  };
  const views: EmbeddedViews = new EmbeddedViews({
    places,
    mainWindow,
    leavingPages,
    quitting: () => quit.quitting,
    guardOutlook: (page, onUnsupported) =>
      guardOutlookWeb(page, {
        destinationOf: (address) => outlookWebDestination(address, addresses.outlookWeb),
        openWindow: (address) => openWindow(page, address),
        onUnsupported,
      }),
    openWindow,
    onAddress: (site, address) => {
      if (site === 'lernzeitkonto')
        signIns.noteLernzeitkontoHost(address).catch(logFailure('The host could not be noted:'));
    },
    interrupted: (site) => {
      if (site === 'simpleclub') joining.stop();
    },
    onEnd: (site) => {
      if (site === 'simpleclub') joining.stop();
      if (site !== 'techchat') return;
      const browser = session.fromPartition(partitions.techChat);
      techChatCleared = views.gone
        .then(() => browser.clearStorageData())
        .catch(logFailure('The Technik-Chatbot could not be cleared:'));
    },
    log,
  });
  const sites = new EmbeddedSites({
    owner: () => notes.readNote('owner'),
    setOwner: (mark) => notes.writeNote('owner', mark),
    clearOwner: () => notes.removeNote('owner'),
    forgetSignIns: () => views.gone.then(() => signIns.forgetEmbeddedSignIns()),
    cleared: async (site) => {
      if (site === 'techchat') await techChatCleared;
    },
    createSurface: (site) => views.createEmbeddedView(site),
  });
  const outlook = new OutlookWebAccess({
    create: () => views.createEmbeddedView('outlook'),
    wipe: outlookWebWipe,
    owner: () => notes.readNote('outlook-web-owner'),
    setOwner: (mark) => notes.writeNote('outlook-web-owner', mark),
    clearOwner: () => notes.removeNote('outlook-web-owner'),
  });

  return {
    outlook,
    views,
    isEmbeddedContents: (page: WebContents): boolean => views.isEmbeddedContents(page),
    follow(workspace: number): void {
      sites.follow(workspace);
      outlook.follow(workspace);
    },
    /** The window's page was reloaded, crashed or closed: it places no site any longer. */
    pageLeft(how: 'navigated' | 'gone' | 'closed'): void {
      views.clearStages();
      if (how !== 'closed') return;
      sites.closeAll();
      outlook.close();
    },
    answers: sitesAnswers(wrappers, {
      sessions,
      mainWindow,
      sites,
      outlook,
      views,
      startOf: (site) => places[site].start,
      openExternal,
      readAccount: getAccountId,
    }),
  };
}
