import { cloneNode, hasChildren, isTag, isText, type ChildNode, type Element } from 'domhandler';
import { escapeHtml, inlineHtml, plainText } from '../../html/inlineHtml';
import type { Page } from '../page';
import { absolutize } from '../urls';

const words = (text: string): ReadonlySet<string> => new Set(text.split(' '));

/** What the trainers keep on the class's page. */
export interface ReadNotices {
  /** The names of the class's representatives. */
  readonly representatives: readonly string[];
  /** Safe inline HTML, a text for each notice. */
  readonly announcements: readonly string[];
}

export function parseClassNotices(page: Page, baseUrl: string): ReadNotices {
  const scope = page.first('#il_center_col') ?? page.document;
  const sections = (style: string): readonly Element[] => {
    const found = page.all(`.ilc_section_${style}`, scope);
    return found.filter((section) => !found.some((other) => other !== section && page.contains(other, section)));
  };
  return {
    representatives: representativesOf(sections('Confirmation')),
    announcements: announcementsOf(sections('Mnemonic'), baseUrl),
  };
}

const withoutText = words('script style template');
const lineEnders = words('div p li h1 h2 h3 h4 h5 h6 tr blockquote');

function textWithLines(node: ChildNode): string {
  if (isText(node)) return node.data.replace(/\s+/g, ' ');
  if (!isTag(node) || withoutText.has(node.name)) return '';
  if (node.name === 'br') return '\n';
  const text = node.children.map(textWithLines).join('');
  return lineEnders.has(node.name) ? `${text}\n` : text;
}

/** The lines of a section as a reader sees them. */
const textLines = (section: Element): readonly string[] =>
  textWithLines(section)
    .split('\n')
    .map((line) => line.replace(/\s+/g, ' ').trim())
    .filter((line) => line !== '');

const aboutRepresentatives = /kurs\s*(?:vertret|sprecher)/i;
const longestName = 64;
const mostNameWords = 6;
const mostHeadingWords = 3;

const capitalised = /^\p{Lu}/u;
/** Whether a part can be somebody's name: a sentence with "und" in it is not two people. */
const looksLikeName = (part: string): boolean => {
  const names = part.split(' ');
  return capitalised.test(names[0] ?? '') && capitalised.test(names.at(-1) ?? '');
};

/** Several people on one line. A comma parts them only between whole names: else it stands behind a surname. */
function peopleOn(line: string): readonly string[] {
  const parts = line.split(/\s*[;/]\s*|\s+und\s+/).filter((part) => part !== '');
  if (!parts.every(looksLikeName)) return [line];
  return parts.flatMap((part) => {
    const names = part.split(/\s*,\s*/).filter((name) => name !== '');
    return names.every((name) => name.includes(' ')) ? names : [part];
  });
}

/** "Kursvertretung:" with names behind it, or a heading with names in the lines below. */
export function representativesOf(sections: readonly Element[]): readonly string[] {
  const names = new Map<string, string>();
  const add = (candidate: string): void => {
    const name = candidate
      .replace(/^[^\p{L}\p{N}]+/u, '')
      .replace(/(?<![,;\s])[,;\s]+$/, '')
      .trim();
    const isName = name.length <= longestName && name.split(' ').length <= mostNameWords && !/[!?]$/.test(name);
    const key = name.toLocaleLowerCase('de');
    if (name !== '' && isName && !names.has(key)) names.set(key, name);
  };
  for (const section of sections) {
    let inBlock = false;
    for (const line of textLines(section)) {
      const [, label, rest = ''] = /^([^:]{1,40}):\s*(.*)$/.exec(line) ?? [];
      if (label !== undefined) {
        inBlock = aboutRepresentatives.test(label);
        if (inBlock) peopleOn(rest).forEach(add);
      } else if (aboutRepresentatives.test(line) && line.split(' ').length <= mostHeadingWords) {
        inBlock = true;
      } else if (inBlock) {
        peopleOn(line).forEach(add);
      }
    }
  }
  return [...names.values()];
}

