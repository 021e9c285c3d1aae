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

const queryOf = (url: string): URLSearchParams => {
  const start = url.indexOf('?');
  return new URLSearchParams(start < 0 ? '' : url.slice(start + 1));
};

export const queryParam = (url: string, name: string): string | undefined => queryOf(url).get(name) ?? undefined;

/** Of a parameter that an address names twice, the platform takes the last. */
export const lastQueryParam = (url: string, name: string): string | undefined => queryOf(url).getAll(name).at(-1);

/** Lists the person's courses and groups. */
export const dashboardPath = '/ilias.php?baseClass=ilDashboardGUI&cmd=jumpToMemberships';

/** Shows what a course, group or folder holds. */
export const repositoryViewPath = (refId: string): string =>
  `/ilias.php?baseClass=ilRepositoryGUI&ref_id=${refId}&cmd=view`;
