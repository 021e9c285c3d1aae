import { AppError, errorCode } from '../../../errors';
import { isWholePage } from '../../answers';
import { todayInBerlin } from '../../berlin';
import { assertPageOf } from '../../courses/containerPage';
import { parseExamEnds, type ExamEnds } from '../infoPage';
import { isOwnPage } from '../ownPage';
import type { ExamAnswer, ExamPlayerTransport } from './examSend';
import type { FormStamps } from './formStamps';
import type { ExamTiming } from './pageScripts';
import { classifyExamRequest, ExamProtocolError, isMutating, type ExamOperation, type ExamRequest } from './protocol';
import { hopKindOf, isPlayer, isTest, resolve, routeOf, type HopKind } from './route';
import { parseLaunchPage } from './testPages';

/** What taking one exam works with; made anew with each opening and each start. */
export interface ExamPlayerDeps {
  readonly transport: ExamPlayerTransport;
  /** The test. */
  readonly refId: string;
  /** The address of the test's info page. */
  readonly infoUrl: string;
  /** When the test closes, as the info page names it. */
  readonly ends?: ExamEnds;
  /**
   * Looks the address up anew, where the one above leads elsewhere; nothing when the test cannot be opened. Fails where
   * the platform does not say.
   */
  readonly findInfoUrl: () => Promise<string | undefined>;
  /** Fails when the sign-in that this belongs to has ended. */
  readonly fence: () => void;
  /** Milliseconds that only ever grow. */
  readonly clock: () => number;
  /** Hides the platform's values of the options from the window. */
  readonly keySecret: string;
  readonly stamps: FormStamps;
  /** Windows of the platform in which this test is taken as well: their pages save and hand in by themselves. */
  readonly closeEcampusWindows: () => void;
  /** Whether nothing in these windows is unsaved, or the trainee gives it up. */
  readonly mayCloseEcampusWindows: () => Promise<boolean>;
  readonly log: (text: string) => void;
}

/** How far a request got that failed. */
export type Delivery =
  | 'not-sent'
  /** The platform answered with its sign-in page, and did nothing else. */
  | 'refused'
  /** It left, and nobody knows what became of it. */
  | 'maybe';

const how: Readonly<Record<Delivery, string>> = {
  'not-sent': 'not sent',
  refused: 'refused unread',
  maybe: 'may have arrived',
};

export class ExamRequestError extends AppError {
  override readonly name = 'ExamRequestError';
  constructor(
    readonly operation: ExamOperation,
    readonly delivery: Delivery,
    failure: unknown,
  ) {
    super(errorCode(failure), `Exam player: ${operation} failed (${how[delivery]}).`, {
      cause: failure,
      reason: delivery === 'maybe' && isMutating(operation) ? 'unconfirmed' : undefined,
    });
  }
}

/** The connection was never made. */
const neverSent: ReadonlySet<unknown> = new Set([
  'ECONNREFUSED',
  'ENOTFOUND',
  'EAI_AGAIN',
  'ENETUNREACH',
  'EHOSTUNREACH',
  'ERR_INVALID_URL',
]);

const property = (value: unknown, name: string): unknown =>
  typeof value === 'object' && value !== null ? Reflect.get(value, name) : undefined;

/** How far a request got that was on its way. */
export function deliveryOf(failure: unknown): Delivery {
  if (errorCode(failure) === 'session-expired') return 'refused';
  const cause = failure instanceof AppError ? failure.cause : failure;
  // Where the network leads nowhere, the time runs out before the two sides know each other: nothing is sent till then.
  const isUnknown = property(property(property(cause, 'request'), 'socket'), 'authorized') === false;
  return isUnknown || neverSent.has(property(cause, 'code')) ? 'not-sent' : 'maybe';
}

export const endsSession = (failure: unknown): boolean =>
  ['session-changed', 'session-expired'].includes(errorCode(failure));

/** Whether the platform may have acted on the request, and can still be asked. */
export const mayHaveArrived = (failure: unknown): boolean =>
  failure instanceof ExamRequestError && failure.delivery === 'maybe' && !endsSession(failure);

export type FlowResult =
  | { readonly kind: 'page'; readonly answer: ExamAnswer }
  /** The platform led to where this operation does not go; nobody has gone there. */
  | { readonly kind: 'stop'; readonly hop: HopKind; readonly location: string };

