import { plainText, type MarkdownBlock } from './model';

/** A block as somebody would read it out: words alone, a pause between its parts. */
export function spokenText(block: MarkdownBlock): string {
  switch (block.type) {
    case 'paragraph':
    case 'heading':
      return plainText(block.children);
    case 'code':
      return block.text;
    case 'list':
      return block.items.map((item) => item.map(spokenText).join(' ')).join('\n');
    case 'quote':
      return block.children.map(spokenText).join(' ');
    case 'table':
      return [block.head, ...block.rows].map((row) => row.map(plainText).join(', ')).join('\n');
    case 'rule':
      return '';
  }
}
