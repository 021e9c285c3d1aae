import type { IncomingMessage, ServerResponse } from 'node:http';
import { createServer } from 'node:https';
import type { AddressInfo } from 'node:net';
import { Readable } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import { makeCertificate } from './certificate';
import { Faults } from './faults';
import { redirect } from './html';
import { sites } from './sites';
import { makeWorld, type World } from './world';

export type { World } from './world';

/** A request that has arrived, as a test looks back on it. */
export interface Arrival {
  readonly method: string;
  readonly url: string;
  /** Milliseconds on the process's own clock. */
  readonly at: number;
}

export interface Servers {
  readonly port: number;
  /** Trusts the servers, in PEM. */
  readonly certificate: string;
  /** Chromium's switches that lead the local names here. */
  readonly switches: readonly string[];
  /** The same for Node's own connections: TOVILO_SERVERS for dev/servers/reach.cjs. */
  readonly environment: { readonly TOVILO_SERVERS: string };
  /** For an https agent in this process: `new Agent(servers.agent)`. */
  readonly agent: { readonly host: string; readonly port: number; readonly ca: string };
  readonly world: World;
  readonly faults: Faults;
  /** What was asked, in the order of arrival. */
  readonly arrivals: Arrival[];
  readonly close: () => Promise<void>;
}

async function requestOf(message: IncomingMessage): Promise<Request> {
  const headers = new Headers();
  for (let at = 0; at < message.rawHeaders.length; at += 2)
    headers.append(message.rawHeaders[at] ?? '', message.rawHeaders[at + 1] ?? '');
  const method = message.method ?? 'GET';
  const url = `https://${message.headers.host ?? ''}${message.url ?? '/'}`;
  if (method === 'GET' || method === 'HEAD') return new Request(url, { method, headers });
  const body = Buffer.concat((await message.toArray()) as Buffer[]);
  return new Request(url, { method, headers, body });
}

async function send(response: Response, to: ServerResponse, breakAfter?: number): Promise<void> {
  const headers = [...response.headers].filter(([name]) => name !== 'set-cookie');
  const cookies = response.headers.getSetCookie().map((cookie): [string, string] => ['Set-Cookie', cookie]);
  to.writeHead(response.status, ['Date', new Date().toUTCString(), ...[...headers, ...cookies].flat()]);
  if (breakAfter !== undefined) {
    const body = Buffer.from(await response.arrayBuffer());
    to.write(body.subarray(0, breakAfter), () => to.destroy());
    return;
  }
  if (!response.body) return void to.end();
  await pipeline(Readable.fromWeb(response.body as Parameters<typeof Readable.fromWeb>[0]), to);
}

/** Starts every server that the app talks to, in this process, on one free port of this computer. */
export async function startServers(): Promise<Servers> {
  const world = makeWorld();
  const faults = new Faults();
  const arrivals: Arrival[] = [];
  const { key, certificate, keyHash } = await makeCertificate(Object.keys(sites));

  const answer = async (message: IncomingMessage, to: ServerResponse): Promise<void> => {
    const request = await requestOf(message);
    arrivals.push({ method: request.method, url: request.url, at: performance.now() });
    const fault = faults.take(request.url);
    if (fault?.kind === 'wait') await fault.until();
    if (fault?.kind === 'break-off' && fault.after === undefined) return void to.destroy();
    if (fault?.kind === 'answer') return send(fault.answer(request), to);
    const site = sites[new URL(request.url).hostname];
    const act = () => site?.(request, world) ?? new Response('Unknown host', { status: 421 });
    if (fault?.kind === 'error-page') {
      if (fault.acted) await act();
      return send(redirect(new URL('/error.php', request.url).href), to);
    }
    const response = await act();
    await send(response, to, fault?.kind === 'break-off' ? fault.after : undefined);
  };

  const server = createServer({ key, cert: certificate }, (message, to) => {
    answer(message, to).catch((failure: unknown) => {
      // Who asked may have gone; anything else is a fault of these servers and must be seen.
      if (to.destroyed) return;
      console.error('[Servers]', failure);
      if (to.headersSent) to.destroy();
      else to.writeHead(500).end(String(failure));
    });
  });
  // Which connections end, and when, is for tests to say, and not for how busy the computer is.
  server.keepAliveTimeout = 0;
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const { port } = server.address() as AddressInfo;

  return {
    port,
    certificate,
    switches: [
      `--host-resolver-rules=MAP *.test:443 127.0.0.1:${port}`,
      `--ignore-certificate-errors-spki-list=${keyHash}`,
    ],
    environment: { TOVILO_SERVERS: JSON.stringify({ port, certificate }) },
    agent: { host: '127.0.0.1', port, ca: certificate },
    world,
    faults,
    arrivals,
    close: () =>
      new Promise((resolve) => {
        // A connection that is still being made counts as none yet, and would be waited for once it is there.
        const again = setInterval(() => server.closeAllConnections(), 50);
        server.close(() => {
          clearInterval(again);
          resolve();
        });
        server.closeAllConnections();
      }),
  };
}
