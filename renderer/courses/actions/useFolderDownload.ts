/*
 * Starts a folder download through the bridge and mirrors its course in one toast. start raises
 * running and calls download, which opens the toast, makes an operation and stores both in the
 * current ref. Progress events find their toast through that ref. When the answer or a failure
 * comes, the ref is emptied before the toast gets its last text.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { OperationHandle } from '../../../bridge/operation';
import { errorText } from '../../kit/texts/errorText';
import { isProgressOf, startOperation } from '../../kit/session/operation';
import { useTexts } from '../../kit/texts/texts';
import { useSessionGeneration } from '../../kit/session/useSessionGeneration';
import { useToast } from '../../kit/useToast';
import { progressToast, resultToast } from './folderToast';

export interface FolderDownload {
  readonly running: boolean;
  readonly start: (refId: string, title: string) => void;
}

/** Downloads whole folders, one at a time. A toast tells how far it is and what came of it. */
export function useFolderDownload(): FolderDownload {
  const t = useTexts();
  const toasts = useToast();
  const generation = useSessionGeneration();
  const [running, setRunning] = useState(false);
  const current = useRef<{ readonly toast: string; readonly operation: OperationHandle }>(null);

  const follow = useEffectEvent((progress: Parameters<Parameters<typeof window.api.onDownloadProgress>[0]>[0]) => {
    // Progress of another operation is dropped, and so is progress that comes after the ref was
    // emptied; otherwise a late event could overwrite the result.
    if (!current.current || !isProgressOf(current.current.operation, progress)) return;
    toasts.update(current.current.toast, progressToast(progress, t));
  });
  // Subscribed once per mount; the effect event still sees the texts and toasts of the latest
  // render.
  useEffect(() => window.api.onDownloadProgress((progress) => follow(progress)), []);

  const download = async (refId: string, title: string) => {
    const toast = toasts.progress(t('courses.folderPreparing', { title }), { progress: 0 });
    const operation = startOperation(generation);
    current.current = { toast, operation };
    const failed = (detail: string): void =>
      toasts.update(toast, { tone: 'error', text: t('courses.folderDownloadFailed'), detail, progress: undefined });
    try {
      const answer = await window.api.downloadFolder(refId, operation.operationId);
      current.current = null;
      if (!answer.ok) {
        failed(errorText(answer));
        return;
      }
      toasts.update(toast, { ...resultToast(answer.data, t), progress: undefined });
      // With 0 files downloaded there is nothing to show. A failure to show them is swallowed, as
      // the toast already tells the result.
      if (answer.data.downloaded > 0) window.api.showDownloads().catch(() => undefined);
    } catch (failure) {
      console.error('[Download] The folder download failed:', failure);
      current.current = null;
      failed(t('errors.unknown'));
    }
  };

  return {
    running,
    start: (refId, title) => {
      if (running) return;
      setRunning(true);
      void download(refId, title).finally(() => setRunning(false));
    },
  };
}
