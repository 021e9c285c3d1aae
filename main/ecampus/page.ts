import { setImmediate as nextTurn } from 'node:timers/promises';
import { load, type CheerioAPI } from 'cheerio/slim';
import { Element, type AnyNode, type Document, type ParentNode } from 'domhandler';
import { Parser } from 'parse5';
import { adapter as treeAdapter } from 'parse5-htmlparser2-tree-adapter';
import { drawableText } from '../../bridge/drawableText';
import { PageIndex } from './pageIndex';

// This file brings heavy libraries with it: readers import its types only, the client loads it with its first page.

/** A page of the platform, parsed once for all who read it; none of them changes it. */
export class Page {
  #index: PageIndex | undefined;
  #cheerio: CheerioAPI | undefined;

  constructor(
    readonly html: string,
    /** The address that answered. */
    readonly url: string,
    readonly document: Document,
  ) {}

  /** The first match in the page's order, by default in the whole page. */
  first(selector: string, within: AnyNode = this.document): Element | undefined {
    return this.#places.first(selector, within);
  }

  /** All matches, in the page's order. */
  all(selector: string, within: AnyNode = this.document): readonly Element[] {
    return this.#places.all(selector, within);
  }

  /** Whether an element is the container or lies in it. */
  contains(container: AnyNode, node: Element): boolean {
    return this.#places.contains(container, node);
  }

  /** For what needs more than finding elements; slower than the methods above. */
  get $(): CheerioAPI {
    return (this.#cheerio ??= load(this.document));
  }

  get #places(): PageIndex {
    return (this.#index ??= new PageIndex(this.document));
  }
}

/** Their text is what somebody writes or a program reads, and stays as it is. */
const verbatim: ReadonlySet<string> = new Set(['textarea', 'script', 'style']);

const shown = (text: string, { name }: ParentNode & { readonly name?: string }): string =>
  name !== undefined && verbatim.has(name) ? text : drawableText(text);

/**
 * Makes elements of what readers look at alone; those of the library carry two more records of their attributes. Rows
 * repeat the same classes: kept once, they take less memory and are found faster.
 */
function leanElements(): typeof treeAdapter {
  const classes = new Map<string, string>();
  const once = (value: string): string => {
    const known = classes.get(value);
    if (known === undefined) classes.set(value, value);
    return known ?? value;
  };
  return {
    ...treeAdapter,
    createElement: (tag, namespace, attributes) => {
      const attribs = Object.create(null) as Record<string, string>;
      for (const { name, value } of attributes) attribs[name] = name === 'class' ? once(value) : value;
      const element = new Element(tag, attribs, []);
      element.namespace = namespace;
      return element;
    },
    // The text comes word by word.
    insertText: (parent, text) => treeAdapter.insertText(parent, shown(text, parent)),
    insertTextBefore: (parent, text, next) => treeAdapter.insertTextBefore(parent, shown(text, parent), next),
    adoptAttributes: ({ attribs }, attributes) => {
      for (const { name, value } of attributes) attribs[name] ??= value;
    },
  };
}

/** Parsing more at once would hold up clicks and keys, which pass through this process. */
const sliceLength = 262_144;

export async function readPage(html: string, url = ''): Promise<Page> {
  const parser = new Parser({ treeAdapter: leanElements(), scriptingEnabled: false });
  for (let end = sliceLength; ; end += sliceLength) {
    const isLast = end >= html.length;
    parser.tokenizer.write(html.slice(end - sliceLength, end), isLast);
    if (isLast) return new Page(html, url, parser.document);
    await nextTurn();
  }
}
