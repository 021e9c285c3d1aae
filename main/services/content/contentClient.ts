/*
 * Fetches files below one base address and checks what comes back. A request runs from
 * fetchIfChanged or getPinned into get, which turns the path into an address, adds headers, calls
 * the transport under a time limit and lets only a 200 or 304 through. For the two list files the
 * body then goes to the parser named in their FeedFile. The client keeps nothing between calls, so
 * the caller must hand back the validators of the last answer to be spared an unchanged file.
 */
import { addresses } from '../../addresses';
import { errorDetail } from '../../errors';
import { inTime } from '../../network/inTime';
import type { LimitedAnswer, LimitedRequest } from '../../network/limitedAnswer';
import { ContentFetchError } from './feed/contentFetchError';
import { contentPathOf, fixedPaths, originalViewPathOf } from './feed/paths';
import { mostPlanLinksBytes, parsePlanLinksBytes, type PlanLinksFile } from './feed/planLinks';
import { mostReportLinesBytes, parseReportLinesBytes, type ReportLinesFile } from './feed/reportLines';

/**
 * The browser is left out because whoever builds the transport supplies it; the client itself
 * needs no session.
 */
export type ContentTransport = (request: Omit<LimitedRequest, 'browser'>) => Promise<LimitedAnswer>;

interface Options {
  /** Performs one request. */
  readonly transport: ContentTransport;
  /** Headers that let the reader in; only an "Authorization" among them is sent. */
  readonly authorize?: () => Readonly<Record<string, string>>;
  /** For the small files. */
  readonly catalogTimeoutMs?: number;
  /** For lessons. */
  readonly packTimeoutMs?: number;
}

/** What an answer said of its version, to ask for a newer one only. */
export interface Validators {
  readonly etag: string | null;
  readonly lastModified: string | null;
}

/** A file that is another one than before, as it was served. */
export interface NewFile<Kind extends string, File> extends Validators {
  readonly kind: Kind;
  readonly file: File;
  readonly bytes: Uint8Array;
}
/**
 * Tell the two apart by kind. A FeedFile must therefore never have 'not-modified' as its own kind.
 */
export type IfChanged<Kind extends string, File> = NewFile<Kind, File> | { readonly kind: 'not-modified' };

export interface FeedFile<Kind extends string, File> {
  readonly kind: Kind;
  readonly path: (typeof fixedPaths)[number];
  /**
   * Limits the download. Both files below take it from their parser's format, so a body that gets
   * through is not refused later for its size.
   */
  readonly mostBytes: number;
  readonly parse: (bytes: Uint8Array) => File;
}

const reportLines: FeedFile<'lines', ReportLinesFile> = {
  kind: 'lines',
  path: 'report-lines.json',
  mostBytes: mostReportLinesBytes,
  parse: parseReportLinesBytes,
};
const planLinks: FeedFile<'plans', PlanLinksFile> = {
  kind: 'plans',
  path: 'plan-links.json',
  mostBytes: mostPlanLinksBytes,
  parse: parsePlanLinksBytes,
};

interface GetOptions {
  readonly mostBytes: number;
  readonly timeoutMs?: number;
  readonly headers?: Readonly<Record<string, string>>;
  readonly accept?: string | undefined;
  readonly signal?: AbortSignal | undefined;
}

/** Where all files of the content server lie. */
export const contentBase = `${addresses.content}/tovilo/`;

/** Only what the feed can hold has an address: none of these names leads out of it. */
export function contentUrlOf(path: string): string {
  // The path is joined to the base unescaped, so its form is settled here:
  // "modules/NET1/day-01.json" passes as a day pack, while "modules/../x.json" fits no form and
  // throws before any request.
  const known = fixedPaths.some((fixed) => fixed === path) || contentPathOf(path) || originalViewPathOf(path);
  if (!known) throw new ContentFetchError('malformed', `Not a path of the feed: ${JSON.stringify(path.slice(0, 80))}`);
  return contentBase + path;
}

const refusals: Readonly<Record<number, readonly ['auth-required' | 'forbidden' | 'missing', string]>> = {
  401: ['auth-required', 'The feed asks for a sign-in (401).'],
  403: ['forbidden', 'The feed refuses this reader (403).'],
  404: ['missing', 'The feed has no such file (404).'],
  410: ['missing', 'The feed has no such file (410).'],
};

/**
 * A 304 passes too, so whoever calls get or getPinned with a condition must look at the status
 * before using the body.
 */
