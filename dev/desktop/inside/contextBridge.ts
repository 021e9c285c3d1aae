import type { ContextBridge as Official } from 'electron';

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype;

/** As between two worlds: values arrive as copies, functions as stand-ins that copy what goes in and comes out. */
function copy(value: unknown): unknown {
  if (typeof value === 'function') {
    return (...args: unknown[]): unknown => copy((value as (...args: unknown[]) => unknown)(...args.map(copy)));
  }
  if (value instanceof Promise) return value.then(copy);
  if (Array.isArray(value)) return value.map(copy);
  // Only what an object holds itself crosses: a list of files has its length from its kind.
  if (value instanceof FileList) return Object.fromEntries(Object.entries(value));
  if (!isRecord(value)) return value;
  return Object.fromEntries(Object.entries(value).map(([name, item]) => [name, copy(item)]));
}

export const contextBridge: Pick<Official, 'exposeInMainWorld'> = {
  exposeInMainWorld: (name, api: unknown) => {
    Object.defineProperty(globalThis, name, { value: Object.freeze(copy(api)), enumerable: true });
  },
};
