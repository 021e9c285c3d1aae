import { Readable } from 'node:stream';
import axios, { isAxiosError, type AxiosRequestConfig, type AxiosResponse, type ResponseType } from 'axios';
import { createCookieAgent } from 'http-cookie-agent/http';
import { CookieJar, type Cookie } from 'tough-cookie';
import { SystemAgent } from '../network/systemAgent';
import type { SystemNetwork } from '../network/systemNetwork';
import { hasCode } from '../storage/persist';
import { bodyFailure, transportFailure } from './failures';

// This file brings heavy libraries with it: the client loads it with its first request.

/** A cookie as the sign-in window's browser session gives it. */
export interface BrowserCookie {
  readonly name: string;
  readonly value: string;
  readonly domain?: string | undefined;
  readonly path?: string | undefined;
  readonly secure?: boolean | undefined;
  readonly httpOnly?: boolean | undefined;
}

export interface CookieRecord {
  readonly name: string;
  readonly value: string;
  readonly domain: string;
  readonly path: string;
  /** Milliseconds; a cookie without it lasts as long as the client. */
  readonly expires?: number;
  readonly httpOnly: boolean;
  readonly secure: boolean;
}

export interface TransportRequest {
  /** Absolute, or from the platform's origin. */
  readonly url: string;
  /** What is posted; without it the address is asked for with GET. */
  readonly body?: URLSearchParams | FormData | Readable | string | undefined;
  readonly headers?: Readonly<Record<string, string>> | undefined;
  readonly signal?: AbortSignal | undefined;
  /** Until the answer begins, and the longest pause while it arrives; 15 seconds unless given. */
  readonly timeoutMs?: number | undefined;
  /** 5 unless given. A redirect beyond it is a failure; with 0 the redirect itself is the answer. */
  readonly maxRedirects?: number | undefined;
  /** Whether a redirect may be followed; when not, it is the answer. */
  readonly follows?: ((target: string) => boolean) | undefined;
  /** Other statuses are failures; unless given, only good answers and unfollowed redirects are accepted. */
  readonly accepts?: ((status: number) => boolean) | undefined;
  readonly maxBytes?: number | undefined;
  /** Must not arrive twice, like what is posted. */
  readonly once?: boolean | undefined;
}

/** A body on its way. Leaving the loop over it early ends the transfer. */
export interface BodyStream extends AsyncIterable<Uint8Array> {
  /** Ends the transfer of a body that nobody reads. */
  close(): void;
}

export interface TransportAnswer<Body> {
  readonly status: number;
  /** The final address, where the transport knows it. */
  readonly url: string | undefined;
  /** By lower-case name. */
  readonly headers: Readonly<Record<string, string>>;
  readonly body: Body;
}

interface Options {
  readonly baseUrl: string;
  readonly userAgent: string;
  /** The proxy and certificates of the system; without it, connections are made as Node makes them. */
  readonly network?: Pick<SystemNetwork, 'waysTo'> | undefined;
}

const CookieAgent = createCookieAgent(SystemAgent);

const toCookieRecord = ({ key, value, domain, path, expires, httpOnly, secure }: Cookie): CookieRecord => ({
  name: key,
  value,
  domain: domain ?? '',
  path: path ?? '/',
  ...(expires instanceof Date ? { expires: expires.getTime() } : {}),
  httpOnly,
  secure,
});

const property = (value: unknown, name: string): unknown =>
  typeof value === 'object' && value !== null ? Reflect.get(value, name) : undefined;

/** The address that answered in the end; the request object that knows it is untyped. */
function finalUrl({ request }: AxiosResponse): string | undefined {
  const url = property(property(request, 'res'), 'responseUrl');
  return typeof url === 'string' ? url : undefined;
}

/**
 * The platform closes connections that nobody uses. A request that took one in that very moment never reached it, and
 * goes out once more, as in a browser.
 */
function wasTooLate(failure: unknown): boolean {
  if (!isAxiosError(failure) || failure.response) return false;
  // The HTTP client calls its own time-outs as Windows calls a connection that has died asleep; those have no cause.
  if (!hasCode(failure.cause, 'ECONNRESET', 'EPIPE', 'ECONNABORTED')) return false;
  const request: unknown = failure.request;
  return property(property(request, '_currentRequest') ?? request, 'reusedSocket') === true;
}

const headersOf = ({ headers }: AxiosResponse): Readonly<Record<string, string>> =>
  Object.fromEntries(Object.entries(headers).map(([name, value]) => [name.toLowerCase(), String(value)]));

