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
 * The platform shows this in place of what a course or group holds: to who is not in it, and to its members while it is
 * closed, then at the address that was asked for.
 */
export const isInfoPage = (page: Page): boolean =>
  lastQueryParam(page.url, 'cmd') === 'infoScreen' || page.first('#tab_info_short.active') !== undefined;

/** Fails for a course or group that shows only its info page. */
export function assertHasContents(page: Page, refId: string): void {
  if (isInfoPage(page)) throw new AppError('forbidden', notOpened(refId));
}
