import { compareVersions } from './compareVersions';
import { releases } from './releases';

const seenKey = 'tovilo.lastSeenVersion';

/** What the window says when this version starts: hello at the very first start, what is new after an update. */
export function startNotice(version: string): 'welcome' | 'releaseNotes' | null {
  let seen: string | null;
  try {
    seen = localStorage.getItem(seenKey);
  } catch {
    return null;
  }
  if (seen === null) return 'welcome';
  const before = seen;
  const hasNews = releases.some(
    (release) => compareVersions(release.version, before) > 0 && compareVersions(release.version, version) <= 0,
  );
  return hasNews ? 'releaseNotes' : null;
}

/** Remembers that this version has started; an older one changes nothing. */
export function markVersionSeen(version: string): void {
  try {
    const seen = localStorage.getItem(seenKey);
    if (seen === null || compareVersions(version, seen) > 0) localStorage.setItem(seenKey, version);
  } catch {
    // Without storage there is nothing to remember.
  }
}
