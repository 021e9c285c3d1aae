import { afterAll } from 'vitest';
import { startServers, type Servers } from '.';
import { reachServers } from './reach.cjs';

/** The local servers for one file of tests, which reaches them under their own names. */
export async function serversForTests(): Promise<Servers> {
  const servers = await startServers();
  const leave = reachServers(servers);
  afterAll(async () => {
    leave();
    await servers.close();
  });
  return servers;
}
