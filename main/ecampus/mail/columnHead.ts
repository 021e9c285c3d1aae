import type { Element } from 'domhandler';
import type { Page } from '../page';
import { lineOf } from '../pageText';

/**
 * What tells a table's column: by what the platform sorts it, where it can, and the words above it. Those that only a
 * screen reader says come and go with the order.
 */
export function columnNames(page: Page, head: Element): readonly string[] {
  const sorting = page
    .all('a[href]', head)
    .map(({ attribs }) => /_table_nav=([^:&]*)/.exec(attribs['href'] ?? '')?.[1]);
  const hidden = page.all('.sr-only', head).map(lineOf);
  const words = hidden.reduce((text, part) => text.replace(part, '').trim(), lineOf(head));
  return [sorting.find(Boolean) ?? '', words].filter((name) => name !== '').map((name) => name.toLowerCase());
}
