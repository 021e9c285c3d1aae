export const isWhiteSpace = (code: number): boolean =>
  code < 128 ? code === 32 || (code >= 9 && code <= 13) : /\s/.test(String.fromCharCode(code));

const nowhere = -1;
const unknown = -2;

interface FoundLink {
  readonly label: string;
  readonly destination: string;
  readonly end: number;
}

interface BacktickRuns {
  /** Where the run that a position lies in ends. */
  readonly ends: Int32Array;
  /** The start of the next run that is as long as the rest of this one. */
  readonly closes: Int32Array;
}

/** A value that is worked out when it is first asked for. */
function once<Value>(make: () => Value): () => Value {
  let made: { readonly value: Value } | undefined;
  return () => (made ??= { value: make() }).value;
}

/**
 * Answers every "where is the next …" about one text from tables that are built once, so that text made to be slow
 * (thousands of openers that nothing closes) still takes time in proportion to its length.
 */
export class Lookahead {
  readonly #hasLinks = once(() => this.text.includes(']('));
  readonly #runs = once(() => this.#readRuns());
  readonly #bracketDrops = once(() => this.#firstDrops('[', ']', true));
  readonly #parenDrops = once(() => this.#firstDrops('(', ')', false));
  readonly #nonSpaces = once(() => this.#firsts((code) => code !== 32));
  readonly #angles = once(() => this.#firsts((code) => code === 62));
  readonly #whiteSpaces = once(() => this.#firsts(isWhiteSpace));
  readonly #closers = new Map<string, Int32Array>();
  readonly #singles = new Map<string, Int32Array>();

  constructor(readonly text: string) {}

  /** The start of the backtick run that closes the code span opened at a position. */
  codeClose(at: number): number {
    return this.#runs().closes[at] ?? nowhere;
  }

  /** The end of the backtick run at a position. */
  codeRunEnd(at: number): number {
    return this.#runs().ends[at] ?? this.text.length;
  }

  /** Where the delimiter next closes what is opened before `start`, or -1. */
  closer(delimiter: string, start: number): number {
    const { length } = this.text;
    if (start >= length) return nowhere;
    const known = this.#closers.get(delimiter) ?? new Int32Array(length).fill(unknown);
    this.#closers.set(delimiter, known);

    const passed: number[] = [];
    let found = nowhere;
    for (let at = this.#step(start); at < length; at = this.#step(at)) {
      found = known[at] ?? nowhere;
      if (found !== unknown) break;
      found = this.#closesAt(delimiter, at) ? at : nowhere;
      passed.push(at);
      if (found === at) break;
    }
    for (const at of passed) known[at] = found;
    return found;
  }

  /** Whether the character stands alone an odd number of times between two positions. */
  oddSingles(from: number, to: number, character: string): boolean {
    const is = (at: number): boolean => this.text.charAt(at) === character;
    if (to - from < 2) return to > from && is(from);
    const before = this.#singlesBefore(character);
    const inside = (before[to - 1] ?? 0) - (before[from + 1] ?? 0);
    const first = is(from) && !is(from + 1) ? 1 : 0;
    const last = is(to - 1) && !is(to - 2) ? 1 : 0;
    return (inside + first + last) % 2 === 1;
  }

  /** The inline link whose label opens at a position. */
  link(at: number): FoundLink | undefined {
    if (!this.#hasLinks()) return undefined;
    const { text } = this;
    const labelEnd = this.#bracketDrops()[at] ?? nowhere;
    if (labelEnd === nowhere || text.charAt(labelEnd + 1) !== '(') return undefined;
    const start = this.#nonSpace(labelEnd + 2);
    let end = this.#destinationEnd(start);
    if (end === nowhere) return undefined;
    const destination = text.slice(start, end);
    end = this.#nonSpace(end);
    const quote = text.charAt(end);
    if (quote === '"' || quote === "'") {
      const close = text.indexOf(quote, end + 1);
      if (close === nowhere) return undefined;
      end = this.#nonSpace(close + 1);
    }
    return text.charAt(end) === ')' ? { label: text.slice(at + 1, labelEnd), destination, end: end + 1 } : undefined;
  }

  /** The next position of a search that skips escaped characters and code spans. */
  #step(at: number): number {
    const character = this.text.charAt(at);
    if (character === '\\') return at + 2;
    if (character !== '`') return at + 1;
    const end = this.codeRunEnd(at);
    const close = this.codeClose(at);
    return close === nowhere ? end : close + end - at;
  }

