import { isTag, type Element } from 'domhandler';
import type { MailFolder, MailFolderType } from '../../../bridge/mail';
import type { Page } from '../page';
import { lineOf } from '../pageText';
import { absolutize, queryParam } from '../urls';

const iconTypes = ['inbox', 'trash', 'drafts', 'sent', 'local'] as const;
const patternOf = (type: string): RegExp => new RegExp(`icon_${type}(?!\\w)`, 'i');
const iconPatterns = iconTypes.map((type) => [type, patternOf(type)] as const);

const typeOfIcon = (icon: Element | undefined): MailFolderType =>
  iconPatterns.find(([, pattern]) => pattern.test(icon?.attribs['src'] ?? ''))?.[0] ?? 'user';

interface Entry {
  readonly href: string;
  readonly icon: Element | undefined;
  readonly title: string;
}

const hrefOf = ({ attribs }: Element): string => attribs['href'] ?? '';

/** The folders that the page lists beside the mails: as a tree, or as a menu that leads down into it. */
export function parseMailFolders(page: Page, origin: string): readonly MailFolder[] {
  const inTree = page
    .all('a[role="treeitem"]')
    .filter((link) => /cmdclass=ilmailfoldergui|baseclass=ilmailgui/i.test(hrefOf(link)))
    .map((link) => ({ href: hrefOf(link), icon: iconBefore(page, link), title: lineOf(link) }));
  const folders = foldersOf(inTree, origin);
  if (folders.length > 0) return folders;
  const inMenu = page
    .all('.c-drilldown a')
    .filter((link) => queryParam(hrefOf(link), 'cmdClass')?.toLowerCase() === 'ilmailfoldergui')
    .map((link) => ({
      href: hrefOf(link),
      icon: page.first('img', link),
      title: lineOf(page.first('.bulky-label', link) ?? link),
    }));
  return foldersOf(inMenu, origin);
}

function foldersOf(entries: readonly Entry[], origin: string): readonly MailFolder[] {
  const folders = new Map<string, MailFolder>();
  let hasLocal = false;
  for (const { href, icon, title } of entries) {
    const id = queryParam(href, 'mobj_id') ?? '';
    if (id === '' || folders.has(id)) continue;
    const type = typeOfIcon(icon);
    // A person's own folders carry the icon of the one that holds them, and come behind it.
    folders.set(id, {
      id,
      title,
      type: type === 'local' && hasLocal ? 'user' : type,
      url: absolutize(`${origin}/`, href),
    });
    hasLocal ||= type === 'local';
  }
  return [...folders.values()];
}

/** The picture right before the link, else the first one beside it. */
function iconBefore(page: Page, link: Element): Element | undefined {
  let before = link.previousSibling;
  while (before && !isTag(before)) before = before.previousSibling;
  if (before?.name === 'img') return before;
  return link.parent ? page.first('img', link.parent) : undefined;
}
