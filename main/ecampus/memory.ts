import type { IliasClient } from './client';

/** What a feature remembers of one sign-in: made when first asked for, gone with the sign-in's client. */
export function perClient<Memory>(make: (client: IliasClient) => Memory): (client: IliasClient) => Memory {
  const memories = new WeakMap<IliasClient, Memory>();
  return (client) => {
    const known = memories.get(client);
    if (known !== undefined) return known;
    const memory = make(client);
    memories.set(client, memory);
    return memory;
  };
}
