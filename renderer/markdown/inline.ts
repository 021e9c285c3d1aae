/*
 * Turns one text into inline nodes in a single pass from left to right. parseInline makes an
 * InlineReader, whose read jumps to the next character that may begin a construct. The method for
 * that construct answers a node and the position behind it, or nothing, and then the character or
 * its whole run stays text. What stands inside links, image labels and emphasis goes back through
 * parseInline one level deeper. Nodes keeps the results in order, and Lookahead finds the closing
 * delimiters.
 */
import { safeHref, trimUrl } from './links';
import { isWhiteSpace, Lookahead } from './lookahead';
import { plainText, type InlineNode } from './model';

const maxDepth = 12;

const isPunctuation = (character: string): boolean => /^[!-/:-@[-`{-~]$/.test(character);
/**
 * The pattern needs exactly one character, so the empty string that charAt gives beyond either end
 * of the text is not a word character.
 */
const isWordCharacter = (character: string): boolean => /^[\p{L}\p{N}_]$/u.test(character);
const startsAddress = (text: string, at: number): boolean => /^https?:\/\//i.test(text.slice(at, at + 8));

/** Collects nodes; text that is added piece by piece becomes one node. */
class Nodes {
  readonly all: InlineNode[] = [];
  #text = '';

  text(text: string): void {
    this.#text += text;
  }

  /**
   * Waiting text has to go in first, or it would end up behind a node that follows it.
   */
  add(node: InlineNode): void {
    this.#flush();
    this.all.push(node);
  }

  finish(): readonly InlineNode[] {
    this.#flush();
    return this.all;
  }

  #flush(): void {
    if (this.#text !== '') this.all.push({ type: 'text', text: this.#text });
    this.#text = '';
  }
}

/** What one construct turned into, and where the text goes on. */
interface Found {
  readonly node: InlineNode;
  readonly end: number;
}

/** Reads one text from its start to its end. */
class InlineReader {
  readonly #nodes = new Nodes();
  readonly #ahead: Lookahead;
  /** The last run of equal delimiters that was measured: a long one is entered many times. */
  #run = { start: 0, end: 0 };

  constructor(
    private readonly text: string,
    private readonly depth: number,
  ) {
    this.#ahead = new Lookahead(text);
  }

  read(): readonly InlineNode[] {
    const { text } = this;
    // The h is here for bare addresses and the space for line breaks. The g flag makes exec start
    // at lastIndex.
    const special = /[\\`<![*_~hH ]/g;
    let at = 0;
    while (at < text.length) {
      special.lastIndex = at;
      const next = special.exec(text)?.index ?? text.length;
      this.#nodes.text(text.slice(at, next));
      // The answer must lie beyond next, or the loop would never end; what is no construct is
      // therefore passed as at least one character of text.
      at = next === text.length ? next : this.#construct(next);
    }
    return this.#nodes.finish();
  }

  /** Reads the construct that may begin here; answers where the text goes on. */
  #construct(at: number): number {
    const character = this.text.charAt(at);
    switch (character) {
      case '\\':
        return this.#escape(at);
      case '`':
        // A run that nothing closes becomes text as a whole. Going on after its first backtick
        // would let the shorter rest open a code span.
        return this.#take(this.#code(at)) ?? this.#plain(at, this.#ahead.codeRunEnd(at));
      case '<':
        return this.#take(this.#autolink(at)) ?? this.#plain(at, at + 1);
      case '!':
        return this.#take(this.#image(at)) ?? this.#plain(at, at + 1);
      case '[':
        return this.#take(this.#link(at)) ?? this.#plain(at, at + 1);
      case ' ':
        return this.#spaces(at);
      case '*':
      case '_':
      case '~':
        return this.#take(this.#emphasis(at, character)) ?? this.#plain(at, this.#runEnd(at));
      default:
        return this.#take(this.#address(at)) ?? this.#plain(at, at + 1);
    }
  }

  #take(found: Found | undefined): number | undefined {
    if (found) this.#nodes.add(found.node);
    return found?.end;
  }

  #plain(from: number, to: number): number {
    this.#nodes.text(this.text.slice(from, to));
    return to;
  }

  #children(from: number, to: number): readonly InlineNode[] {
    return parseInline(this.text.slice(from, to), this.depth + 1);
  }

  #escape(at: number): number {
    const escaped = this.text.charAt(at + 1);
    if (escaped === '\n') {
      this.#nodes.add({ type: 'break' });
      return at + 2;
    }
    // Before punctuation the backslash disappears and the character loses its meaning; before
    // anything else, or at the end of the text, the backslash itself stays.
    return isPunctuation(escaped) ? this.#plain(at + 1, at + 2) : this.#plain(at, at + 1);
  }

  #spaces(at: number): number {
    let end = at + 1;
    while (this.text.charAt(end) === ' ') end += 1;
    // Two spaces or more before a newline make a break and vanish with it; a single one stays
    // text, as does the newline.
    if (end - at < 2 || this.text.charAt(end) !== '\n') return this.#plain(at, end);
    this.#nodes.add({ type: 'break' });
    return end + 1;
  }

  #code(at: number): Found | undefined {
    const open = this.#ahead.codeRunEnd(at);
    const close = this.#ahead.codeClose(at);
    if (close < 0) return undefined;
    const content = this.text.slice(open, close).replace(/\n/g, ' ');
    // One space goes from each end only if both ends have one and something else stands between,
    // so that "`` ` ``" can show a lone backtick.
    const padded = content.length > 2 && content.startsWith(' ') && content.endsWith(' ') && /[^ ]/.test(content);
    // The closing run is as long as the opening one. In "``a``" at 0, open is 2 and close is 3, so
    // the text goes on at 5.
    return { node: { type: 'code', text: padded ? content.slice(1, -1) : content }, end: close + open - at };
  }

  #autolink(at: number): Found | undefined {
    if (!startsAddress(this.text, at + 1)) return undefined;
    const end = this.#addressEnd(at + 1, '<>');
    if (this.text.charAt(end) !== '>') return undefined;
    return { node: linkTo(this.text.slice(at + 1, end)), end: end + 1 };
  }

  #address(at: number): Found | undefined {
    const before = this.text.charAt(at - 1);
    if (!startsAddress(this.text, at) || before === '/' || isWordCharacter(before)) return undefined;
    const address = trimUrl(this.text.slice(at, this.#addressEnd(at, '<>"\'`')));
    // The end counts the trimmed address, so punctuation that trimUrl cut off is read next as
    // ordinary text.
    return { node: linkTo(address), end: at + address.length };
  }

  #addressEnd(from: number, stops: string): number {
    let end = from;
    while (end < this.text.length && !isWhiteSpace(this.text.charCodeAt(end)) && !stops.includes(this.text.charAt(end)))
      end += 1;
    return end;
  }

  #image(at: number): Found | undefined {
    const link = this.text.charAt(at + 1) === '[' ? this.#ahead.link(at + 1) : undefined;
    // The label is parsed only to strip its formatting, and the destination is dropped, so the
    // node carries no address that could be loaded.
    return link && { node: { type: 'image', alt: plainText(parseInline(link.label, this.depth + 1)) }, end: link.end };
  }

  #link(at: number): Found | undefined {
    const link = this.#ahead.link(at);
    if (!link) return undefined;
    const children = parseInline(link.label, this.depth + 1);
    return { node: { type: 'link', href: safeHref(link.destination), children }, end: link.end };
  }

  #runEnd(at: number): number {
    if (at < this.#run.start || at >= this.#run.end) {
      let end = at + 1;
      while (this.text.charAt(end) === this.text.charAt(at)) end += 1;
      this.#run = { start: at, end };
    }
    return this.#run.end;
  }

  #emphasis(at: number, character: string): Found | undefined {
    const { text } = this;
    const runEnd = this.#runEnd(at);
    if (runEnd === text.length || isWhiteSpace(text.charCodeAt(runEnd))) return undefined;
    // An underscore inside a word opens nothing, which keeps snake_case_name whole.
    if (character === '_' && isWordCharacter(text.charAt(at - 1))) return undefined;
    const run = runEnd - at;
    if (character === '~') return run === 2 ? this.#struck(at) : undefined;
    // Three marks or more are first tried as em inside strong; if no run of three closes them, two
    // are tried.
    return (run >= 3 ? this.#strongEmphasis(at, character) : undefined) ?? this.#strongOrEmphasis(at, character, run);
  }

  #struck(at: number): Found | undefined {
    const close = this.#ahead.closer('~~', at + 2);
    return close < 0 ? undefined : { node: { type: 'del', children: this.#children(at + 2, close) }, end: close + 2 };
  }

  #strongEmphasis(at: number, character: string): Found | undefined {
    const close = this.#ahead.closer(character.repeat(3), at + 3);
    if (close < 0) return undefined;
    const em: InlineNode = { type: 'em', children: this.#children(at + 3, close) };
    return { node: { type: 'strong', children: [em] }, end: close + 3 };
  }

  #strongOrEmphasis(at: number, character: string, run: number): Found | undefined {
    const { text } = this;
    const size = run > 1 ? 2 : 1;
    const start = at + size;
    let close = this.#ahead.closer(character.repeat(size), start);
    if (close < 0) return undefined;
    // In "**a *b***" the first of the three closes what stands inside.
    if (size === 2 && text.charAt(close + 2) === character && this.#ahead.oddSingles(start, close, character)) {
      // In "**a *b***" close is first 6, the mark after b. The single mark at 4 is still open
      // there, so close moves to 7, the content becomes "a *b*" and the end is 9.
      close += 1;
    }
    const end = close + size;
    // No later closer is tried: in "_a_b_" the second underscore touches b, so the first one stays
    // text.
    if (character === '_' && isWordCharacter(text.charAt(end))) return undefined;
    // In "****a" the second pair would close the first with nothing between; the run stays text
    // instead.
    if (text.slice(start, close).trim() === '') return undefined;
    return { node: { type: size === 2 ? 'strong' : 'em', children: this.#children(start, close) }, end };
  }
}

const linkTo = (address: string): InlineNode => ({
  type: 'link',
  href: safeHref(address),
  children: [{ type: 'text', text: address }],
});

export function parseInline(text: string, depth = 0): readonly InlineNode[] {
  if (text === '') return [];
  // Depths 0 to 12 are parsed. Anything deeper stays one text node with its markers, which bounds
  // the recursion here and in whatever walks the tree.
  return depth > maxDepth ? [{ type: 'text', text }] : new InlineReader(text, depth).read();
}
