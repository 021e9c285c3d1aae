import { isTag, isText, type ChildNode, type Element } from 'domhandler';
import { drawableText } from '../../bridge/drawableText';
import { classifyImageSource, cleanImageLabel, type InlineImage } from '../../bridge/images';
import type { Verdict } from '../../bridge/review';

const words = (text: string): ReadonlySet<string> => new Set(text.split(' '));

const keptTags = words(
  'p br div strong em u s sub sup code pre kbd ul ol li blockquote table thead tbody tfoot tr th td',
);
const mappedTags: ReadonlyMap<string, string> = new Map([
  ['b', 'strong'],
  ['i', 'em'],
  ['strike', 's'],
  ['del', 's'],
  ['ins', 'u'],
  ['tt', 'code'],
  ['samp', 'code'],
  ['center', 'div'],
  ['dl', 'div'],
  ['dt', 'div'],
  ['dd', 'div'],
]);
/** Dropped with all they hold. */
const droppedTags = words(
  'script style noscript template iframe frame object embed svg math video audio canvas map button head title link meta option optgroup',
);
const emptiableBlocks = words('p div li blockquote');
const emptiableInlines = words('strong em u s sub sup code kbd');
const headings = words('h1 h2 h3 h4 h5 h6');

/** Deeper than any page that people wrote; what lies below is kept as text. */
const maxDepth = 400;

