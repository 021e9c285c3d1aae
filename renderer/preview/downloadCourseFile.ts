/*
 * Downloads a course file and tells its whole story in one toast, whose id is handed from step to
 * step. A finished download offers a button if there is a local copy, and pressing it opens the
 * copy and writes the outcome into the same toast. Failed answers and thrown errors both end as an
 * error text there, so callers need not catch them.
 */
import type { LocalCopy, SavedFile } from '../../bridge/downloads';
import type { PreviewItem } from '../../bridge/preview';
import type { Translate } from '../../texts';
import { errorText } from '../kit/texts/errorText';
import type { ToastStore } from '../kit/toastStore';

/** Opens a saved copy and says in its toast how that went. */
async function openCopy(toast: string, name: string, copy: LocalCopy, toasts: ToastStore, t: Translate) {
  // The keys are named with undefined on purpose: they clear the button and the duration that
  // showSaved put on the toast.
  const done = { action: undefined, duration: undefined };
  try {
    const result = await window.api.openDownloadedFile(copy.token);
    if (result.ok) {
      const text = t(result.data.opened ? 'courses.fileOpened' : 'courses.fileRevealed', { name });
      toasts.update(toast, { ...done, tone: 'success', text, detail: undefined });
    } else {
      const text = t('courses.savedFileOpenFailed', { name });
      toasts.update(toast, { ...done, tone: 'error', text, detail: errorText(result) });
    }
  } catch {
    // A thrown error brings no result for errorText to explain, so the toast goes without a
    // detail.
    const text = t('courses.savedFileOpenFailed', { name });
    toasts.update(toast, { ...done, tone: 'error', text, detail: undefined });
  }
}

function showSaved(toast: string, file: SavedFile, toasts: ToastStore, t: Translate): void {
  const { fileName: name, filePath, localCopy } = file;
  const saved = { tone: 'success', text: t('courses.fileSaved', { name }), detail: filePath } as const;
  if (!localCopy) {
    toasts.update(toast, saved);
    return;
  }
  const label = t(localCopy.openable ? 'courses.openSavedFile' : 'courses.revealSavedFile');
  // Disabling the button takes effect only when the toast is redrawn; this flag already stops a
  // second click before that.
  let pressed = false;
  const onClick = (): void => {
    if (pressed) return;
    pressed = true;
    toasts.update(toast, { action: { label, onClick, disabled: true } });
    void openCopy(toast, name, localCopy, toasts, t);
  };
  toasts.update(toast, { ...saved, duration: 12_000, action: { label, onClick } });
}

/** Downloads a listed file. One toast tells of it from its start to the opening of the saved copy. */
export async function downloadCourseFile(
  { id, title }: Pick<PreviewItem, 'id' | 'title'>,
  toasts: ToastStore,
  t: Translate,
): Promise<void> {
  const toast = toasts.progress(t('courses.fileDownloading', { title }));
  const failed = (detail?: string): void =>
    toasts.update(toast, { tone: 'error', text: t('courses.fileFailed', { title }), detail });
  try {
    const result = await window.api.downloadFile(id);
    if (result.ok) showSaved(toast, result.data, toasts, t);
    else failed(errorText(result));
  } catch {
    failed();
  }
}
