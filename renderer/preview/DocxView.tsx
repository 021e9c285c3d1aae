import { useDeferredValue, useMemo } from 'react';
import { safeImageUrl } from '../../bridge/images';
import type { ImagePreview, PreviewOf } from '../../bridge/preview';
import { useTexts } from '../kit/texts/texts';
import { mostNodes } from './limits';
import { UnformattedText } from './PlainText';
import styles from './Preview.module.css';
import { PreviewNote } from './PreviewNote';
import { ImagePlaceholder } from '../richText/ImagePlaceholder';
import { RichText } from '../richText/RichText';
import { TextInPreparation } from './TextInPreparation';

interface DocxImageProps {
  readonly image: ImagePreview | undefined;
  readonly alt: string;
}

function DocxImage({ image, alt }: DocxImageProps) {
  const t = useTexts();
  const source = image && safeImageUrl(image.dataUrl);
  if (!source) return <ImagePlaceholder label={alt || t('review.image')} />;
  return <img src={source} width={image.width} height={image.height} alt={alt} />;
}

/** About as many elements and texts as there will be: each element has two marks, and most hold one text. */
const nodesIn = (html: string): number => html.split('<').length;

/** A document of a few pages is there at once. */
const fewNodes = 2000;

/** The words alone, each paragraph in a line of its own. */
function wordsOf(html: string): string {
  const inLines = html.replace(/<\/(?:p|h[1-6]|li|tr)>|<br[^>]*>/g, '$&\n');
  return new DOMParser().parseFromString(inLines, 'text/html').body.textContent;
}

/** A Word document as text on paper. */
export function DocxView({ preview }: { readonly preview: PreviewOf<'docx'> }) {
  const t = useTexts();
  const { html, images, omittedImages } = preview;
  const nodes = useMemo(() => nodesIn(html), [html]);
  // A long text is drawn in slices, so that the window goes on answering.
  const isLong = nodes > fewNodes;
  const drawn = useDeferredValue(html, isLong ? null : html);
  if (drawn !== html) return <TextInPreparation />;
  if (nodes > mostNodes) return <UnformattedText text={wordsOf(html)} />;
  return (
    <>
      {omittedImages > 0 && (
        <PreviewNote icon="image">{t('preview.imagesOmitted', { count: omittedImages })}</PreviewNote>
      )}
      {html === '' ? (
        <p className={styles.empty}>{t('preview.empty')}</p>
      ) : (
        <article className={styles.paper} data-resolved-theme="light">
          <RichText
            html={html}
            documentHeadings
            long={isLong}
            renderImage={(index, alt) => <DocxImage image={images[index]} alt={alt} />}
          />
        </article>
      )}
    </>
  );
}
