import type { Document, Element } from 'domhandler';
import type { Page } from '../page';
import { isInside, textOf } from '../pageText';
import { gotoIdMatch, linkRefIdMatch } from './objectLinks';
import { determineObjectType, type ObjectIcon } from './objectType';

/** How the title of an object stands in the list. */
export type TitleKind =
  /** A link. */
  | 'link'
  /** A button that opens another window. */
  | 'button'
  /** Plain text: the object is shown, but not to be opened yet. */
  | 'text';

/** One object in a list of the platform, whichever of its forms the list has. */
export interface ListedObject {
  readonly title: string;
  readonly titleKind: TitleKind;
  /** The title's address; empty where it has none. */
  readonly href: string;
  readonly icon: ObjectIcon;
  /** All addresses in its menus and links, one after the other. */
  readonly actions: string;
  /** The ref id that the list keeps for the object. */
  readonly listId: string | undefined;
  /** Looks inside the object, and not at objects that it lists itself. */
  first(selector: string): Element | undefined;
  all(selector: string): readonly Element[];
}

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
const icons = 'img.ilListItemIcon, img.ilItemIcon, .media-left img, img.icon';

/** What the page is about; news, tasks and calendars stand beside it and are made of the same elements. */
export const contentOf = (page: Page): Element | Document => page.first('#il_center_col') ?? page.document;

/** The objects that a page lists, in its order. */
export function listedObjects(page: Page): readonly ListedObject[] {
  const listed: ListedObject[] = [];
  let outer: Element | undefined;
  let within: Element[] = [];
  const finish = (): void => {
    if (outer) listed.push(...readObjects(page, outer, within));
  };
  // The matches come in the page's order: those inside an object follow it at once.
  for (const element of page.all(objects, contentOf(page))) {
    if (outer && isInside(element, outer)) {
      within.push(element);
    } else {
      finish();
      outer = element;
      within = [];
    }
  }
  finish();
  return listed;
}

/** The object, and after a meeting its materials; what else an object lists is its own affair. */
function readObjects(page: Page, element: Element, within: readonly Element[]): readonly ListedObject[] {
  const title = within.length > 0 ? page.first(titles, element) : undefined;
  // What holds the object's title is part of its frame.
  const foreign = within.filter((inner) => !title || !isInside(title, inner));
  const object = readObject(page, element, foreign);
  if (determineObjectType(object.icon, object.href, object.actions) !== 'sess') return [object];
  const materials = foreign.filter((inner) => !foreign.some((other) => other !== inner && isInside(inner, other)));
  return [
    object,
    ...materials.flatMap((material) =>
      readObjects(
        page,
        material,
        foreign.filter((other) => other !== material && isInside(other, material)),
      ),
    ),
  ];
}

function readObject(page: Page, element: Element, foreign: readonly Element[]): ListedObject {
  const isOwn = (node: Element): boolean => !foreign.some((inner) => isInside(node, inner));
  const all = (selector: string): readonly Element[] => page.all(selector, element).filter(isOwn);
  const first = (selector: string): Element | undefined =>
    foreign.length === 0 ? page.first(selector, element) : all(selector)[0];

  const icon = first(icons)?.attribs ?? {};
  const actions = all('[href], [data-action]').map(({ attribs }) => attribs['href'] ?? attribs['data-action'] ?? '');
  const listed = element.attribs['data-list-item-id'] ?? first('[data-list-item-id]')?.attribs['data-list-item-id'];
  return {
    ...readTitle(page, first, all),
    icon: { src: icon['src'] ?? '', class: icon['class'] ?? '', alt: icon['alt'] ?? '' },
    actions: actions.join(' '),
    listId: /lg_div_(\d+)/.exec(listed ?? '')?.[1],
    first,
    all,
  };
}

type Title = Pick<ListedObject, 'title' | 'titleKind' | 'href'>;

function readTitle(page: Page, first: ListedObject['first'], all: ListedObject['all']): Title {
  const marked = first(markedTitles);
  // A title without a link is still the title: the links that follow lead to other things.
  if (marked && marked.name !== 'a' && !page.first('a', marked) && textOf(marked)) return unlinked(page, marked);
  for (const selector of titleLinks) {
    const link = first(selector);
    const title = textOf(link);
    if (title) return { title, titleKind: 'link', href: link?.attribs['href'] ?? '' };
  }
  const heading = first(titles);
  if (heading && textOf(heading)) return unlinked(page, heading);
  const link = all('a').find((found) => textOf(found) !== '');
  return { title: textOf(link), titleKind: link ? 'link' : 'text', href: link?.attribs['href'] ?? '' };
}

function unlinked(page: Page, element: Element): Title {
  const button = page.first('button', element);
  return {
    title: textOf(button ?? element),
    titleKind: button ? 'button' : 'text',
    href: button?.attribs['data-action'] ?? '',
  };
}

/** The ref id that the object's title names. */
export const linkedId = ({ href }: ListedObject): string | undefined => linkRefIdMatch(href) ?? gotoIdMatch(href);
