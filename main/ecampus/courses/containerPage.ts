import { AppError } from '../../errors';
import type { Page } from '../page';
import { lastQueryParam } from '../urls';
import { refIdOf } from './objectLinks';

const notOpened = (refId: string): string =>
  `zUdirav did not open the page of ref_id ${refId}; it may have moved or be restricted.`;

/**
 * Fails when the platform answered a request for a course, group or folder with another kind of page. It does so with
 * status 200: with its error page where access is missing, with its start page where the object is gone.
 */
export function assertContainerPage(page: Page, refId: string): void {
  const answered = refIdOf(page.url);
  if (answered === undefined) throw new AppError('forbidden', notOpened(refId));
  const own = page.first('#current_perma_link')?.attribs['value'];
  const shown = own === undefined ? undefined : refIdOf(own);
  if (shown !== undefined && shown !== answered) {
    throw new AppError('not-found', `zUdirav no longer knows ref_id ${refId}.`);
  }
}

/** The same, for readers that want this very object and not the one it has been moved to. */
export function assertPageOf(page: Page, refId: string): void {
  if (refIdOf(page.url) !== refId) throw new AppError('forbidden', notOpened(refId));
  assertContainerPage(page, refId);
}

/**
 * Whether this is what the platform shows in place of what a course or group holds, to who is not in it or while it is
 * closed to its members, then at the address that was asked for.
 */
export const isInfoPage = (page: Page): boolean =>
  lastQueryParam(page.url, 'cmd') === 'infoScreen' || page.first('#tab_info_short.active') !== undefined;

export function assertHasContents(page: Page, refId: string): void {
  if (isInfoPage(page)) throw new AppError('forbidden', notOpened(refId));
}
