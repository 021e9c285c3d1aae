/*
 * Carries out a fetch by sending one exchange after another until an answer is no redirect, then
 * wraps that answer as a web `Response`. The request's redirect mode decides whether a redirect is
 * followed or ends in an error.
 */
import { Readable } from 'node:stream';
import type { Session } from '../session/session';
import { exchangeOnce, redirected, type Exchange } from './exchange';

const mostRedirects = 20;
const withoutBody: readonly number[] = [101, 204, 205, 304];

/** `session.fetch`: the session's cookies and connections, without the page's rules about origins. */
export async function fetchIn(session: Session, input: string | Request, init?: RequestInit): Promise<Response> {
  const request = new Request(input, init);
  // Read whole into memory, since a 307 or 308 has to send the same bytes again.
  const body = request.body ? Buffer.from(await request.arrayBuffer()) : undefined;
  let exchange: Exchange = {
    url: new URL(request.url),
    method: request.method,
    headers: Object.fromEntries(request.headers),
    ...(body ? { body } : {}),
    cookies: request.credentials !== 'omit',
    signal: request.signal,
  };
  // Counts from 0 to 20, which makes 21 requests: the first one and 20 redirects. If the last
  // answer redirects as well, the loop ends in the error below.
  for (let count = 0; count <= mostRedirects; count++) {
    const answer = await exchangeOnce(session, exchange);
    const next = redirected(exchange, answer);
    if (!next) return toResponse(answer, exchange.url);
    // Nobody reads the body of a redirect, so its stream is ended here.
    answer.destroy();
    // As in Electron: code that wants to see a redirect uses `net.request`.
    if (request.redirect === 'manual') throw new Error('Redirect was cancelled');
    if (request.redirect === 'error') throw new Error("Attempted to redirect, but redirect policy was 'error'");
    exchange = next;
  }
  throw new Error('net::ERR_TOO_MANY_REDIRECTS');
}

function toResponse(answer: Awaited<ReturnType<typeof exchangeOnce>>, url: URL): Response {
  const status = answer.statusCode ?? 0;
  const headers = new Headers();
  // Repeated headers come as separate values here and are appended one by one.
  for (const [name, value] of Object.entries(answer.headersDistinct))
    for (const one of value ?? []) headers.append(name, one);
  // The constructor of `Response` throws when a status such as 204 or 304 comes with a body, even
  // an empty stream.
  const body = withoutBody.includes(status) ? null : (Readable.toWeb(answer) as unknown as BodyInit);
  const response = new Response(body, { status, statusText: answer.statusMessage ?? '', headers });
  // A constructed `Response` has an empty `url` that cannot be assigned, so an own property covers
  // the getter.
  return Object.defineProperty(response, 'url', { value: url.href });
}
