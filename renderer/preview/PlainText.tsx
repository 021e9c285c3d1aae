import { useMemo } from 'react';
import { drawableText } from '../../bridge/drawableText';
import { inPieces, partsOfLines } from '../kit/texts/inPieces';
import { useTexts } from '../kit/texts/texts';
import styles from './Preview.module.css';
import { PreviewNote } from './PreviewNote';

/** In parts, since the browser would otherwise lay out all lines of a long text at once. */
export function PlainText({ text }: { readonly text: string }) {
  const parts = useMemo(() => partsOfLines(drawableText(text)), [text]);
  return (
    <pre className={styles.text} tabIndex={0}>
      {parts.map((part, at) => (
        <span key={at}>{inPieces(part)}</span>
      ))}
    </pre>
  );
}

/** The text of a file whose formatting would take too long. */
export function UnformattedText({ text }: { readonly text: string }) {
  const t = useTexts();
  return (
    <>
      <PreviewNote icon="info">{t('preview.markdownPlain')}</PreviewNote>
      <PlainText text={text} />
    </>
  );
}
