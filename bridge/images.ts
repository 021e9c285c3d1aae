/** The only image types that are ever shown. */
export const rasterTypes = ['image/png', 'image/jpeg', 'image/gif', 'image/webp'] as const;
export type RasterType = (typeof rasterTypes)[number];

/** An image as a text from outside names it. */
export interface InlineImage {
  readonly src: string;
  readonly alt: string;
}

const startsWith = (bytes: Uint8Array, text: string, at = 0): boolean =>
  String.fromCharCode(...bytes.subarray(at, at + text.length)) === text;

/** Whether the bytes begin as an image of that type. */
export function hasRasterSignature(bytes: Uint8Array, contentType: string): boolean {
  switch (contentType) {
    case 'image/png':
      return startsWith(bytes, '\x89PNG\r\n\x1a\n');
    case 'image/jpeg':
      return startsWith(bytes, '\xff\xd8\xff');
    case 'image/gif':
      return startsWith(bytes, 'GIF87a') || startsWith(bytes, 'GIF89a');
    case 'image/webp':
      return startsWith(bytes, 'RIFF') && startsWith(bytes, 'WEBP', 8);
    default:
      return false;
  }
}

const dataUrl = /^data:(image\/(?:png|jpeg|gif|webp));base64,/;
const dataUrlInAnyCase = new RegExp(dataUrl, 'i');

/** The length of the Base64 text from `start` to the end, or 0 when it is none. */
function base64Length(text: string, start: number): number {
  let end = text.length;
  while (end > text.length - 2 && text[end - 1] === '=') end -= 1;
  // A search for what may not stand there: matching millions of characters in one group exhausts the engine's stack.
  const body = text.slice(start, end);
  return end > start && !/[^A-Za-z0-9+/]/.test(body) ? body.length : 0;
}

/** The text itself when it is a data URL of a raster image and nothing else. */
export function safeImageUrl(text: string): string | undefined {
  const head = dataUrl.exec(text);
  return head && base64Length(text, head[0].length) > 0 ? text : undefined;
}

const maxEmbeddedLength = 12_000_000;

function isEmbeddedImage(source: string): boolean {
  const head = dataUrlInAnyCase.exec(source);
  const start = head?.[0].length ?? 0;
  if (!head?.[1] || source.length > maxEmbeddedLength || base64Length(source, start) === 0) return false;
  try {
    const first = atob(source.slice(start, start + 32));
    return hasRasterSignature(
      Uint8Array.from(first, (character) => character.charCodeAt(0)),
      head[1].toLowerCase(),
    );
  } catch {
    return false;
  }
}

/** Where an image's source leads: its own bytes, something the platform can be asked for, or nowhere safe. */
export function classifyImageSource(source: string): 'embedded' | 'resource' | 'invalid' {
  const text = source.trim();
  if (text === '') return 'invalid';
  if (/^data:/i.test(text)) return isEmbeddedImage(text) ? 'embedded' : 'invalid';
  if (/[\\<>"'\s\x00-\x1f]/.test(text)) return 'invalid';
  if (/^[a-z][a-z0-9+.-]*:/i.test(text)) return /^https?:\/\//i.test(text) ? 'resource' : 'invalid';
  return text.startsWith('//') ? 'invalid' : 'resource';
}

const noLabel = [
  /^data:|base64/i,
  /^[a-z][a-z0-9+.-]*:/i,
  /^(?:[./\\]|%2f)/i,
  // The platform's own object ids.
  /^(?:mob|mm|file|obj|wopi)[_-]?\d+$/i,
  // Bytes that ended up in a label.
  /^(?:iVBORw0KGgo|\/9j\/|R0lGOD|UklGR|JVBERi|PHN2Zy)/,
  /^(?=.*[+/=])[A-Za-z0-9+/=]{12,}$/,
  /^(?=.*\d)(?=.*[A-Z])(?=.*[a-z])[A-Za-z0-9+/=]{24,}$/,
];

/** The label worth showing for an image, or an empty text: many are file names, addresses or ids. */
export function cleanImageLabel(text: string): string {
  const label = text.replace(/\s+/g, ' ').trim();
  return label.length > 140 || noLabel.some((pattern) => pattern.test(label)) ? '' : label;
}
