import type { IliasClient } from '../client';
import { perClient } from '../memory';

/** The draft that was last opened in a window of the platform, which saves the next one in its place. */
export const openedDraft = perClient((): { address?: string | undefined } => ({}));

/** Somebody has opened a page in a window of the platform that belongs to this sign-in. */
export function noteOpenedPage(client: IliasClient | undefined, address: string): void {
  if (!client?.isEcampusUrl(address) || new URL(address).searchParams.get('type') !== 'draft') return;
  openedDraft(client).address = address;
}
