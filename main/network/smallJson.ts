import { net, type Session } from 'electron';

interface Options {
  readonly timeoutMs: number;
  readonly mostCharacters: number;
  /** What is fetched, as the failures name it. */
  readonly label: 'policy' | 'signature' | 'weather';
  /** The browser session that asks, where it is not the window's. */
  readonly browser?: Session;
  /** Ends the request. */
  readonly signal?: AbortSignal;
}

/**
 * One request for a small JSON document as it is now, without cookies; a redirect, a long wait and a long answer are
 * failures.
 */
export function fetchSmallJson(
  address: string,
  { label, mostCharacters, timeoutMs, browser, signal }: Options,
): Promise<unknown> {
  return new Promise((resolve, reject) => {
    const request = net.request({
      url: address,
      redirect: 'error',
      cache: 'no-store',
      credentials: 'omit',
      ...(browser && { session: browser }),
    });
    const finish = (outcome: () => void): void => {
      clearTimeout(overdue);
      signal?.removeEventListener('abort', end);
      outcome();
    };
    const fail = (message: string): void => {
      finish(() => reject(new Error(message)));
      request.abort();
    };
    const end = (): void => fail(`The ${label} request was ended.`);
    const overdue = setTimeout(fail, timeoutMs, `The ${label} request timed out.`);
    request.on('error', (failure) => finish(() => reject(failure)));
    request.on('response', (response) => {
      if (response.statusCode < 200 || response.statusCode > 299) {
        fail(`The ${label} host answered ${response.statusCode}.`);
        return;
      }
      const decoder = new TextDecoder();
      let text = '';
      response.on('error', (failure: Error) => finish(() => reject(failure)));
      response.on('data', (chunk) => {
        text += decoder.decode(chunk, { stream: true });
        if (text.length > mostCharacters) fail(`The ${label} answer was too large.`);
      });
      response.on('end', () => {
        try {
          const value: unknown = JSON.parse(text + decoder.decode());
          finish(() => resolve(value));
        } catch {
          fail(`The ${label} answer was not valid JSON.`);
        }
      });
    });
    signal?.addEventListener('abort', end);
    if (signal?.aborted) end();
    else request.end();
  });
}
