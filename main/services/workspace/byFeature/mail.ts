import type { SessionLease } from '../../../session';
import { AppError } from '../../../errors';
import type { AccountRecord } from '../accountRecord';
import { withMailFavorite } from '../recordChanges';
import type { InboxListing } from '../sourceReadings';
import type { WorkspaceData } from '../workspaceData';
import { saved } from './saved';

/** The inbox was listed by a request that began at this time. */
export function inboxListing(workspace: WorkspaceData, lease: SessionLease, listing: InboxListing, at: number): void {
  if (!workspace.isCurrent(lease)) return;
  workspace.sources.offerInbox(listing, at);
  workspace.afterRead('inbox');
}

/** These mails are about to be marked as read; until `mailsRead` they count as neither read nor unread. */
export function readingMails(workspace: WorkspaceData, lease: SessionLease, ids: readonly string[]): void {
  if (workspace.isCurrent(lease)) workspace.sources.readingMails(ids);
}

/** The call ended, well or badly. A call of an earlier sign-in was forgotten with it. */
export function mailsRead(
  workspace: WorkspaceData,
  lease: SessionLease,
  ids: readonly string[],
  listing: InboxListing | undefined,
  at: number,
): void {
  if (!workspace.isCurrent(lease)) return;
  workspace.sources.mailsRead(ids);
  if (listing) inboxListing(workspace, lease, listing, at);
}

async function recordOf(workspace: WorkspaceData, lease: SessionLease): Promise<AccountRecord> {
  const record = await workspace.loaded(lease);
  if (!record) throw new AppError('unknown', 'The starred mails could not be read.');
  return record;
}

export const mailFavorites = async (workspace: WorkspaceData, lease: SessionLease): Promise<readonly string[]> =>
  (await recordOf(workspace, lease)).mailFavorites;

/** Stars a mail or takes its star away, and answers all starred mails once that is saved. */
export async function setMailFavorite(
  workspace: WorkspaceData,
  lease: SessionLease,
  id: string,
  on: boolean,
): Promise<readonly string[]> {
  await recordOf(workspace, lease);
  lease.assertCurrent();
  const starring = workspace.saveOrHold(lease, (record) => withMailFavorite(record, id, on));
  await saved(starring, lease, 'The star could not be saved.');
  return mailFavorites(workspace, lease);
}