  #closesAt(delimiter: string, at: number): boolean {
    const { text } = this;
    if (!text.startsWith(delimiter, at) || isWhiteSpace(text.charCodeAt(at - 1))) return false;
    return delimiter.length > 1 || (text.charAt(at - 1) !== delimiter && text.charAt(at + 1) !== delimiter);
  }

  #nonSpace(from: number): number {
    return this.#nonSpaces()[from] ?? this.text.length;
  }

  #destinationEnd(start: number): number {
    if (this.text.charAt(start) === '<') {
      const close = this.#angles()[start] ?? this.text.length;
      return close === this.text.length ? nowhere : close + 1;
    }
    const whiteSpace = this.#whiteSpaces()[start] ?? this.text.length;
    const paren = this.#parenDrops()[start - 1] ?? nowhere;
    return paren === nowhere ? whiteSpace : Math.min(whiteSpace, paren);
  }

  #readRuns(): BacktickRuns {
    const { text } = this;
    const ends = new Int32Array(text.length);
    const closes = new Int32Array(text.length).fill(nowhere);
    /** The nearest run to the right, by its length. */
    const nearest = new Map<number, number>();
    for (let end = text.lastIndexOf('`') + 1; end > 0;) {
      let start = end - 1;
      while (start > 0 && text.charAt(start - 1) === '`') start -= 1;
      for (let at = start; at < end; at += 1) {
        ends[at] = end;
        closes[at] = nearest.get(end - at) ?? nowhere;
      }
      nearest.set(end - start, start);
      end = start === 0 ? 0 : text.lastIndexOf('`', start - 1) + 1;
    }
    return { ends, closes };
  }

  /** For each position the first one at or after it that passes the test, or the text's length. */
  #firsts(test: (code: number) => boolean): Int32Array {
    const { text } = this;
    const firsts = new Int32Array(text.length + 1).fill(text.length);
    for (let at = text.length - 1; at >= 0; at -= 1) {
      firsts[at] = test(text.charCodeAt(at)) ? at : (firsts[at + 1] ?? text.length);
    }
    return firsts;
  }

  /** For each position the first later one where the nesting is one level lower, or -1. */
  #firstDrops(open: string, close: string, escapes: boolean): Int32Array {
    const { text } = this;
    const [opening, closing] = [open.charCodeAt(0), close.charCodeAt(0)];
    const levels = new Int32Array(text.length);
    let level = 0;
    let lowest = 0;
    let highest = 0;
    for (let at = 0; at < text.length; at += 1) {
      const code = text.charCodeAt(at);
      if ((code === opening || code === closing) && !(escapes && text.charAt(at - 1) === '\\')) {
        level += code === opening ? 1 : -1;
        if (level < lowest) lowest = level;
        if (level > highest) highest = level;
      }
      levels[at] = level;
    }
    /** The nearest position of each level, with room for the one below the lowest. */
    const nearest = new Int32Array(highest - lowest + 2).fill(nowhere);
    const drops = new Int32Array(text.length);
    for (let at = text.length - 1; at >= 0; at -= 1) {
      const place = (levels[at] ?? 0) - lowest + 1;
      drops[at] = nearest[place - 1] ?? nowhere;
      nearest[place] = at;
    }
    return drops;
  }

  /** How often the character stands alone before each position. */
  #singlesBefore(character: string): Int32Array {
    const known = this.#singles.get(character);
    if (known) return known;
    const { text } = this;
    const before = new Int32Array(text.length + 1);
    for (let at = 0; at < text.length; at += 1) {
      const single =
        text.charAt(at) === character && text.charAt(at - 1) !== character && text.charAt(at + 1) !== character;
      before[at + 1] = (before[at] ?? 0) + (single ? 1 : 0);
    }
    this.#singles.set(character, before);
    return before;
  }
}