/** The player's pages through which the platform leads each operation. */
const followed: Partial<Record<ExamOperation, readonly string[]>> = {
  start: ['initTest', 'startTest', 'showQuestion', 'outQuestionSummary'],
  resume: ['showQuestion', 'outQuestionSummary'],
  'question-read': ['showQuestion'],
  navigate: ['showQuestion'],
  'finish-cancel': ['showQuestion'],
};
const mostRedirects = 6;

/** The platform knows the second at which the test closes, and the info page only the minute. */
export const toTheMinuteMs = 60_000;

type Offered = 'start' | 'resume' | 'nothing';
const entering: ReadonlySet<ExamOperation> = new Set(['start', 'resume']);

const onTheWay: ReadonlySet<ExamOperation> = new Set(['redirect', 'question-read', 'navigate', 'finish-request']);

/** The requests of one attempt: each is checked before it leaves, and each redirect before it is followed. */
export class Flow {
  /** The platform's number of the attempt, once it has named it. */
  activeId: string | undefined;
  /** When the test closes, as far as the platform has told by now. */
  ends: ExamEnds;
  /** The attempt ran on after that: the trainer has moved the end, and nobody here knows where to. */
  endMoved = false;
  #closed = false;
  #infoUrl: string;

  constructor(readonly deps: ExamPlayerDeps) {
    this.ends = deps.ends ?? {};
    this.#infoUrl = deps.infoUrl;
  }

  get infoUrl(): string {
    return this.#infoUrl;
  }

  get closesAt(): number {
    const { own = Infinity, period = Infinity } = this.ends;
    return Math.min(own, period);
  }

  /** Holds on to the attempt that an address names. */
  learn(address: string): void {
    const route = routeOf(address, this.deps.transport.baseUrl);
    if (!route?.activeId || !isPlayer(route)) return;
    this.activeId ??= route.activeId;
    if (route.activeId !== this.activeId) throw new ExamProtocolError('zUdirav named another attempt.');
  }

  /**
   * The platform has shown a page of the running attempt, at this moment on its own clock. With a working time, the page
   * names the test's own end as it is now, or none: the trainer may have moved it, or taken it away.
   */
  sawRunning(at: number, timing?: ExamTiming): void {
    if (timing) this.ends = { ...this.ends, own: timing.endsAtMs };
    if (at > this.closesAt + toTheMinuteMs) this.endMoved = true;
  }

  async send(request: ExamRequest, due: ExamOperation, hop: boolean): Promise<ExamAnswer> {
    const { transport, refId, fence } = this.deps;
    const operation = classifyExamRequest(request, transport.baseUrl, { refId, activeId: this.activeId });
    if (operation !== due && !(hop && onTheWay.has(operation))) {
      throw new ExamProtocolError(`a ${operation} request where a ${due} was due.`);
    }
    const way = { left: false };
    const beforeSend = (): void => {
      fence();
      way.left = true;
    };
    try {
      const changes = request.method === 'POST' || operation === 'finish-request';
      return await transport.send(request, { hop, changes, beforeSend });
    } catch (failure) {
      throw new ExamRequestError(due, way.left ? deliveryOf(failure) : 'not-sent', failure);
    }
  }

