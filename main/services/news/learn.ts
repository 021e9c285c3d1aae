import { storedId } from '../workspace/recordChanges';
import { isUnreadId, unreadIds, type Found } from './newsEvents';

interface Learned {
  readonly news: readonly Found[];
  /** The ids of all that is known from now on. */
  readonly seen: ReadonlySet<string>;
}

/**
 * What a check finds beyond what is known. The first one on a computer tells nothing, since all that is there may be old;
 * the same holds for whatever nobody could read then, once it can be read.
 */
export function learn(found: readonly Found[], known: ReadonlySet<string> | 'first-run'): Learned {
  const isFirstRun = known === 'first-run';
  const before: ReadonlySet<string> = isFirstRun ? new Set() : known;
  const mayBeOld = (event: Found): boolean =>
    isFirstRun || event.isKnown === true || unreadIds(event).some((id) => before.has(id));
  // Of an earlier run only the stored form is left, until a check of this one finds the thing again.
  const isSeen = ({ id }: Found): boolean => before.has(id) || before.has(storedId(id));
  const news = found.filter((event) => !event.isUnread && !mayBeOld(event) && !isSeen(event));
  const shown = found.filter((event) => !event.isUnread || mayBeOld(event)).map(({ id }) => id);
  const shownAs = new Set(shown.map(storedId));
  const earlier = [...before].filter((id) => !shownAs.has(id) && !isUnreadId(id));
  // What is out of sight for a while stays known, since it is no news when it comes back; it is the first to be
  // forgotten when there is too much to keep. An earlier outcome of what is shown is not out of sight.
  const isShown = (id: string): boolean => shownAs.has(storedId(id));
  return {
    news,
    seen: new Set([...earlier.filter((id) => !isShown(id)), ...earlier.filter(isShown), ...shown]),
  };
}
