import { setImmediate as nextTurn } from 'node:timers/promises';
import { load, type CheerioAPI } from 'cheerio/slim';
import { compile, is, selectAll, selectOne } from 'css-select';
import type { AnyNode, Document, Element } from 'domhandler';
import * as adapter from 'domutils';
import { Parser } from 'parse5';
import { adapter as treeAdapter } from 'parse5-htmlparser2-tree-adapter';

// This file brings heavy libraries with it: readers import its types only, the client loads it with its first page.

type Selector = ReturnType<typeof compile<AnyNode, Element>>;

const selectors = new Map<string, Selector>();

/** Compiling a selector takes longer than using it, and readers ask for the same ones in every row. */
function compiled(text: string): Selector {
  const known = selectors.get(text);
  if (known) return known;
  const selector = compile<AnyNode, Element>(text, { adapter });
  selectors.set(text, selector);
  return selector;
}

/** A page of the platform, parsed once for all who read it. */
export class Page {
  #cheerio: CheerioAPI | undefined;

  constructor(
    readonly html: string,
    /** The address that answered. */
    readonly url: string,
    readonly document: Document,
  ) {}

  /** The first match in the page's order, by default in the whole page. */
  first(selector: string, within: AnyNode = this.document): Element | undefined {
    return selectOne<AnyNode, Element>(compiled(selector), inside(within), { adapter }) ?? undefined;
  }

  all(selector: string, within: AnyNode = this.document): readonly Element[] {
    return selectAll<AnyNode, Element>(compiled(selector), inside(within), { adapter });
  }

  matches(element: Element, selector: string): boolean {
    return is<AnyNode, Element>(element, compiled(selector), { adapter });
  }

  /** For what needs more than finding elements; slower than the methods above. */
  get $(): CheerioAPI {
    return (this.#cheerio ??= load(this.document));
  }
}

const inside = (node: AnyNode): AnyNode[] => ('children' in node ? node.children : []);

/** Text that is parsed before the time is looked at again. */
const sliceLength = 16_384;
/** A longer stretch would hold up clicks and keys, which pass through this process. */
const longestStretchMs = 12;

export async function readPage(html: string, url = ''): Promise<Page> {
  const parser = new Parser({ treeAdapter, scriptingEnabled: false });
  let began = performance.now();
  for (let start = 0; start <= html.length; start += sliceLength) {
    parser.tokenizer.write(html.slice(start, start + sliceLength), start + sliceLength > html.length);
    if (performance.now() - began > longestStretchMs) {
      await nextTurn();
      began = performance.now();
    }
  }
  return new Page(html, url, parser.document);
}
