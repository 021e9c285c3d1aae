interface Options {
  readonly forMs: number;
  /** With one more, the oldest goes. */
  readonly most: number;
}

/** What was learned lately, by what it is about. */
export class Recent<Value> {
  readonly #known = new Map<string, { readonly at: number; readonly value: Value }>();

  constructor(private readonly options: Options) {}

  get(key: string): Value | undefined {
    this.#forgetOld();
    return this.#known.get(key)?.value;
  }

  set(key: string, value: Value): void {
    this.#forgetOld();
    this.#known.delete(key);
    const [oldest] = this.#known.keys();
    if (oldest !== undefined && this.#known.size >= this.options.most) this.#known.delete(oldest);
    this.#known.set(key, { at: Date.now(), value });
  }

  /** Forgets the value, unless another has taken its place. */
  forget(key: string, value: Value): void {
    if (this.#known.get(key)?.value === value) this.#known.delete(key);
  }

  clear(): void {
    this.#known.clear();
  }

  /** The oldest stand first. */
  #forgetOld(): void {
    const now = Date.now();
    for (const [key, { at }] of this.#known) {
      if (now - at < this.options.forMs) return;
      this.#known.delete(key);
    }
  }
}

/** What is known, or a new reading, which others share from then on; one that fails is forgotten. */
export function remembered<Result>(
  recent: Recent<Promise<Result>>,
  key: string,
  read: () => Promise<Result>,
): Promise<Result> {
  const known = recent.get(key);
  if (known) return known;
  const reading = read();
  recent.set(key, reading);
  reading.catch(() => recent.forget(key, reading));
  return reading;
}
