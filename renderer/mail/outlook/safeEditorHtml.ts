import { droppedFromMails, isPlainBold, keepBlanks } from '../../../bridge/outlook';

const dropped = droppedFromMails.join();
const kept = new Set('P DIV BR B STRONG I EM U UL OL LI BLOCKQUOTE A SPAN'.split(' '));
/** They end a line; as what they are, nobody needs them. */
const blocks = new Set(
  'ADDRESS ARTICLE ASIDE CAPTION CENTER DD DETAILS DIALOG DL DT FIELDSET FIGCAPTION FIGURE FOOTER FORM H1 H2 H3 H4 H5 H6 HEADER HGROUP LEGEND MAIN NAV PRE SECTION SUMMARY TR'.split(
    ' ',
  ),
);
const cells = new Set(['TD', 'TH']);

/** The address of a link that may stand in a mail, in its normal form. */
export function safeMailLink(link: string | null | undefined): string | undefined {
  const url = URL.parse(link?.trim() ?? '');
  return url?.protocol === 'https:' && !url.username && !url.password ? url.href : undefined;
}

export const colourIn = (element: Element): string | undefined =>
  /^color:\s*(#[\da-f]{6})\s*;?$/i.exec(element.getAttribute('style')?.trim() ?? '')?.[1];

/** Takes what an element holds out of it. There may be more than a call can take as arguments. */
function contentOf(element: Element): DocumentFragment {
  const content = element.ownerDocument.createRange();
  content.selectNodeContents(element);
  return content.extractContents();
}

function rename(element: Element, name: string): void {
  const other = element.ownerDocument.createElement(name);
  other.append(contentOf(element));
  element.replaceWith(other);
}

/** Breaks the lines where the text does, and leaves them their blanks. */
export function breakLines(pre: Element): void {
  const texts = pre.ownerDocument.createTreeWalker(pre, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    const text = texts.currentNode as Text;
    text.data = keepBlanks(text.data);
    const at = text.data.indexOf('\n');
    if (at < 0) continue;
    // The walk goes on with the rest.
    const rest = text.splitText(at);
    rest.deleteData(0, 1);
    rest.before(pre.ownerDocument.createElement('br'));
  }
}

/** Markup from anywhere in the small vocabulary that mails are written in here: no pictures, nothing that runs. */
export function safeEditorHtml(html: string): string {
  // A document that nobody shows loads and runs nothing.
  const { body } = new DOMParser().parseFromString(html, 'text/html');
  for (const element of body.querySelectorAll(dropped)) element.remove();
  for (const pre of body.querySelectorAll('pre')) breakLines(pre);
  for (const element of body.querySelectorAll('*')) {
    const { tagName } = element;
    if (cells.has(tagName)) element.append(' ');
    // A line across the text parts what is above it from what is below.
    if (tagName === 'HR') element.append(element.ownerDocument.createElement('br'));
    if (tagName === 'HR' || blocks.has(tagName)) rename(element, 'div');
    else if (kept.has(tagName) && !isPlainBold(tagName, element.getAttribute('style'))) keepSafe(element);
    else element.replaceWith(contentOf(element));
  }
  return body.innerHTML;
}

/** Leaves an element no attribute but the target of a safe link and a plain colour. */
function keepSafe(element: Element): void {
  const link = element.tagName === 'A' ? safeMailLink(element.getAttribute('href')) : undefined;
  const colour = element.tagName === 'SPAN' ? colourIn(element) : undefined;
  for (const { name } of [...element.attributes]) element.removeAttribute(name);
  if (link !== undefined) element.setAttribute('href', link);
  // The browser would write a colour of its own form.
  if (colour !== undefined) element.setAttribute('style', `color:${colour}`);
}