  /** Sends a request and follows where the platform leads, as far as this operation goes. */
  async run(request: ExamRequest, due: ExamOperation, hop = false): Promise<FlowResult> {
    const { baseUrl } = this.deps.transport;
    let answer = await this.send(request, due, hop);
    for (let redirects = 0; ; redirects++) {
      if (answer.status < 300) {
        if (answer.status !== 200) throw new ExamProtocolError(`zUdirav answered ${answer.status}.`);
        if (!isWholePage(answer.page.html)) {
          return { kind: 'stop', hop: await this.#sentAway({ kind: 'away' }, due), location: answer.url };
        }
        this.learn(answer.url);
        return { kind: 'page', answer };
      }
      if (answer.location === undefined || !URL.canParse(answer.location, answer.url)) {
        throw new ExamProtocolError('a redirect without a location.');
      }
      const location = new URL(answer.location, answer.url).href;
      const way = hopKindOf(location, baseUrl, this.deps.refId);
      const isFollowed = way.kind === 'player' && followed[due]?.includes(way.cmd);
      if (!isFollowed || redirects === mostRedirects) {
        const isElsewhere = way.kind === 'away' || (way.kind === 'player' && !isFollowed);
        return { kind: 'stop', hop: isElsewhere ? await this.#sentAway(way, due) : way, location };
      }
      this.learn(location);
      answer = await this.#follow({ method: 'GET', url: location, referer: answer.url }, due);
    }
  }

  /**
   * What it means that the platform leads away from the attempt. It does so once the test is no longer open: to the top of
   * its repository or, in older releases, back to the page before, and then with one bare sentence. But it answers like
   * that as well while it is in trouble or closed for maintenance: only the test's info page tells. Where that does not
   * come either, the step has failed and can be tried again.
   */
  async #sentAway(way: HopKind, due: ExamOperation): Promise<HopKind> {
    // Whoever sent one of these looks for themselves.
    if (due === 'test-read' || due === 'answer-save') return way;
    if (this.#closed) return { kind: 'closed' };
    let offered: Offered | undefined;
    try {
      const info = await this.readInfoPage();
      offered = info === 'gone' ? 'nothing' : info === 'elsewhere' ? undefined : this.offeredBy(info);
    } catch (failure) {
      throw new ExamRequestError(due, 'maybe', failure);
    }
    if (!offered) {
      throw new ExamRequestError(due, 'maybe', new AppError('ecampus-unavailable', 'zUdirav led away from the test.'));
    }
    // An attempt that ran is over as well where the next one is offered.
    this.#closed = offered === 'nothing' || (offered === 'start' && !entering.has(due));
    return this.#closed ? { kind: 'closed' } : way;
  }

  /** What the test's info page offers; undefined where that cannot be told from it. */
  offeredBy({ page }: ExamAnswer): Offered | undefined {
    const { transport, refId } = this.deps;
    const { offer, unsupported } = parseLaunchPage(page, transport.baseUrl, refId);
    if (unsupported !== undefined) return undefined;
    return offer ?? (isOwnPage(page, refId) ? 'nothing' : undefined);
  }

  /** The platform has answered: what it did stays done, whether or not the way on can be reached. */
  async #follow(request: ExamRequest, due: ExamOperation): Promise<ExamAnswer> {
    try {
      return await this.send(request, due, true);
    } catch (failure) {
      const isLost = failure instanceof ExamRequestError && isMutating(due) && !endsSession(failure);
      throw isLost ? new ExamRequestError(due, 'maybe', failure.cause) : failure;
    }
  }

  /**
   * The test's info page. After an update of the platform an address that was remembered leads elsewhere, and a test that
   * was closed when it was listed has no address of its own yet: then its folder is asked for the right one. Answers
   * "gone" when the folder has none, and "elsewhere" when even that leads to another page.
   */
  async readInfoPage(): Promise<ExamAnswer | 'gone' | 'elsewhere'> {
    const answer = isInfoUrl(this.#infoUrl, this.deps) ? await this.#askForInfo() : undefined;
    if (answer) return answer;
    const found = await this.deps.findInfoUrl();
    if (found === undefined || !isInfoUrl(found, this.deps)) return 'gone';
    this.#infoUrl = found;
    return (await this.#askForInfo()) ?? 'elsewhere';
  }

  async #askForInfo(): Promise<ExamAnswer | undefined> {
    const { transport, refId } = this.deps;
    const url = resolve(this.#infoUrl, transport.baseUrl);
    const result = await this.run({ method: 'GET', url }, 'test-read');
    if (result.kind === 'stop') return undefined;
    try {
      assertPageOf(result.answer.page, refId);
    } catch {
      return undefined;
    }
    const { page, servedAt } = result.answer;
    this.ends = parseExamEnds(page, todayInBerlin(servedAt));
    this.endMoved = false;
    return result.answer;
  }
}

function isInfoUrl(url: string, { transport, refId }: ExamPlayerDeps): boolean {
  const route = routeOf(url, transport.baseUrl);
  return route !== undefined && isTest(route) && route.cmd === 'infoScreen' && route.refId === refId;
}
