import type { IliasClient } from '../client';
import { perClient } from '../memory';

const memoryOf = perClient((): { id?: string | undefined } => ({}));

/** The account's id, where it has been read already. */
export const knownAccountId = (client: IliasClient): string | undefined => memoryOf(client).id;

/** Keeps the id that a page showed by the way. */
export function learnAccountId(client: IliasClient, id: string | undefined): void {
  memoryOf(client).id ??= id;
}
