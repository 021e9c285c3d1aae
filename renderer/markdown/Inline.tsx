/*
 * Draws a list of inline nodes as React elements. Inline maps the nodes through inlineNode, which
 * renders Inline again for nested children, so nesting in the data becomes nesting on the page. A
 * link hands its address to window.api instead of navigating, and an image appears only as an icon
 * with text.
 */
import { Tooltip } from '@fluentui/react-components';
import type { MouseEvent, ReactNode } from 'react';
import { Icon } from '../kit/Icon';
import { useTexts } from '../kit/texts/texts';
import styles from './Markdown.module.css';
import type { InlineNode } from './model';

function ImageText({ alt }: { readonly alt: string }) {
  const t = useTexts();
  return (
    <Tooltip content={t('chatgpt.imageNotShown')} relationship="inaccessible">
      <span className={styles.image}>
        <Icon name="image" size={14} />
        {alt || t('chatgpt.image')}
      </span>
    </Tooltip>
  );
}

/** Opens in the system's browser, never inside the app. */
function Link({ href, children }: { readonly href: string; readonly children: ReactNode }) {
  const open = (event: MouseEvent) => {
    event.preventDefault();
    void window.api.openExternal(href);
  };
  // The right button's click is one as well.
  const openAside = (event: MouseEvent) => (event.button === 1 ? open(event) : undefined);
  return (
    <a href={href} title={href} rel="noreferrer noopener" onClick={open} onAuxClick={openAside}>
      {children}
    </a>
  );
}

function inlineNode(node: InlineNode, key: number): ReactNode {
  switch (node.type) {
    case 'text':
      return node.text;
    case 'code':
      return <code key={key}>{node.text}</code>;
    case 'break':
      return <br key={key} />;
    case 'image':
      return <ImageText key={key} alt={node.alt} />;
    case 'link':
      // Without an address the link's text is still drawn, formatting included, but there is no
      // anchor to click.
      return node.href === null ? (
        <Inline key={key} nodes={node.children} />
      ) : (
        <Link key={key} href={node.href}>
          <Inline nodes={node.children} />
        </Link>
      );
    default: {
      // Only strong, em and del are left here, and the type doubles as the tag name; renaming one
      // in the model changes the element drawn.
      const Element = node.type;
      return (
        <Element key={key}>
          <Inline nodes={node.children} />
        </Element>
      );
    }
  }
}

export const Inline = ({ nodes }: { readonly nodes: readonly InlineNode[] }) => <>{nodes.map(inlineNode)}</>;
