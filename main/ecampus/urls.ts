export function originOf(url: string): string {
  return URL.canParse(url) ? new URL(url).origin : '';
}

/** The host, for messages. */
export function hostOf(url: string): string {
  return URL.canParse(url) ? new URL(url).host : 'an unreadable address';
}

/** Host and path, for messages: a query may hold something personal. */
export function placeOf(url: string): string {
  if (!URL.canParse(url)) return 'an unreadable address';
  const { host, pathname } = new URL(url);
  return host + pathname;
}

/** The address a link leads to; an address of another scheme than the web's stays as it is. */
export function absolutize(base: string, url: string): string {
  if (/^[a-z][a-z\d+.-]*:/i.test(url) && !/^https?:/i.test(url)) return url;
  return URL.canParse(url, base) ? new URL(url, base).href : url;
}

export function queryParam(url: string, name: string): string | undefined {
  const start = url.indexOf('?');
  if (start < 0) return undefined;
  return new URLSearchParams(url.slice(start + 1)).get(name) ?? undefined;
}

/** Lists the person's courses and groups. */
export const dashboardPath = '/ilias.php?baseClass=ilDashboardGUI&cmd=jumpToMemberships';

/** Shows what a course, group or folder holds. */
export const repositoryViewPath = (refId: string): string =>
  `/ilias.php?baseClass=ilRepositoryGUI&ref_id=${refId}&cmd=view`;
