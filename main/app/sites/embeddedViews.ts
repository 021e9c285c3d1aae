import { once } from 'node:events';
import { WebContentsView, type Rectangle, type WebContents, type WebPreferences } from 'electron';
import {
  embeddedSites,
  siteClosed,
  type EmbeddedIssue,
  type EmbeddedSite,
  type EmbeddedSiteState,
} from '../../../bridge/sites';
import { errorDetail } from '../../errors';
import type { Log } from '../../log';
import { isOn, parseUrl } from '../../urls';
import type { LeavingPages } from '../pages/leavingPages';
import type { MainWindow } from '../window/mainWindow';
import { within } from '../within';
import type { Surface } from './embeddedSites';
import { onHelpKey, onPaneKey } from './paneKeys';
import { stageBounds } from './stageBounds';
import { windowCommand, zoomAfter, type WindowCommand } from './windowCommand';

/** A site as its view begins. */
export interface SitePlace {
  readonly start: string;
  readonly preferences: WebPreferences;
  readonly background: string;
}

interface Options {
  readonly places: Readonly<Record<EmbeddedSite, SitePlace>>;
  readonly mainWindow: Pick<MainWindow, 'window' | 'page' | 'send'>;
  readonly leavingPages: Pick<LeavingPages, 'goesAhead' | 'lead'>;
  readonly quitting: () => boolean;
  /** Holds Outlook's page to rules of its own. */
  readonly guardOutlook: (page: WebContents, onUnsupported: () => void) => void;
  /** A site's page asks for a new window. */
  readonly openWindow: (page: WebContents, address: string) => void;
  /** The site's page is on its way to this address, or there. */
  readonly onAddress: (site: EmbeddedSite, address: string) => void;
  /** The site's view has ended. */
  readonly onEnd: (site: EmbeddedSite) => void;
  /** Nobody can go on working in the site's page: it left the screen or crashed, or the trainee wants to stay on it. */
  readonly interrupted: (site: EmbeddedSite) => void;
  readonly log: Log;
}

interface Slot {
  readonly view: WebContentsView | null;
  /** Its place in the window. */
  stage: Rectangle | null;
  /** Something of the window lies over the stage. */
  covered: boolean;
  /** The page fills the screen. */
  fullScreen: boolean;
  failed: boolean;
  issue?: EmbeddedIssue | undefined;
  /** It had the keyboard when something covered it. */
  hadFocus: boolean;
}

const slotOf = (view: WebContentsView | null): Slot => ({
  view,
  stage: null,
  covered: false,
  fullScreen: false,
  failed: false,
  hadFocus: false,
});

const aborted = -3;
const offline = -106;
const jpegQuality = 88;
const capturedWithinMs = 10_000;
const goneWithinMs = 2000;

