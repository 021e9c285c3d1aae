/*
 * Decides which widget a span of the text stands for. markerOf tries the data attributes in a
 * fixed order and the first that applies wins. A result whose widget is undefined draws nothing,
 * whereas undefined itself tells convertElement in RichText.tsx to treat the span as ordinary
 * content. What a widget shows comes from the owner's callbacks, the image list or the span's own
 * text.
 */
import type { ReactNode } from 'react';
import { cleanImageLabel } from '../../bridge/images';
import { Icon } from '../kit/Icon';
import { useTexts } from '../kit/texts/texts';
import { WebLink } from '../kit/WebLink';
import { ExamImage } from './ExamImage';
import { imageOfMarker, type ExamImageFacts } from './examImages';
import { ImagePlaceholder } from './ImagePlaceholder';
import styles from './RichText.module.css';
import { isVerdict, VerdictIcon } from './VerdictIcon';

/** What draws the places of a text that its owner knows more about. */
export interface MarkerOptions {
  /** A gap of a cloze text, by its number. */
  readonly renderGap?: ((gap: number) => ReactNode) | undefined;
  /** A picture of a Word document, by its number. */
  readonly renderImage?: ((index: number, alt: string) => ReactNode) | undefined;
  readonly images?: readonly ExamImageFacts[] | undefined;
}

/**
 * An unselected choice has no icon but keeps its role and label, so it is still announced.
 */
function Choice({ selected }: { readonly selected: boolean }) {
  const t = useTexts();
  const label = t(selected ? 'review.selected' : 'review.notSelected');
  return (
    <span className={styles.choice} data-selected={selected} role="img" aria-label={label} title={label}>
      {selected && <Icon name="check" size={12} />}
    </span>
  );
}

function MissingImage({ label }: { readonly label: string }) {
  const t = useTexts();
  return <ImagePlaceholder label={label || t('review.image')} title={t('review.imageOnlyInEcampus')} />;
}

/** The widget that a marker stands for; a marker that names nothing draws nothing. No answer: the span is no marker. */
export function markerOf(
  span: Element,
  key: string,
  { renderGap, renderImage, images = [] }: MarkerOptions,
): { readonly widget: ReactNode } | undefined {
  const text = (): string => span.textContent.trim();

  const gap = span.getAttribute('data-gap');
  // The attribute alone makes the span a marker: 3 calls renderGap with the number 3, while x
  // draws nothing and hides the span's content too.
  if (gap !== null) return { widget: /^\d+$/.test(gap) ? renderGap?.(Number(gap)) : undefined };

  const picture = span.getAttribute('data-docx-image');
  if (picture !== null) {
    return { widget: /^\d{1,4}$/.test(picture) ? renderImage?.(Number(picture), text()) : undefined };
  }

  const address = span.getAttribute('data-link');
  if (address !== null)
    return {
      widget: (
        <WebLink key={key} address={address} open={(url) => void window.api.openNoticeLink(url)}>
          {text()}
        </WebLink>
      ),
    };

  const verdict = span.getAttribute('data-verdict');
  // Unlike a malformed gap, an unknown verdict falls through to the checks below, and without
  // another marker the span's content is drawn as usual.
  if (verdict !== null && isVerdict(verdict)) return { widget: <VerdictIcon key={key} verdict={verdict} /> };

  const choice = span.getAttribute('data-choice');
  if (choice === 'selected' || choice === 'unselected') {
    return { widget: <Choice key={key} selected={choice === 'selected'} /> };
  }

  const index = span.getAttribute('data-image');
  if (index === null) return undefined;
  const label = cleanImageLabel(text());
  // The index counts from 0 into images. The image's own alt goes before the marker's text, and an
  // index without an entry leads to a placeholder with that text.
  const image = imageOfMarker(index, images);
  return {
    widget: image ? (
      <ExamImage key={key} image={{ src: image.src, alt: image.alt || label }} />
    ) : (
      <MissingImage key={key} label={label} />
    ),
  };
}
