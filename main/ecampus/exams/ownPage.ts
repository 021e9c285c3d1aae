import { permanentLinkSelector, refIdOf } from '../courses/objectLinks';
import type { Page } from '../page';

/**
 * Whether a page names itself as this object's: only then does it say anything that something is missing on it. Whoever is
 * in trouble answers with other pages, at the same address too.
 */
export const isOwnPage = (page: Page, refId: string): boolean =>
  refIdOf(page.first(permanentLinkSelector)?.attribs['value'] ?? '') === refId;