/** The views of the sites, laid over the window's page. The page only keeps room for them and says where. */
export class EmbeddedViews {
  readonly #slots: Record<EmbeddedSite, Slot> = {
    simpleclub: slotOf(null),
    lernzeitkonto: slotOf(null),
    outlook: slotOf(null),
    techchat: slotOf(null),
  };

  #gone: Promise<unknown> = Promise.resolve();
  #veil: WebContentsView | undefined;

  constructor(private readonly options: Options) {}

  /** Ends when no page of an ended view runs any more: until then it may write down what is to be removed. */
  get gone(): Promise<unknown> {
    return this.#gone;
  }

  /** Whether some site fills its place, or the screen. */
  get embeddedOnScreen(): boolean {
    return embeddedSites.some((site) => this.#isPlaced(site));
  }

  /** Somebody who listens or watches learns without touching the computer. */
  get simpleclubPlays(): boolean {
    return this.#isPlaced('simpleclub') && this.pageOf('simpleclub')?.isCurrentlyAudible() === true;
  }

  isEmbeddedContents(page: WebContents): boolean {
    return embeddedSites.some((site) => this.#slots[site].view?.webContents === page);
  }

  pageOf(site: EmbeddedSite): WebContents | undefined {
    return this.#slots[site].view?.webContents;
  }

  embeddedState(site: EmbeddedSite): EmbeddedSiteState {
    const { failed, issue, view } = this.#slots[site];
    if (!view) return siteClosed;
    const address = parseUrl(view.webContents.getURL());
    return {
      open: true,
      host: address?.protocol === 'https:' ? address.host : null,
      loading: view.webContents.isLoading(),
      failed,
      ...(issue ? { issue } : {}),
    };
  }

  /** Places the site over a part of the window's page, or takes it off the screen. */
  setStage(site: EmbeddedSite, part: unknown): void {
    const { page, window } = this.options.mainWindow;
    const [width = 0, height = 0] = window?.getContentSize() ?? [];
    const slot = this.#slots[site];
    slot.stage = part === null ? null : stageBounds(part, page?.getZoomFactor() ?? 1, { width, height });
    if (!slot.stage) this.#leftScreen(site);
    this.#layoutEmbedded(site);
  }

  setCovered(site: EmbeddedSite, covered: boolean): void {
    this.#slots[site].covered = covered;
    this.#layoutEmbedded(site);
  }

  /** The window's page is a new one, or gone: no site has its place any longer. */
  clearStages(): void {
    for (const site of embeddedSites) {
      Object.assign(this.#slots[site], { stage: null, covered: false });
      this.#leftScreen(site);
      this.#layoutEmbedded(site);
    }
  }

  /** While the app works in simpleclub's page, this view lies over it: the page stays in sight, but nobody can use it. */
  veilSimpleclub(veil: WebContentsView | undefined): void {
    this.#veil = veil;
    this.#layoutEmbedded('simpleclub');
  }

  /** What the site shows, as a data address; null where it is not on screen. */
  async capture(site: EmbeddedSite): Promise<string | null> {
    const { stage, view } = this.#slots[site];
    if (!view || !stage || site === 'outlook') return null;
    // A page that paints nothing more would otherwise stay above what covers it.
    const picture = await within(capturedWithinMs, view.webContents.capturePage(), () => null);
    return !picture || picture.isEmpty()
      ? null
      : `data:image/jpeg;base64,${picture.toJPEG(jpegQuality).toString('base64')}`;
  }

  /** Begins anew in the view that is there. */
  restart(site: EmbeddedSite): void {
    const slot = this.#slots[site];
    slot.failed = false;
    slot.issue = undefined;
    this.#load(site);
    this.#changed(site);
  }

  reload(site: EmbeddedSite): void {
    const page = this.pageOf(site);
    if (!page) return;
    // The platform only leads to the Lernzeitkonto. A page of its own, such as its error page, stays one when it reloads.
    const { origin } = new URL(this.options.places.lernzeitkonto.start);
    if (site === 'lernzeitkonto' && isOn(origin, page.getURL())) this.restart(site);
    else void this.options.leavingPages.lead(page, () => page.reload());
  }

  createEmbeddedView(site: EmbeddedSite): Surface {
    const { mainWindow, onEnd, places } = this.options;
    const { window } = mainWindow;
    if (!window) throw new Error('There is no window to show the site in.');
    const view = new WebContentsView({ webPreferences: places[site].preferences });
    const page = view.webContents;
    const slot = slotOf(view);
    this.#slots[site] = slot;
    view.setBackgroundColor(places[site].background);
    view.setVisible(false);
    window.contentView.addChildView(view);

    let ended = false;
    const layout = (): void => this.#layoutEmbedded(site);
    const enterSite = onPaneKey(() => (view.getVisible() && !this.#veilOf(site) ? page : undefined));
    window.webContents.on('before-input-event', enterSite);
    page.on(
      'before-input-event',
      onPaneKey(() => mainWindow.page),
    );
    page.on(
      'before-input-event',
      onHelpKey(() => {
        // Nobody would see the help.
        if (slot.fullScreen) return undefined;
        // The keyboard comes back with the help's end.
        slot.hadFocus = true;
        return mainWindow.page;
      }),
    );
    const destroy = (): void => {
      if (ended) return;
      ended = true;
      if (this.#slots[site] === slot) this.#slots[site] = slotOf(null);
      try {
        if (!window.isDestroyed()) {
          window.off('resize', layout);
          window.webContents.off('before-input-event', enterSite);
          window.contentView.removeChildView(view);
          if (slot.fullScreen) window.setFullScreen(false);
        }
        if (!page.isDestroyed()) {
          this.#gone = Promise.all([this.#gone, within(goneWithinMs, once(page, 'destroyed'), () => undefined)]);
          // A page that nobody closes goes on playing.
          page.close();
        }
      } catch (failure) {
        this.options.log(`The view could not be ended in order: ${errorDetail(failure)}`);
      }
      onEnd(site);
      this.#tell(site);
    };
    page.once('destroyed', destroy);
    const fill = (fullScreen: boolean) => (): void => {
      slot.fullScreen = fullScreen;
      // The window changes its size a moment later.
      if (fullScreen) window.on('resize', layout);
      else window.off('resize', layout);
      layout();
    };
    page.on('enter-html-full-screen', fill(true));
    page.on('leave-html-full-screen', fill(false));
    page.on('will-prevent-unload', (event) => {
      if (ended) return;
      const { interrupted, leavingPages, quitting } = this.options;
      const stays = (): void => interrupted(site);
      if (quitting()) stays();
      // Preventing this event's default unloads the page.
      else if (leavingPages.goesAhead(page, window, stays)) event.preventDefault();
    });
    this.#followLoading(site, slot, page);
    if (site === 'outlook') this.options.guardOutlook(page, () => this.#fail(site, slot, 'unsupported'));
    else this.#followPerson(site, slot, page);
    this.#load(site);
    this.#tell(site);
    return { isDestroyed: () => ended, destroy };
  }

  #load(site: EmbeddedSite): void {
    // What fails is told by the page's own event.
    const page = this.pageOf(site);
    const { leavingPages, places } = this.options;
    if (page) leavingPages.lead(page, () => page.loadURL(places[site].start)).catch(() => undefined);
  }

  #followLoading(site: EmbeddedSite, slot: Slot, page: WebContents): void {
    const tell = (): void => this.#tell(site);
    const { onAddress } = this.options;
    page.on('did-start-loading', () => {
      // A page that led to where it may not go is still there and may load on; only a new beginning shows it again.
      if (slot.issue !== 'unsupported') {
        slot.failed = false;
        slot.issue = undefined;
      }
      this.#changed(site);
    });
    page.on('did-stop-loading', tell);
    page.on('will-redirect', ({ isMainFrame, url }) => {
      if (isMainFrame) onAddress(site, url);
    });
    page.on('did-navigate', (_event, url) => {
      onAddress(site, url);
      tell();
    });
    page.on('did-navigate-in-page', tell);
    page.on('did-fail-load', (_event, code, _description, _url, isMainFrame) => {
      if (!isMainFrame || code === aborted) return;
      this.#fail(site, slot, code === offline ? 'offline' : 'unavailable');
    });
  }

  /** What a person does in a site that is not held to rules of its own. */
  #followPerson(site: EmbeddedSite, slot: Slot, page: WebContents): void {
    page.setWindowOpenHandler(({ url }) => {
      this.options.openWindow(page, url);
      return { action: 'deny' };
    });
    page.on('render-process-gone', () => {
      this.#fail(site, slot, 'unavailable');
      this.options.interrupted(site);
    });
    page.on('before-input-event', (event, input) => {
      const command = windowCommand(input);
      if (!command) return;
      event.preventDefault();
      this.#run(site, page, command);
    });
  }

  #run(site: EmbeddedSite, page: WebContents, command: WindowCommand): void {
    const { navigationHistory } = page;
    const lead = (go: () => void): void => void this.options.leavingPages.lead(page, go);
    if (command === 'reload') this.reload(site);
    else if (command === 'back') lead(() => navigationHistory.goBack());
    else if (command === 'forward') lead(() => navigationHistory.goForward());
    else page.setZoomLevel(zoomAfter(page.getZoomLevel(), command));
  }

  /** Only Outlook's state says why. */
  #fail(site: EmbeddedSite, slot: Slot, issue: EmbeddedIssue): void {
    slot.failed = true;
    if (site === 'outlook') slot.issue = issue;
    this.#changed(site);
  }

  #leftScreen(site: EmbeddedSite): void {
    this.#slots[site].hadFocus = false;
    this.options.interrupted(site);
  }

  #veilOf(site: EmbeddedSite): WebContentsView | undefined {
    return site === 'simpleclub' ? this.#veil : undefined;
  }

  #isPlaced(site: EmbeddedSite): boolean {
    const { fullScreen, stage, view } = this.#slots[site];
    return view !== null && (fullScreen || stage !== null);
  }

  #layoutEmbedded(site: EmbeddedSite): void {
    const slot = this.#slots[site];
    const { covered, failed, fullScreen, stage, view } = slot;
    const { window } = this.options.mainWindow;
    if (!view || !window) return;
    const [width = 0, height = 0] = window.getContentSize();
    const veil = this.#veilOf(site);
    // A hidden page draws nothing more, and the app could not go on in it: for what covers it, it moves aside.
    const aside = stage && veil && covered ? { ...stage, x: width - 1 } : stage;
    const place = fullScreen ? { x: 0, y: 0, width, height } : aside;
    const shown = fullScreen || (stage !== null && !failed && (!covered || veil !== undefined));
    if (place) view.setBounds(place);
    const hadFocus = view.webContents.isFocused();
    view.setVisible(shown);
    view.webContents.setAudioMuted(!place);
    if (veil && aside) veil.setBounds(aside);
    veil?.setVisible(stage !== null && !fullScreen && !failed);
    if (hadFocus && (!shown || veil)) {
      // A view that is hidden or veiled would keep the keyboard from what covers it.
      slot.hadFocus = covered;
      this.options.mainWindow.page?.focus();
    } else if (slot.hadFocus && shown && !veil) {
      slot.hadFocus = false;
      if (window.isFocused()) view.webContents.focus();
    }
  }

  #changed(site: EmbeddedSite): void {
    this.#layoutEmbedded(site);
    this.#tell(site);
  }

  #tell(site: EmbeddedSite): void {
    this.options.mainWindow.send('embeddedState', site, this.embeddedState(site));
  }
}
