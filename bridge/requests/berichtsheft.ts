import type {
  BerichtsheftEntry,
  BerichtsheftListing,
  BerichtsheftReport,
  OpenedReport,
  ReportChanges,
  ReportDayPreview,
  ReportDraft,
  ReportFillSources,
  SavedReportFile,
} from '../berichtsheft';
import type { ChannelsOf } from '../contract';

export interface BerichtsheftRequests {
  getBerichtsheft(): BerichtsheftListing;
  getBerichtsheftDayPreview(day: string, generation: number): ReportDayPreview;
  getBerichtsheftReport(requestId: string): OpenedReport;
  /**
   * Answers the week as the platform shows it afterwards. The emptied days are to stay so: they are not filled by
   * themselves any more. `expected` is what may stand in the changed places: what was written there elsewhere is not
   * overwritten. With `seen`, nothing is saved unless the platform has the whole week like that.
   */
  saveBerichtsheftReport(
    requestId: string,
    changes: ReportChanges,
    emptiedDays?: readonly string[],
    expected?: readonly ReportChanges[],
    seen?: ReportDraft,
  ): BerichtsheftReport;
  /** Nothing is handed in unless the platform has the week as it was `seen`. */
  submitBerichtsheftReport(requestId: string, changes: ReportChanges, seen: ReportDraft): BerichtsheftEntry;
  getReportFillSources(requestId: string, days: readonly string[], generation: number): ReportFillSources;
  /** These days are not filled by themselves any more. */
  declineReportLines(days: readonly string[], generation: number): null;
  /** Both ask where to save the file; null when the person thought better of it. */
  downloadBerichtsheftArchive(generation: number): SavedReportFile | null;
  downloadBerichtsheftReport(requestId: string, generation: number): SavedReportFile | null;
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
