import type { IliasClient } from './client';
import { rememberMailListing } from './mail/mailbox';
import { parseMailTablePaging } from './mail/tableActions';
import { perClient } from './memory';
import type { Page } from './page';
import { controlQuery, parseControlIds, routes, type RouteName } from './routes';
import { SharedRead } from './sharedRead';
import { dashboardPath } from './urls';

export interface RouteQuery {
  readonly query: string;
  /** The route was not known before this call. */
  readonly discovered: boolean;
}

interface RoutePage<Result> {
  /** The page's address for the route's query. */
  readonly address: (query: string) => string;
  /** Nothing when the page is not the expected one. */
  readonly read: (page: Page, query: string) => Result | undefined;
  readonly referer?: (query: string) => string;
}

const discoveries = perClient(() => new Map<RouteName, SharedRead<Page | undefined>>());

export const knownRouteQuery = (client: IliasClient, route: RouteName): string | undefined =>
  controlQuery(client.controlIds, routes[route]);

export const forgetRoute = (client: IliasClient, route: RouteName): void => client.forgetControlIds(routes[route]);

/** The route's query; one page is read to learn it when it is not known. Nothing when no page shows it. */
export async function resolveRoute(client: IliasClient, route: RouteName): Promise<RouteQuery | undefined> {
  const known = knownRouteQuery(client, route);
  if (known !== undefined) return { query: known, discovered: false };
  await discoverRoute(client, route);
  const learned = knownRouteQuery(client, route);
  return learned === undefined ? undefined : { query: learned, discovered: true };
}

/** Reads the page whose links teach the route, once for all who ask; answers with that page. */
export async function discoverRoute(client: IliasClient, route: RouteName): Promise<Page | undefined> {
  const running = discoveries(client);
  const known = running.get(route);
  if (known) return known.join();
  const discovery = new SharedRead(() => readTeachingPage(client, route));
  running.set(route, discovery);
  try {
    return await discovery.join();
  } finally {
    if (running.get(route) === discovery) running.delete(route);
  }
}

async function readTeachingPage(client: IliasClient, route: RouteName): Promise<Page | undefined> {
  switch (route) {
    case 'berichtsheft':
      return client.fetchIliasPage(client.baseUrl + dashboardPath);
    case 'mailGroups':
      return fetchRoutePage(client, 'mailContacts', {
        address: (query) => `${client.baseUrl}/ilias.php?${query}`,
        read: (page) => (parseControlIds(page).has('ilmailsearchgroupsgui') ? page : undefined),
      });
    default: {
      const start = await client.fetchIliasPage(`${client.baseUrl}/ilias.php?baseClass=ilMailGUI`);
      // The newer form of the mailbox is asked for in a way of its own, which only its pages tell.
      if (parseMailTablePaging(start)) rememberMailListing(client, start);
      return start;
    }
  }
}

/**
 * Reads a page that has no fixed address. When a route that was known leads to another page, the platform has numbered
 * its classes anew: the route is learned again and the page asked for once more.
 */
export async function fetchRoutePage<Result>(
  client: IliasClient,
  route: RouteName,
  { address, read, referer }: RoutePage<Result>,
): Promise<Result | undefined> {
  const fetch = (query: string): Promise<Page> => client.fetchIliasPage(address(query), referer?.(query));

  const first = await resolveRoute(client, route);
  if (!first) return undefined;
  const page = await fetch(first.query);
  const result = read(page, first.query);
  if (result !== undefined || first.discovered) return result;

  // Where this page has not taught other ids already, they are either right, or to be learned again.
  if (knownRouteQuery(client, route) === first.query) {
    const shown = parseControlIds(page);
    if (routes[route].some((name) => shown.has(name.toLowerCase()))) return undefined;
    forgetRoute(client, route);
  }
  const second = await resolveRoute(client, route);
  if (!second || second.query === first.query) return undefined;
  return read(await fetch(second.query), second.query);
}
