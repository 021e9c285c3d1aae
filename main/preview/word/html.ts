import { load } from 'cheerio/slim';
import type { Element } from 'domhandler';
import { escapeHtml, inlineHtml } from '../../html/inlineHtml';

/** Stands in front of an image's number in what the converter makes of it. */
export const imagePrefix = 'tovilo-docx-image:';
export const omittedImage = `${imagePrefix}omitted`;

/** The place of an image in the text: the window draws the picture of that number there. */
export function imageMarker({ attribs }: Element, imageCount: number): string {
  const alt = escapeHtml((attribs['alt'] ?? '').replace(/\s+/g, ' ').trim());
  const source = attribs['src'] ?? '';
  const index = source.startsWith(imagePrefix) ? source.slice(imagePrefix.length) : '';
  return /^\d{1,4}$/.test(index) && Number(index) < imageCount
    ? `<span data-docx-image="${Number(index)}">${alt}</span>`
    : `<span data-image="">${alt}</span>`;
}

export function sanitizeDocxHtml(html: string, imageCount: number): string {
  const nodes = load(html, null, false).root()[0]?.children ?? [];
  return inlineHtml(nodes, {
    keepHeadings: true,
    replace: (element) => (element.name === 'img' ? imageMarker(element, imageCount) : undefined),
  }).html;
}
