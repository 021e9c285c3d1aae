import { keepBlanks } from '../../../../bridge/outlook';
import { breakLines, colourIn, safeEditorHtml } from '../safeEditorHtml';

/** The browser's own commands for text that can be edited. There is nothing else that keeps its steps back and forth. */
interface Commands {
  execCommand(command: string, withDialog?: boolean, value?: string): boolean;
  queryCommandState(command: string): boolean;
}
const commands: Commands = document;

export const formats = {
  bold: 'bold',
  italic: 'italic',
  underline: 'underline',
  bullets: 'insertUnorderedList',
  numbers: 'insertOrderedList',
} as const;
export type Format = keyof typeof formats;

export const isOn = (format: Format): boolean => commands.queryCommandState(formats[format]);

/** Puts another element in the place of each that matches, with what it holds. */
function replaceAll(root: HTMLElement, selector: string, by: (element: Element) => HTMLElement): void {
  for (const element of root.querySelectorAll(selector)) {
    const other = by(element);
    while (element.firstChild) other.append(element.firstChild);
    element.replaceWith(other);
  }
}

const colouredTag: string = 'font';

/**
 * Safe markup as the editor shows it. The page takes no styles from markup, so a colour is the old element's here; the
 * browser's own command makes the same.
 */
export function shown(html: string): string {
  const holder = new DOMParser().parseFromString(safeEditorHtml(html), 'text/html').body;
  replaceAll(holder, 'span[style]', (span) => {
    const font = document.createElement(colouredTag);
    font.setAttribute('color', colourIn(span) ?? '');
    return font;
  });
  return holder.innerHTML;
}

const isAround = (node: Node | null): boolean =>
  node instanceof Comment || (node instanceof Text && node.data.includes('\n') && node.data.trim() === '');

/** Chats, editors and the mails of the platform have their lines in the text, as its style says. */
const keepsItsLines = ['white-space: pre', 'white-space:pre', 'white-space-collapse: preserve']
  .map((style) => `[style*="${style}"]`)
  .join();

/**
 * What was copied, as the editor shows it. Windows hands it over in the middle of a document: the line breaks around it
 * would become blanks in the text.
 */
export function pasted(html: string): string {
  const given = new DOMParser().parseFromString(html, 'text/html').body;
  for (const text of given.querySelectorAll(keepsItsLines)) breakLines(text);
  const { body } = new DOMParser().parseFromString(shown(given.innerHTML), 'text/html');
  while (isAround(body.firstChild)) body.firstChild?.remove();
  while (isAround(body.lastChild)) body.lastChild?.remove();
  return body.innerHTML;
}

/** What stands in the editor, as a mail holds it. */
export function written(editor: HTMLElement): string {
  const copy = editor.cloneNode(true) as HTMLElement;
  replaceAll(copy, 'font[color]', (font) => {
    const span = document.createElement('span');
    // Written as text: a style that is set becomes "rgb(…)".
    span.setAttribute('style', `color:${font.getAttribute('color') ?? ''}`);
    return span;
  });
  // The browser begins a list inside the paragraph that it comes from, and has to find it there to take it back. Read
  // again as markup, no paragraph holds a list.
  replaceAll(copy, 'p:has(p, div, ul, ol, blockquote)', () => document.createElement('div'));
  return copy.innerHTML;
}

interface Point {
  readonly node: Node;
  readonly offset: number;
}

/** Whether a point is still there: the text around it may have changed. */
const isIn = (editor: HTMLElement, { node, offset }: Point): boolean =>
  editor.contains(node) && offset <= (node instanceof Text ? node.length : node.childNodes.length);

/** How much stands before a point: letters, and elements that have begun. */
function amountBefore(editor: HTMLElement, { node, offset }: Point): number {
  const range = document.createRange();
  range.selectNodeContents(editor);
  range.setEnd(node, offset);
  const before = range.cloneContents();
  return before.querySelectorAll('*').length + before.textContent.length;
}

/** The point with so much before it. */
function pointAfter(editor: HTMLElement, amount: number): Point {
  const nodes = document.createTreeWalker(editor, NodeFilter.SHOW_ELEMENT | NodeFilter.SHOW_TEXT);
  let point: Point = { node: editor, offset: 0 };
  for (let left = amount; left > 0 && nodes.nextNode();) {
    const node = nodes.currentNode;
    const { parentNode } = node;
    if (node instanceof Text) point = { node, offset: Math.min(left, node.length) };
    else if (node instanceof HTMLBRElement && parentNode)
      point = { node: parentNode, offset: [...parentNode.childNodes].indexOf(node) + 1 };
    else point = { node, offset: 0 };
    left -= node instanceof Text ? node.length : 1;
  }
  return point;
}

