import { setTimeout as wait } from 'node:timers/promises';
import { errorDetail } from '../../errors';
import type { FreshRequest } from '../../network/freshFetch';
import { parseUrl } from '../../urls';
import { fieldsOf, type Fields } from '../values';
import { OutlookError } from './failures';
import { GraphPause } from './graphPause';

export type Send = (url: string, request: FreshRequest) => Promise<Response>;

/** What Graph said of the last token, when it refused it. */
export interface RefusedToken {
  /** What the school's rules ask for now. */
  readonly claims?: string | undefined;
}
export type Token = (refused?: RefusedToken) => Promise<string>;

interface Options {
  readonly origin: string;
  readonly token: Token;
  /** Ends everything. */
  readonly signal: AbortSignal;
  readonly send: Send;
  /** Milliseconds on a clock that never jumps. */
  readonly now?: () => number;
}

export interface GraphRequest {
  readonly method?: 'GET' | 'POST' | 'PATCH' | 'DELETE';
  readonly body?: Fields;
  /** Messages come as plain text. */
  readonly asText?: boolean;
}

const answersWithinMs = 30_000;
/** A slow line takes this long for so many characters more. */
const charactersPerMs = 50;
const longestAnswer = 8_000_000;
const longestFile = 36_000_000;
/** Graph takes no more from one app at once. */
const mostAtOnce = 4;
const mostConflicts = 3;

/** With these, a connection was never there: nothing has left. */
const neverLeft =
  /ERR_(?:INTERNET_DISCONNECTED|NAME_NOT_RESOLVED|NAME_RESOLUTION_FAILED|ADDRESS_UNREACHABLE|CONNECTION_REFUSED|CONNECTION_TIMED_OUT|CONNECTION_FAILED|PROXY_CONNECTION_FAILED|TUNNEL_CONNECTION_FAILED|CERT_\w+)\b/;

const withoutMailbox: readonly unknown[] = [
  'MailboxNotEnabledForRESTAPI',
  'MailboxNotSupportedForRESTAPI',
  'ErrorMailboxNotEnabledForRESTAPI',
];

/** Asks Microsoft Graph for one account, as often and as much as it allows. */
export class GraphClient {
  /** The account's own id; without it nothing is deleted for good. */
  ownUserId: string | undefined;
  readonly #pause: GraphPause;
  #running = 0;
  readonly #waiting: (() => void)[] = [];

  constructor(private readonly options: Options) {
    this.#pause = new GraphPause(options.now ?? (() => performance.now()));
  }

  get origin(): string {
    return this.options.origin;
  }

  get signal(): AbortSignal {
    return this.options.signal;
  }

  /** One call, which answers a record; an address of Graph's own is taken whole. */
  async request(path: string, request: GraphRequest = {}): Promise<Fields> {
    const url = this.#addressOf(path, request.method);
    while (this.#running >= mostAtOnce) await new Promise<void>((resolve) => this.#waiting.push(resolve));
    this.#running++;
    try {
      return await this.#ask(url, request);
    } finally {
      this.#running--;
      this.#waiting.shift()?.();
    }
  }

  /** The connection has ended. A change that was on its way may have been made. */
  #assertWanted(isOpen = false): void {
    if (this.signal.aborted) throw new OutlookError('refused', 'interrupted', isOpen ? { reason: 'unconfirmed' } : {});
  }

