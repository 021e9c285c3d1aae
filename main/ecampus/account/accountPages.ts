import type { Page } from '../page';

/** The one id that all matches name; several different ones name nobody. */
function onlyId(ids: Iterable<RegExpExecArray>): string | undefined {
  const distinct = new Set([...ids].map(([, id]) => id));
  const [id] = distinct;
  return distinct.size === 1 ? id : undefined;
}

/** Whose page this is, by the addresses under which the platform keeps the person's table settings. */
export const parseTableUserId = ({ html }: Page): string | undefined =>
  onlyId(html.matchAll(/baseClass=ilTablePropertiesStorage(?:[^"'<>\s]*?)(?:[?&]|&amp;)user_id=(\d+)/gi));

/** Whose dashboard this is, by the addresses of its news and its opened sections. */
export const parseAccountIdHint = ({ html }: Page): string | undefined =>
  onlyId([
    ...html.matchAll(/(?:[?&]|&amp;)pdnews_(\d+)_blnav/g),
    ...html.matchAll(/ilaccordionpropertiesstoragegui(?:[^"'\s]*?)(?:[?&]|&amp;)user_id=(\d+)/gi),
  ]);
