import type { Element } from 'domhandler';
import type { DashboardCourse } from '../../../bridge/courses';
import { AppError } from '../../errors';
import type { Page } from '../page';
import { textOf } from '../pageText';
import { contentOf } from './listedObjects';
import { gotoIdMatch, linkRefIdMatch, resolveUrl } from './objectLinks';
import { determineObjectType, objectWord } from './objectType';

/** One of the forms in which the platform lists courses. */
interface Form {
  readonly entries: string;
  /** The first that finds anything gives the title. */
  readonly titles: readonly string[];
  /** Holds the title also where that is no link. */
  readonly plainTitle?: string;
  readonly needsId: boolean;
  readonly descriptions: string;
  readonly icons: string;
  readonly properties?: string;
  readonly isFavorite: (page: Page, entry: Element) => boolean;
}

const canLeaveDesk = (page: Page, entry: Element): boolean =>
  page.first('button[data-action*="removeFromDesk"], a[href*="removeFromDesk"]', entry) !== undefined ||
  /Von Favoriten entfernen|Favorit entfernen/.test(textOf(entry));

/** The platform shows favourites as cards, unless it is set to show everything so. */
const canJoinDesk = (page: Page, entry: Element): boolean =>
  page.first('button[data-action*="addToDesk"], a[href*="addToDesk"]', entry) !== undefined;

const cards: Form = {
  entries: '.il-card',
  titles: ['.il-card-title a, h3 a, h4 a', '.card-title a'],
  needsId: false,
  descriptions: '.il-card-text, .il-card-body p',
  icons: '.il-card-thumbnail img, img.ilItemIcon, .il-card-repository-head img.icon',
  properties: '.il-card-properties .property-value, .il_ItemProperties .il_ItemProperty, .property-value',
  isFavorite: (page, entry) => !canJoinDesk(page, entry),
};

const rows: Form = {
  entries: '.il-item, .il-std-item',
  titles: ['.il-item-title a, h3 a, h4 a, a'],
  plainTitle: '.il-item-title',
  needsId: true,
  descriptions: '.il-item-description, .il_Description',
  icons: '.media-left img, img.ilItemIcon, img.icon',
  properties: '.il-item-property, .property-value',
  isFavorite: canLeaveDesk,
};

const oldRows: Form = {
  entries: '.ilContainerListItem, .il_ContainerItem',
  titles: ['h4.il_ContainerItemTitle a, .il-item-title a, a'],
  needsId: false,
  descriptions: '.il_Description, .il-item-description',
  icons: 'img.ilItemIcon, .il-item-icon img',
  isFavorite: canLeaveDesk,
};

const dashboardControl = 'ildashboardgui';

/**
 * Fails when the platform answered with another page than the dashboard: its error page, or what somebody has to do first,
 * such as to choose a new password. All of them look like a dashboard without courses.
 */
export function assertDashboard({ url }: Page): void {
  const { searchParams } = new URL(url);
  const base = searchParams.get('baseClass')?.toLowerCase();
  const control = searchParams.get('cmdClass')?.toLowerCase() ?? dashboardControl;
  if (base === dashboardControl && control === dashboardControl) return;
  throw new AppError('ecampus-unavailable', 'zUdirav answered with another page in place of the dashboard.');
}

/** The courses and groups on the person's dashboard. */
export function parseDashboardCourses(page: Page, origin: string): readonly DashboardCourse[] {
  const content = contentOf(page);
  const tasks = page
    .all('.panel', content)
    .filter((panel) => /(?<!\p{L})(?:aufgaben|tasks|to-?dos?)(?!\p{L})/iu.test(textOf(page.first('h2, h3', panel))));
  const read = (form: Form): readonly DashboardCourse[] =>
    page
      .all(form.entries, content)
      .filter((entry) => !tasks.some((panel) => page.contains(panel, entry)))
      .flatMap((entry) => readCourse(page, origin, form, entry) ?? []);
  // Favourites and courses each have their own setting: one may be shown as cards, the other as rows.
  const courses = [cards, rows].flatMap(read);
  return withoutDuplicates(courses.length > 0 ? courses : read(oldRows));
}

/** Many classes have a picture of their own as icon, whose address does not tell what they are. */
function kindOf(icon: Element['attribs'], href: string): Pick<DashboardCourse, 'type' | 'isLeaf'> {
  const { src = '', class: classes = '', alt = '' } = icon;
  const signs = { icon: { src, class: classes, alt }, href, actions: '' };
  const type = determineObjectType(signs);
  if (type === 'crs' || type === 'grp') return { type };
  return type !== 'fold' && objectWord(signs) !== undefined ? { isLeaf: true } : {};
}

function readCourse(page: Page, origin: string, form: Form, entry: Element): DashboardCourse | undefined {
  const first = (selector: string): Element | undefined => page.first(selector, entry);
  const link = form.titles.map(first).find((found) => found !== undefined);
  // The title of a course that has ended is no link any more; the links that follow lead to other things.
  const ended = form.plainTitle === undefined ? undefined : first(form.plainTitle);
  const title = textOf(ended && !page.first('a, button', ended) && textOf(ended) ? ended : link);
  const href = link?.attribs['href'];
  if (!title || !href) return undefined;
  const id = linkRefIdMatch(href) ?? gotoIdMatch(href) ?? '';
  if (id === '' && form.needsId) return undefined;
  const description = textOf(first(form.descriptions));
  const icon = first(form.icons)?.attribs ?? {};
  const properties = form.properties === undefined ? [] : page.all(form.properties, entry).map(textOf);
  return {
    id,
    title,
    ...kindOf(icon, href),
    ...(description ? { description } : {}),
    iliasUrl: resolveUrl(origin, href),
    ...(icon['src'] === undefined ? {} : { iconUrl: resolveUrl(origin, icon['src']) }),
    instructors: properties.filter((property) => /dozent|trainer/i.test(property)),
    isFavorite: form.isFavorite(page, entry),
  };
}

/** A favourite is listed twice: among the favourites and among all. Entries without an id cannot be told apart. */
export function withoutDuplicates(courses: readonly DashboardCourse[]): readonly DashboardCourse[] {
  const byId = new Map<string, DashboardCourse>();
  for (const course of courses.filter(({ id }) => id !== '')) {
    const known = byId.get(course.id);
    byId.set(course.id, known ? { ...known, isFavorite: known.isFavorite || course.isFavorite } : course);
  }
  return [...byId.values(), ...courses.filter(({ id }) => id === '')];
}
