/*
 * Puts an icon in the tray that opens the app on a click and offers a menu to open or quit it. The
 * icon follows the primary display's scale and the menu the language, until `destroy` ends both.
 */
import { app, Menu, screen, Tray } from 'electron';
import type { MainTexts } from '../../texts';
import { trayIcon } from './trayIcon';

interface Options {
  readonly texts: MainTexts;
  readonly open: () => void;
}

/** Keeps the app at hand while its window is hidden. */
export class AppTray {
  readonly #tray: Tray;
  readonly #stopFollowing: () => void;

  constructor(private readonly options: Options) {
    const { open, texts } = options;
    const icon = (): Electron.NativeImage => trayIcon(screen.getPrimaryDisplay().scaleFactor);
    const redraw = (): void => this.#tray.setImage(icon());
    this.#tray = new Tray(icon());
    screen.on('display-metrics-changed', redraw);
    this.#tray.setToolTip('Tovilo');
    this.#tray.on('click', open);
    this.#showMenu();
    // Labels are looked up when the menu is built, so a new language needs a new menu.
    const stopFollowing = texts.onLanguageChanged(() => this.#showMenu());
    this.#stopFollowing = () => {
      screen.off('display-metrics-changed', redraw);
      stopFollowing();
    };
  }

  destroy(): void {
    // Listeners go first, so that no display change redraws a destroyed tray.
    this.#stopFollowing();
    if (!this.#tray.isDestroyed()) this.#tray.destroy();
  }

  #showMenu(): void {
    const { open, texts } = this.options;
    this.#tray.setContextMenu(
      Menu.buildFromTemplate([
        { label: texts.t('tray.open'), click: open },
        { type: 'separator' },
        { label: texts.t('tray.quit'), click: () => app.quit() },
      ]),
    );
  }
}
