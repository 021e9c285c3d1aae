import type { ChannelsOf, Unbuilt } from '../contract';

export interface BerichtsheftRequests {
  getBerichtsheft: Unbuilt;
  getBerichtsheftDayPreview: Unbuilt;
  getBerichtsheftReport: Unbuilt;
  saveBerichtsheftReport: Unbuilt;
  submitBerichtsheftReport: Unbuilt;
  getReportFillSources: Unbuilt;
  declineReportLines: Unbuilt;
  downloadBerichtsheftArchive: Unbuilt;
  downloadBerichtsheftReport: Unbuilt;
}

export const berichtsheftChannels = {
  getBerichtsheft: 'berichtsheft:getBerichtsheft',
  getBerichtsheftDayPreview: 'berichtsheft:getBerichtsheftDayPreview',
  getBerichtsheftReport: 'berichtsheft:getBerichtsheftReport',
  saveBerichtsheftReport: 'berichtsheft:saveBerichtsheftReport',
  submitBerichtsheftReport: 'berichtsheft:submitBerichtsheftReport',
  getReportFillSources: 'berichtsheft:getReportFillSources',
  declineReportLines: 'berichtsheft:declineReportLines',
  downloadBerichtsheftArchive: 'berichtsheft:downloadBerichtsheftArchive',
  downloadBerichtsheftReport: 'berichtsheft:downloadBerichtsheftReport',
} as const satisfies ChannelsOf<BerichtsheftRequests>;
