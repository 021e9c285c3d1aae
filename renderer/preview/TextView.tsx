import { startTransition, useEffect, useState } from 'react';
import type { PreviewOf } from '../../bridge/preview';
import { Spinner } from '../kit/Spinner';
import { useTexts } from '../kit/texts';
import { MarkdownBlocks } from '../markdown/Markdown';
import { nodeCount, type MarkdownBlock } from '../markdown/model';
import { readMarkdown } from '../markdown/readMarkdown';
import styles from './Preview.module.css';
import { PreviewNote } from './PreviewNote';

const PlainText = ({ text }: { readonly text: string }) => (
  <pre className={styles.text} tabIndex={0}>
    {text}
  </pre>
);

/** So many elements would keep the window from answering; no text that people wrote has them. */
const mostNodes = 100_000;

/** A file in Markdown: with its formatting, or without when that takes too long. */
export function MarkdownPreview({ text }: { readonly text: string }) {
  const t = useTexts();
  const [read, setRead] = useState<{ readonly text: string; readonly blocks: readonly MarkdownBlock[] | null }>();
  useEffect(() => {
    let wanted = true;
    const reading = readMarkdown(text);
    void reading.blocks.then((all) => {
      const blocks = all && nodeCount(all) <= mostNodes ? all : null;
      // A long text is drawn in slices, so that the window goes on answering.
      if (wanted) startTransition(() => setRead({ text, blocks }));
    });
    return () => {
      wanted = false;
      reading.stop();
    };
  }, [text]);

  if (read?.text !== text) {
    return (
      <p className={styles.busy} role="status" aria-busy>
        <Spinner />
        {t('preview.markdownReading')}
      </p>
    );
  }
  if (read.blocks) {
    return (
      <article className={styles.markdown}>
        <MarkdownBlocks blocks={read.blocks} />
      </article>
    );
  }
  return (
    <>
      <PreviewNote icon="info">{t('preview.markdownPlain')}</PreviewNote>
      <PlainText text={text} />
    </>
  );
}

export function TextView({ preview }: { readonly preview: PreviewOf<'text'> }) {
  const t = useTexts();
  const { text, format, encodingGuessed } = preview;
  if (text === '') return <p className={styles.empty}>{t('preview.empty')}</p>;
  return (
    <>
      {encodingGuessed && <PreviewNote icon="info">{t('preview.encodingGuessed')}</PreviewNote>}
      {format === 'markdown' ? <MarkdownPreview text={text} /> : <PlainText text={text} />}
    </>
  );
}
