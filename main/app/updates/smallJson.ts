/*
 * Fetches one JSON document through Electron's net module and settles one promise with it. Each
 * ending goes through finish, which stops the timer first; fail also aborts the request. Events
 * that come later may call them again, but a settled promise ignores that, so the first outcome
 * stands.
 */
import { net } from 'electron';

interface Options {
  readonly timeoutMs: number;
  readonly mostCharacters: number;
  /** What is fetched, as the failures name it. */
  readonly label: 'policy' | 'signature';
}

/** One request for a small JSON document as it is now; a redirect, a long wait and a long answer are failures. */
export function fetchSmallJson(address: string, { label, mostCharacters, timeoutMs }: Options): Promise<unknown> {
  return new Promise((resolve, reject) => {
    const request = net.request({ url: address, redirect: 'error', cache: 'no-cache' });
    const finish = (outcome: () => void): void => {
      clearTimeout(overdue);
      outcome();
    };
    const fail = (message: string): void => {
      // Rejected before the abort, so that no error from aborting can take the place of this
      // message.
      finish(() => reject(new Error(message)));
      request.abort();
    };
    const overdue = setTimeout(fail, timeoutMs, `The ${label} request timed out.`);
    request.on('error', (failure) => finish(() => reject(failure)));
    request.on('response', (response) => {
      if (response.statusCode !== 200) {
        fail(`The ${label} host answered ${response.statusCode}.`);
        return;
      }
      const decoder = new TextDecoder();
      let text = '';
      response.on('error', (failure: Error) => finish(() => reject(failure)));
      response.on('data', (chunk) => {
        // With stream set, a character split between two chunks is held back until the rest comes;
        // the last decode() flushes it.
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
    request.end();
  });
}
