/*
 * Gathers a request as a writable stream and sends nothing until the stream is ended. Then #run
 * builds the first exchange from the headers and body collected so far, and calls #ask again for
 * as long as an answer leads to another exchange. The final answer goes out as the response event,
 * and its closing destroys the request.
 */
import { Writable } from 'node:stream';
import type { ClientRequest as Official, ClientRequestConstructorOptions } from 'electron';
import { session as sessions } from '../session';
import type { Session } from '../session/session';
import { exchangeOnce, redirected, type Exchange } from './exchange';
import type { PartOf } from '../partOf';

/** `net.request`: shows every redirect, and lets the caller decide on it. */
export class ClientRequest extends Writable implements PartOf<Official, 'end' | 'write'> {
  readonly #session: Session;
  readonly #url: URL;
  readonly #options: ClientRequestConstructorOptions;
  readonly #headers = new Map<string, string | string[]>();
  readonly #body: Buffer[] = [];
  readonly #ending = new AbortController();
  #follows = false;

  constructor(given: ClientRequestConstructorOptions | string) {
    // A Writable otherwise destroys itself once it has finished, which here happens before the
    // answer comes, and #ask takes a destroyed request for an aborted one.
    super({ autoDestroy: false });
    const options = typeof given === 'string' ? { url: given } : given;
    const { protocol = 'http:', host, hostname = host ?? 'localhost', port, path = '/' } = options;
    this.#options = options;
    this.#url = new URL(options.url ?? `${protocol}//${hostname}${port ? `:${port}` : ''}${path}`);
    this.#session =
      (options.session as unknown as Session | undefined) ?? sessions.fromPartition(options.partition ?? '');
    for (const [name, value] of Object.entries(options.headers ?? {})) this.#headers.set(name.toLowerCase(), value);
  }

  setHeader(name: string, value: string): void {
    this.#headers.set(name.toLowerCase(), value);
  }

  getHeader(name: string): string {
    return String(this.#headers.get(name.toLowerCase()) ?? '');
  }

  removeHeader(name: string): void {
    this.#headers.delete(name.toLowerCase());
  }

  followRedirect(): void {
    this.#follows = true;
  }

  abort(): void {
    if (this.destroyed) return;
    // Comes first, so that when the running exchange fails because of it, _final sees the signal
    // and raises no error.
    this.#ending.abort();
    this.emit('abort');
    this.destroy();
  }

  override _write(chunk: Buffer, _encoding: BufferEncoding, done: () => void): void {
    this.#body.push(chunk);
    done();
  }

  override _final(done: () => void): void {
    done();
    this.#run().catch((error: unknown) => {
      if (!this.#ending.signal.aborted) this.destroy(error as Error);
    });
  }

  async #run(): Promise<void> {
    const { method = 'GET', credentials, useSessionCookies = false } = this.#options;
    let next: Exchange | undefined = {
      url: this.#url,
      method: method.toUpperCase(),
      headers: Object.fromEntries(this.#headers),
      ...(this.#body.length > 0 ? { body: Buffer.concat(this.#body) } : {}),
      cookies: credentials === undefined ? useSessionCookies : credentials !== 'omit',
      signal: this.#ending.signal,
    };
    while (next) next = await this.#ask(next);
  }

  /** Gives what is to be asked next, if anything is. */
  async #ask(exchange: Exchange): Promise<Exchange | undefined> {
    const answer = await exchangeOnce(this.#session, exchange);
    const next = redirected(exchange, answer);
    if (!next) {
      answer.on('close', () => this.destroy());
      this.emit('response', answer);
      return undefined;
    }
    // Nobody reads the body of a redirect; it is drained so that the answer can come to its end.
    answer.resume();
    const { redirect = 'follow' } = this.#options;
    if (redirect === 'error') throw new Error("Attempted to redirect, but redirect policy was 'error'");
    // Set anew for each redirect. Under 'manual' it starts as false, and a listener must call
    // followRedirect while the event is being emitted, since the check follows directly after.
    this.#follows = redirect === 'follow';
    this.emit('redirect', answer.statusCode, next.method, next.url.href, answer.headersDistinct);
    // A listener may have called abort, which ends the round quietly instead of with the error
    // below.
    if (this.destroyed) return undefined;
    if (!this.#follows) throw new Error('Redirect was cancelled');
    return next;
  }
}
