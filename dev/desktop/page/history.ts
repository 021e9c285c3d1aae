import type { NavigationHistory as Official } from 'electron';
import type { DevToolsSession, Protocol } from '../chromium/devtools';
import { reportUnlessClosed } from '../preventable';
import type { PartOf } from '../partOf';

type Entry = Protocol.Page.NavigationEntry;

interface Options {
  readonly page: () => Promise<DevToolsSession>;
  /** The app goes there by itself: the page is not asked whether it may. */
  readonly expect: (url: string) => void;
}

/** Where a page has been; kept here, since the app asks without waiting. */
export class History implements PartOf<Official> {
  #entries: readonly Entry[] = [];
  #current = 0;

  constructor(private readonly options: Options) {}

  async refresh(): Promise<void> {
    const { entries, currentIndex } = await (await this.options.page()).send('Page.getNavigationHistory');
    this.#entries = entries;
    this.#current = currentIndex;
  }

  canGoBack(): boolean {
    return this.#current > 0;
  }

  canGoForward(): boolean {
    return this.#current < this.#entries.length - 1;
  }

  goBack(): void {
    this.#go(-1);
  }

  goForward(): void {
    this.#go(1);
  }

  #go(steps: number): void {
    const go = async (): Promise<void> => {
      // The browser may have told of a page before it counted it.
      await this.refresh();
      const entry = this.#entries[this.#current + steps];
      if (!entry) return;
      this.options.expect(entry.url);
      await (await this.options.page()).send('Page.navigateToHistoryEntry', { entryId: entry.id });
    };
    go().catch(reportUnlessClosed);
  }
}
