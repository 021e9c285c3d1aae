import { app, Menu, Tray, type NativeImage } from 'electron';
import type { MainTexts } from '../../texts';

interface Options {
  readonly icon: NativeImage;
  readonly texts: MainTexts;
  readonly open: () => void;
}

/** Keeps the app at hand while its window is hidden. */
export class AppTray {
  readonly #tray: Tray;
  readonly #stopFollowing: () => void;

  constructor(private readonly options: Options) {
    const { icon, open, texts } = options;
    if (icon.isEmpty()) throw new Error('Could not load the tray icon.');
    this.#tray = new Tray(icon);
    this.#tray.setToolTip('Tovilo');
    this.#tray.on('click', open);
    this.#showMenu();
    this.#stopFollowing = texts.onLanguageChanged(() => this.#showMenu());
  }

  destroy(): void {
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
