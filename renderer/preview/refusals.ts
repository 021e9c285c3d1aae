/*
 * Turns a preview answer into something to show or a reason for showing nothing, and gives each
 * reason the icon and text key that explain it. An image whose data URL safeImageUrl does not
 * accept counts as malformed.
 */
import { safeImageUrl } from '../../bridge/images';
import type { FilePreview, PreviewReason } from '../../bridge/preview';
import type { TextKey } from '../../texts';
import type { IconName } from '../kit/icons';
import type { PdfProblem } from './pdf/document';

interface Refusal {
  readonly icon: IconName;
  readonly text: TextKey;
  /** The text itself already offers the download. */
  readonly complete?: true;
}

/**
 * Typed over both unions, so a new preview reason or PDF problem does not compile until it has an
 * entry here.
 */
export const refusals: Readonly<Record<PreviewReason | PdfProblem, Refusal>> = {
  type: { icon: 'file', text: 'preview.unsupported' },
  'too-large': { icon: 'file', text: 'preview.tooLarge', complete: true },
  malformed: { icon: 'alert', text: 'preview.malformed' },
  protected: { icon: 'lock', text: 'preview.protected' },
};

export type ShownPreview = Exclude<FilePreview, { readonly kind: 'unsupported' }>;

/** What can be shown of a file, or why nothing can. */
export function shownOf(preview: FilePreview): ShownPreview | PreviewReason {
  if (preview.kind === 'unsupported') return preview.reason;
  return preview.kind === 'image' && !safeImageUrl(preview.dataUrl) ? 'malformed' : preview;
}
