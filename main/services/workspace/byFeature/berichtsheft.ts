import type { ReportNumberHint } from '../../../../bridge/berichtsheft';
import type { SessionLease } from '../../../session';
import { suggestReportNumber } from '../../berichtsheft/numberHint';
import {
  berichtsheftSummary,
  latestReportNumber,
  withBerichtsheft as withSummary,
  withDeclinedReportLines,
  withReportNumber,
  type ListedReport,
} from '../reportChanges';
import type { AccountRecord } from '../accountRecord';
import type { WorkspaceData } from '../workspaceData';

export interface BerichtsheftListing {
  readonly entries: readonly ListedReport[];
  readonly readAt: number;
}

/** What a sign-in has read of the Berichtsheft so far. */
export interface BerichtsheftReads {
  lastBerichtsheftListing(): BerichtsheftListing | undefined;
  /** The numbers of the reports that were opened, by request id. */
  berichtsheftNumbersRead(): ReadonlyMap<string, string>;
}

/** Runs a request of the Berichtsheft and remembers what it read, also when it failed in the end. */
export async function withBerichtsheft<Result>(
  workspace: WorkspaceData,
  lease: SessionLease,
  client: BerichtsheftReads,
  operation: () => Promise<Result>,
): Promise<Result> {
  try {
    return await operation();
  } finally {
    const listing = client.lastBerichtsheftListing();
    const numbers = client.berichtsheftNumbersRead();
    if (listing) {
      const summary = berichtsheftSummary(listing.entries, listing.readAt);
      const latest = latestReportNumber(listing.entries, numbers);
      workspace.change(lease, (record) => withReportNumber(withSummary(record, summary), latest));
    }
  }
}

/** A proposal for a report without a number, counted from the reports read and the one remembered. */
export function reportNumberHint(
  workspace: WorkspaceData,
  lease: SessionLease,
  client: BerichtsheftReads,
  requestId: string,
): ReportNumberHint | undefined {
  const listing = client.lastBerichtsheftListing();
  if (!listing || !workspace.isCurrent(lease)) return undefined;
  const weeks = listing.entries.flatMap(({ requestId: id, periodStart }) =>
    id && periodStart ? [{ requestId: id, periodStart }] : [],
  );
  const remembered = workspace.record?.reportNumber;
  const rememberedWeek = weeks.find(({ periodStart }) => periodStart === remembered?.week);
  const numbers = new Map([
    ...(remembered && rememberedWeek ? [[rememberedWeek.requestId, remembered.number] as const] : []),
    ...client.berichtsheftNumbersRead(),
  ]);
  return suggestReportNumber(weeks, numbers, requestId);
}

/**
 * The trainee left these days empty although lines were proposed for them. Ends once that is saved, or the days would be
 * filled again when the app ends now. What cannot be saved holds for this run.
 */
export async function declineReportLines(
  workspace: WorkspaceData,
  lease: SessionLease,
  days: readonly string[],
): Promise<void> {
  const change = (record: AccountRecord): AccountRecord => withDeclinedReportLines(record, days);
  await workspace.save(lease, change).catch(() => workspace.change(lease, change));
}

export const declinedReportLines = async (
  workspace: WorkspaceData,
  lease: SessionLease,
): Promise<ReadonlySet<string>> => new Set((await workspace.loaded(lease))?.reportLinesDeclined);
