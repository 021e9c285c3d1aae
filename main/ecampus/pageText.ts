import { hasChildren, isText, type AnyNode } from 'domhandler';

/** All text of an element, as it stands in the page. */
export function rawTextOf(node: AnyNode): string {
  if (isText(node)) return node.data;
  let text = '';
  if (hasChildren(node)) for (const child of node.children) text += rawTextOf(child);
  return text;
}

/** The text without what surrounds it; umlauts written in two parts become one, so that a search finds them. */
export const textOf = (node: AnyNode | undefined): string => (node ? rawTextOf(node).trim().normalize('NFC') : '');
