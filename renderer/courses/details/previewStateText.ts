/*
 * Turns a preview entry into words and a flag; the first check that matches wins.
 */
import type { Translate } from '../../../texts';
import type { PreviewEntry } from '../../preview/KmPreviewPaper';

interface PreviewStateText {
  readonly text: string;
  /** The preview is there. */
  readonly ok: boolean;
}

export function previewStateText(previewable: boolean, entry: PreviewEntry, t: Translate): PreviewStateText {
  const not = (text: string): PreviewStateText => ({ text, ok: false });
  // Comes first, so the entry does not matter for an item that cannot be previewed.
  if (!previewable) return not(t('courses.km.stateNone'));
  if (entry.state === 'idle') return not(t('courses.km.stateNotLoaded'));
  if (entry.state === 'loading') return not(t('courses.km.stateLoading'));
  if (!entry.result.ok) return not(t('courses.km.stateFailed'));
  // Loaded, but not showable: it reads like an item without a preview.
  if (entry.result.data.kind === 'unsupported') return not(t('courses.km.stateNone'));
  return { text: t('courses.km.stateLoaded'), ok: true };
}
