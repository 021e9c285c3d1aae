import type { Document, Element } from 'domhandler';
import type { ObjectType } from '../../../bridge/courses';
import type { Page } from '../page';
import { textOf } from '../pageText';
import { withoutDirectionSigns } from '../values';
import { gotoIdMatch, linkRefIdMatch } from './objectLinks';
import { determineObjectType, type ObjectIcon, type ObjectSigns } from './objectType';

/** How the title of an object stands in the list. */
export type TitleKind =
  /** A link. */
  | 'link'
  /** A button that opens another window. */
  | 'button'
  /** Plain text: the object is shown, but not to be opened yet. */
  | 'text';

const objects = '.ilContainerListItemOuter, .il-item, .il-card, .ilContainerListItem, .il_ContainerListItem';
const titles = '.il_ContainerItemTitle, .il-item-title, .card-title, .il-card-title, h3, h4';
const markedTitles = '.il_ContainerItemTitle, .il-item-title, .card-title, .il-card-title';
const titleLinks = [
  '.il-item-title a',
  'a.il_ContainerItemTitle',
  '.il_ContainerItemTitle a',
  '.card-title a',
  '.il-card-title a',
  'h3 a',
  'h4 a',
];
const listIdName = 'data-list-item-id';
const icons = 'img.ilListItemIcon, img.ilItemIcon, .media-left img, img.icon';

/** What the page is about; news, tasks and calendars stand beside it and are made of the same elements. */
export const contentOf = (page: Page): Element | Document => page.first('#il_center_col') ?? page.document;

interface Title {
  readonly title: string;
  readonly titleKind: TitleKind;
  /** The title's address; empty where it has none. */
  readonly href: string;
}

/** One object in a list of the platform, whichever of its forms the list has. */
export class ListedObject implements Title, ObjectSigns {
  readonly title: string;
  readonly titleKind: TitleKind;
  readonly href: string;
  readonly type: ObjectType;
  readonly icon: ObjectIcon;

  constructor(
    private readonly page: Page,
    private readonly element: Element,
    /** Other objects within this one. */
    private readonly foreign: readonly Element[],
  ) {
    const { title, titleKind, href } = this.#readTitle();
    const { src = '', class: classes = '', alt = '' } = this.first(icons)?.attribs ?? {};
    this.title = withoutDirectionSigns(title);
    this.titleKind = titleKind;
    this.href = href;
    this.icon = { src, class: classes, alt };
    this.type = determineObjectType(this);
  }

  get actions(): string {
    const addresses = this.all('a[href], [data-action]').map(
      ({ attribs }) => attribs['href'] ?? attribs['data-action'],
    );
    return addresses.join(' ');
  }

  /** The ref id that the list keeps for the object. */
  get listId(): string | undefined {
    const listed = this.element.attribs[listIdName] ?? this.first(`[${listIdName}]`)?.attribs[listIdName];
    return /lg_div_(\d+)/.exec(listed ?? '')?.[1];
  }

  /** Looks inside the object, and not at other objects within it. */
  first(selector: string): Element | undefined {
    return this.foreign.length === 0 ? this.page.first(selector, this.element) : this.all(selector)[0];
  }

  all(selector: string): readonly Element[] {
    const found = this.page.all(selector, this.element);
    if (this.foreign.length === 0) return found;
    return found.filter((node) => !this.foreign.some((inner) => this.page.contains(inner, node)));
  }

  /** The ref id that the title names. */
  get linkedId(): string | undefined {
    return linkRefIdMatch(this.href) ?? gotoIdMatch(this.href);
  }

  #readTitle(): Title {
    const marked = this.first(markedTitles);
    // A title without a link is still the title: the links that follow lead to other things.
    if (marked && marked.name !== 'a' && !this.page.first('a', marked) && textOf(marked)) return this.#unlinked(marked);
    for (const selector of titleLinks) {
      const link = this.first(selector);
      const title = textOf(link);
      if (title) return { title, titleKind: 'link', href: link?.attribs['href'] ?? '' };
    }
    const heading = this.first(titles);
    if (heading && textOf(heading)) return this.#unlinked(heading);
    const link = this.all('a').find((found) => textOf(found) !== '');
    return { title: textOf(link), titleKind: link ? 'link' : 'text', href: link?.attribs['href'] ?? '' };
  }

  #unlinked(element: Element): Title {
    const button = this.page.first('button', element);
    return {
      title: textOf(button ?? element),
      titleKind: button ? 'button' : 'text',
      href: button?.attribs['data-action'] ?? '',
    };
  }
}

/** The objects that a page lists, in its order, each read when it is asked for. */
export function* eachListedObject(page: Page): Generator<ListedObject> {
  for (const { element, within } of outermost(page, page.all(objects, contentOf(page))))
    yield* readObjects(page, element, within);
}

export const listedObjects = (page: Page): readonly ListedObject[] => [...eachListedObject(page)];

interface Nested {
  readonly element: Element;
  /** The others that lie in it. */
  readonly within: readonly Element[];
}

/** Takes elements in the page's order, where those inside another follow it at once. */
function outermost(page: Page, elements: readonly Element[]): readonly Nested[] {
  const found: { readonly element: Element; readonly within: Element[] }[] = [];
  for (const element of elements) {
    const last = found.at(-1);
    if (last && page.contains(last.element, element)) last.within.push(element);
    else found.push({ element, within: [] });
  }
  return found;
}

/** The object, and after a meeting its materials; what else an object lists is its own affair. */
function readObjects(page: Page, element: Element, within: readonly Element[]): readonly ListedObject[] {
  const title = within.length > 0 ? page.first(titles, element) : undefined;
  // What holds the object's title is part of its frame.
  const foreign = within.filter((inner) => !title || !page.contains(inner, title));
  const object = new ListedObject(page, element, foreign);
  if (object.type !== 'sess') return [object];
  const materials = outermost(page, foreign);
  return [object, ...materials.flatMap((material) => readObjects(page, material.element, material.within))];
}
