import type { FolderDownloadProgress, FolderDownloadResult } from '../../../bridge/downloads';
import type { Translate } from '../../../texts';
import type { ToastChanges } from '../../kit/toastStore';

/** What the folder's toast says while the download runs. */
export function progressToast(
  { phase, current, total, fileName, path, percent }: FolderDownloadProgress,
  t: Translate,
): ToastChanges {
  if (phase === 'downloading') {
    return { text: t('courses.downloadingFile', { current, total }), detail: path, progress: percent / 100 };
  }
  const text = total > 0 ? t('courses.scanningFound', { count: total }) : t('courses.scanning');
  return { text, detail: path || fileName || undefined, progress: undefined };
}

/** What it says in the end: how much was saved, and what is missing. */
export function resultToast(result: FolderDownloadResult, t: Translate): ToastChanges {
  const { total, downloaded, failedCount: failed, skippedFolderCount, destinationDir } = result;
  const skipped = skippedFolderCount > 0 ? t('courses.skippedFolders', { count: skippedFolderCount }) : undefined;
  if (downloaded === 0) {
    return failed > 0
      ? { tone: 'error', text: t('courses.allFilesFailed', { count: failed }), detail: skipped }
      : { tone: 'info', text: t('courses.noFiles'), detail: skipped };
  }
  const saved = t('courses.savedIn', { path: destinationDir });
  const detail = skipped === undefined ? saved : `${skipped} ${saved}`;
  if (failed > 0) {
    return { tone: 'info', text: t('courses.someFilesFailed', { downloaded, count: total, failed }), detail };
  }
  if (skipped !== undefined) return { tone: 'info', text: t('courses.folderSavedSome', { count: downloaded }), detail };
  return { tone: 'success', text: t('courses.folderSaved', { count: downloaded }), detail };
}
