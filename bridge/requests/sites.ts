import type { ChannelsOf, Unbuilt } from '../contract';

export interface SitesRequests {
  openEmbedded: Unbuilt;
  getEmbeddedState: Unbuilt;
  setEmbeddedStage: Unbuilt;
  captureEmbedded: Unbuilt;
  setEmbeddedCovered: Unbuilt;
  embeddedCommand: Unbuilt;
}

export const sitesChannels = {
  openEmbedded: 'sites:openEmbedded',
  getEmbeddedState: 'sites:getEmbeddedState',
  setEmbeddedStage: 'sites:setEmbeddedStage',
  captureEmbedded: 'sites:captureEmbedded',
  setEmbeddedCovered: 'sites:setEmbeddedCovered',
  embeddedCommand: 'sites:embeddedCommand',
} as const satisfies ChannelsOf<SitesRequests>;
