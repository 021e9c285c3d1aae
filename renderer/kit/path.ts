import type { IconName } from './icons';

/** A place on the way from the root to what is shown. */
export interface PathEntry {
  readonly key: string;
  readonly label: string;
  readonly icon: IconName;
  readonly onSelect?: (() => void) | undefined;
  /** A place inside the page, not a page of its own. */
  readonly inPage?: boolean | undefined;
}

/** The way to the page that is shown, without the places inside it. */
export function shownPath(path: readonly PathEntry[]): readonly PathEntry[] {
  const pages = path.findLastIndex((entry) => !entry.inPage);
  return path.slice(0, Math.max(pages, 0) + 1);
}
