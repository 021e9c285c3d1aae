import { createElement, Fragment, useMemo, type ReactNode } from 'react';
import { classWords } from '../kit/classWords';
import { inParts } from '../kit/inParts';
import { inPieces } from '../kit/texts/inPieces';
import { markerOf, type MarkerOptions } from './markers';
import styles from './RichText.module.css';

const words = (text: string): ReadonlySet<string> => new Set(text.split(' '));

const keptTags = words(
  'p br div strong em u s sub sup code pre kbd ul ol li blockquote table thead tbody tfoot tr th td',
);
/** White space between their parts would be text where none may stand. */
const containers = words('ul ol table thead tbody tfoot tr');
const droppedTags = words('script style noscript template iframe frame object embed svg math head title link meta');
/** A document's headings stand below the page's own. */
const documentHeadings: ReadonlyMap<string, string> = new Map([
  ['h1', 'h2'],
  ['h2', 'h3'],
  ['h3', 'h4'],
  ['h4', 'h5'],
  ['h5', 'h6'],
  ['h6', 'h6'],
]);

interface ConvertOptions extends MarkerOptions {
  readonly documentHeadings?: boolean | undefined;
}

function convertElement(element: Element, key: string, options: ConvertOptions): ReactNode {
  const tag = element.localName;
  const marker = tag === 'span' ? markerOf(element, key, options) : undefined;
  if (marker) return <Fragment key={key}>{marker.widget}</Fragment>;
  if (tag === 'br') return <br key={key} />;
  if (droppedTags.has(tag)) return null;
  const children = convert(element.childNodes, key, options, containers.has(tag));
  const heading = options.documentHeadings ? documentHeadings.get(tag) : undefined;
  if (heading) return createElement(heading, { key, className: 'doc-heading' }, children);
  return createElement(keptTags.has(tag) ? tag : Fragment, { key }, children);
}

/** Parsed nodes as the window's own elements. Positions make the keys, so what is drawn again keeps its place. */
export function convert(
  nodes: Iterable<Node>,
  prefix: string,
  options: ConvertOptions,
  dropBlankText: boolean,
): readonly ReactNode[] {
  return Array.from(nodes, (node, position) => {
    if (node instanceof Text) return dropBlankText && node.data.trim() === '' ? null : inPieces(node.data);
    return node instanceof Element ? convertElement(node, `${prefix}.${position}`, options) : null;
  });
}

/** So many paragraphs are drawn, and left out while they are not on screen, at a time. */
const nodesInPart = 200;

interface PartProps {
  readonly nodes: readonly Node[];
  readonly options: ConvertOptions;
}

const Part = ({ nodes, options }: PartProps) => <div className={styles.part}>{convert(nodes, '', options, false)}</div>;

interface RichTextProps extends ConvertOptions {
  readonly html: string;
  readonly as?: 'div' | 'span' | 'p' | 'section' | undefined;
  readonly className?: string | undefined;
  readonly id?: string | undefined;
  /** For a text of many pages. */
  readonly long?: boolean | undefined;
}

/**
 * Text with formatting from outside. The markup is parsed where nothing in it runs or loads, and rebuilt from a few
 * known elements; it never becomes part of the page itself.
 */
export function RichText({ html, as: Outer = 'div', className, id, long = false, ...options }: RichTextProps) {
  const nodes = useMemo(() => new DOMParser().parseFromString(html, 'text/html').body.childNodes, [html]);
  return (
    <Outer id={id} className={classWords(styles.richText, !options.documentHeadings && styles.excerpt, className)}>
      {long
        ? inParts([...nodes], nodesInPart).map((part, at) => <Part key={at} nodes={part} options={options} />)
        : convert(nodes, '', options, false)}
    </Outer>
  );
}
