import { unreadId, isUnreadId, type Found } from './newsEvents';

interface Learned {
  readonly news: readonly Found[];
  /** The ids of all that is known from now on. */
  readonly seen: ReadonlySet<string>;
}

/**
 * What a check finds beyond what is known. The first one on a computer tells nothing, since all that is there may be old;
 * the same holds for whatever nobody could read then, once it can be read.
 */
export function learn(
  found: readonly Found[],
  known: ReadonlySet<string> | 'first-run',
  knownAs: (id: string) => string,
): Learned {
  const isFirstRun = known === 'first-run';
  const before: ReadonlySet<string> = isFirstRun ? new Set() : known;
  const mayBeOld = (event: Found): boolean => isFirstRun || before.has(unreadId(event.target.id));
  const news = found.filter(
    (event) => !event.isKnown && !event.isUnread && !mayBeOld(event) && !before.has(knownAs(event.id)),
  );
  // What is out of sight for a while stays known, since it is no news when it comes back; it is the first to be
  // forgotten when there is too much to keep.
  const shown = new Set(found.filter((event) => !event.isUnread || mayBeOld(event)).map(({ id }) => id));
  const earlier = [...before].filter((id) => !shown.has(id) && !isUnreadId(id));
  return { news, seen: new Set([...earlier, ...shown]) };
}
