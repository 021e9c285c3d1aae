import type { ContainerContents, RepositoryItem } from '../../../bridge/courses';
import { AppError } from '../../errors';
import type { IliasClient } from '../client';
import { perClient } from '../memory';
import type { Page } from '../page';
import { repositoryViewPath } from '../urls';
import { assertContainerPage, assertHasContents, assertPageOf } from './containerPage';
import { readRepositoryContents } from './folderPage';
import { parseMembersRoute } from './membersRoute';
import { refIdOf } from './objectLinks';
import { repositoryLink } from './repositoryLink';

/** The address of each course's member list, as its page last showed it, by ref id. */
export const memberGalleries = perClient(() => new Map<string, string>());

export const repositoryViewUrl = (client: IliasClient, refId: string): string =>
  client.baseUrl + repositoryViewPath(refId);

/** What a course, group or folder holds. */
export async function getContainerContents(client: IliasClient, refId: string): Promise<ContainerContents> {
  client.assertAuthenticated();
  const page = await client.fetchIliasPage(repositoryViewUrl(client, refId));
  assertContainerPage(page, refId);
  assertHasContents(page, refId);
  const items = await readRepositoryContents(page, client.baseUrl, refId);
  const members = /^\d+$/.test(refId) ? parseMembersRoute(page, client.baseUrl, refId) : undefined;
  if (members === undefined) memberGalleries(client).delete(refId);
  else memberGalleries(client).set(refId, members);
  return { items, capabilities: { members: members !== undefined } };
}

/** The items alone, for readers that look through many folders. */
export async function fetchRepositoryItems(client: IliasClient, refId: string): Promise<readonly RepositoryItem[]> {
  client.assertAuthenticated();
  const page = await client.fetchIliasPage(repositoryViewUrl(client, refId));
  assertContainerPage(page, refId);
  return readRepositoryContents(page, client.baseUrl, refId);
}

/** The page of exactly this course, group or folder. */
export async function fetchRepositoryPage(client: IliasClient, refId: string): Promise<Page> {
  client.assertAuthenticated();
  const page = await client.fetchIliasPage(repositoryViewUrl(client, refId));
  assertPageOf(page, refId);
  return page;
}

/** The items behind a link that the platform showed; only links that merely show something are followed. */
export async function getLinkedRepositoryContents(
  client: IliasClient,
  url: string,
  signal?: AbortSignal,
): Promise<readonly RepositoryItem[]> {
  client.assertAuthenticated();
  const query = new URL(url).searchParams;
  const refId = query.getAll('ref_id').at(-1) ?? /_(\d+)$/.exec(query.get('target') ?? '')?.[1] ?? '';
  if (!/^\d{1,12}$/.test(refId) || !repositoryLink(url, client.baseUrl, refId)) {
    throw new AppError('forbidden', 'The advertised repository link is not a read-only zUdirav container.');
  }
  const page = await client.requestPage({ url, signal });
  if ((refIdOf(page.url) ?? refId) !== refId) {
    throw new AppError('forbidden', 'The repository object was not accessible.');
  }
  assertContainerPage(page, refId);
  return readRepositoryContents(page, client.baseUrl, refId);
}
