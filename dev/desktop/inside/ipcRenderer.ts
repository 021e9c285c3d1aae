/*
 * Carries Electron's renderer messaging over one Line. A call to invoke waits for an answer, send
 * expects none, and incoming event messages go to the listeners kept for their channel.
 */
import type { IpcRenderer as Official } from 'electron';
import type { Line } from './line';
import type { PartOf } from '../partOf';

type Listener = (event: never, ...args: never[]) => void;
/** The preload script's way to the main process. */
export class IpcRenderer implements PartOf<Official> {
  readonly #listeners = new Map<string, Listener[]>();

  constructor(private readonly line: Line) {
    line.listen((message) => {
      if (message.kind !== 'event') return;
      const event = { sender: this, ports: [] };
      // on and off put a new array in the map instead of changing the old one, so a listener that
      // removes itself during delivery makes no other listener of this round be skipped.
      for (const listener of this.#listeners.get(message.channel) ?? []) {
        (listener as (...args: unknown[]) => void)(event, ...message.args);
      }
    });
  }

  readonly invoke = (channel: string, ...args: unknown[]): Promise<unknown> =>
    this.line.ask({ kind: 'invoke', channel, args });

  readonly send = (channel: string, ...args: unknown[]): void => this.line.tell({ kind: 'send', channel, args });

  readonly on = (channel: string, listener: Listener): this => {
    this.#listeners.set(channel, [...(this.#listeners.get(channel) ?? []), listener]);
    return this;
  };

  readonly once = (channel: string, listener: Listener): this => {
    const first: Listener = (event, ...args) => {
      // Taken off before the call, so the listener is gone even if it throws.
      this.off(channel, first);
      listener(event, ...args);
    };
    return this.on(channel, first);
  };

  readonly off = (channel: string, listener: Listener): this => {
    const left = (this.#listeners.get(channel) ?? []).filter((known) => known !== listener);
    this.#listeners.set(channel, left);
    return this;
  };

  /**
   * Fields are set in the order they are written, so this must stay below off.
   */
  readonly removeListener = this.off;

  readonly removeAllListeners = (channel: string): this => {
    this.#listeners.delete(channel);
    return this;
  };
}
