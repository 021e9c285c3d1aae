/*
 * Rebuilds a mail's HTML as React elements. The string goes through safeEditorHtml, is parsed into
 * a document of its own, and drawn then walks that tree from the top nodes down.
 */
import { createElement, useMemo, type CSSProperties, type ReactNode } from 'react';
import { openInBrowser } from '../../kit/addresses';
import { classWords } from '../../kit/classWords';
import styles from './MailHtml.module.css';
import { colourIn, safeEditorHtml, safeMailLink } from './safeEditorHtml';

interface Coloured extends CSSProperties {
  readonly '--written-in': string;
}

/**
 * As a callback of map it gets the node's place among its siblings as key. Text becomes a plain
 * string, which React escapes, and nodes such as comments become null.
 */
function drawn(node: Node, key: number): ReactNode {
  if (node instanceof Text) return node.data;
  if (!(node instanceof Element)) return null;
  const name = node.localName;
  if (name === 'br') return <br key={key} />;
  const children = [...node.childNodes].map(drawn);
  if (name === 'a') {
    const link = safeMailLink(node.getAttribute('href'));
    // A link that safeMailLink turns down keeps its content but cannot be pressed.
    if (link === undefined) return <span key={key}>{children}</span>;
    return (
      <button
        key={key}
        type="button"
        role="link"
        title={link}
        className={styles.link}
        onClick={() => openInBrowser(link)}
      >
        {/* Around a picture there is nothing else to see of it. Several may stand side by side. */}
        {node.textContent.trim() === '' ? `${new URL(link).host} ` : children}
      </button>
    );
  }
  const colour = name === 'span' ? colourIn(node) : undefined;
  // Only the key is passed on, so the element's own attributes are dropped. Its name is taken as
  // it comes: which elements can appear rests on safeEditorHtml.
  if (colour === undefined) return createElement(name, { key }, ...children);
  const style: Coloured = { '--written-in': colour };
  return (
    <span key={key} className={styles.coloured} style={style}>
      {children}
    </span>
  );
}

/** A mail's text, drawn piece by piece: its markup never becomes part of the page. */
export function MailHtml({ html }: { readonly html: string }) {
  // Parsing and walking are repeated only when html changes.
  const content = useMemo(() => {
    const { body } = new DOMParser().parseFromString(safeEditorHtml(html), 'text/html');
    return [...body.childNodes].map(drawn);
  }, [html]);
  return <div className={classWords(styles.text, styles.written)}>{content}</div>;
}
