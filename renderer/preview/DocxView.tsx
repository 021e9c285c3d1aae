import { safeImageUrl } from '../../bridge/images';
import type { ImagePreview, PreviewOf } from '../../bridge/preview';
import { useTexts } from '../kit/texts';
import styles from './Preview.module.css';
import { PreviewNote } from './PreviewNote';
import { ImagePlaceholder } from './richText/ImagePlaceholder';
import { RichText } from './richText/RichText';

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

/** A Word document as text on paper. */
export function DocxView({ preview }: { readonly preview: PreviewOf<'docx'> }) {
  const t = useTexts();
  const { html, images, omittedImages } = preview;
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
            renderImage={(index, alt) => <DocxImage image={images[index]} alt={alt} />}
          />
        </article>
      )}
    </>
  );
}
