import { net, type Session } from 'electron';

export interface LimitedRequest {
  readonly url: string;
  readonly headers?: Readonly<Record<string, string>>;
  readonly mostBytes: number;
  /** The browser session that asks, where it is not the window's. */
  readonly browser?: Session | undefined;
  /** Ends the request, which then fails with the signal's reason. */
  readonly signal: AbortSignal;
}

export interface LimitedAnswer {
  readonly status: number;
  /** By their names in small letters. */
  readonly headers: Readonly<Record<string, string>>;
  /** Empty unless the status says that it is what was asked for. */
  readonly body: Uint8Array;
}

/** Why there is no answer. The message is the network's own where it has one. */
export class NoAnswerError extends Error {
  override readonly name = 'NoAnswerError';
  constructor(
    readonly problem: 'unreachable' | 'broken-off' | 'redirect' | 'too-large',
    message: string,
  ) {
    super(message);
  }
}

/**
 * Asks once for what the server has now, without cookies or a referrer. No redirect is followed, and an answer that
 * becomes too long is broken off on the way.
 */
export function fetchLimited({ url, headers, mostBytes, browser, signal }: LimitedRequest): Promise<LimitedAnswer> {
  return new Promise((resolve, reject) => {
    signal.throwIfAborted();
    const request = net.request({
      url,
      headers: { ...headers },
      // "error" would make a redirect look like a server that cannot be reached.
      redirect: 'manual',
      cache: 'no-store',
      credentials: 'omit',
      referrerPolicy: 'no-referrer',
      ...(browser && { session: browser }),
    });
    let begun = false;
    const fail = (failure: Error): void => {
      signal.removeEventListener('abort', end);
      reject(failure);
    };
    const stop = (failure: Error): void => {
      fail(failure);
      request.abort();
    };
    const end = (): void => stop(signal.reason as Error);
    const lost = ({ message }: Error): void => fail(new NoAnswerError(begun ? 'broken-off' : 'unreachable', message));
    signal.addEventListener('abort', end);
    // These stay: a request that was cancelled fails once more.
    request.on('error', lost);
    request.on('redirect', () => stop(new NoAnswerError('redirect', 'The server answered with a redirect.')));
    request.on('response', (response) => {
      begun = true;
      response.on('error', lost);
      const { statusCode: status } = response;
      const finish = (body: Uint8Array): void => {
        signal.removeEventListener('abort', end);
        const names = Object.entries(response.headers).map(([name, value]) => [name.toLowerCase(), value] as const);
        resolve({
          status,
          headers: Object.fromEntries(names.map(([name, value]) => [name, [value].flat().join(', ')])),
          body,
        });
      };
      if (status < 200 || status > 299) {
        finish(new Uint8Array());
        request.abort();
        return;
      }
      const chunks: Buffer[] = [];
      let length = 0;
      response.on('data', (chunk) => {
        length += chunk.length;
        if (length > mostBytes) stop(new NoAnswerError('too-large', 'The answer is larger than allowed.'));
        else chunks.push(chunk);
      });
      response.on('end', () => finish(Buffer.concat(chunks)));
    });
    request.end();
  });
}
