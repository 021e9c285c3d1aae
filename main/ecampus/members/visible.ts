import { hasChildren, isTag, isText, type AnyNode, type Element } from 'domhandler';

/** Elements that nobody sees, with all they hold. */
function hides({ name, attribs }: Element): boolean {
  const classes = (attribs['class'] ?? '').split(/\s+/);
  return (
    ['script', 'style', 'template', 'noscript'].includes(name) ||
    attribs['hidden'] !== undefined ||
    classes.includes('hidden') ||
    classes.includes('ilNoDisplay') ||
    /display: ?none/.test(attribs['style'] ?? '')
  );
}

const isInside = (element: Element, holds: (around: Element) => boolean): boolean => {
  for (let at: AnyNode | null = element; at; at = at.parent) if (isTag(at) && holds(at)) return true;
  return false;
};

export const isVisible = (element: Element): boolean => !isInside(element, hides);

/** Templates are no part of the page yet. */
export const isInTemplate = (element: Element): boolean => isInside(element, ({ name }) => name === 'template');

/** The closest element around this one, itself included, for which the condition holds. */
export function closest(element: Element, holds: (around: Element) => boolean): Element | undefined {
  for (let at: AnyNode | null = element; at; at = at.parent) if (isTag(at) && holds(at)) return at;
  return undefined;
}

export const hasClass =
  (name: string) =>
  (element: Element): boolean =>
    (element.attribs['class'] ?? '').split(/\s+/).includes(name);

/** The text that an element shows, as it stands in the page. */
export function rawVisibleText(node: AnyNode, leftOut: (element: Element) => boolean = () => false): string {
  if (isText(node)) return node.data;
  if (isTag(node) && (hides(node) || leftOut(node))) return '';
  return hasChildren(node) ? node.children.map((child) => rawVisibleText(child, leftOut)).join('') : '';
}

/** The same on one line. */
export const visibleText = (node: AnyNode, leftOut?: (element: Element) => boolean): string =>
  rawVisibleText(node, leftOut).replace(/\s+/g, ' ').trim();

/** Without characters that steer or hide something instead of showing. */
export const withoutControls = (text: string): string => text.replace(/[\p{Cc}\p{Cf}]/gu, '').trim();
export const hasControls = (text: string): boolean => /[\p{Cc}\p{Cf}]/u.test(text);
