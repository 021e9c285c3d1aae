import type { ReactNode } from 'react';
import { errorText } from '../kit/texts/errorText';
import { Icon } from '../kit/Icon';
import type { IconName } from '../kit/icons';
import { Spinner } from '../kit/Spinner';
import { useTexts } from '../kit/texts/texts';
import styles from './KmPreviewPaper.module.css';
import type { PdfProblem } from './pdf/document';
import { PdfThumbnail } from './pdf/PdfThumbnail';
import { refusals, shownOf, type ShownPreview } from './refusals';
import { RichText } from '../richText/RichText';
import type { PreviewAnswer } from './useMaterialPreview';

/** How far the preview of a file has come. */
export type PreviewEntry =
  | { readonly state: 'idle' }
  | { readonly state: 'loading' }
  | { readonly state: 'done'; readonly result: PreviewAnswer };

interface PaperProps {
  readonly mode: 'none' | 'idle' | 'loading';
  readonly icon?: IconName | undefined;
  readonly text: string;
}

/** Stands where a file's small preview will be, or cannot be. */
export const Paper = ({ mode, icon = 'eye', text }: PaperProps) => (
  <div className={styles.blank} aria-busy={mode === 'loading'} role="status">
    {mode === 'loading' ? <Spinner /> : <Icon name={icon} size={24} />}
    <p>{text}</p>
  </div>
);

/** A few lines are all that can be read at this size. */
const shownCharacters = 1600;

/** The same lines with their formatting. What the cut leaves half, the parser completes. */
const shownMarkup = 16_000;

interface PaperContentProps extends Pick<KmPreviewPaperProps, 'onProblem'> {
  readonly preview: ShownPreview;
}

function PaperContent({ preview, onProblem }: PaperContentProps) {
  const t = useTexts();
  switch (preview.kind) {
    case 'pdf':
      return <PdfThumbnail data={preview.data} onProblem={onProblem} />;
    case 'image':
      return <img src={preview.dataUrl} alt="" />;
    case 'text':
      return preview.text === '' ? (
        <p>{t('preview.empty')}</p>
      ) : (
        <pre className={styles.text}>{preview.text.slice(0, shownCharacters)}</pre>
      );
    case 'docx':
      return preview.html === '' ? (
        <p>{t('preview.empty')}</p>
      ) : (
        <RichText
          className={styles.document}
          html={preview.html.slice(0, shownMarkup)}
          documentHeadings
          renderImage={(_, alt) => (
            <span className={styles.image}>
              <Icon name="image" size={12} />
              {alt}
            </span>
          )}
        />
      );
  }
}

interface KmPreviewPaperProps {
  readonly title: string;
  readonly previewable: boolean;
  readonly preview: PreviewEntry;
  /** The loaded file turns out to be one that cannot be shown. */
  readonly onProblem?: ((problem: PdfProblem) => void) | undefined;
}

/** The small preview beside a list of files. It is loaded when a person asks for it. */
export function KmPreviewPaper({ title, previewable, preview, onProblem }: KmPreviewPaperProps): ReactNode {
  const t = useTexts();
  if (!previewable) return <Paper mode="none" text={t('courses.km.paperNone')} />;
  if (preview.state === 'idle') return <Paper mode="idle" text={t('courses.km.paperNotLoaded')} />;
  if (preview.state === 'loading') return <Paper mode="loading" text={t('courses.km.paperLoading')} />;
  const { result } = preview;
  if (!result.ok) return <Paper mode="none" text={`${t('preview.failed')} ${errorText(result)}`} />;
  const shown = shownOf(result.data);
  if (typeof shown === 'string') return <Paper mode="none" text={t(refusals[shown].text)} />;
  return (
    <div
      className={styles.paper}
      role="img"
      aria-label={t('courses.km.thumbLabel', { title })}
      data-kind={shown.kind}
      data-resolved-theme="light"
    >
      <PaperContent preview={shown} onProblem={onProblem} />
    </div>
  );
}
