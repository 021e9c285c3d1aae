import { mkdtemp } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { removeHome } from '../dev/runningApp';
import { startServers, type Servers } from '../dev/servers';

/** A data folder and servers that outlive an app, for `startApp`; they go when the test ends. */
export interface KeptHome extends AsyncDisposable {
  readonly home: string;
  readonly servers: Servers;
}

export async function keepHome(): Promise<KeptHome> {
  const [home, servers] = await Promise.all([mkdtemp(path.join(tmpdir(), 'tovilo-home-')), startServers()]);
  return {
    home,
    servers,
    [Symbol.asyncDispose]: async () => {
      await servers.close();
      await removeHome(home);
    },
  };
}
