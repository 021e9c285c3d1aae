import { AppError } from '../errors';
import type { SystemNetwork } from '../network/systemNetwork';
import { classifyAnswer, isWholePage, visitorLinkSelector, type AnswerHead } from './answers';
import { withPriority } from './lanes';
import type { Page } from './page';
import { RequestQueue } from './queue';
import { mergeControlIds, parseControlIds, type ControlIds } from './routes';
import type {
  BodyStream,
  BrowserCookie,
  CookieRecord,
  Transport,
  TransportAnswer,
  TransportRequest,
} from './transport';
import { absolutize, hostOf, originOf } from './urls';

interface Options {
  /** The platform's origin. */
  readonly baseUrl: string;
  /** The platform's name for itself, which some of its addresses hold. */
  readonly clientId?: string;
  /** Milliseconds from one request's start to the next while only background work waits. */
  readonly rateLimitMs?: number;
  /** The same while anything else waits. */
  readonly activeRateLimitMs?: number;
  /** Fires when the sign-in that this client serves ends. */
  readonly signal?: AbortSignal;
  /** The platform has ended the session. */
  readonly onSessionExpired?: () => void;
  readonly zuzChatUrl?: string;
  readonly userAgent?: string;
  /** How requests leave this computer. */
  readonly network?: Pick<SystemNetwork, 'waysTo'>;
  readonly log?: (text: string) => void;
}

export interface IliasSession {
  readonly sessionId: string;
  readonly phpSessionId: string;
  readonly clientId: string;
  readonly userId: string;
  readonly displayName: string;
  readonly cookies: readonly CookieRecord[];
  readonly status: 'authenticated' | 'expired';
  readonly createdAt: number;
  readonly lastActiveAt: number;
  readonly expiresAt: number;
}

export interface IliasRequest extends TransportRequest {
  readonly referer?: string | undefined;
  /** The caller has waited for its turn itself. */
  readonly queued?: boolean;
}

/** An answer that may be read as a page. */
export interface PageAnswer extends AnswerHead {
  readonly headers: Readonly<Record<string, string>>;
  readonly text: string;
  readonly page: Page;
}

/** An answer of any kind, with its body as bytes or on its way. */
export interface BodyAnswer<Body> extends AnswerHead {
  readonly headers: Readonly<Record<string, string>>;
  readonly body: Body;
}

const sessionLengthMs = 30 * 60_000;
const keepAlivePath = '/ilias.php?baseClass=ilDashboardGUI&cmd=show';
const browserAgent =
  'Mozilla/5.0 (Windows NT 10.0; Win64; x64) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/153.0.0.0 Safari/537.36';

/** The platform client of one sign-in: it asks for pages as a browser does, at the platform's pace. */
export class IliasClient {
  readonly baseUrl: string;
  readonly clientId: string;
  readonly zuzChatUrl: string;
  readonly signal: AbortSignal | undefined;
  readonly #queue: RequestQueue;
  readonly #options: Options;
  #transport: Promise<Transport> | undefined;
  #session: IliasSession | undefined;
  #controlIds: ControlIds = new Map();
  #keepAlive: NodeJS.Timeout | undefined;

  constructor(options: Options) {
    const { baseUrl, clientId = 'zuz50', rateLimitMs = 1000, activeRateLimitMs = 350, signal, zuzChatUrl } = options;
    this.#options = options;
    this.baseUrl = baseUrl.replace(/\/$/, '');
    this.clientId = clientId;
    this.signal = signal;
    this.zuzChatUrl = zuzChatUrl ?? chatUrlOf(this.baseUrl);
    this.#queue = new RequestQueue({ intervalMs: rateLimitMs, activeIntervalMs: activeRateLimitMs });
    signal?.addEventListener('abort', () => this.stopKeepAlive(), { once: true });
  }

