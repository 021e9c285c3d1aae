/** How bytes become text, which the page and the main process do differently. */
export interface Base64 {
  encode(bytes: Uint8Array): string;
  decode(text: string): Uint8Array<ArrayBuffer>;
}

const uncloneable = (): Error => new Error('An object could not be cloned.');

/**
 * `Uint8Array` is not in this table because decoded bytes are one already, and `#decode` then
 * returns them as they are.
 */
const views: Readonly<Record<string, new (buffer: ArrayBuffer) => object>> = {
  Int8Array,
  Uint8ClampedArray,
  Int16Array,
  Uint16Array,
  Int32Array,
  Uint32Array,
  Float32Array,
  Float64Array,
  BigInt64Array,
  BigUint64Array,
  DataView,
};
const errors: Readonly<Record<string, new (message: string) => Error>> = {
  EvalError,
  RangeError,
  ReferenceError,
  SyntaxError,
  TypeError,
  URIError,
};

/**
 * Carries values between processes as a structured clone would, in JSON. What JSON lacks is a record with `$`, its kind.
 */
export class Codec {
  constructor(private readonly base64: Base64) {}

  pack(value: unknown): string {
    // Encoding has to come first: `JSON.stringify` alone would turn a Date into a string and a Map
    // into `{}`, and would throw on a bigint.
    return JSON.stringify(this.#encode(value));
  }

  unpack(text: string): unknown {
    return this.#decode(JSON.parse(text));
  }

  #encode(value: unknown): unknown {
    switch (typeof value) {
      case 'string':
      case 'boolean':
        return value;
      case 'undefined':
        return { $: 'undefined' };
      case 'number':
        // JSON writes NaN and the infinities as null and -0 as 0, so these travel as text.
        // `String(-0)` is "0", hence the spelled-out "-0", which `Number` reads back as -0.
        return Number.isFinite(value) && !Object.is(value, -0)
          ? value
          : { $: 'number', v: Object.is(value, -0) ? '-0' : String(value) };
      case 'bigint':
        return { $: 'bigint', v: String(value) };
      case 'object':
        return value === null ? null : this.#encodeObject(value);
      default:
        // Functions and symbols end here, and one of them anywhere inside a value makes the whole
        // `pack` throw.
        throw uncloneable();
    }
  }

  #encodeObject(value: object): unknown {
    if (Array.isArray(value)) return value.map((item) => this.#encode(item));
    if (ArrayBuffer.isView(value)) {
      // A view may cover just a part of its buffer: of a Uint16Array over bytes 4 to 7 of 16, only
      // those four bytes travel.
      const bytes = new Uint8Array(value.buffer, value.byteOffset, value.byteLength);
      // The tag reads `[object Float32Array]`; cutting off eight characters in front and one
      // behind leaves the key that `views` is searched for.
      return { $: 'bytes', as: Object.prototype.toString.call(value).slice(8, -1), v: this.base64.encode(bytes) };
    }
    // The page's objects come from another realm than the driver's, so `instanceof` would not do.
    switch (Object.prototype.toString.call(value).slice(8, -1)) {
      case 'Object':
        return this.#encodeRecord(value);
      case 'Date':
        return { $: 'date', v: Number(value) };
      case 'Error': {
        const { name, message, stack } = value as Error;
        // Other properties of an error, such as `cause`, do not travel.
        return { $: 'error', name, message, stack };
      }
      case 'ArrayBuffer':
        return { $: 'buffer', v: this.base64.encode(new Uint8Array(value as ArrayBuffer)) };
      case 'Map':
        // An entry is an array of key and value, so both may themselves be of any kind that can be
        // encoded.
        return { $: 'map', v: [...(value as Map<unknown, unknown>)].map((entry) => this.#encode(entry)) };
      case 'Set':
        return { $: 'set', v: [...(value as Set<unknown>)].map((item) => this.#encode(item)) };
      default:
        throw uncloneable();
    }
  }

  #encodeRecord(value: object): unknown {
    const encoded = Object.fromEntries(Object.entries(value).map(([name, item]) => [name, this.#encode(item)]));
    // An object with a `$` of its own would be taken for one of the kinds here. So `{ $: 5 }`
    // travels as `{ $: 'record', v: { $: 5 } }`, and a name whose value is undefined stays, as its
    // value is a record by now.
    return '$' in encoded ? { $: 'record', v: encoded } : encoded;
  }

  #decode(value: unknown): unknown {
    if (value === null || typeof value !== 'object') return value;
    if (Array.isArray(value)) return value.map((item) => this.#decode(item));
    const record = value as Readonly<Record<string, unknown>>;
    const text = typeof record['v'] === 'string' ? record['v'] : '';
    // Maps and sets share this step; for other kinds, whose `v` is no array, it stays empty.
    const items = Array.isArray(record['v']) ? record['v'].map((item) => this.#decode(item)) : [];
    switch (record['$']) {
      case undefined:
        return this.#decodeRecord(record);
      case 'record':
        // Goes straight to the fields without looking at their `$`, which here is the sender's own
        // data.
        return this.#decodeRecord(record['v'] as object);
      case 'undefined':
        return undefined;
      case 'number':
        return Number(text);
      case 'bigint':
        return BigInt(text);
      case 'date':
        return new Date(record['v'] as number);
      case 'error': {
        // Names outside the table, such as those of an app's own error classes, become a plain
        // Error. The sender's stack replaces the one made here, which would point into this codec.
        const error = new (errors[String(record['name'])] ?? Error)(String(record['message']));
        return Object.assign(error, { stack: record['stack'] });
      }
      case 'buffer':
        return this.base64.decode(text).slice().buffer;
      case 'bytes': {
        const bytes = this.base64.decode(text);
        const View = views[String(record['as'])];
        // A view is built over a whole buffer, so it needs one that holds these bytes and no
        // others.
        return View ? new View(bytes.slice().buffer) : bytes;
      }
      case 'map':
        return new Map(items as [unknown, unknown][]);
      default:
        return new Set(items);
    }
  }

  #decodeRecord(record: object): unknown {
    return Object.fromEntries(Object.entries(record).map(([name, item]) => [name, this.#decode(item)]));
  }
}
