/*
 * Draws a text file, choosing between plain text and Markdown by the format in the answer.
 * Markdown is read asynchronously: a placeholder stands in until blocks for the current text
 * arrive, and the plain text is shown if there are none or too many. An empty file gets a message
 * instead.
 */
import { startTransition, useEffect, useState } from 'react';
import type { PreviewOf } from '../../bridge/preview';
import { useTexts } from '../kit/texts/texts';
import { MarkdownBlocks } from '../markdown/Markdown';
import { nodeCount, type MarkdownBlock } from '../markdown/model';
import { readMarkdown } from '../markdown/readMarkdown';
import { mostNodes } from './limits';
import { PlainText, UnformattedText } from './PlainText';
import styles from './Preview.module.css';
import { PreviewNote } from './PreviewNote';
import { TextInPreparation } from './TextInPreparation';

/** A file in Markdown: with its formatting, or without when that takes too long. */
export function MarkdownPreview({ text }: { readonly text: string }) {
  // The text is kept beside its blocks so that a result for an earlier text can be told apart and
  // is not drawn for the new one.
  const [read, setRead] = useState<{ readonly text: string; readonly blocks: readonly MarkdownBlock[] | null }>();
  useEffect(() => {
    let wanted = true;
    const reading = readMarkdown(text);
    void reading.blocks.then((all) => {
      // Null means plain text, whether the reader gave none or the count is above mostNodes.
      const blocks = all && nodeCount(all) <= mostNodes ? all : null;
      // A long text is drawn in slices, so that the window goes on answering.
      if (wanted) startTransition(() => setRead({ text, blocks }));
    });
    return () => {
      // Stopping may come too late for a promise that has already settled, so the flag also keeps
      // its result out.
      wanted = false;
      reading.stop();
    };
  }, [text]);

  if (read?.text !== text) return <TextInPreparation />;
  if (!read.blocks) return <UnformattedText text={text} />;
  return (
    <article className={styles.markdown}>
      <MarkdownBlocks blocks={read.blocks} />
    </article>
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
