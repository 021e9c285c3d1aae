/** The web sites that are shown inside the window, each in a view of its own. */
export const embeddedSites = ['simpleclub', 'lernzeitkonto', 'outlook', 'techchat'] as const;
export type EmbeddedSite = (typeof embeddedSites)[number];

/** Why Outlook on the web is not shown. */
export type EmbeddedIssue = 'unsupported' | 'offline' | 'unavailable';

/** What the window knows of a site. */
export interface EmbeddedSiteState {
  /** There is a view of it, on screen or not. */
  readonly open: boolean;
  /** The host of the page that it is on, with its port; null where that is no https page. */
  readonly host: string | null;
  readonly loading: boolean;
  /** The last page could not be loaded. */
  readonly failed: boolean;
  readonly issue?: EmbeddedIssue;
}

export const siteClosed: EmbeddedSiteState = { open: false, host: null, loading: false, failed: false };

/** Where the window keeps room for a site, in pixels of its page. */
export interface EmbeddedStage {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/** "clear-session" is for Outlook on the web only. */
export const embeddedCommands = ['reload', 'external', 'close', 'clear-session'] as const;
export type EmbeddedCommand = (typeof embeddedCommands)[number];
