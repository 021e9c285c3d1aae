import { hasChildren, isText, type AnyNode } from 'domhandler';

/** All text of an element, as it stands in the page. */
export function rawTextOf(node: AnyNode): string {
  if (isText(node)) return node.data;
  return hasChildren(node) ? node.children.map(rawTextOf).join('') : '';
}

export const textOf = (node: AnyNode | undefined): string => (node ? rawTextOf(node).trim() : '');

export function isInside(node: AnyNode, container: AnyNode): boolean {
  for (let at: AnyNode | null = node; at; at = at.parent) if (at === container) return true;
  return false;
}
