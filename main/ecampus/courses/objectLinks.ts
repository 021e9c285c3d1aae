const lastRefId = /^.*[?&](?:amp;)?ref_id=(\d+)/is;

/** The object that a link names by its ref id. */
export const linkRefIdMatch = (text: string): string | undefined => lastRefId.exec(text)?.[1];

/** A permanent link: "target=crs_123" or "goto.php/crs/123". */
const gotoPattern = (type: string): RegExp =>
  new RegExp(`[?&](?:amp;)?target=(${type})_(\\d+)|goto\\.php/(${type})/(\\d+)`, 'i');
const anyGoto = gotoPattern('[a-z]+');
const fileGoto = gotoPattern('file');

/** The object that a permanent link names. */
export function gotoIdMatch(text: string, type?: 'file'): string | undefined {
  const [, , id, , pathId] = (type ? fileGoto : anyGoto).exec(text) ?? [];
  return id ?? pathId;
}

/** The platform's word for the kind of object that a permanent link names. */
export function gotoType(text: string): string | undefined {
  const [, word, , pathWord] = anyGoto.exec(text) ?? [];
  return (word ?? pathWord)?.toLowerCase();
}

/** The object whose page an address opens. */
export function refIdOf(url: string): string | undefined {
  return linkRefIdMatch(url) ?? /[?&]target=[a-z]+_(\d+)/i.exec(url)?.[1] ?? /goto\.php\/[a-z]+\/(\d+)/i.exec(url)?.[1];
}

export const sendsFile = (text: string): boolean => /[?&]cmd=sendfile/i.test(text);

/** An address of the platform as a page writes it, made absolute. */
export function resolveUrl(origin: string, href: string): string {
  if (href === '') return origin;
  if (/^https?:\/\//.test(href)) return href;
  return href.startsWith('/') ? origin + href : `${origin}/${href}`;
}

/** The platform's own permanent link to the page's object, where the page shows one. */
export const permanentLinkSelector = '#current_perma_link';
