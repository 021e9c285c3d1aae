/*
 * Keeps at most one handler for each channel and runs it when a page invokes that channel. One-way
 * messages take another path: they are emitted as ordinary events, with any number of listeners.
 */
import { EventEmitter } from 'node:events';
import type { IpcMain as Official } from 'electron';
import type { PartOf } from '../partOf';

type Handler = (event: never, ...args: unknown[]) => unknown;

/** Where the app's answers to its pages stand. */
export class IpcMain extends EventEmitter implements PartOf<Official> {
  readonly #handlers = new Map<string, Handler>();

  handle(channel: string, handler: Handler): void {
    if (this.#handlers.has(channel)) throw new Error(`Attempted to register a second handler for '${channel}'`);
    this.#handlers.set(channel, handler);
  }

  handleOnce(channel: string, handler: Handler): void {
    // Removed before it runs, so the handler may register a new one for the channel, and a second
    // call during a slow answer finds none.
    this.handle(channel, (event, ...args) => {
      this.removeHandler(channel);
      return handler(event, ...args);
    });
  }

  removeHandler(channel: string): void {
    this.#handlers.delete(channel);
  }

  /**
   * Hands back what the handler returns, promises included; a missing handler throws at once
   * rather than rejecting.
   */
  answer(channel: string, event: object, args: readonly unknown[]): unknown {
    const handler = this.#handlers.get(channel);
    if (!handler) throw new Error(`No handler registered for '${channel}'`);
    return handler(event as never, ...args);
  }
}

export const ipcMain = new IpcMain();
