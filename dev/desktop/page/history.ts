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
    this.#go(this.#entries[this.#current - 1]);
  }

  goForward(): void {
    this.#go(this.#entries[this.#current + 1]);
  }

  #go(entry: Entry | undefined): void {
    if (!entry) return;
    this.options.expect(entry.url);
    this.options
      .page()
      .then((page) => page.send('Page.navigateToHistoryEntry', { entryId: entry.id }))
      .catch(reportUnlessClosed);
  }
}
