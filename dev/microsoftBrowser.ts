import { get } from 'node:https';
import type { Servers } from './servers';

/** Where the local servers lead from an address. */
const leadsTo = (servers: Servers, address: string): Promise<string> =>
  new Promise((resolve, reject) => {
    const { hostname, pathname, search } = new URL(address);
    const options = { ...servers.agent, servername: hostname, headers: { Host: hostname }, path: pathname + search };
    get(options, (answer) => {
      answer.resume();
      if (answer.headers.location === undefined) reject(new Error(`The sign-in answered ${answer.statusCode} only.`));
      else resolve(answer.headers.location);
    }).on('error', reject);
  });

/**
 * Does what somebody does in the system's browser when the app has opened Microsoft's sign-in there: chooses an account,
 * and comes back to the app. Answers what the browser shows then.
 */
export async function chooseMicrosoftAccount(servers: Servers, opened: string, address: string): Promise<string> {
  const { id } = servers.world.outlook.accounts.at(address);
  const back = await leadsTo(servers, `${opened}&account=${id}`);
  return (await fetch(back)).text();
}
