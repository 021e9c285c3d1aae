/*
 * Turns parsed markdown into elements. Blocks goes through a list and Block picks the element by
 * type; lists and quotes call Blocks again for what they hold, so nesting can go to any depth. The
 * cursor travels the same way down: each level hands it to its last child only, until it stands
 * behind the last content. Skipping unchanged blocks relies on the caller passing the same objects
 * again.
 */
import { memo, type ReactNode } from 'react';
import { useTexts } from '../kit/texts/texts';
import { Inline } from './Inline';
import styles from './Markdown.module.css';
import type { InlineNode, MarkdownBlock } from './model';

/**
 * Picks the one kind of block by its type, so that Code can read language and text without asking
 * first.
 */
type BlockOf<Type extends MarkdownBlock['type']> = Extract<MarkdownBlock, { readonly type: Type }>;
interface BlockProps<Type extends MarkdownBlock['type']> {
  readonly block: BlockOf<Type>;
  /** Stands at the very end of the text while more of it is coming. */
  readonly cursor: ReactNode;
}

function Heading({ block, cursor }: BlockProps<'heading'>) {
  // The page has its own headings above these.
  const levels = ['h3', 'h4', 'h5', 'h6'] as const;
  // Level 1 becomes h3 and level 4 h6. Deeper levels find no entry and stay h6, while data-level
  // keeps the real number.
  const Element = levels[block.level - 1] ?? 'h6';
  return (
    <Element className={styles.heading} data-level={block.level}>
      <Inline nodes={block.children} />
      {cursor}
    </Element>
  );
}

function Code({ block, cursor }: BlockProps<'code'>) {
  const t = useTexts();
  const { language, text } = block;
  // The block can be focused, so that long lines can be scrolled with the keyboard. An empty
  // language counts as none.
  return (
    <div className={styles.code}>
      {language && <div className={styles.language}>{language}</div>}
      <pre tabIndex={0} role="region" aria-label={language ? t('chatgpt.codeIn', { language }) : t('chatgpt.code')}>
        <code>{text}</code>
        {cursor}
      </pre>
    </div>
  );
}

function List({ block, cursor }: BlockProps<'list'>) {
  // The position serves as key, which holds while a text grows at its end. Items before the last
  // get false as their cursor, so nothing about it changes for them.
  const items = block.items.map((item, index) => (
    <li key={index}>
      <Blocks blocks={item} tight={block.tight} cursor={index === block.items.length - 1 && cursor} />
    </li>
  ));
  // A list that starts at 3 says so; 1 is what HTML assumes anyway.
  return block.ordered ? <ol start={block.start === 1 ? undefined : block.start}>{items}</ol> : <ul>{items}</ul>;
}

function Table({ block, cursor }: BlockProps<'table'>) {
  const t = useTexts();
  const { align, head, rows } = block;
  // The column also finds the alignment; a column without one gets no attribute.
  const cell = (Element: 'th' | 'td', nodes: readonly InlineNode[], column: number, last: boolean) => (
    <Element key={column} data-align={align[column] ?? undefined}>
      <Inline nodes={nodes} />
      {last && cursor}
    </Element>
  );
  // Until the first row arrives, the cursor stands in the last cell of the head. With two rows of
  // two cells it stands in row 1, cell 1, counted from 0.
  return (
    <div className={styles.table} tabIndex={0} role="region" aria-label={t('chatgpt.table')}>
      <table>
        <thead>
          <tr>{head.map((nodes, at) => cell('th', nodes, at, rows.length === 0 && at === head.length - 1))}</tr>
        </thead>
        {rows.length > 0 && (
          <tbody>
            {rows.map((row, index) => (
              <tr key={index}>
                {row.map((nodes, at) => cell('td', nodes, at, index === rows.length - 1 && at === row.length - 1))}
              </tr>
            ))}
          </tbody>
        )}
      </table>
    </div>
  );
}

interface AnyBlockProps {
  readonly block: MarkdownBlock;
  readonly tight: boolean;
  readonly cursor: ReactNode;
}

/** Drawn again only when its block is another one: while a text grows, that is the last. */
const Block = memo(function Block({ block, tight, cursor }: AnyBlockProps) {
  switch (block.type) {
    case 'paragraph': {
      // In a tight list a paragraph is a plain div, so it does not bring a paragraph's spacing.
      const Element = tight ? 'div' : 'p';
      return (
        <Element>
          <Inline nodes={block.children} />
          {cursor}
        </Element>
      );
    }
    case 'heading':
      return <Heading block={block} cursor={cursor} />;
    case 'code':
      return <Code block={block} cursor={cursor} />;
    case 'list':
      return <List block={block} cursor={cursor} />;
    // Tightness is not handed on: paragraphs in a quote are real paragraphs, even within a tight
    // list.
    case 'quote':
      return (
        <blockquote>
          <Blocks blocks={block.children} cursor={cursor} />
        </blockquote>
      );
    case 'table':
      return <Table block={block} cursor={cursor} />;
    case 'rule':
      return (
        <>
          <hr />
          {cursor}
        </>
      );
  }
});

interface BlocksProps {
  readonly blocks: readonly MarkdownBlock[];
  readonly tight?: boolean;
  readonly cursor?: ReactNode;
}

/**
 * Without any blocks the cursor is drawn alone, so a text that has not begun yet still shows it.
 * When a new block arrives, the one before loses the cursor and is drawn once more.
 */
export const Blocks = memo(function Blocks({ blocks, tight = false, cursor }: BlocksProps) {
  return (
    <>
      {blocks.map((block, index) => (
        <Block key={index} block={block} tight={tight} cursor={index === blocks.length - 1 && cursor} />
      ))}
      {blocks.length === 0 && cursor}
    </>
  );
});
