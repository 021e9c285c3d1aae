/// <reference lib="esnext.typedarrays" />
import { Codec } from './codec';
import type { FromPage, ToPage } from './messages';

/**
 * The two ends of a promise that ask has handed out, kept until a message with its id arrives.
 */
interface Question {
  answer(value: unknown): void;
  fail(error: Error): void;
}

type Heard = Exclude<ToPage, { id: number }>;
type Asked = Extract<FromPage, { id: number }>;
/**
 * Works on each member of the union by itself; a plain Omit would keep only the fields that all of
 * them share, and channel or key would be lost.
 */
type WithoutId<T> = T extends unknown ? Omit<T, 'id'> : never;

/** The page's line to the runtime. It takes the binding away, so that the page's own scripts find nothing. */
export class Line {
  readonly #codec = new Codec({
    encode: (bytes) => bytes.toBase64(),
    decode: (text) => Uint8Array.fromBase64(text),
  });
  readonly #questions = new Map<number, Question>();
  readonly #listeners: ((message: Heard) => void)[] = [];
  readonly #post: (text: string) => void;
  #lastId = 0;

  constructor(name: string) {
    // Must be read before the deletion below; afterwards the name serves only as the type of the
    // incoming events.
    this.#post = Reflect.get(globalThis, name) as (text: string) => void;
    Reflect.deleteProperty(globalThis, name);
    addEventListener(
      name,
      (event) => {
        event.stopImmediatePropagation();
        this.#receive(this.#codec.unpack((event as MessageEvent<string>).data) as ToPage);
      },
      true,
    );
  }

  tell(message: Exclude<FromPage, { id: number }>): void {
    this.#post(this.#codec.pack(message));
  }

  ask(message: WithoutId<Asked>): Promise<unknown> {
    const id = ++this.#lastId;
    // Packed before the question is stored: if packing throws, ask throws at once and nothing is
    // left waiting.
    const text = this.#codec.pack({ ...message, id });
    return new Promise((answer, fail) => {
      this.#questions.set(id, { answer, fail });
      this.#post(text);
    });
  }

  listen(listener: (message: Heard) => void): void {
    this.#listeners.push(listener);
  }

  #receive(message: ToPage): void {
    if (message.kind !== 'answer' && message.kind !== 'failure') {
      for (const listener of this.#listeners) listener(message);
      return;
    }
    const question = this.#questions.get(message.id);
    // Forgotten before it is settled, so each id is settled once; an unknown id finds no question
    // and is dropped.
    this.#questions.delete(message.id);
    if (message.kind === 'answer') question?.answer(message.value);
    else question?.fail(new Error(message.message));
  }
}
