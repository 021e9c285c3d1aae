/*
 * Shows one course file on its own page, with a header that can download it and a body that
 * follows the state of the request. The hook useMaterialPreview supplies the answer; shownOf turns
 * a successful one into either something to draw or the name of a refusal. The viewers report back
 * through callbacks: a problem found while drawing replaces the content with a refusal, and a page
 * count goes into the summary. Downloading runs beside all this and does not touch the preview.
 */
import { useEffect, useRef, useState } from 'react';
import { previewFormatOfItem, type PreviewFormat, type PreviewItem } from '../../bridge/preview';
import type { TextKey } from '../../texts';
import { ActionButton } from '../kit/ActionButton';
import { BusyIcon } from '../kit/BusyIcon';
import { FailedState } from '../kit/FailedState';
import { fileSizeText } from '../kit/texts/formats';
import { PageHeader } from '../kit/PageHeader';
import { Spinner } from '../kit/Spinner';
import { StateMessage } from '../kit/StateMessage';
import { useTexts } from '../kit/texts/texts';
import { useToast } from '../kit/useToast';
import { DocxView } from './DocxView';
import { downloadCourseFile } from './downloadCourseFile';
import { ImageView } from './ImageView';
import { loadPdfRenderer, type PdfProblem } from './pdf/document';
import { PdfViewer } from './pdf/PdfViewer';
import styles from './Preview.module.css';
import { TextView } from './TextView';
import { refusals, shownOf, type ShownPreview } from './refusals';
import { useMaterialPreview, type PreviewAnswer } from './useMaterialPreview';

/**
 * The record type demands an entry for each format, so a new format does not compile until it has
 * a name here.
 */
const kinds: Readonly<Record<PreviewFormat, TextKey>> = {
  pdf: 'preview.kinds.pdf',
  docx: 'preview.kinds.docx',
  text: 'preview.kinds.plain',
  markdown: 'preview.kinds.markdown',
  image: 'preview.kinds.image',
};

interface ContentProps {
  readonly preview: ShownPreview;
  readonly title: string;
  readonly onProblem: (problem: PdfProblem) => void;
  readonly onPages: (count: number) => void;
}

/**
 * There is no default case: a new kind of ShownPreview needs its own branch here, or nothing is
 * drawn for it.
 */
function Content({ preview, title, onProblem, onPages }: ContentProps) {
  switch (preview.kind) {
    case 'pdf':
      return <PdfViewer data={preview.data} onProblem={onProblem} onPages={onPages} />;
    case 'docx':
      return <DocxView preview={preview} />;
    case 'text':
      return <TextView preview={preview} />;
    case 'image':
      return <ImageView address={preview.dataUrl} title={title} onBroken={() => onProblem('malformed')} />;
  }
}

interface MaterialPreviewViewProps {
  readonly item: PreviewItem;
  /** An earlier successful answer for the item; it is then not asked for again. */
  readonly initial?: PreviewAnswer | undefined;
  /** Gets every answer that is worth keeping. */
  readonly onLoaded: (answer: PreviewAnswer) => void;
}

/** A course file on a page of its own. */
export const MaterialPreviewView = (props: MaterialPreviewViewProps) => (
  <MaterialPreviewPage key={props.item.id} {...props} />
);

/**
 * Its state belongs to a single item. The key set above remounts it for another id, so a problem
 * or page count does not carry over to the next file.
 */
function MaterialPreviewPage({ item, initial, onLoaded }: MaterialPreviewViewProps) {
  const t = useTexts();
  const toasts = useToast();
  const heading = useRef<HTMLHeadingElement>(null);
  const { answer, retry } = useMaterialPreview(item.id, { initial, onLoaded });
  // Set by a viewer when the answer was fine but the file cannot be drawn, such as a PDF locked
  // with a password.
  const [problem, setProblem] = useState<PdfProblem>();
  const [pages, setPages] = useState(0);
  const [downloading, setDownloading] = useState(false);
  const format = previewFormatOfItem(item);

  useEffect(() => {
    // Moves keyboard and screen reader to the new page without scrolling. Once per mount is
    // enough, as another item brings a new mount.
    heading.current?.focus({ preventScroll: true });
  }, []);
  // The renderer is there by the time the file is.
  useEffect(() => {
    if (format === 'pdf') void loadPdfRenderer();
  }, [format]);

  const download = async () => {
    // The header's button is disabled during a download, but the one in a refusal is not, so a
    // second press has to be stopped here.
    if (downloading) return;
    setDownloading(true);
    // This reports failures of the download in its toast instead of throwing them, so the next
    // line is reached after those too.
    await downloadCourseFile(item, toasts, t);
    setDownloading(false);
  };
  const retryAll = () => {
    // A problem left standing would hide the new answer, since body looks at it first, and old
    // pages would stay in the summary.
    setProblem(undefined);
    setPages(0);
    retry();
  };

  const preview = answer?.ok ? answer.data : undefined;
  // An answer of kind unsupported has no byteLength; the size from the course list then stands in.
  const size = preview && 'byteLength' in preview ? fileSizeText(preview.byteLength, t) : item.fileSizeHuman;
  // Parts that are not known drop out when the header joins the list: "PDF · 2 KB" becomes "PDF ·
  // 2 KB · 3 pages" once the viewer has counted.
  const summary = [
    t(format ? kinds[format] : 'preview.kinds.file'),
    size,
    pages > 0 && t('preview.pageCount', { count: pages }),
  ];

  const body = () => {
    if (!answer) {
      return (
        <p className={styles.busy} role="status" aria-busy>
          <Spinner />
          {t('preview.loading')}
        </p>
      );
    }
    if (!answer.ok) return <FailedState failure={answer} what={t('preview.failed')} onRetry={retryAll} />;
    // A string is a key of refusals, an object is a preview to draw.
    const shown = problem ?? shownOf(answer.data);
    if (typeof shown === 'string') {
      const { icon, text, complete } = refusals[shown];
      return (
        <StateMessage
          icon={icon}
          text={t(text)}
          detail={complete ? undefined : t('preview.downloadInstead')}
          action={{ label: t('preview.download'), onClick: () => void download() }}
        />
      );
    }
    return <Content preview={shown} title={item.title} onProblem={setProblem} onPages={setPages} />;
  };

  return (
    <section className={styles.page}>
      <PageHeader
        title={item.title}
        headingRef={heading}
        summary={summary.filter(Boolean).join(' · ')}
        actions={
          <ActionButton
            type="button"
            title={t('preview.downloadHint')}
            disabled={downloading}
            aria-busy={downloading}
            onClick={() => void download()}
          >
            <BusyIcon busy={downloading} icon="download" />
            {t('preview.download')}
          </ActionButton>
        }
      />
      {body()}
    </section>
  );
}
