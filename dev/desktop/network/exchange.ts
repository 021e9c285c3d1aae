/*
 * Sends one HTTP request with the session's cookies and derives the request that follows a
 * redirect. A caller passes the answer of `exchangeOnce` to `redirected` and goes on with what
 * that returns, until it returns undefined. An exchange is not changed on the way: each hop gets a
 * new object, which shares the abort signal with the one before.
 */
import type { IncomingMessage } from 'node:http';
import type { Session } from '../session/session';
import { readSetCookie } from '../session/setCookie';
import { networkError } from './errors';

export interface Exchange {
  readonly url: URL;
  readonly method: string;
  readonly headers: Readonly<Record<string, string | string[]>>;
  readonly body?: Buffer;
  readonly cookies: boolean;
  readonly signal: AbortSignal;
}

/** Where a redirect leads, and how the browser asks there. */
export function redirected(exchange: Exchange, answer: IncomingMessage): Exchange | undefined {
  const { location } = answer.headers;
  const status = answer.statusCode ?? 0;
  if (![301, 302, 303, 307, 308].includes(status) || location === undefined) return undefined;
  const url = new URL(location, exchange.url);
  // 307 and 308 repeat method and body, while 301 to 303 turn all but GET and HEAD into a GET
  // without a body. So a POST answered with 302 goes on as GET, and one answered with 307 stays a
  // POST.
  const repeats = status > 303 || exchange.method === 'GET' || exchange.method === 'HEAD';
  if (repeats) return { ...exchange, url };
  const { headers, cookies, signal } = exchange;
  return { url, method: 'GET', headers, cookies, signal };
}

/** One request and its answer, with the session's cookies in both; redirects are the caller's. */
export async function exchangeOnce(session: Session, exchange: Exchange): Promise<IncomingMessage> {
  const { url, method, body, signal } = exchange;
  const cookies = exchange.cookies ? await session.cookies.sentTo(url) : [];
  // Later entries win: the caller may replace the user agent, but not the host, nor the length of
  // a body that is there.
  const headers = {
    'user-agent': session.getUserAgent(),
    ...exchange.headers,
    host: url.host,
    ...(cookies.length > 0 ? { cookie: cookies.map(({ name, value }) => `${name}=${value}`).join('; ') } : {}),
    ...(body ? { 'content-length': body.length } : {}),
  };
  const answer = await new Promise<IncomingMessage>((done, failed) => {
    const ask = (): void => {
      const request = session.connections.open(url, { method, headers, signal });
      request.on('response', done);
      request.on('error', (error: Error & { readonly code?: string }) => {
        // As the browser does, whatever is asked: a connection that was used before may have ended just then.
        if (request.reusedSocket && error.code === 'ECONNRESET') ask();
        else failed(networkError(error));
      });
      request.end(body);
    };
    ask();
  });
  const set = exchange.cookies ? (answer.headers['set-cookie'] ?? []) : [];
  // Stored before the answer is handed on, so that the next hop of a redirect already sends these
  // cookies.
  await session.cookies.store(set.map((line) => readSetCookie(line, url, Date.now())));
  return answer;
}
