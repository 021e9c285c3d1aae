import { load } from 'cheerio/slim';
import { isTag, isText, type ChildNode, type Element } from 'domhandler';
import { drawableText, mostTurns, turnsIn, untilTurnedOften } from '../../bridge/drawableText';
import { droppedFromMails, isPlainBold, keepBlanks } from '../../bridge/outlook';
import { parseUrl } from '../urls';
import { escapeHtml, plainText } from './inlineHtml';

const words = (text: string): ReadonlySet<string> => new Set(text.split(' '));

const kept = words('p div b strong i em u ul ol li blockquote a span');
/** They end a line; as what they are, nobody needs them. */
const blocks = words(
  'address article aside caption center dd details dialog dl dt fieldset figcaption figure footer form h1 h2 h3 h4 h5 h6 header hgroup legend main nav pre section summary tr',
);
const cells = words('td th');
const dropped = new Set(droppedFromMails);

/** Deeper than any mail that people wrote; what lies below is kept as text. */
const maxDepth = 400;
/** The window draws each of them. */
const mostElements = 8000;
/** More of them need not be read to know that there are too many. */
const mostTags = 60_000;
/** More text than anybody writes, and than a draft may hold that quotes it. */
const longestText = 400_000;

/** The address of a link that may be followed from a mail, in its normal form. */
export function safeMailLink(link: string | undefined): string | undefined {
  const url = parseUrl(link?.trim() ?? '');
  return url?.protocol === 'https:' && !url.username && !url.password ? url.href : undefined;
}

const colourOf = (style: string | undefined): string | undefined =>
  /^color:\s*(#[\da-f]{6})\s*;?$/i.exec(style?.trim() ?? '')?.[1];

class TooMuch extends Error {}

/** One run of the cleaning. */
class Cleaner {
  #elements = 0;
  #length = 0;
  #turns = 0;

  nodes(nodes: readonly ChildNode[], depth = 0, preformatted = false): string {
    let html = '';
    for (const node of nodes) {
      if (isText(node)) html += this.#text(node.data, preformatted);
      else if (isTag(node)) html += this.#element(node, depth, preformatted);
    }
    return html;
  }

  #text(given: string, preformatted: boolean): string {
    // What has no turns stays whole in any case: a draft may quote such a mail above somebody's own words.
    const text = untilTurnedOften(drawableText(given), mostTurns - this.#turns);
    this.#turns += turnsIn(text);
    const html = this.#count(escapeHtml(preformatted ? keepBlanks(text) : text));
    return preformatted ? html.replace(/\r?\n/g, () => this.#tag('<br>')) : html;
  }

  #element(element: Element, depth: number, preformatted: boolean): string {
    const name = element.name.toLowerCase();
    if (dropped.has(name)) return '';
    if (name === 'br') return this.#tag('<br>');
    // A line across the text parts what is above it from what is below.
    if (name === 'hr') return this.#tag('<div><br></div>');
    if (depth >= maxDepth) return this.#count(escapeHtml(plainText(element.children)));
    const content = this.nodes(element.children, depth + 1, preformatted || name === 'pre');
    if (cells.has(name)) return `${content} `;
    const tag = tagFor(name, element.attribs['style']);
    return tag === undefined ? content : this.#tag(`<${tag}${attributeOf(element, tag)}>${content}</${tag}>`);
  }

  #tag(html: string): string {
    if (++this.#elements > mostElements) throw new TooMuch();
    return html;
  }

  #count(text: string): string {
    this.#length += text.length;
    if (this.#length > longestText) throw new TooMuch();
    return text;
  }
}

/** What an element becomes, unless only its content stays. */
function tagFor(name: string, style: string | undefined): string | undefined {
  if (blocks.has(name)) return 'div';
  return kept.has(name) && !isPlainBold(name, style) ? name : undefined;
}

function attributeOf({ attribs }: Element, tag: string): string {
  const link = tag === 'a' ? safeMailLink(attribs['href']) : undefined;
  if (link !== undefined) return ` href="${escapeHtml(link)}"`;
  const colour = tag === 'span' ? colourOf(attribs['style']) : undefined;
  return colour === undefined ? '' : ` style="color:${colour}"`;
}

function hasMoreTags(html: string, most: number): boolean {
  let at = -1;
  for (let count = 0; count <= most; count++) {
    at = html.indexOf('<', at + 1);
    if (at < 0) return false;
  }
  return true;
}

/**
 * The text of a mail in a small fixed vocabulary: no pictures, nothing that runs, and no links but safe ones. Nothing when
 * it is more than a window can draw.
 */
export function safeMailHtml(html: string): string | undefined {
  if (hasMoreTags(html, mostTags)) return undefined;
  try {
    return new Cleaner().nodes(load(html, null, false).root()[0]?.children ?? []);
  } catch (failure) {
    if (failure instanceof TooMuch) return undefined;
    throw failure;
  }
}

const mostLines = mostElements / 2;

/** Plain text in the same vocabulary, however long it is. */
export function textHtml(text: string): string {
  const short = text.length > longestText ? `${text.slice(0, longestText)} …` : text;
  const lines = untilTurnedOften(drawableText(short))
    .split(/\r\n?|\n/)
    .map((line) => line.trimEnd());
  // One empty line parts as well as many.
  const told = lines.filter((line, at) => line !== '' || (at > 0 && lines[at - 1] !== ''));
  if (told.at(-1) === '') told.pop();
  // Behind these, many become one, but not all: an editor needs seconds for a single line of all words.
  const shown = told.slice(0, mostLines);
  for (let at = mostLines; at < told.length; at += 500) shown.push(told.slice(at, at + 500).join(' '));
  return `<p>${shown.map(escapeHtml).join('<br>')}</p>`;
}
