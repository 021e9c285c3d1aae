import type { RepositoryItem } from '../../../bridge/courses';
import type { Translate } from '../../../texts';
import { errorText } from '../../kit/texts/errorText';
import type { ToastStore } from '../../kit/toastStore';

/** Saves a file and opens it in its program. Answers whether it was saved. */
export async function openCourseFile(
  { id, title }: Pick<RepositoryItem, 'id' | 'title'>,
  toasts: ToastStore,
  t: Translate,
): Promise<boolean> {
  const toast = toasts.progress(t('courses.fileDownloading', { title }));
  const failed = (detail?: string): false => {
    toasts.update(toast, { tone: 'error', text: t('courses.fileFailed', { title }), detail });
    return false;
  };
  try {
    const result = await window.api.openFile(id);
    if (!result.ok) return failed(errorText(result));
    const { fileName: name, filePath, opened } = result.data;
    const text = t(opened ? 'courses.fileOpened' : 'courses.fileSaved', { name });
    toasts.update(toast, { tone: 'success', text, detail: opened ? undefined : filePath });
    return true;
  } catch {
    return failed();
  }
}

/** Opens a link, or an object of the platform that the app does not show itself. */
export async function openCourseLink(
  { id, title }: Pick<RepositoryItem, 'id' | 'title'>,
  toasts: ToastStore,
  t: Translate,
): Promise<void> {
  const failed = (detail?: string): string => toasts.error(t('courses.linkFailed', { title }), { detail });
  try {
    const result = await window.api.openLink(id);
    if (!result.ok) failed(errorText(result));
  } catch {
    failed();
  }
}
