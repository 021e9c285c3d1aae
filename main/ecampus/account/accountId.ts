import type { IliasClient } from '../client';
import { perClient } from '../memory';
import { SharedRead } from '../sharedRead';
import { knownAccountId, learnAccountId } from './knownAccount';

export { knownAccountId, learnAccountId };
export { onceAccountIdKnown } from './knownAccount';

const readings = perClient((): { current?: SharedRead<string> | undefined } => ({}));

/** Who is signed in: the platform's number for the account. Read once for each sign-in. */
export async function getAccountId(client: IliasClient): Promise<string> {
  client.assertAuthenticated();
  const known = knownAccountId(client);
  if (known !== undefined) return known;
  const memory = readings(client);
  const reading = (memory.current ??= new SharedRead(async () =>
    (await import('./readAccountId')).readAccountId(client),
  ));
  try {
    const id = await reading.join();
    learnAccountId(client, id);
    return id;
  } finally {
    if (memory.current === reading) memory.current = undefined;
  }
}
