/** A run of a mail's lines: what its writer quotes, or what is new. */
export interface BodyBlock {
  readonly quote: boolean;
  readonly text: string;
}

export function blocksOf(body: string): readonly BodyBlock[] {
  const blocks: { quote: boolean; lines: string[] }[] = [];
  for (const line of body.split('\n')) {
    const quote = line.startsWith('>');
    const text = quote ? line.replace(/^>\s?/, '') : line;
    const last = blocks.at(-1);
    if (last?.quote === quote) last.lines.push(text);
    else blocks.push({ quote, lines: [text] });
  }
  return blocks.map(({ quote, lines }) => ({ quote, text: lines.join('\n') }));
}

/** More than people write. Each can be a paragraph or a quote of its own, and the window would need seconds for them. */
const mostLines = 4000;

export const hasTooManyLines = (body: string): boolean => body.split('\n', mostLines + 1).length > mostLines;

/** An address ends before the sign that ends its sentence. */
const link = /https:\/\/[^\s<>"']+[^\s<>"'.,;:!?)\]]/g;

export interface TextPart {
  readonly text: string;
  readonly isLink: boolean;
}

export function withLinks(text: string): readonly TextPart[] {
  const parts: TextPart[] = [];
  let end = 0;
  for (const { 0: address, index } of text.matchAll(link)) {
    if (index > end) parts.push({ text: text.slice(end, index), isLink: false });
    parts.push({ text: address, isLink: true });
    end = index + address.length;
  }
  if (end < text.length) parts.push({ text: text.slice(end), isLink: false });
  return parts;
}