/** Whether nothing stands before a point. */
function isFirst(editor: HTMLElement, { node, offset }: Point): boolean {
  let first: Node = editor;
  while (first.firstChild) first = first.firstChild;
  return offset === 0 && node.contains(first);
}

type Points = readonly [start: Point, end: Point];

/** What is selected in the editor, or where its caret stands. */
function selectedIn(editor: HTMLElement): Points | undefined {
  const selection = document.getSelection();
  const range = selection && selection.rangeCount > 0 ? selection.getRangeAt(0) : undefined;
  if (!range || !editor.contains(range.commonAncestorContainer)) return undefined;
  // A range would follow each node that moves, and lose its place.
  return [
    { node: range.startContainer, offset: range.startOffset },
    { node: range.endContainer, offset: range.endOffset },
  ];
}

/** Where somebody writes; kept while another control has the focus, and while the text around it changes its form. */
export class Place {
  #points: Points | undefined;
  #before: number | undefined;
  /** The editor has lost the focus with the whole window: nobody went elsewhere in it. */
  #leftWithWindow = false;

  /** The editor goes, and another one with the same text may come. */
  leave(editor: HTMLElement): void {
    const end = this.#points?.[1];
    this.#before = end && isIn(editor, end) ? amountBefore(editor, end) : undefined;
  }

  /** Finds the place again in the other editor. */
  comeBack(editor: HTMLElement): void {
    if (this.#before === undefined) return;
    const point = pointAfter(editor, this.#before);
    this.#points = [point, point];
  }

  /** Somebody is choosing another place with the mouse. */
  forget(): void {
    this.#points = undefined;
  }

  /** Notes the selection if it lies in the editor. Answers whether it does. */
  note(editor: HTMLElement): boolean {
    const selected = selectedIn(editor);
    // While another window has the focus, nobody writes here, and the browser may move the caret all the same.
    if (!selected || !document.hasFocus()) return false;
    this.#points = selected;
    return true;
  }

  /** The editor loses the focus. */
  pause(editor: HTMLElement): void {
    this.note(editor);
    this.#leftWithWindow = !document.hasFocus();
  }

  /** Marks again what was marked, for a command that changes it. */
  restore(editor: HTMLElement): void {
    editor.focus({ preventScroll: true });
    const [start, end] = this.#points ?? [];
    if (!start || !end || !isIn(editor, start) || !isIn(editor, end)) return;
    document.getSelection()?.setBaseAndExtent(start.node, start.offset, end.node, end.offset);
  }

  /** The editor has got the focus: whoever types on does so behind what was marked, and writes over nothing. */
  resume(editor: HTMLElement): void {
    const end = this.#points?.[1];
    const selection = document.getSelection();
    if (!end || !selection) return;
    const caret = selectedIn(editor)?.[1];
    // By itself, the browser sets the caret before the first letter, or nowhere. Anywhere else, somebody left it there.
    if (caret && (!isFirst(editor, caret) || isFirst(editor, end))) {
      // Whoever comes back from another program may be about to copy. A caret alone keeps the form that was chosen for it.
      if (!selection.isCollapsed && !this.#leftWithWindow) selection.collapseToEnd();
    } else if (isIn(editor, end)) {
      selection.collapse(end.node, end.offset);
      const line = end.node instanceof Element ? end.node : end.node.parentElement;
      line?.scrollIntoView({ block: 'nearest' });
    }
  }
}

export const toggle = (format: Format): void => void commands.execCommand(formats[format]);

export const clearFormat = (): void => void commands.execCommand('removeFormat');

export const colour = (value: string): void => void commands.execCommand('foreColor', false, value);

/** Makes a link of what is selected, or writes its address where nothing is. */
export function link(address: string): void {
  if (document.getSelection()?.isCollapsed === false) {
    commands.execCommand('createLink', false, address);
    return;
  }
  const anchor = document.createElement('a');
  anchor.href = address;
  anchor.textContent = address;
  insertHtml(anchor.outerHTML);
}

export const insertHtml = (html: string): void => void commands.execCommand('insertHTML', false, html);

export function insertText(text: string): void {
  const holder = document.createElement('p');
  holder.textContent = keepBlanks(text);
  insertHtml(holder.innerHTML.replace(/\r?\n/g, '<br>'));
}

/** Writes in the field that has the focus, as if it was typed there. */
export const typeText = (text: string): void => void commands.execCommand('insertText', false, text);
