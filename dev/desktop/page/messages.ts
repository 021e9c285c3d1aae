/*
 * Carries messages between a page's scripts and the app, as packed text in both directions. The
 * page calls a binding with its text; the frame is found from the script context of the call.
 * Messages with an `id` get exactly one reply attempt, an answer or a failure, in the context that
 * asked; the others are passed on without one. Towards the page, text travels as an event that is
 * dispatched by evaluating an expression.
 */
import { randomBytes } from 'node:crypto';
import type { KeyboardInputEvent } from 'electron';
import type { DevToolsSession } from '../chromium/devtools';
import { Codec } from '../inside/codec';
import type { FromPage, ToPage } from '../inside/messages';
import { reportUnlessClosed } from '../preventable';
import { filePaths } from './filePaths';
import type { Frame, Frames } from './frames';
import { ipcMain } from './ipcMain';

type Asked = Extract<FromPage, { id: number }>;
type Told = Exclude<FromPage, { id: number }>;

interface Options {
  readonly frames: Frames;
  /** The event that the app's handlers get. */
  readonly eventFrom: (frame: Frame) => object;
  readonly mayGoFullScreen: (frame: Frame) => boolean;
  /** Tells the app of a key; false when it takes the key for itself. */
  readonly mayPress: (event: KeyboardInputEvent) => boolean;
  readonly told: (message: Exclude<Told, { kind: 'send' }>) => void;
}

const codec = new Codec({
  // The bytes may be a view into a larger buffer, so offset and length keep the rest of it out.
  encode: (bytes) => Buffer.from(bytes.buffer, bytes.byteOffset, bytes.byteLength).toString('base64'),
  decode: (text) => new Uint8Array(Buffer.from(text, 'base64')),
});

/** The messages between one page and the app. */
export class Messages {
  /** Under this name each frame finds its way out; no page can guess it. */
  readonly binding = `_${randomBytes(12).toString('hex')}`;
  /**
   * Unset until `follow` runs; until then nothing is delivered.
   */
  #page: DevToolsSession | undefined;

  constructor(private readonly options: Options) {}

  follow(page: DevToolsSession): void {
    this.#page = page;
    page.send('Runtime.addBinding', { name: this.binding }).catch(reportUnlessClosed);
    page.on('Runtime.bindingCalled', ({ name, payload, executionContextId }) => {
      const frame = this.options.frames.ofContext(executionContextId);
      // Other bindings of the page report here too, and a context whose frame is no longer known
      // gets no hearing.
      if (name !== this.binding || !frame) return;
      this.#receive(codec.unpack(payload) as FromPage, frame, executionContextId);
    });
  }

  /** Tells the main frame, if it is there. */
  tell(message: ToPage): void {
    const text = codec.pack(message);
    const context = this.options.frames.mainContext;
    if (context !== undefined) this.#deliver(text, context);
  }

  #receive(message: FromPage, frame: Frame, context: number): void {
    if ('id' in message) {
      // Needs no handler for what an invoked handler throws, since `#answer` turns that into a
      // failure message.
      void this.#answer(message, frame, context).then((answer) => this.#deliver(answer, context));
    } else if (message.kind === 'send') {
      ipcMain.emit(message.channel, this.options.eventFrom(frame), ...message.args);
    } else {
      this.options.told(message);
    }
  }

  async #answer(message: Asked, frame: Frame, context: number): Promise<string> {
    const { id } = message;
    try {
      // Awaited and packed within the try, so that a handler that throws, a promise that rejects
      // and a value that cannot be packed all reach the page as a failure instead of leaving it
      // waiting.
      return codec.pack({ kind: 'answer', id, value: await this.#valueFor(message, frame, context) });
    } catch (error) {
      // A handler for `save` that throws `new Error('full')` gives "Error invoking remote method
      // 'save': Error: full".
      const asked = message.kind === 'invoke' ? `Error invoking remote method '${message.channel}': ` : '';
      return codec.pack({ kind: 'failure', id, message: `${asked}${String(error)}` });
    }
  }

  #valueFor(message: Asked, frame: Frame, context: number): unknown {
    switch (message.kind) {
      case 'invoke':
        return ipcMain.answer(message.channel, this.options.eventFrom(frame), message.args);
      case 'may-go-full-screen':
        return this.options.mayGoFullScreen(frame);
      case 'may-press':
        // The page sends only key and modifiers, so this is always announced as a key going down.
        return this.options.mayPress({ type: 'keyDown', keyCode: message.key, modifiers: message.modifiers ?? [] });
      case 'file-paths':
        // The name stands for a list in the global scope of the asking context, hence the same
        // context is passed on.
        return this.#page && filePaths(this.#page, message.name, context);
    }
  }

  #deliver(text: string, contextId: number): void {
    // The text is quoted twice: it is packed already, and `JSON.stringify` makes it a string
    // literal within the expression. The event's type is the binding's name, so the page's side
    // listens under that name.
    const expression = `dispatchEvent(new MessageEvent('${this.binding}', { data: ${JSON.stringify(text)} })), 0`;
    this.#page?.send('Runtime.evaluate', { expression, contextId }).catch(reportUnlessClosed);
  }
}