/** A broken-off body arrives as whatever the stream broke with; readers get the app's failure. */
function bodyStream(stream: Readable): BodyStream {
  return {
    close: () => stream.destroy(),
    async *[Symbol.asyncIterator]() {
      try {
        for await (const chunk of stream as AsyncIterable<Uint8Array>) yield chunk;
      } catch (failure) {
        throw bodyFailure(failure);
      }
    },
  };
}

/** Sends requests as a browser with its own cookies does: they go along on every redirect too. */
export class Transport {
  readonly #jar = new CookieJar();
  readonly #http;

  constructor(private readonly options: Options) {
    const agent = new CookieAgent({ keepAlive: true, cookies: { jar: this.#jar }, network: options.network });
    this.#http = axios.create({
      baseURL: options.baseUrl,
      httpAgent: agent,
      httpsAgent: agent,
      // A proxy from the environment would replace the agents, and the cookies with them.
      proxy: false,
      headers: {
        'User-Agent': options.userAgent,
        Accept: 'text/html,application/xhtml+xml,application/xml;q=0.9,image/avif,image/webp,*/*;q=0.8',
        'Accept-Language': 'de-DE,de;q=0.9,en-US;q=0.8,en;q=0.7',
      },
    });
  }

  /** Takes over the cookies of the sign-in; they stay as long as the client, whatever their expiry. */
  async takeCookies(cookies: readonly BrowserCookie[]): Promise<void> {
    for (const { name, value, domain, path, secure, httpOnly } of cookies) {
      const home = domain?.replace(/^\./, '') || new URL(this.options.baseUrl).hostname;
      const attributes = [`Domain=${home}`, `Path=${path || '/'}`];
      if (secure) attributes.push('Secure');
      if (httpOnly) attributes.push('HttpOnly');
      await this.#jar.setCookie(`${name}=${value}; ${attributes.join('; ')}`, `https://${home}/`);
    }
  }

  /** The cookies that go to the platform now. */
  async cookies(): Promise<readonly CookieRecord[]> {
    return (await this.#jar.getCookies(this.options.baseUrl)).map(toCookieRecord);
  }

  async text(request: TransportRequest): Promise<TransportAnswer<string>> {
    const { body = '', ...answer } = await this.#send<string>(request, 'text');
    return { ...answer, body };
  }

  async bytes(request: TransportRequest): Promise<TransportAnswer<Uint8Array>> {
    const { body = new Uint8Array(), ...answer } = await this.#send<Uint8Array>(request, 'arraybuffer');
    return { ...answer, body };
  }

  async stream(request: TransportRequest): Promise<TransportAnswer<BodyStream>> {
    const { body = Readable.from([]), ...answer } = await this.#send<Readable>(request, 'stream');
    return { ...answer, body: bodyStream(body) };
  }

  /** Without a body, it is the redirect that the caller did not want to be followed. */
  async #send<Body>(request: TransportRequest, responseType: ResponseType): Promise<TransportAnswer<Body | undefined>> {
    const { url, body, headers, signal, timeoutMs = 15_000, maxRedirects = 5, follows, accepts, maxBytes } = request;
    const isGood = accepts ?? ((status) => status >= 200 && status < (maxRedirects === 0 ? 400 : 300));
    let stoppedAt: string | undefined;
    try {
      const once = request.once === true || body !== undefined;
      const answer = await this.#request<Body>(once, {
        url,
        method: body === undefined ? 'GET' : 'POST',
        data: body,
        headers: { ...headers },
        responseType,
        timeout: timeoutMs,
        maxRedirects,
        ...(signal ? { signal } : {}),
        validateStatus: isGood,
        ...(maxBytes === undefined ? {} : { maxContentLength: maxBytes }),
        beforeRedirect: ({ href }) => {
          if (typeof href !== 'string' || !follows || follows(href)) return;
          stoppedAt = href;
          throw new Error('This redirect is not followed.');
        },
      });
      return { status: answer.status, url: finalUrl(answer), headers: headersOf(answer), body: answer.data };
    } catch (failure) {
      if (stoppedAt !== undefined)
        return { status: 302, url: undefined, headers: { location: stoppedAt }, body: undefined };
      throw transportFailure(failure);
    }
  }

  async #request<Body>(once: boolean, config: AxiosRequestConfig): Promise<AxiosResponse<Body>> {
    try {
      return await this.#http.request<Body>(config);
    } catch (failure) {
      if (once || !wasTooLate(failure)) throw failure;
      return this.#http.request<Body>(config);
    }
  }
}
