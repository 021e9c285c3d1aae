/** The way from one address to the next, and how the answer told it. */
export interface Redirect {
  readonly target: string;
  readonly via: 'header' | 'body' | 'meta' | 'script';
}

/** One request on the way to the classroom. */
export interface LaunchHop {
  readonly url: string;
  readonly status: number;
  /** Where the answer led, as it said so. */
  readonly location?: string;
  readonly via: Redirect['via'] | 'none';
}

/** Longer pages are no hand-over pages, and their scripts lead elsewhere. */
const MAX_HANDOFF_PAGE_BYTES = 4096;

const CREDENTIAL_PARAMS = ['token', 'ticket', 'jwt', 'sso', 'auth', 'session', 'sig'] as const;

const longestLaunchUrl = 2048;
const SAFE_PROTOCOL_URI = /^ls3d:(?:\/\/)?[A-Za-z0-9\-._~:/?#[\]@!$&'()*+,;=%]*$/;

/** An address that leads to the classroom's program; whether the system may open it is another question. */
export const isLaunchUrl = (url: string): boolean => /^ls3d:/i.test(url);

/** Only such an address reaches the system. */
export const isSafeLaunchUrl = (url: string): boolean => url.length <= longestLaunchUrl && SAFE_PROTOCOL_URI.test(url);

export function headerRedirect(location: string | undefined): Redirect | undefined {
  const target = location?.trim();
  return target ? { target, via: 'header' } : undefined;
}

const launchAddress = /["'(](ls3d:(?:\/\/)?[^"')\s<>]*)/i;
const metaTag = /<meta\b[^>]*\bhttp-equiv\s*=\s*["']?refresh\b[^>]*>/i;
const metaContent = /\bcontent\s*=\s*(["'])((?:(?!\1).)*)\1/is;
const metaTarget = /\burl\s*=\s*["']?([^"'\s;]+)/i;
const scriptTarget =
  /(?:(?:window|document)\.location(?:\.href)?\s*=|\blocation\.href\s*=|\blocation\.replace\()\s*(["'])((?:(?!\1).)+)\1/i;

/** Hand-over pages lead on by themselves: by the launch address in them, a meta refresh or a script. */
export function bodyRedirect(body: string): Redirect | undefined {
  const launch = launchAddress.exec(body)?.[1];
  if (launch !== undefined) return { target: decodeEntities(launch), via: 'body' };
  if (body.length > MAX_HANDOFF_PAGE_BYTES) return undefined;
  // Decoded first: an entity's own semicolon would end the address.
  const content = decodeEntities(metaContent.exec(metaTag.exec(body)?.[0] ?? '')?.[2] ?? '');
  const meta = metaTarget.exec(content)?.[1];
  if (meta !== undefined) return { target: meta, via: 'meta' };
  const script = scriptTarget.exec(body)?.[2];
  return script === undefined ? undefined : { target: decodeEntities(script), via: 'script' };
}

const entities: readonly (readonly [RegExp, string])[] = [
  [/&quot;|&#34;/gi, '"'],
  [/&apos;|&#39;/gi, "'"],
  [/&lt;|&#60;/gi, '<'],
  [/&gt;|&#62;/gi, '>'],
  // Last, or what it brings forth would be decoded once more.
  [/&amp;|&#38;|&#x26;/gi, '&'],
];

export const decodeEntities = (text: string): string =>
  entities.reduce((decoded, [entity, sign]) => decoded.replace(entity, sign), text).trim();

/** Whether the program gets in with this address, or will ask the person to sign in. */
export function carriesCredential(url: string): boolean {
  const start = url.indexOf('?');
  if (start < 0) return false;
  const keys = [...new URLSearchParams(url.slice(start + 1)).keys()].map((key) => key.toLowerCase());
  return keys.some((key) => CREDENTIAL_PARAMS.some((word) => key.includes(word)));
}

export function describeChain(chain: readonly LaunchHop[]): string {
  if (chain.length === 0) return '(no response)';
  return chain
    .map(({ url, status, location }) => {
      const asked = `${status} ${cut(url)}`;
      return location === undefined ? asked : `${asked} -> ${cut(location)}`;
    })
    .join(' | ');
}

/** An address without its query and fragment. */
export const cut = (url: string): string => url.replace(/[?#].*$/s, '');
