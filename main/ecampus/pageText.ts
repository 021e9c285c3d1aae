import { hasChildren, isTag, isText, type AnyNode, type Element } from 'domhandler';
import { displayTitle } from './values';

/** All text of an element, as it stands in the page. */
export function rawTextOf(node: AnyNode): string {
  if (isText(node)) return node.data;
  let text = '';
  if (hasChildren(node)) for (const child of node.children) text += rawTextOf(child);
  return text;
}

/** The text without what surrounds it; umlauts written in two parts become one, so that a search finds them. */
export const textOf = (node: AnyNode | undefined): string => (node ? rawTextOf(node).trim().normalize('NFC') : '');

/** An element's text in one line. */
export const lineOf = (element: Element | undefined): string => displayTitle(textOf(element));

/** The nearest element of this name around another one. */
export function around(name: string, element: Element | undefined): Element | undefined {
  let node = element?.parent;
  while (node && !(isTag(node) && node.name === name)) node = node.parent;
  return node && isTag(node) ? node : undefined;
}

/** An element's text with a line for each break that the platform has put there. */
export function linesOf(element: Element | undefined): string {
  const lines = [''];
  const read = (node: AnyNode): void => {
    if (isText(node)) lines.push((lines.pop() ?? '') + node.data);
    else if (isTag(node) && node.name === 'br') lines.push('');
    else if (hasChildren(node)) node.children.forEach(read);
  };
  if (element) read(element);
  return lines.map(displayTitle).join('\n').trim().normalize('NFC');
}