export const escapeHtml = (text: string): string =>
  text.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/>/g, '&gt;').replace(/"/g, '&quot;');

const isBlank = (html: string): boolean => /^(?:\s|&nbsp;)*$/.test(html);

/** The text that nodes show, on one line. */
export function plainText(nodes: readonly ChildNode[]): string {
  let text = '';
  const waiting = nodes.toReversed();
  for (let node = waiting.pop(); node; node = waiting.pop()) {
    if (isText(node)) text += node.data;
    else if (isTag(node) && node.name.toLowerCase() === 'br') text += ' ';
    else if (isTag(node) && !droppedTags.has(node.name.toLowerCase())) waiting.push(...node.children.toReversed());
  }
  return text.replace(/\s+/g, ' ').trim();
}

const fileNameOf = (source: string): string => /[^/\\]*$/.exec(source.split(/[?#]/, 1)[0] ?? '')?.[0] ?? '';

/** What the platform says with one of its icons about an answer. */
export function verdictOfIcon(source: string): Verdict | undefined {
  switch (/^icon_(ok|not_ok|mostly_ok)\.(?:svg|png|gif)$/i.exec(fileNameOf(source))?.[1]?.toLowerCase()) {
    case 'ok':
      return 'correct';
    case 'not_ok':
      return 'wrong';
    case 'mostly_ok':
      return 'partial';
    default:
      return undefined;
  }
}

/** Whether an icon of a box or a radio button shows it ticked. */
export function choiceOfIcon(source: string): boolean | undefined {
  const state = /^(?:checkbox|radiobutton)_(checked|unchecked)\.(?:svg|png|gif)$/i.exec(fileNameOf(source))?.[1];
  return state === undefined ? undefined : state.toLowerCase() === 'checked';
}

const choiceMarker = (selected: boolean): string =>
  `<span data-choice="${selected ? 'selected' : 'unselected'}"></span>`;

const codeOf = (text: string): string => (text === '' ? '' : `<code>${escapeHtml(text)}</code>`);

function inputValue({ attribs }: Element): string {
  const type = (attribs['type'] ?? 'text').toLowerCase();
  if (type === 'radio' || type === 'checkbox') return choiceMarker('checked' in attribs);
  return ['hidden', 'submit', 'button', 'image', 'file'].includes(type) ? '' : codeOf((attribs['value'] ?? '').trim());
}

function optionsOf(select: Element): readonly Element[] {
  const options: Element[] = [];
  const waiting = select.children.toReversed();
  for (let node = waiting.pop(); node; node = waiting.pop()) {
    if (!isTag(node)) continue;
    if (node.name.toLowerCase() === 'option') options.push(node);
    else waiting.push(...node.children.toReversed());
  }
  return options;
}

function selectedValue(select: Element): string {
  const options = optionsOf(select);
  const chosen =
    options.find(({ attribs }) => 'selected' in attribs) ?? (options.length === 1 ? options[0] : undefined);
  return chosen ? codeOf(plainText(chosen.children)) : '';
}

/** The tags that say what a style attribute does to the text, from the inside out. */
function styleTags(style: string): readonly string[] {
  const declared = (name: RegExp, value: RegExp): boolean =>
    style
      .toLowerCase()
      .split(';')
      .some((declaration) => {
        const colon = declaration.indexOf(':');
        return colon > 0 && name.test(declaration.slice(0, colon).trim()) && value.test(declaration.slice(colon + 1));
      });
  const decoration = /^text-decoration(?:-line)?$/;
  const tags: readonly (readonly [string, boolean])[] = [
    ['u', declared(decoration, /\bunderline\b/)],
    ['s', declared(decoration, /\bline-through\b/)],
    ['strong', declared(/^font-weight$/, /^\s*(?:bold|bolder|[6-9]00)\b/)],
    ['em', declared(/^font-style$/, /^\s*(?:italic|oblique)\b/)],
    ['sub', declared(/^vertical-align$/, /^\s*sub\b/)],
    ['sup', declared(/^vertical-align$/, /^\s*super\b/)],
  ];
  return tags.filter(([, applies]) => applies).map(([tag]) => tag);
}

export interface InlineHtml {
  readonly html: string;
  /** Whether there was any image, usable or not. */
  readonly hasImages: boolean;
  /** The images that `data-image` markers point at. */
  readonly images: readonly InlineImage[];
}

export interface InlineHtmlOptions {
  readonly keepHeadings?: boolean;
  /** Asked for every element first; a text that it answers stands in the element's place as it is. */
  readonly replace?: (element: Element) => string | undefined;
}

/** One run of the sanitiser. */
class Serializer {
  hasImages = false;
  readonly images: InlineImage[] = [];

  constructor(private readonly options: InlineHtmlOptions) {}

  nodes(nodes: readonly ChildNode[], preformatted = false, depth = 0): string {
    return nodes.map((node) => this.#node(node, preformatted, depth)).join('');
  }

  #node(node: ChildNode, preformatted: boolean, depth: number): string {
    if (isText(node)) {
      const text = escapeHtml(drawableText(node.data));
      return preformatted ? text : text.replace(/[ \t\r\n\f]+/g, ' ');
    }
    return isTag(node) ? (this.options.replace?.(node) ?? this.#element(node, preformatted, depth)) : '';
  }

  #element(element: Element, preformatted: boolean, depth: number): string {
    const name = element.name.toLowerCase();
    if (droppedTags.has(name)) return '';
    switch (name) {
      case 'img':
        return this.#image(element);
      case 'input':
        return inputValue(element);
      case 'select':
        return selectedValue(element);
      case 'textarea':
        return `<pre>${escapeHtml(plainText(element.children))}</pre>`;
    }
    if (/(?:^|\s)(?:math|latex)(?:\s|$)/.test(element.attribs['class'] ?? '')) {
      return `<code>${escapeHtml(plainText(element.children))}</code>`;
    }
    if (depth >= maxDepth) return escapeHtml(plainText(element.children));

    const heading = headings.has(name);
    const keptHeading = heading && this.options.keepHeadings === true;
    const tag = heading ? (keptHeading ? name : 'p') : (mappedTags.get(name) ?? (keptTags.has(name) ? name : ''));
    const content = this.nodes(element.children, preformatted || tag === 'pre', depth + 1);
    const wrappers = new Set(styleTags(element.attribs['style'] ?? ''));
    if (heading && !keptHeading) wrappers.add('strong');
    wrappers.delete(tag);
    return write(tag, wrap(content, wrappers));
  }

  #image({ attribs }: Element): string {
    const source = (attribs['src'] ?? '').trim();
    const verdict = verdictOfIcon(source);
    if (verdict) return `<span data-verdict="${verdict}"></span>`;
    const selected = choiceOfIcon(source);
    if (selected !== undefined) return choiceMarker(selected);
    // The platform's sign behind a small picture, which leads to the large one.
    if (/^enlarge\.(?:svg|png|gif)$/i.test(fileNameOf(source))) return '';

    const alt = (attribs['alt'] ?? '').trim();
    if (source === '' && alt === '') return '';
    this.hasImages = true;
    const label = cleanImageLabel(alt === '' ? (attribs['title'] ?? '') : alt);
    const usable = classifyImageSource(source) !== 'invalid';
    const index = usable ? String(this.images.push({ src: source, alt: label }) - 1) : '';
    return `<span data-image="${index}">${escapeHtml(label)}</span>`;
  }
}

function wrap(content: string, tags: Iterable<string>): string {
  let html = content;
  if (content.trim() !== '') for (const tag of tags) html = `<${tag}>${html}</${tag}>`;
  return html;
}

function write(tag: string, content: string): string {
  if (tag === '') return content;
  if (tag === 'br') return '<br>';
  if (isBlank(content)) {
    if (headings.has(tag) || emptiableBlocks.has(tag)) return '';
    if (emptiableInlines.has(tag)) return content === '' ? '' : ' ';
  }
  return `<${tag}>${content}</${tag}>`;
}

const lineBreak = '<br>';

/** Without white space and line breaks at either end. */
function trimBreaks(html: string): string {
  let text = html.trim();
  while (text.startsWith(lineBreak)) text = text.slice(lineBreak.length).trimStart();
  while (text.endsWith(lineBreak)) text = text.slice(0, -lineBreak.length).trimEnd();
  return text;
}

/**
 * Foreign markup in a small fixed vocabulary: bare tags, and marker elements for what the window draws itself. No
 * attribute of the original is ever copied.
 */
export function inlineHtml(nodes: readonly ChildNode[], options: InlineHtmlOptions = {}): InlineHtml {
  const run = new Serializer(options);
  const html = trimBreaks(run.nodes(nodes));
  return { html, hasImages: run.hasImages, images: run.images };
}
