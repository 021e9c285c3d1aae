import { WebContentsView } from 'electron';
import { errorDetail } from '../../errors';
import type { Log } from '../../log';
import type { MainTexts } from '../../texts';
import { partitions } from '../pages/partitions';
import type { MainWindow } from '../window/mainWindow';
import type { EmbeddedViews } from './embeddedViews';
import { onHelpKey, onPaneKey } from './paneKeys';
import { veilLineScript, veilUrl } from './planVeilPage';

interface Options {
  readonly mainWindow: Pick<MainWindow, 'window' | 'page'>;
  readonly views: Pick<EmbeddedViews, 'veilSimpleclub'>;
  readonly texts: Pick<MainTexts, 't'>;
  readonly log: Log;
}

/** Lies over simpleclub while the app works in its page, and takes the clicks and keys that would be in its way. */
export class PlanVeil {
  #view: WebContentsView | undefined;
  #line = '';

  constructor(private readonly options: Options) {}

  showPlanVeil(): void {
    const { mainWindow, texts, views } = this.options;
    const { window } = mainWindow;
    if (this.#view || !window) return;
    const view = new WebContentsView({
      webPreferences: { partition: partitions.planVeil, sandbox: true, contextIsolation: true, nodeIntegration: false },
    });
    const page = view.webContents;
    this.#view = view;
    this.#line = '';
    view.setBackgroundColor('#00000000');
    view.setVisible(false);
    page.setWindowOpenHandler(() => ({ action: 'deny' }));
    page.on('will-navigate', (event) => event.preventDefault());
    page.on(
      'before-input-event',
      onPaneKey(() => mainWindow.page),
    );
    page.on(
      'before-input-event',
      onHelpKey(() => mainWindow.page),
    );
    // Until then it counts as loading.
    page.on('did-stop-loading', () => this.tellPlanVeil(this.#line));
    window.contentView.addChildView(view);
    page
      .loadURL(veilUrl({ wait: texts.t('classPlans.wait'), note: texts.t('classPlans.waitNote') }))
      .catch(() => undefined);
    views.veilSimpleclub(view);
  }

  tellPlanVeil(text: string): void {
    this.#line = text;
    const page = this.#view?.webContents;
    if (!page || page.isDestroyed() || page.isLoading()) return;
    page.executeJavaScript(veilLineScript(text)).catch(() => undefined);
  }

  hidePlanVeil(): void {
    const { log, mainWindow, views } = this.options;
    const view = this.#view;
    if (!view) return;
    this.#view = undefined;
    try {
      if (view.webContents.isFocused()) mainWindow.page?.focus();
      mainWindow.window?.contentView.removeChildView(view);
      if (!view.webContents.isDestroyed()) view.webContents.close();
    } catch (failure) {
      log(`The veil could not be ended in order: ${errorDetail(failure)}`);
    }
    views.veilSimpleclub(undefined);
  }
}
