/*
 * Shows one picture below a toolbar whose single button switches between fitting the window and
 * actual size. That choice is local state and reaches the style sheet as a data attribute, along
 * with a tab stop for the larger view. A picture that cannot be shown is reported through
 * onBroken, and the caller decides what stands in its place.
 */
import { useState } from 'react';
import { IconButton } from '../kit/IconButton';
import { useTexts } from '../kit/texts/texts';
import styles from './Preview.module.css';
import { PreviewToolbar } from './PreviewToolbar';

interface ImageViewProps {
  readonly address: string;
  readonly title: string;
  readonly onBroken: () => void;
}

export function ImageView({ address, title, onBroken }: ImageViewProps) {
  const t = useTexts();
  const [actualSize, setActualSize] = useState(false);
  return (
    <>
      <PreviewToolbar label={t('preview.imageToolbar')}>
        <IconButton
          icon={actualSize ? 'zoomOut' : 'zoomIn'}
          label={t(actualSize ? 'preview.fitWindow' : 'preview.actualSize')}
          aria-pressed={actualSize}
          active={actualSize}
          onClick={() => setActualSize(!actualSize)}
        />
      </PreviewToolbar>
      <div className={styles.picture} data-actual-size={actualSize} tabIndex={actualSize ? 0 : undefined}>
        <img
          src={address}
          alt={title}
          data-resolved-theme="light"
          onError={onBroken}
          onLoad={(event) => {
            // A load can succeed and still give a natural width of 0, which onError does not
            // catch.
            if (event.currentTarget.naturalWidth === 0) onBroken();
          }}
        />
      </div>
    </>
  );
}
