import { compile } from 'css-select';
import { hasChildren, isTag, type AnyNode, type Document, type Element, type ParentNode } from 'domhandler';
import * as adapter from 'domutils';

/** One selector of a list ("a.x, .y b"): what it looks for, and where to look. */
interface Alternative {
  /** A feature that every match has: ".class", "#id", "tag" or "[attribute"; empty for any element. */
  readonly feature: string;
  /** Classes and ids that must be somewhere in the page for anything to match. */
  readonly needs: readonly string[];
  readonly matches: (element: Element) => boolean;
}

const selectors = new Map<string, readonly Alternative[]>();

/** Compiling a selector takes longer than using it, and readers ask for the same ones in every row. */
function alternativesOf(selector: string): readonly Alternative[] {
  const known = selectors.get(selector);
  if (known) return known;
  const alternatives = selector.split(/,\s*(?![^[(]*[\])])/).map((text): Alternative => {
    const matches = compile<AnyNode, Element>(text, { adapter });
    return { ...placeOf(text), matches: (element) => matches(element) };
  });
  selectors.set(selector, alternatives);
  return alternatives;
}

function placeOf(selector: string): Pick<Alternative, 'feature' | 'needs'> {
  // A name with an escaped sign is too rare to be taken apart.
  if (selector.includes('\\')) return { feature: '', needs: [] };
  // ":not(.x)" and "[title='a b']" name nothing that must be there.
  const plain = selector.replace(/\([^)]*\)/g, '').replace(/=[^\]]*\]/g, ']');
  const needs = plain.match(/[.#][^\s.#:[\]>+~]+/g) ?? [];
  const [last = ''] = /[^\s>+~]*$/.exec(plain.trim()) ?? [];
  const strongest = needs.findLast((name) => last.includes(name)) ?? /^[a-z][\w-]*|\[[\w-]+/i.exec(last)?.[0];
  return { feature: strongest ?? '', needs };
}

/**
 * Knows where each tag, class and attribute of a page stands. Finding something in one of many rows then takes a look
 * at the few elements that can match, in place of a walk through the row.
 */
export class PageIndex {
  readonly #elements: Element[] = [];
  /** The elements with each feature, in the page's order. */
  readonly #byFeature = new Map<string, Element[]>();
  /** For each text of a class attribute the lists of its classes: rows repeat the same few. */
  readonly #listsOfClasses = new Map<string, readonly Element[][]>();

  constructor(document: Document) {
    // Without recursion: tags that are left open can nest a page thousands deep.
    const waiting: ParentNode[] = [document];
    for (let node = waiting.pop(), place = 0; node; node = waiting.pop(), place++) {
      // The parser leaves the nodes' two places to whoever wants to know them.
      node.startIndex = place;
      if (isTag(node)) {
        this.#elements.push(node);
        const classes = node.attribs['class'];
        if (classes !== undefined) for (const list of this.#listsOf(classes)) list.push(node);
      }
      for (let child = node.lastChild; child; child = child.prev) if (hasChildren(child)) waiting.push(child);
    }
  }

  #listsOf(classes: string): readonly Element[][] {
    const known = this.#listsOfClasses.get(classes);
    if (known) return known;
    const lists = [...new Set(classes.split(/\s+/))].map((name) => {
      const list = this.#byFeature.get(`.${name}`) ?? [];
      this.#byFeature.set(`.${name}`, list);
      return list;
    });
    this.#listsOfClasses.set(classes, lists);
    return lists;
  }

  #elementsWith(feature: string): readonly Element[] {
    const known = this.#byFeature.get(feature);
    if (known) return known;
    const elements = this.#elements.filter(hasFeature(feature));
    this.#byFeature.set(feature, elements);
    return elements;
  }

  contains(container: AnyNode, node: Element): boolean {
    return startOf(container) <= startOf(node) && startOf(node) < endOf(container);
  }

  first(selector: string, within: AnyNode): Element | undefined {
    let earliest: Element | undefined;
    let end = endOf(within);
    for (const alternative of alternativesOf(selector)) {
      this.#search(alternative, within, end, (element) => {
        earliest = element;
        end = startOf(element);
        return false;
      });
    }
    return earliest;
  }

  all(selector: string, within: AnyNode): readonly Element[] {
    const end = endOf(within);
    const alternatives = alternativesOf(selector);
    const found: Element[] = [];
    for (const alternative of alternatives) {
      this.#search(alternative, within, end, (element) => {
        found.push(element);
        return true;
      });
    }
    if (alternatives.length === 1 || found.length < 2) return found;
    return [...new Set(found)].sort((one, other) => startOf(one) - startOf(other));
  }

  /** Tells the matches within a node that stand before the end, until `next` answers that it wants no more. */
  #search(
    { feature, needs, matches }: Alternative,
    within: AnyNode,
    end: number,
    next: (element: Element) => boolean,
  ): void {
    for (const needed of needs) if (this.#elementsWith(needed).length === 0) return;
    const elements = this.#elementsWith(feature);
    for (let at = firstAfter(elements, startOf(within)); at < elements.length; at++) {
      const element = elements[at];
      if (!element || startOf(element) >= end) return;
      if (matches(element) && !next(element)) return;
    }
  }
}

function hasFeature(feature: string): (element: Element) => boolean {
  const name = feature.slice(1);
  switch (feature.charAt(0)) {
    case '':
      return () => true;
    case '.':
      // All classes of the page are known from the start.
      return () => false;
    case '#':
      return ({ attribs }) => attribs['id'] === name;
    case '[':
      return ({ attribs }) => attribs[name] !== undefined;
    default:
      return (element) => element.name === feature;
  }
}

const startOf = (node: AnyNode): number => node.startIndex ?? 0;

/** The place of the first node behind all that a node contains; found when first asked for. */
const endOf = (node: AnyNode): number => (node.endIndex ??= placeBehind(node));

function placeBehind(node: AnyNode): number {
  for (let at: AnyNode | null = node; at; at = at.parent) {
    for (let next = at.nextSibling; next; next = next.nextSibling) if (hasChildren(next)) return startOf(next);
  }
  return Infinity;
}

/** The number of the first element that begins behind a place. */
function firstAfter(elements: readonly Element[], place: number): number {
  let [low, high] = [0, elements.length];
  while (low < high) {
    const middle = (low + high) >> 1;
    const element = elements[middle];
    if (element && startOf(element) > place) high = middle;
    else low = middle + 1;
  }
  return low;
}
