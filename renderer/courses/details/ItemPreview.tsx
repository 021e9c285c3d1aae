/*
 * Chooses what stands in the preview's place: nothing, a paper with a lock, the preview itself, or
 * a paper that says there is none. The check for a missing preview comes before the one for the
 * lock, so a locked file shows its lock just when a preview is offered, while other locked items
 * show it either way.
 */
import type { Ref } from 'react';
import type { RepositoryItem } from '../../../bridge/courses';
import { IconButton } from '../../kit/IconButton';
import { useTexts } from '../../kit/texts/texts';
import { KmPreviewPaper, Paper } from '../../preview/KmPreviewPaper';
import { canLoad, type ItemOffers } from './itemOffers';
import styles from './KmDetailPanel.module.css';
import { previewStateText } from './previewStateText';

interface ItemPreviewProps {
  readonly item: RepositoryItem;
  readonly preview: ItemOffers['preview'];
  /**
   * Set on the enlarge button, which depends on previewable and not on a loaded preview, so it can
   * take the focus while loading still runs.
   */
  readonly enlargeRef: Ref<HTMLButtonElement>;
}

/** The place of the chosen item's small preview. */
export function ItemPreview({ item, preview, enlargeRef }: ItemPreviewProps) {
  const t = useTexts();
  // A file that nothing offers to preview has no empty paper either.
  if (item.type === 'file' && !preview) return null;
  if (item.locked) {
    return (
      <section className={styles.preview} aria-label={t('courses.km.previewHeading')}>
        <Paper mode="none" icon="lock" text={t('courses.km.locked')} />
      </section>
    );
  }
  // A result that failed or is 'unsupported' counts as not loaded and gets no caption.
  const loaded = preview !== undefined && previewStateText(preview.previewable, preview.entry, t).ok;
  // React leaves out data-loads when it is undefined; false would be written as a string, and the
  // attribute would still be there.
  return (
    <section
      className={styles.preview}
      aria-label={t('courses.km.previewHeading')}
      data-loads={canLoad(preview) || undefined}
    >
      {preview ? (
        <KmPreviewPaper
          title={item.title}
          previewable={preview.previewable}
          preview={preview.entry}
          onProblem={preview.onProblem}
        />
      ) : (
        <Paper mode="none" text={t('courses.km.paperNoneItem')} />
      )}
      {preview?.previewable && (
        <IconButton
          ref={enlargeRef}
          icon="zoomIn"
          className={styles.enlarge}
          label={t('courses.km.fullscreenLabel', { title: item.title })}
          title={t('courses.km.fullscreen')}
          data-preview-for={item.id}
          onClick={preview.onFullscreen}
        />
      )}
      {loaded && <p className={styles.meta}>{t('courses.km.paperCaption')}</p>}
    </section>
  );
}
