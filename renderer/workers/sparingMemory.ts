// A PDF of some kilobytes can unpack to any size, and nothing limits a worker: it would take all of the computer's
// memory. What is more than this at once fails, and the page is drawn without it.

/** Twice what the largest picture takes that a page may show. */
const mostBytes = 256 * 1024 * 1024;

const assertFits = (bytes: number): void => {
  if (bytes > mostBytes) throw new RangeError('The document unpacks to too much.');
};

self.Uint8Array = new Proxy(Uint8Array, {
  construct: (plain, given: readonly unknown[], asked: NewableFunction) => {
    if (typeof given[0] === 'number') assertFits(given[0]);
    return Reflect.construct(plain, given, asked) as Uint8Array;
  },
});

/** The browser unpacks all that it is given before anybody reads of it: it gets little at a time. */
const sliceLength = 65_536;

self.DecompressionStream = class extends DecompressionStream {
  readonly #unpacker = super.writable.getWriter();
  #length = 0;

  override readonly writable = new WritableStream<Uint8Array<ArrayBuffer>>({
    write: async (packed) => {
      for (let at = 0; at < packed.length; at += sliceLength)
        await this.#unpacker.write(packed.subarray(at, at + sliceLength));
    },
    close: () => this.#unpacker.close(),
  });

  override readonly readable = super.readable.pipeThrough(
    new TransformStream<Uint8Array<ArrayBuffer>, Uint8Array<ArrayBuffer>>({
      transform: (bytes, unpacked) => {
        assertFits((this.#length += bytes.length));
        unpacked.enqueue(bytes);
      },
    }),
  );
};
