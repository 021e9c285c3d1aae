import { withoutDirectionSigns } from '../values';

/** Servers write names as UTF-8, headers are read letter by letter. */
function asUtf8(text: string): string {
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(Buffer.from(text, 'latin1'));
  } catch {
    return text;
  }
}

function decoded(text: string): string | undefined {
  try {
    return decodeURIComponent(text);
  } catch {
    return undefined;
  }
}

/** What an answer's Content-Disposition header calls its file. */
export function extractFilenameFromHeader(header: string | undefined): string | undefined {
  if (header === undefined) return undefined;
  const extended = /filename\*=UTF-8''([^;]+)/i.exec(header)?.[1]?.trim();
  const name = extended === undefined ? undefined : decoded(extended.replace(/^["']|["']$/g, ''));
  if (name) return name;
  const [, quoted, plain] = /filename="([^"]+)"|filename="?([^";]+)/i.exec(header) ?? [];
  const given = (quoted ?? plain)?.trim();
  return given ? asUtf8(given) : undefined;
}

/**
 * Whether the answer is a web page that somebody has stored as a file. Only files come with such a header, the
 * platform's own pages never.
 */
export const isStoredWebPage = (header: string | undefined): boolean =>
  /\.html?$/i.test(extractFilenameFromHeader(header) ?? '');

/** Names that stand for devices, whatever follows their first point. */
export const deviceName = /^(?:con|prn|aux|nul|com[1-9]|lpt[1-9])\s*(?:\.|$)/i;

/** A name that Windows takes for a file or a folder, and whose end can be seen: many blanks would push it out of sight. */
export function sanitizeFileName(name: string): string {
  const allowed = withoutDirectionSigns(name)
    .replace(/[<>:"/\\|?*\u0000-\u001f]/g, '_')
    .replace(/\s+/g, ' ')
    .trim()
    .replace(/(?<![. ])[. ]+$/, '');
  if (allowed === '') return 'downloaded_file';
  return deviceName.test(allowed) ? `_${allowed}` : allowed;
}
