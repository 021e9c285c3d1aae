import type { Api, IpcResult } from '../../../bridge';

const unanswered = (): Promise<IpcResult<never>> =>
  Promise.resolve({ ok: false, code: 'not-found', error: 'This test does not answer that.' });

/**
 * Stands in for the main process in a test of the window. What is not given fails, and never notifies.
 */
export function fakeApi(given: Partial<Api> = {}): void {
  const api = new Proxy(given, {
    get: (own, name): unknown =>
      Reflect.get(own, name) ?? (String(name).startsWith('on') ? () => () => undefined : unanswered),
  });
  Object.defineProperty(window, 'api', { value: api, configurable: true });
}
