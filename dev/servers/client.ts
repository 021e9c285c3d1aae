import type { Servers } from '.';
import { IliasClient } from '../../main/ecampus/client';

type Options = Partial<ConstructorParameters<typeof IliasClient>[0]>;

/** A client that is signed in to the local zUdirav and need not keep its pace; `reachServers` must have been called. */
export async function signedInClient(
  servers: Servers,
  login = 'azeidler',
  options: Options = {},
): Promise<IliasClient> {
  const client = new IliasClient({ baseUrl: 'https://zudirav.test', rateLimitMs: 0, ...options });
  const value = servers.world.signIns.start(servers.world.people.named(login));
  await client.setSessionFromCookies([{ name: 'PHPSESSID', value, domain: 'zudirav.test', path: '/', secure: true }]);
  return client;
}
