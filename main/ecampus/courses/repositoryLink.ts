const containerWords = ['crs', 'grp', 'fold', 'cat'];
const viewCommands = ['', 'view', 'showcontent', 'render'];
const permanentKeys = ['target', 'client_id', 'lang'];
const controlKeys = ['ref_id', 'cmd', 'cmdClass', 'baseClass', 'client_id', 'cmdNode', 'cmdMode', 'lang'];

const kindOfPath: ReadonlyMap<string, 'permanent' | 'control'> = new Map([
  ['/goto.php', 'permanent'],
  ['/ilias.php', 'control'],
]);

interface PlatformLink {
  readonly kind: 'permanent' | 'control';
  readonly query: URLSearchParams;
}

/** A link to the platform with nothing in it but what such links have. */
function platformLink(link: string, origin: string): PlatformLink | undefined {
  if (!URL.canParse(link)) return undefined;
  const { origin: ownOrigin, protocol, username, password, hash, pathname, searchParams: query } = new URL(link);
  if (ownOrigin !== origin || protocol !== 'https:' || username || password || hash) return undefined;
  const kind = kindOfPath.get(pathname);
  const keys = kind === 'permanent' ? permanentKeys : controlKeys;
  // Of a key that is given twice, the platform takes the last value.
  const isPlain = [...query].every(([key, value]) => keys.includes(key) && value === query.get(key));
  return kind && isPlain ? { kind, query } : undefined;
}

/** Whether a link only shows this course, group or folder of the platform, and can change nothing. */
export function repositoryLink(link: string, origin: string, refId: string): boolean {
  const { kind, query } = platformLink(link, origin) ?? {};
  if (!query) return false;
  if (kind === 'permanent') return containerWords.some((word) => query.get('target') === `${word}_${refId}`);
  const control = query.get('cmdClass') ?? query.get('baseClass') ?? '';
  return (
    query.get('ref_id') === refId &&
    viewCommands.includes((query.get('cmd') ?? '').toLowerCase()) &&
    ['', 'ilrepositorygui'].includes(control.toLowerCase())
  );
}

/** Whether a link does nothing but send this file of the platform. */
export function pdfDownloadLink(link: string, origin: string, refId: string): boolean {
  const { kind, query } = platformLink(link, origin) ?? {};
  if (!query) return false;
  if (kind === 'permanent') return query.get('target') === `file_${refId}_download`;
  return query.get('ref_id') === refId && query.get('cmd')?.toLowerCase() === 'sendfile';
}
