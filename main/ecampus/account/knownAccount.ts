import type { IliasClient } from '../client';
import { perClient } from '../memory';

interface Memory {
  id?: string;
  /** Who waits for the id, whoever reads it. */
  readonly waiting: Set<() => void>;
}

const memoryOf = perClient((): Memory => ({ waiting: new Set() }));

/** The account's id, where it has been read already. */
export const knownAccountId = (client: IliasClient): string | undefined => memoryOf(client).id;

/** Runs as soon as the id is known, whoever reads it; never when nobody can. */
export function onceAccountIdKnown(client: IliasClient, listener: () => void): void {
  const { id, waiting } = memoryOf(client);
  if (id === undefined) waiting.add(listener);
  else listener();
}

/** Keeps the id that a page showed by the way. */
export function learnAccountId(client: IliasClient, id: string | undefined): void {
  const memory = memoryOf(client);
  if (id === undefined || memory.id !== undefined) return;
  memory.id = id;
  for (const listener of memory.waiting) listener();
  memory.waiting.clear();
}
