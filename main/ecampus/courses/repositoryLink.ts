const containerWords = ['crs', 'grp', 'fold', 'cat'];
const viewCommands = ['', 'view', 'showcontent', 'render'];
const permanentKeys = ['target', 'client_id', 'lang'];
const viewKeys = ['ref_id', 'cmd', 'cmdClass', 'baseClass', 'client_id', 'cmdNode', 'cmdMode', 'lang'];

/** Whether a link only shows this course, group or folder of the platform, and can change nothing. */
export function repositoryLink(link: string, origin: string, refId: string): boolean {
  if (!URL.canParse(link)) return false;
  const { origin: ownOrigin, protocol, username, password, hash, pathname, searchParams: query } = new URL(link);
  if (ownOrigin !== origin || protocol !== 'https:' || username || password || hash) return false;
  // Of a key that is given twice, the platform takes the last value.
  const hasOnly = (keys: readonly string[]): boolean =>
    [...query].every(([key, value]) => keys.includes(key) && value === query.get(key));
  if (pathname === '/goto.php') {
    return hasOnly(permanentKeys) && containerWords.some((word) => query.get('target') === `${word}_${refId}`);
  }
  const control = query.get('cmdClass') ?? query.get('baseClass') ?? '';
  return (
    pathname === '/ilias.php' &&
    hasOnly(viewKeys) &&
    query.get('ref_id') === refId &&
    viewCommands.includes((query.get('cmd') ?? '').toLowerCase()) &&
    ['', 'ilrepositorygui'].includes(control.toLowerCase())
  );
}
