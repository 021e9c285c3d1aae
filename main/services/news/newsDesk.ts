import type { NewsItem } from '../../../bridge/news';
import type { SessionLease } from '../../session';
import type { MainTexts } from '../../texts';
import { news } from '../workspace/backgroundChecks';
import type { WorkspaceData } from '../workspace/workspaceData';
import { desktopNews, type DesktopNews } from './desktopTexts';
import { newsItems, type NewsEvent } from './newsEvents';

interface Options {
  readonly workspace: WorkspaceData;
  readonly texts: Pick<MainTexts, 't' | 'language'>;
  readonly tellWindow: (items: readonly NewsItem[]) => void;
  readonly show: (news: DesktopNews) => void;
  /** Whether the account wants notifications on its desktop. */
  readonly wanted: (account: string) => Promise<boolean>;
}

/** Hands on what a background check found: to the workspace, the window and the desktop. */
export class NewsDesk {
  constructor(private readonly options: Options) {}

  /** The news are remembered at once, in the same turn as that they were seen: so none is lost in between. */
  announce(lease: SessionLease, events: readonly NewsEvent[], catchUp: boolean): void {
    const { tellWindow, workspace } = this.options;
    if (!workspace.isCurrent(lease)) return;
    news(workspace, lease, events);
    tellWindow(newsItems(events));
    void this.#notify(lease, events, catchUp);
  }

  async #notify(lease: SessionLease, events: readonly NewsEvent[], catchUp: boolean): Promise<void> {
    const { show, texts, wanted } = this.options;
    const account = lease.account();
    if (account === undefined) return;
    // Who asked for quiet gets it, also when that cannot be read at the moment; the window has told the news.
    const isWanted = await wanted(account).catch(() => false);
    if (!isWanted || !lease.isCurrent()) return;
    for (const one of desktopNews(events, catchUp, texts)) show(one);
  }
}
