import type { IliasClient } from '../client';
import { perClient } from '../memory';
import { queryParam } from '../urls';

/** The draft that was last opened in a window of the platform, which saves the next one in its place. */
export const openedDraft = perClient((): { address?: string | undefined } => ({}));

/** Somebody has opened a page, or tried to, in a window of the platform that belongs to this sign-in. */
export function noteOpenedPage(client: IliasClient | undefined, address: string): void {
  if (!client?.isEcampusUrl(address) || queryParam(address, 'type') !== 'draft') return;
  // The address of a draft's files says so too, and opens nothing.
  if (queryParam(address, 'cmdClass')?.toLowerCase() !== 'ilmailformgui') return;
  openedDraft(client).address = address;
}
