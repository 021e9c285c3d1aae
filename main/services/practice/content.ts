import { classifyImageSource, type InlineImage } from '../../../bridge/images';
import type { RichContent } from '../../../bridge/player';

type Images = readonly InlineImage[] | undefined;

export const contentOf = (html: string, images: Images): RichContent => ({ html, ...(images && { images }) });

/** The words of a text, without its markup. */
export const readable = (html: string): string =>
  html
    .replace(/<[^>]*>/g, ' ')
    .replace(/&nbsp;|&#160;/g, ' ')
    .replace(/\s+/g, ' ')
    .trim();

/** Whether a text can be shown whole, and from itself alone: practice asks the platform for nothing, pictures included. */
export function askable(html: string, images: Images = []): boolean {
  const markers = [...html.matchAll(/<span data-image="(\d*)">/g)].map(([, index]) => index);
  return (
    markers.length === images.length &&
    markers.every((index, at) => index === String(at)) &&
    images.every(({ src }) => classifyImageSource(src) === 'embedded') &&
    !/<[^>]*\sdata-(?:choice|verdict|gap)\b/.test(html) &&
    (images.length > 0 || readable(html) !== '')
  );
}

/** Texts with the same identity look the same. */
export const optionIdentity = (html: string, images: Images = []): string => JSON.stringify([html, images]);

export const allDifferent = (values: readonly string[]): boolean => new Set(values).size === values.length;

const entities: Readonly<Record<string, string>> = { amp: '&', lt: '<', gt: '>', quot: '"' };

/** The text as a list can show it; nothing where it holds more than words. */
export function plainLabel(html: string): string | undefined {
  if (/<|&(?!(?:amp|lt|gt|quot);)/.test(html)) return undefined;
  const text = html.replace(/&(\w+);/g, (_, name: string) => entities[name] ?? '');
  return text.replace(/\s+/g, ' ').trim() || undefined;
}

const collator = new Intl.Collator('de', { sensitivity: 'variant', numeric: true });

/** "Port 9" before "Port 10"; what a German list holds for equal is ordered all the same. */
export const byLabel = (one: string, other: string): number =>
  collator.compare(one, other) || (one < other ? -1 : Number(one > other));
