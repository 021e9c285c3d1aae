import { timingSafeEqual } from 'node:crypto';
import { once } from 'node:events';
import { createServer, type IncomingMessage } from 'node:http';
import type { AddressInfo } from 'node:net';
import { parseUrl } from '../../urls';
import { OutlookError } from './failures';

interface Options {
  /** Proves that an answer belongs to this sign-in: 64 hexadecimal digits. */
  readonly state: string;
  /** What the browser shows at the end. */
  readonly farewell: () => string;
  readonly signal: AbortSignal;
  readonly timeoutMs?: number;
}

export interface Loopback {
  /** Where the browser comes back to. */
  readonly address: string;
  /** The code that it brings. */
  readonly code: Promise<string>;
  readonly close: () => void;
}

const headers = {
  'Content-Type': 'text/html; charset=utf-8',
  'Cache-Control': 'no-store',
  'Content-Security-Policy': "default-src 'none'",
  'Referrer-Policy': 'no-referrer',
  Connection: 'close',
};

const page = (text: string): string => `<!DOCTYPE html><meta charset="utf-8"><title>Tovilo</title><p>${text}</p>`;

const isSame = (one: string, other: string): boolean =>
  /^[\da-f]{64}$/.test(one) && timingSafeEqual(Buffer.from(one), Buffer.from(other));

/** Listens on this computer for the browser that comes back from a sign-in, for two minutes at most. */
export async function listenForCode({ state, farewell, signal, timeoutMs = 120_000 }: Options): Promise<Loopback> {
  const server = createServer();
  server.listen(0, '127.0.0.1');
  await once(server, 'listening');
  const host = `localhost:${(server.address() as AddressInfo).port}`;
  const ended = AbortSignal.any([signal, AbortSignal.timeout(timeoutMs)]);

  const code = new Promise<string>((resolve, reject) => {
    const stop = (): void => reject(new OutlookError('refused', 'signInCancelled'));
    ended.addEventListener('abort', stop);
    if (ended.aborted) stop();
    server.on('request', (request, response) => {
      const answer = answerIn(request, host);
      if (!answer || !isSame(answer.get('state') ?? '', state)) {
        response.writeHead(400, { 'Content-Type': 'text/plain; charset=utf-8' }).end('Ungültige Anmeldeantwort.');
        return;
      }
      response.writeHead(200, headers).end(page(farewell()));
      const [given, error] = [answer.get('code'), answer.get('error')];
      if (given && error === null) resolve(given);
      else if (error === 'access_denied')
        reject(new OutlookError('forbidden', 'signInRefused', { reason: 'outlook-consent' }));
      else reject(new OutlookError('forbidden', 'signInFailed', { reason: 'outlook-reconnect' }));
    });
  });
  // Whoever wants it may not have come to wait for it yet.
  code.catch(() => undefined);

  return {
    address: `http://${host}/`,
    code,
    close: () => {
      server.close();
      // The browser still gets its page, unless nobody wants it any more.
      if (signal.aborted) server.closeAllConnections();
      else server.closeIdleConnections();
    },
  };
}

/** The fields of an answer that came to the right place. */
function answerIn({ method, headers: { host: asked }, url = '' }: IncomingMessage, host: string) {
  const address = parseUrl(`http://${host}${url}`);
  return method === 'GET' && asked === host && address?.pathname === '/' ? address.searchParams : undefined;
}
