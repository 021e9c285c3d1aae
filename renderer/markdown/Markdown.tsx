import { memo, useState } from 'react';
import { Blocks } from './Blocks';
import { GrowingMarkdown } from './GrowingMarkdown';
import styles from './Markdown.module.css';
import type { MarkdownBlock } from './model';

const Cursor = () => <span className={styles.cursor} aria-hidden />;

interface MarkdownProps {
  readonly text: string;
  /** More of the text is on its way. */
  readonly streaming?: boolean;
}

/** Text in Markdown, read while the window draws it; for a file's text use the worker. */
export const Markdown = memo(function Markdown({ text, streaming = false }: MarkdownProps) {
  const [reader] = useState(() => new GrowingMarkdown());
  return (
    <div className={styles.markdown}>
      <Blocks blocks={reader.read(text)} cursor={streaming && <Cursor />} />
    </div>
  );
});

/** Markdown that was read elsewhere. */
export const MarkdownBlocks = memo(function MarkdownBlocks({ blocks }: { readonly blocks: readonly MarkdownBlock[] }) {
  return (
    <div className={styles.markdown}>
      <Blocks blocks={blocks} />
    </div>
  );
});