  /** Starts the session with the cookies of a sign-in that happened in a window of the platform. */
  async setSessionFromCookies(cookies: readonly BrowserCookie[], userId = 'student'): Promise<IliasSession> {
    const transport = await this.#loadTransport();
    await transport.takeCookies(cookies);
    const own = await transport.cookies();
    const now = Date.now();
    this.#session = {
      sessionId: `sess_${now}`,
      phpSessionId: own.find(({ name }) => name === 'PHPSESSID')?.value ?? '',
      clientId: this.clientId,
      userId,
      displayName: userId,
      cookies: own,
      status: 'authenticated',
      createdAt: now,
      lastActiveAt: now,
      expiresAt: now + sessionLengthMs,
    };
    this.startKeepAlive();
    return this.#session;
  }

  getSession(): IliasSession | undefined {
    return this.#session;
  }

  assertAuthenticated(): void {
    if (this.#session?.status === 'authenticated') return;
    const expired = this.#session?.status === 'expired';
    throw new AppError(
      'session-expired',
      expired ? 'The zUdirav session of this client has expired.' : 'Unauthorized: Client is not logged into zUdirav.',
    );
  }

  /** Long reads ask this between their steps. */
  throwIfEnded(): void {
    this.signal?.throwIfAborted();
  }

  isEcampusUrl(url: string): boolean {
    return URL.canParse(url) && originOf(url) === originOf(this.baseUrl);
  }

  /** The platform's page at an address of the platform. */
  async fetchIliasPage(url: string, referer?: string): Promise<Page> {
    if (!this.isEcampusUrl(url)) {
      throw new AppError('forbidden', `Refusing to request a page outside zUdirav (${hostOf(url)}).`);
    }
    return this.requestPage({ url, referer });
  }

  /** Asks the platform whether it still takes the session; fails, and ends it here, when it does not. */
  async confirmSession(): Promise<void> {
    this.assertAuthenticated();
    await this.requestPage({ url: keepAlivePath, signal: this.signal });
  }

  /** Sends a request whose answer must be a page of the platform. */
  async requestPage(request: IliasRequest): Promise<Page> {
    return this.pageOf(await this.request(request));
  }

  /** The page of an answer; fails when there is none, or the platform sent the request on to another site. */
  pageOf(answer: PageAnswer): Page {
    const verdict = classifyAnswer(answer, this.baseUrl);
    if (verdict.kind === 'sign-in') throw this.endSession(verdict.detail);
    if (verdict.kind !== 'page') throw new AppError('ecampus-unavailable', verdict.detail);
    if (!isWholePage(answer.text)) {
      throw new AppError('ecampus-unavailable', 'zUdirav answered with a bare text in place of the page.');
    }
    return answer.page;
  }

  /** Sends a request as it is and answers with what came, be it a redirect, a page or other text. */
  async request(request: IliasRequest): Promise<PageAnswer> {
    const answer = await this.#send(request, (transport, sent) => transport.text(sent));
    const head = { ...headOf(answer, this.#absolute(request.url), this.baseUrl), text: answer.body };
    this.#check(head);
    const { readPage } = await import('./page');
    const page = await readPage(answer.body, head.responseUrl);
    if (this.#session && answer.body.includes('cmd=force_login') && page.first(visitorLinkSelector)) {
      throw this.endSession('zUdirav answered as to a visitor who is not signed in.');
    }
    if (this.#session && answer.body.includes('cmdNode=') && this.isEcampusUrl(head.responseUrl)) {
      this.#controlIds = mergeControlIds(this.#controlIds, parseControlIds(page));
    }
    if (this.#keepsSession(head)) this.#keepAlive?.refresh();
    return { ...head, headers: answer.headers, page };
  }

  async requestBytes(request: IliasRequest): Promise<BodyAnswer<Uint8Array>> {
    const answer = await this.#send(request, (transport, sent) => transport.bytes(sent));
    const head = headOf(answer, this.#absolute(request.url), this.baseUrl);
    this.#check(head);
    return { ...head, headers: answer.headers, body: answer.body };
  }

  /** Answers as soon as the body begins; whoever does not read it closes it. */
  async requestStream(request: IliasRequest): Promise<BodyAnswer<BodyStream>> {
    const answer = await this.#send(request, (transport, sent) => transport.stream(sent));
    const head = headOf(answer, this.#absolute(request.url), this.baseUrl);
    try {
      this.#check(head);
    } catch (failure) {
      answer.body.close();
      throw failure;
    }
    return { ...head, headers: answer.headers, body: answer.body };
  }

  /** Waits until the next request may start; for callers that send theirs as `queued`. */
  waitForRateLimit(): Promise<void> {
    return this.#queue.take();
  }

  /** Background requests wait until the returned function is called. */
  holdBackground(): () => void {
    return this.#queue.holdBackground();
  }

  get controlIds(): ControlIds {
    return this.#controlIds;
  }

  forgetControlIds(classes: readonly string[]): void {
    const forgotten = new Set(classes.map((name) => name.toLowerCase()));
    this.#controlIds = new Map([...this.#controlIds].filter(([name]) => !forgotten.has(name)));
  }

  /** Marks the session as ended and gives the failure to raise. */
  endSession(detail: string): AppError {
    if (this.#session?.status === 'authenticated') {
      this.#session = { ...this.#session, status: 'expired' };
      this.stopKeepAlive();
      try {
        this.#options.onSessionExpired?.();
      } catch (failure) {
        this.#options.log?.(`[IliasClient] The end of the session could not be handed on: ${String(failure)}`);
      }
    }
    return new AppError('session-expired', detail);
  }

  /** After so long without a page of the platform, one is asked for that alone. */
  startKeepAlive(minutes = 10): void {
    if (this.signal?.aborted || this.#session?.status === 'expired') return;
    this.stopKeepAlive();
    this.#keepAlive = setInterval(() => {
      withPriority('background', () => this.request({ url: keepAlivePath }), { essential: true }).catch(() => {
        // Offline for a moment: the next one tries again. An ended session has been noticed by the request itself.
      });
    }, minutes * 60_000);
  }

  stopKeepAlive(): void {
    clearInterval(this.#keepAlive);
    this.#keepAlive = undefined;
  }

  async #send<Body>(
    { referer, queued, ...request }: IliasRequest,
    send: (transport: Transport, request: TransportRequest) => Promise<TransportAnswer<Body>>,
  ): Promise<TransportAnswer<Body>> {
    const transport = await this.#loadTransport();
    if (!queued) await this.waitForRateLimit();
    const headers = referer === undefined ? request.headers : { Referer: referer, ...request.headers };
    const answer = await send(transport, { ...request, headers });
    this.#touchSession();
    return answer;
  }

  /** The platform sends its sign-in page in place of an answer when the session has ended. */
  #check(head: AnswerHead): void {
    if (!this.#session || !this.isEcampusUrl(head.requestUrl) || this.#isChatUrl(head.requestUrl)) return;
    const verdict = classifyAnswer(head, this.baseUrl);
    if (verdict.kind === 'sign-in') throw this.endSession(verdict.detail);
    if (verdict.kind === 'maintenance') throw new AppError('ecampus-unavailable', verdict.detail);
  }

  /** Each page that the platform makes keeps the session; a file or the chat may come without a look at it. */
  #keepsSession({ requestUrl, responseUrl, text = '' }: AnswerHead): boolean {
    return isWholePage(text) && this.isEcampusUrl(responseUrl) && !this.#isChatUrl(requestUrl);
  }

  /** The chat tells of an ended session in its own way. */
  #isChatUrl(url: string): boolean {
    const folder = new URL('.', this.zuzChatUrl);
    return originOf(url) === folder.origin && new URL(url).pathname.startsWith(folder.pathname);
  }

  #touchSession(): void {
    if (!this.#session) return;
    const now = Date.now();
    this.#session = { ...this.#session, lastActiveAt: now, expiresAt: now + sessionLengthMs };
  }

  #absolute(url: string): string {
    return absolutize(`${this.baseUrl}/`, url);
  }

  async #loadTransport(): Promise<Transport> {
    this.#transport ??= import('./transport').then(({ Transport }) => {
      const { network, userAgent = browserAgent } = this.#options;
      return new Transport({ baseUrl: this.baseUrl, userAgent, network });
    });
    return this.#transport;
  }
}

/** The chat's page on the platform's host; it has no port of its own. */
function chatUrlOf(baseUrl: string): string {
  const url = new URL('/_chatgpt/index.php', baseUrl);
  url.port = '';
  return url.href;
}

function headOf({ url, status, headers }: TransportAnswer<unknown>, requestUrl: string, baseUrl: string): AnswerHead {
  return {
    requestUrl,
    responseUrl: url === undefined ? requestUrl : absolutize(`${baseUrl}/`, url),
    status,
    location: headers['location'],
  };
}
