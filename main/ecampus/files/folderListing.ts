import { AppError } from '../../errors';
import type { IliasClient } from '../client';
import { assertHasContents, assertPageOf } from '../courses/containerPage';
import { repositoryViewUrl } from '../courses/contents';
import { parseFolderListing, type FolderListing } from '../courses/downloadPage';

/** The platform showed something else than the folder that was asked for. */
export class FolderNotOpenedError extends AppError {
  override readonly name = 'FolderNotOpenedError';
  constructor(refId: string, cause: unknown) {
    const message = `zUdirav did not open folder ref_id ${refId}; it may have moved or be restricted.`;
    super('forbidden', message, { cause });
  }
}

/** The files of a course, group or folder, and the folders to look into. */
export async function fetchFolderListing(client: IliasClient, refId: string): Promise<FolderListing> {
  const page = await client.fetchIliasPage(repositoryViewUrl(client, refId));
  try {
    assertPageOf(page, refId);
    assertHasContents(page, refId);
  } catch (failure) {
    throw new FolderNotOpenedError(refId, failure);
  }
  return parseFolderListing(page, client.baseUrl);
}
