import { setImmediate as nextTurn } from 'node:timers/promises';
import { load, type CheerioAPI } from 'cheerio/slim';
import type { AnyNode, Document, Element } from 'domhandler';
import { Parser } from 'parse5';
import { adapter as treeAdapter } from 'parse5-htmlparser2-tree-adapter';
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

/** Rows repeat the same classes. Kept once, they take less memory and are found faster. */
function sharingClasses(): typeof treeAdapter {
  const classes = new Map<string, string>();
  return {
    ...treeAdapter,
    createElement: (name, namespace, attributes) => {
      for (const attribute of attributes) {
        if (attribute.name !== 'class') continue;
        const known = classes.get(attribute.value);
        if (known === undefined) classes.set(attribute.value, attribute.value);
        else attribute.value = known;
      }
      return treeAdapter.createElement(name, namespace, attributes);
    },
  };
}

/** Parsing more at once would hold up clicks and keys, which pass through this process. */
const sliceLength = 262_144;

export async function readPage(html: string, url = ''): Promise<Page> {
  const parser = new Parser({ treeAdapter: sharingClasses(), scriptingEnabled: false });
  for (let end = sliceLength; ; end += sliceLength) {
    const isLast = end >= html.length;
    parser.tokenizer.write(html.slice(end - sliceLength, end), isLast);
    if (isLast) return new Page(html, url, parser.document);
    await nextTurn();
  }
}
