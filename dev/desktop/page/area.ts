import type { Rectangle } from 'electron';
import { browser } from '../chromium/browser';
import type { Target } from './targets';

interface Size {
  readonly width: number;
  readonly height: number;
}

const outOfSight = -20_000;

interface Options {
  readonly size: Size;
  /** The window that the browser gives a view is not for people. */
  readonly isView: boolean;
  readonly target: () => Promise<Target>;
}

/** How large a page is, and at which zoom. */
export class Area {
  #size: Size;
  #zoom = 1;

  constructor(private readonly options: Options) {
    this.#size = options.size;
  }

  /** What the browser needs to know to make the page. */
  get creation(): Size & { readonly newWindow: true; readonly left?: number } {
    return { ...this.#size, newWindow: true, ...(this.options.isView ? { left: outOfSight } : {}) };
  }

  get zoom(): number {
    return this.#zoom;
  }

  async zoomTo(factor: number): Promise<void> {
    this.#zoom = factor;
    await this.#measure();
  }

  async place({ x, y, width, height }: Rectangle): Promise<void> {
    this.#size = { width, height };
    await this.#measure();
    if (this.options.isView) return;
    const { id: targetId } = await this.options.target();
    const { windowId } = await browser.session.send('Browser.getWindowForTarget', { targetId });
    await browser.session.send('Browser.setWindowBounds', { windowId, bounds: { left: x, top: y, width, height } });
  }

  /** A page that is zoomed has fewer points, and larger ones. */
  async #measure(): Promise<void> {
    const { session } = await this.options.target();
    if (this.#zoom === 1 && !this.options.isView) {
      await session.send('Emulation.clearDeviceMetricsOverride');
      return;
    }
    const [width, height] = [this.#size.width, this.#size.height].map((length) => Math.round(length / this.#zoom));
    const metrics = { width: width ?? 0, height: height ?? 0, deviceScaleFactor: this.#zoom, mobile: false };
    await session.send('Emulation.setDeviceMetricsOverride', metrics);
  }
}