  #addressOf(path: string, method = 'GET'): URL {
    const { origin } = this.options;
    const url = parseUrl(path.startsWith('https:') ? path : `${origin}/v1.0/me${path}`);
    const deletes =
      method === 'POST' &&
      this.ownUserId !== undefined &&
      url?.pathname.startsWith(`/v1.0/users/${encodeURIComponent(this.ownUserId)}/messages/`) &&
      url.pathname.endsWith('/permanentDelete');
    const own = url?.pathname.startsWith('/v1.0/me/') || deletes;
    if (url?.origin === origin && !url.username && !url.password && !url.hash && own) return url;
    throw new OutlookError('forbidden', 'endpoint');
  }

  async #ask(url: URL, request: GraphRequest): Promise<Fields> {
    let refused: RefusedToken | undefined;
    for (let conflicts = 0; ;) {
      this.#assertWanted();
      if (this.#pause.isOn()) throw new OutlookError('refused', this.#pause.failure);
      const token = await this.options.token(refused);
      this.#assertWanted();
      const answer = await this.#send(url, request, token);
      // Nothing was done. A token can lose its worth before its time; what else touches a message lasts a moment.
      if (answer.status === 401 && !refused) refused = { claims: claimsIn(answer.headers.get('WWW-Authenticate')) };
      else if (answer.status === 412 && ++conflicts < mostConflicts) await wait(250 * conflicts);
      else return this.#judge(answer, request);
    }
  }

  async #send(url: URL, request: GraphRequest, token: string): Promise<Answer> {
    const { method = 'GET', body, asText = false } = request;
    const changes = method !== 'GET';
    const text = body && JSON.stringify(body);
    const overdue = new AbortController();
    const late = (): void => overdue.abort();
    let timer = setTimeout(late, answersWithinMs + (text?.length ?? 0) / charactersPerMs);
    try {
      const response = await this.options.send(url.href, {
        method,
        headers: {
          Authorization: `Bearer ${token}`,
          'Content-Type': 'application/json',
          // Else a message has another id after each move.
          Prefer: `IdType="ImmutableId"${asText ? ', outlook.body-content-type="text"' : ''}`,
        },
        redirect: 'error',
        signal: AbortSignal.any([this.signal, overdue.signal]),
        once: changes,
        ...(text === undefined ? {} : { body: text }),
      });
      const chunks: Uint8Array[] = [];
      let left = url.pathname.includes('/attachments/') ? longestFile : longestAnswer;
      for await (const chunk of (response.body ?? []) as AsyncIterable<Uint8Array>) {
        clearTimeout(timer);
        timer = setTimeout(late, answersWithinMs);
        left -= chunk.length;
        // Leaving the loop ends the stream.
        if (left < 0) throw new OutlookError('refused', 'tooLarge', { reason: changes ? 'unconfirmed' : undefined });
        chunks.push(chunk);
      }
      const { status, headers } = response;
      return { status, headers, text: Buffer.concat(chunks).toString('utf8') };
    } catch (failure) {
      this.#assertWanted(changes);
      if (failure instanceof OutlookError) throw failure;
      const mayHaveArrived = changes && !neverLeft.test(errorDetail(failure));
      throw new OutlookError('offline', 'offline', {
        cause: failure,
        reason: mayHaveArrived ? 'unconfirmed' : undefined,
      });
    } finally {
      clearTimeout(timer);
    }
  }

  #judge({ status, headers, text }: Answer, { method = 'GET' }: GraphRequest): Fields {
    const changes = method !== 'GET';
    const record = recordIn(text);
    if (status === 429 || status === 503) this.#pause.take(headers.get('Retry-After'));
    if (status === 429 || (status === 503 && !changes)) throw new OutlookError('refused', this.#pause.failure);
    if (status === 401) throw new OutlookError('forbidden', 'reconnect', { reason: 'outlook-reconnect' });
    if (status === 403) {
      // Graph also refuses single changes so, with every right granted; what may be read then says more.
      throw new OutlookError('forbidden', 'consent', { reason: changes ? undefined : 'outlook-consent' });
    }
    if (status === 400 || status === 404) {
      if (withoutMailbox.includes(fieldsOf(record?.['error'])?.['code']))
        throw new OutlookError('not-found', 'noMailbox');
      if (status === 404) throw new OutlookError('not-found', 'gone');
    }
    if (status >= 500 && changes) throw new OutlookError('refused', 'unconfirmed', { reason: 'unconfirmed' });
    if (status < 200 || status > 299) throw new OutlookError('refused', 'refused');
    if (text === '' && (status === 202 || status === 204)) return {};
    if (record) return record;
    throw new OutlookError('refused', 'unreadable', { reason: changes ? 'unconfirmed' : undefined });
  }
}

interface Answer {
  readonly status: number;
  readonly headers: Headers;
  readonly text: string;
}

function recordIn(text: string): Fields | undefined {
  try {
    return fieldsOf(JSON.parse(text));
  } catch {
    return undefined;
  }
}

/** What the next token has to fulfil, as the header says it. */
function claimsIn(header: string | null): string | undefined {
  const encoded = /\bclaims="([\w+/=-]+)"/.exec(header ?? '')?.[1];
  return encoded === undefined ? undefined : Buffer.from(encoded, 'base64').toString('utf8');
}
