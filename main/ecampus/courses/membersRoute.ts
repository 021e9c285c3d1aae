import { isTag } from 'domhandler';
import type { Page } from '../page';

/** The address of the member list, where the page of a course or group offers it in its tabs. */
export function parseMembersRoute(page: Page, baseUrl: string, refId: string): string | undefined {
  const [tab, ...others] = page.all('#ilTab #tab_members');
  if (!tab || others.length > 0) return undefined;
  const own = tab.children.filter(isTag).find(({ name, attribs }) => name === 'a' && attribs['href'] !== undefined);
  const link = own ?? page.first('a[href]', tab);
  return galleryUrlOf(link?.attribs['href'], baseUrl, refId);
}

/** An address that can only show the members of this very object. */
export function galleryUrlOf(link: string | undefined, baseUrl: string, refId: string): string | undefined {
  const url = commandPage(link, baseUrl, refId, 'ilusersgallerygui');
  const commands = url?.searchParams.getAll('cmd') ?? [];
  return commands.length === 0 || (commands.length === 1 && commands[0] === 'view') ? url?.href : undefined;
}

/** The link as an address that leads to this command class, and to this very object. */
export function commandPage(
  link: string | undefined,
  baseUrl: string,
  refId: string,
  commandClass: string,
): URL | undefined {
  if (link === undefined || !/^\d+$/.test(refId)) return undefined;
  const url = pageOfObject(link, baseUrl, refId);
  const only = (name: string): string => {
    const [value = '', ...more] = url?.searchParams.getAll(name) ?? [];
    return more.length === 0 ? value : '';
  };
  const leadsThere =
    only('cmdClass').toLowerCase() === commandClass &&
    only('baseClass').toLowerCase() === 'ilrepositorygui' &&
    /^[a-z\d]+(?::[a-z\d]+)*$/i.test(only('cmdNode'));
  return leadsThere ? url : undefined;
}

/** The link as an address of the platform about this object, without its fragment. */
function pageOfObject(link: string, baseUrl: string, refId: string): URL | undefined {
  const base = new URL(`${baseUrl.replace(/\/$/, '')}/`);
  if (!URL.canParse(link.trim(), base.href)) return undefined;
  const url = new URL(link.trim(), base);
  url.hash = '';
  const isOnPlatform = url.origin === base.origin && !url.username && !url.password;
  const isPage = url.pathname.toLowerCase() === `${base.pathname}ilias.php`.toLowerCase();
  return isOnPlatform && isPage && url.searchParams.getAll('ref_id').at(-1) === refId ? url : undefined;
}