export function checkStatus(answer: LimitedAnswer): LimitedAnswer {
  const { status } = answer;
  if (status === 200 || status === 304) return answer;
  const refusal = refusals[status];
  if (refusal) throw new ContentFetchError(...refusal);
  // 304 has returned above, so this catches a 301 or 302, for example; a 204 or 500 falls through
  // to 'unreachable'.
  if (status >= 300 && status < 400)
    throw new ContentFetchError('redirect', `The feed answered with a redirect (${status}).`);
  throw new ContentFetchError('unreachable', `The feed answered ${status}.`);
}

/**
 * The value goes out again as a request header, so one that is blank, longer than 200 characters
 * or has a line break becomes null. With both validators null, the next request is unconditional
 * and asks for the whole file.
 */
const headerValue = (value: string | undefined): string | null => {
  const text = value?.trim() ?? '';
  return text !== '' && text.length <= 200 && !/[\r\n]/.test(text) ? text : null;
};

/** The only reader of the maker's content server. Whoever asks keeps what it needs for the next time. */
export class ContentClient {
  constructor(private readonly options: Options) {}

  fetchReportLines(validators?: Validators, signal?: AbortSignal): Promise<IfChanged<'lines', ReportLinesFile>> {
    return this.fetchIfChanged(reportLines, validators, signal);
  }

  fetchPlanLinks(validators?: Validators, signal?: AbortSignal): Promise<IfChanged<'plans', PlanLinksFile>> {
    return this.fetchIfChanged(planLinks, validators, signal);
  }

  /** With the last answer's validators, the file comes only when it is another one now. */
  async fetchIfChanged<Kind extends string, File>(
    { kind, path, mostBytes, parse }: FeedFile<Kind, File>,
    validators?: Validators,
    signal?: AbortSignal,
  ): Promise<IfChanged<Kind, File>> {
    const headers: Record<string, string> = {};
    // One condition is enough: in HTTP, If-None-Match takes precedence over If-Modified-Since. An
    // empty text counts as none, like null.
    if (validators?.etag) headers['If-None-Match'] = validators.etag;
    else if (validators?.lastModified) headers['If-Modified-Since'] = validators.lastModified;
    const answer = await this.get(path, { mostBytes, headers, signal });
    if (answer.status === 304) {
      // Only a request with a condition may be told "not modified"; without one the caller has no
      // earlier copy to fall back on.
      if (Object.keys(headers).length > 0) return { kind: 'not-modified' };
      const request = kind === 'manifest' ? 'view-manifest request' : 'request';
      throw new ContentFetchError('malformed', `The host answered 304 to an unconditional ${request}.`);
    }
    return {
      kind,
      file: parse(answer.body),
      bytes: answer.body,
      etag: headerValue(answer.headers['etag']),
      lastModified: headerValue(answer.headers['last-modified']),
    };
  }

  /** For the files of lessons, which are large. */
  getPinned(path: string, options: Omit<GetOptions, 'timeoutMs'>): Promise<LimitedAnswer> {
    return this.get(path, { ...options, timeoutMs: this.options.packTimeoutMs ?? 60_000 });
  }

  async get(
    path: string,
    {
      mostBytes,
      timeoutMs = this.options.catalogTimeoutMs ?? 20_000,
      headers = {},
      accept = 'application/json',
      signal,
    }: GetOptions,
  ): Promise<LimitedAnswer> {
    const url = contentUrlOf(path);
    const late = new ContentFetchError('timeout', `No answer within ${timeoutMs} ms.`);
    const answer = await inTime({ ms: timeoutMs, late, signal }, async (ending) => {
      // Later entries win over earlier ones of the same spelling: headers may replace Accept, and
      // the reader's sign-in replaces an "Authorization" among headers.
      const request = {
        url,
        headers: { Accept: accept, ...headers, ...this.#authorization() },
        mostBytes,
        signal: ending,
      };
      const received = await this.options.transport(request);
      if (received.body.byteLength <= mostBytes) return received;
      throw new ContentFetchError('too-large', 'The answer is larger than allowed.');
    }).catch((failure: unknown) => {
      // These pass unchanged: a ContentFetchError already names its problem, such as 'timeout' or
      // 'too-large', and after the caller's own abort the failure must not look like trouble with
      // the server.
      if (signal?.aborted || failure instanceof ContentFetchError) throw failure;
      throw new ContentFetchError('unreachable', `The feed could not be reached: ${errorDetail(failure)}`);
    });
    return checkStatus(answer);
  }

  /**
   * Asks authorize anew for each request, so a changed sign-in counts from the next one. A value
   * with a line break is dropped without an error, and the request goes out without it.
   */
  #authorization(): Readonly<Record<string, string>> {
    const given = Object.entries(this.options.authorize?.() ?? {});
    return Object.fromEntries(
      given.filter(([name, value]) => name.toLowerCase() === 'authorization' && !/[\r\n]/.test(value)),
    );
  }
}
