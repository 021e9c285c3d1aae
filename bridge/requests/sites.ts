import type { ChannelsOf } from '../contract';
import type { EmbeddedCommand, EmbeddedSite, EmbeddedSiteState, EmbeddedStage } from '../sites';

export interface SitesRequests {
  /** Answers when the site's view is there; its page loads on. */
  openEmbedded(site: EmbeddedSite): null;
  getEmbeddedState(site: EmbeddedSite): EmbeddedSiteState;
  /** The site lies over this part of the window; null takes it off the screen, and it stays open. */
  setEmbeddedStage(site: EmbeddedSite, stage: EmbeddedStage | null): null;
  /** What the site shows now, as a data address; null where there is nothing to show, and always for Outlook. */
  captureEmbedded(site: EmbeddedSite): string | null;
  /** Something of the window lies over the stage: the site makes room for it. */
  setEmbeddedCovered(site: EmbeddedSite, covered: boolean): null;
  embeddedCommand(site: EmbeddedSite, command: EmbeddedCommand): null;
}

export const sitesChannels = {
  openEmbedded: 'sites:openEmbedded',
  getEmbeddedState: 'sites:getEmbeddedState',
  setEmbeddedStage: 'sites:setEmbeddedStage',
  captureEmbedded: 'sites:captureEmbedded',
  setEmbeddedCovered: 'sites:setEmbeddedCovered',
  embeddedCommand: 'sites:embeddedCommand',
} as const satisfies ChannelsOf<SitesRequests>;