/** Authors part notices with a line of such characters. */
export function isDividerText(text: string): boolean {
  return /^[-_=*~–—─]{3,}$/.test(text.replace(/\s+/g, ''));
}

const inlineStyles: ReadonlyMap<string, string> = new Map([
  ['Strong', 'strong'],
  ['Important', 'strong'],
  ['Emph', 'em'],
  ['Accent', 'em'],
  ['Code', 'code'],
  ['Sub', 'sub'],
  ['Sup', 'sup'],
]);

/** The platform marks text with classes; in the copy, elements say the same. */
function withElementsForStyles(section: Element): Element {
  const copy = cloneNode(section, true);
  const waiting: ChildNode[] = [...copy.children];
  for (let node = waiting.pop(); node; node = waiting.pop()) {
    if (hasChildren(node)) waiting.push(...node.children);
    if (!isTag(node)) continue;
    const style = /(?:^|\s)ilc_text_inline_(\w+)/.exec(node.attribs['class'] ?? '')?.[1];
    node.name = inlineStyles.get(style ?? '') ?? node.name;
  }
  return copy;
}

const paragraphElements = words('div p section article');

/** An address that the window does not open, as people write it. */
const writtenAddress = (address: string): string | undefined =>
  /^mailto:([^?]+)/i.exec(address)?.[1] ?? /^http:.*[^/]/i.exec(address)?.[0];

/** The window draws a link from it, to a safe page on the web; another address is there to be read and copied. */
function linkMarker({ name, attribs, children }: Element, baseUrl: string): string | undefined {
  const [href = '', text] = [attribs['href']?.trim(), plainText(children)];
  if (name !== 'a' || href === '' || text === '' || !URL.canParse(href, `${baseUrl}/`)) return undefined;
  const address = absolutize(`${baseUrl}/`, href);
  const written = writtenAddress(address);
  if (written !== undefined) return escapeHtml(text.includes(written) ? text : `${text} (${written})`);
  if (!/^https:\/\//i.test(address)) return undefined;
  return `<span data-link="${escapeHtml(address)}">${escapeHtml(text)}</span>`;
}

/** Collects what a section holds into notices, and the paragraphs of each. */
class Notices {
  readonly texts: string[] = [];
  #paragraphs: string[] = [];
  #nodes: ChildNode[] = [];

  constructor(private readonly baseUrl: string) {}

  read(nodes: readonly ChildNode[]): void {
    for (const node of nodes) {
      if ((isText(node) && isDividerText(node.data)) || (isTag(node) && node.name === 'hr')) this.endNotice();
      else if (isTag(node) && paragraphElements.has(node.name)) {
        this.#endParagraph();
        this.read(node.children);
        this.#endParagraph();
      } else this.#nodes.push(node);
    }
  }

  endNotice(): void {
    this.#endParagraph();
    if (this.#paragraphs.length > 0) this.texts.push(this.#paragraphs.map((text) => `<div>${text}</div>`).join(''));
    this.#paragraphs = [];
  }

  #endParagraph(): void {
    const { html } = inlineHtml(this.#nodes, {
      replace: (element) => (isDividerText(plainText([element])) ? '' : linkMarker(element, this.baseUrl)),
    });
    this.#nodes = [];
    // The pictures are not read, and their numbers would lead to none.
    const text = html.replace(/data-image="\d+"/g, 'data-image=""').replace(/(?:<br>\s*){3,}/g, '<br><br>');
    if (text !== '') this.#paragraphs.push(text);
  }
}

export function announcementsOf(sections: readonly Element[], baseUrl: string): readonly string[] {
  const notices = new Notices(baseUrl);
  for (const section of sections) {
    notices.read(withElementsForStyles(section).children);
    notices.endNotice();
  }
  return notices.texts;
}
